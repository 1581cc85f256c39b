import type { Logger } from '#/core/Logger'
import { exists } from '#/platform/files'
import { VerbaroService as ExtensionService } from './extension/VerbaroService'
import { VerbaroService } from './VerbaroService'

const logger = { logEvent: jest.fn(), logWarning: jest.fn() }
const service = new VerbaroService(logger as unknown as Logger)
const answer = (body: unknown) => {
  const fetched = jest.fn(async (_address: string, _request: RequestInit) => new Response(JSON.stringify(body)))
  global.fetch = fetched as unknown as typeof fetch
  return fetched
}

test('`senses` requests each language once, and fills missing variants from their base language', async () => {
  const fetched = answer({
    status: 'OK',
    response: {
      senses: [
        { id: '1', translations: { PORTUGUESE: ['cão'] }, translationServices: { PORTUGUESE: 'x' } },
        { id: '2', translations: { PORTUGUESE: ['cão'], BRAZILIAN: ['cachorro'] } },
        { id: '3' },
      ],
      wikipediaUrl: '',
    },
  })
  const { senses } = await service.senses('dog', 'ENGLISH', ['br', 'br', 'xx'], ['noun'], ['Brenvo'])
  expect(senses).toEqual([
    {
      id: '1',
      translations: { PORTUGUESE: ['cão'], BRAZILIAN: ['cão'] },
      translationServices: { PORTUGUESE: 'x', BRAZILIAN: 'x' },
    },
    { id: '2', translations: { PORTUGUESE: ['cão'], BRAZILIAN: ['cachorro'] } },
    { id: '3' },
  ])
  expect(fetched.mock.calls[0][0]).toMatch(/\/api-dictionary-v1-sensessearch-new$/)
  expect(JSON.parse(String(fetched.mock.calls[0][1].body))).toEqual({
    word: 'dog',
    language: 'ENGLISH',
    translations: ['BRAZILIAN'],
    poses: ['noun'],
    dictionaries: ['Brenvo'],
    dictionaryPriority: ['Brenvo'],
    number: 50,
  })
})

test('`search` includes the base language of each variant, and adds it to the caller’s list', async () => {
  const fetched = answer({ status: 'OK', response: [{ word: 'perro', language: 'SPANISH' }] })
  const codes = ['de', 'ex', 'er', 'xx']
  expect(await service.search(' "per\'r’o" ', codes)).toEqual([{ word: 'perro', language: 'SPANISH' }])
  expect(codes).toEqual(['de', 'ex', 'er', 'xx', 'es'])
  expect(JSON.parse(String(fetched.mock.calls[0][1].body))).toEqual({
    inputText: 'perro',
    languages: ['GERMAN', 'MEXICAN', 'LATIN_AMERICAN_SPANISH', 'SPANISH'],
    number: 50,
  })
})

test('`sense` requests a sense by its id, and returns null if the dictionary has none', async () => {
  const fetched = answer({ status: 'OK', response: { id: '7', translations: { SPANISH: ['perro'] } } })
  expect((await service.sense('7', ['ex']))?.translations).toEqual({ SPANISH: ['perro'], MEXICAN: ['perro'] })
  expect(JSON.parse(String(fetched.mock.calls[0][1].body))).toEqual({
    senseId: '7',
    translations: ['MEXICAN', 'SPANISH'],
  })
  answer({ status: 'NOT_FOUND' })
  expect(await service.sense('8', ['de'])).toBeNull()
})

test('storeImage and storeAudio write files where personal courses look for them, but no error pages', async () => {
  answer('picture')
  await service.storeImage('dog:1.png', 'Portuguese - Brazil', '__u__Personal')
  await service.storeAudio('dog:1.a-b', 'Portuguese - Brazil', '__u__Personal')
  expect(await exists('/PortugueseBrazil/__u__Personal/dog:1.png')).toBe(true)
  expect(await exists('/PortugueseBrazil/__u__Personal/dog1a-b.mp3')).toBe(true)

  global.fetch = async () => new Response('Bad gateway', { status: 502 })
  await expect(service.storeImage('cat', 'English', 'x')).rejects.toThrow()
  await expect(service.image('cat')).rejects.toThrow()
  expect(await exists('/English/x/cat')).toBe(false)
})

test('a failed request to the dictionary is logged and throws, instead of finding nothing', async () => {
  answer({ message: 'Forbidden' })
  await expect(service.senses('dog', 'ENGLISH', ['de'], [])).rejects.toThrow()
  expect(logger.logWarning).toHaveBeenCalledWith(expect.any(Error), 'VERBARO_SERVICE_02')
  await expect(service.search('dog', ['de'])).rejects.toThrow()
  expect(logger.logWarning).toHaveBeenCalledWith(expect.any(Error), 'VERBARO_SERVICE_01')
  await expect(new ExtensionService(logger as never).search('dog', ['de'])).rejects.toThrow()
})
