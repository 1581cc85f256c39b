import { strToU8, zipSync } from 'fflate'
import { parseFilePath, parsePath } from './paths'
import { readZipEntries } from './zipEntries'

test('parsePath rejects paths that lead out of their folder', () => {
  expect(parsePath('/English/A 1/ä.png')).toEqual({ folder: 'documents', names: ['English', 'A 1', 'ä.png'] })
  expect(parsePath('cache:/./a..b//c')).toEqual({ folder: 'cache', names: ['a..b', 'c'] })
  for (const path of ['../a', 'a/../../b', 'cache:/..', 'a\0b', 'file:///etc/passwd'])
    expect(() => parsePath(path)).toThrow()
  // Deleting or replacing everything is never meant.
  for (const path of ['', '/', 'cache:/', './']) expect(() => parseFilePath(path)).toThrow()
})

test('readZipEntries returns an archive’s entries, and rejects a damaged archive', () => {
  const noise = Uint8Array.from({ length: 5000 }, (_, index) => (index * index) % 251)
  const archive = zipSync({ 'Bilder/ä.png': noise, 'plain.txt': [strToU8('Zoë'), { level: 0 }] }, { comment: 'PK' })

  const entries = readZipEntries(archive)
  expect(entries.map(({ name }) => name)).toEqual(['Bilder/ä.png', 'plain.txt'])
  expect(entries[0].unpack()).toEqual(noise)
  expect(new TextDecoder().decode(entries[1].unpack())).toBe('Zoë')
  const fromWindows = zipSync({ 'ni~o.mp3': new Uint8Array() }).map((byte) =>
    byte === '~'.charCodeAt(0) ? 0xa4 : byte,
  )
  expect(readZipEntries(fromWindows)[0].name).toBe('niño.mp3')

  expect(() => readZipEntries(archive.subarray(0, archive.length - 90))).toThrow('damaged')
  expect(() => readZipEntries(new Uint8Array())).toThrow('damaged')
  // It declares fewer bytes than it holds.
  const bomb = zipSync({ zeros: new Uint8Array(50_000_000) })
  new DataView(bomb.buffer).setUint32(bomb.length - 22 - 46 - 'zeros'.length + 24, 1000, true)
  expect(() => readZipEntries(bomb)[0].unpack()).toThrow('more than it declares')
  archive.fill(7, 60, 200)
  expect(() => readZipEntries(archive)[0].unpack()).toThrow()
})
