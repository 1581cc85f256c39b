/** @jest-environment node */
import './nodeFetch'
import { type ChildProcess, spawn } from 'node:child_process'
import fs from 'node:fs'
import path from 'node:path'
import { createUserWithEmailAndPassword } from 'firebase/auth'
import { onDisconnect, ref, set } from 'firebase/database'
import { WebSocket } from 'ws'
import { Journal } from './Journal'
import { startCloud } from './server'
import { connectTo } from './testClient'
import { newFolder } from './testFolder'

function openList(folder: string) {
  let list: string[] = []
  const journal = new Journal<string>(folder, 'list', {
    load: (snapshot) => {
      list = snapshot as string[]
    },
    replay: (entry) => list.push(entry),
    snapshot: () => list,
  })
  const add = (entry: string) => {
    journal.append(entry)
    list.push(entry)
  }
  return { journal, add, list }
}

describe('a restart finds all that was appended, when the process ended', () => {
  const cases: [string, (folder: string) => void][] = [
    ['between two entries', () => {}],
    ['in the middle of writing one', (folder) => fs.appendFileSync(path.join(folder, 'list.1.log'), '"unfin')],
    ['with a damaged entry', (folder) => fs.appendFileSync(path.join(folder, 'list.1.log'), '"dam\0\n')],
    [
      'before a new snapshot was complete',
      (folder) => {
        fs.writeFileSync(path.join(folder, 'list.2.log'), '')
        fs.writeFileSync(path.join(folder, 'list.2.json.part'), '["o')
      },
    ],
    [
      'before the old files were removed',
      (folder) => {
        fs.writeFileSync(path.join(folder, 'list.2.json'), '["ö","two\\n"]')
        fs.writeFileSync(path.join(folder, 'list.2.log'), '')
      },
    ],
  ]
  beforeAll(() => void jest.spyOn(console, 'warn').mockImplementation())
  test.each(cases)('%s', (_, leave) => {
    const folder = newFolder()
    const { journal, add } = openList(folder)
    add('ö')
    journal.compact()
    add('two\n')
    journal.close()
    leave(folder)
    const restarted = openList(folder)
    expect(restarted.list).toEqual(['ö', 'two\n'])
    restarted.add('three')
    restarted.journal.close()
    const again = openList(folder)
    expect(again.list).toEqual(['ö', 'two\n', 'three'])
    again.journal.close()
  })
})

test('nothing gets into the journal that a restart can’t read', async () => {
  const warn = jest.spyOn(console, 'warn').mockImplementation()
  warn.mockClear()
  const dataFolder = newFolder()
  const cloud = await startCloud({ dataFolder })
  const socket = new WebSocket(`ws://127.0.0.1:${cloud.port}/.ws?v=5&ns=x`)
  await new Promise((resolve) => socket.once('open', resolve))
  for (const p of ['a.b', 'a']) socket.send(JSON.stringify({ t: 'd', d: { r: 1, a: 'oc', b: { p } } }))
  await new Promise((resolve) => socket.on('message', (data) => String(data).includes('ok') && resolve(0)))
  const deep = Array.from({ length: 20 }).reduce((inner) => ({ a: inner }), 1)
  expect(() => cloud.database.write('a/'.repeat(20), deep)).toThrow('levels')
  await cloud.close()
  await (await startCloud({ dataFolder })).close()
  expect(warn).not.toHaveBeenCalled()
})

let cloudProcess: ChildProcess | undefined
afterAll(() => void cloudProcess?.kill('SIGKILL'))

test('a killed cloud has every confirmed write after a restart, and does its clients’ onDisconnect writes', async () => {
  const dataFolder = newFolder()
  const main = path.join(__dirname, 'main.ts')
  const confirmed: string[] = []
  let online = ''
  for (let round = 1; round <= 3; round++) {
    const started = spawn(process.execPath, ['--import', 'tsx', main, '--port', '0', '--data', dataFolder])
    cloudProcess = started
    const ended = new Promise((resolve) => started.once('exit', resolve))
    const [url] = await new Promise<string[]>((resolve) => {
      started.stdout.on('data', (text) => resolve(String(text).match(/http:\S+/) ?? []))
    })
    const client = connectTo(url)
    const { user } = await createUserWithEmailAndPassword(client.auth, `round${round}@example.com`, 'secret')
    online = `users/${user.uid}/user/Online`
    await onDisconnect(ref(client.database, online)).set(0)
    await set(ref(client.database, online), 2)
    const killAt = confirmed.length + round * 100
    const writeOn = async (name: string) => {
      for (let i = 0; ; i++) {
        const place = `users/${user.uid}/${name}${i}`
        await set(ref(client.database, place), i)
        if (confirmed.push(place) === killAt) started.kill('SIGKILL')
      }
    }
    for (const name of ['a', 'b', 'c', 'd', 'e']) writeOn(name)
    await ended
    await client.close()
  }
  const cloud = await startCloud({ dataFolder })
  expect(confirmed.filter((place) => cloud.database.read(place) === null)).toEqual([])
  expect(cloud.database.read(online)).toBe(0)
  await cloud.close()
})
