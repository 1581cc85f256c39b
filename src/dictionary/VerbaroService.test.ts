import type { Logger } from '#/core/Logger'
import { VerbaroService } from './VerbaroService'

const logger = { logEvent: jest.fn(), logWarning: jest.fn() }
const service = new VerbaroService(logger as unknown as Logger)
const answer = (body: unknown) => {
  const fetched = jest.fn(async (_address: string, _request: RequestInit) => new Response(JSON.stringify(body)))
  global.fetch = fetched as unknown as typeof fetch
  return fetched
}

test('a look-up asks for each language once, and fills a variant from its base', async () => {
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

test('a service that fails has no senses, and the failure is logged', async () => {
  answer({ message: 'Forbidden' })
  expect(await service.senses('dog', 'ENGLISH', ['de'], [])).toEqual({ senses: [], wikipediaUrl: '' })
  expect(logger.logWarning).toHaveBeenCalledWith(expect.any(Error), 'VERBARO_SERVICE_02')
})
