import { addEventListener, type NetInfoState } from '@react-native-community/netinfo'
import { isConnected, onConnectivityChange } from '#/platform/connectivity'
import { connection } from './database'
import { watched } from './pulse'

jest.unmock('./pulse')
jest.mock('./database', () => ({ connection: jest.fn(), hurry: jest.fn() }))

const answer = { comes: jest.fn() }
beforeEach(() => {
  jest.mocked(addEventListener).mockImplementation((tell) => {
    tell({ isConnected: true } as NetInfoState)
    return () => {}
  })
  jest.useFakeTimers()
  globalThis.fetch = jest.fn(() => answer.comes())
})
afterEach(() => jest.useRealTimers())

const silence = () => new Promise(() => {})
const refusal = () => Promise.reject(new Error('refused'))
const sign = () => Promise.resolve()

test.each([
  ['nothing comes', silence, true, false],
  ['something comes', sign, true, true],
  ['neither this request nor the cloud gets through', refusal, false, false],
  ['only this request is refused', refusal, true, true],
])('while an answer is owed and %s', async (_, comes, hasCloud, expected) => {
  jest.mocked(connection).mockImplementation(hasCloud ? sign : refusal)
  answer.comes.mockImplementation(comes)
  const told: boolean[] = []
  const end = onConnectivityChange((connected) => told.push(connected))
  let arrive = () => {}
  const work = watched(new Promise<void>((resolve) => (arrive = resolve)))
  await jest.advanceTimersByTimeAsync(20_000)
  expect(await isConnected()).toBe(expected)

  answer.comes.mockImplementation(sign)
  await jest.advanceTimersByTimeAsync(20_000)
  expect(await isConnected()).toBe(true)
  expect(told).toEqual(expected ? [true] : [true, false, true])
  arrive()
  await work
  jest.mocked(fetch).mockClear()
  await jest.advanceTimersByTimeAsync(20_000)
  expect(fetch).not.toHaveBeenCalled()
  end()
})
