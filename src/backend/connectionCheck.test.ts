import { addEventListener, type NetInfoState } from '@react-native-community/netinfo'
import { isConnected, onConnectivityChange } from '#/platform/connectivity'
import { noteSending, request, withConnectionCheck } from './connectionCheck'
import { read, reconnect, waitForConnection } from './database'

jest.unmock('./connectionCheck')
jest.mock('./database', () => ({
  waitForConnection: jest.fn(),
  connectNow: jest.fn(),
  read: jest.fn(async () => null),
  reconnect: jest.fn(),
}))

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
  ['false if the probe gets no answer', silence, true, false],
  ['true if the probe is answered', sign, true, true],
  ['false if neither the probe nor the database gets through', refusal, false, false],
  ['true if only the probe fails', refusal, true, true],
])('while an answer is overdue, isConnected returns %s', async (_, comes, hasCloud, expected) => {
  jest.mocked(waitForConnection).mockImplementation(hasCloud ? sign : refusal)
  answer.comes.mockImplementation(comes)
  const told: boolean[] = []
  const end = onConnectivityChange((connected) => told.push(connected))
  let arrive = () => {}
  const owed = new Promise<void>((resolve) => (arrive = resolve))
  const work = withConnectionCheck(owed)
  const failed = jest.fn()
  let isGivenUp = () => false
  request((signal) => {
    isGivenUp = () => signal.aborted
    return owed
  }).catch(failed)
  await jest.advanceTimersByTimeAsync(20_000)
  expect([await isConnected(), isGivenUp(), failed.mock.calls.length]).toEqual([expected, !expected, expected ? 0 : 1])

  if (comes === silence) answer.comes.mockImplementation(sign)
  jest.mocked(waitForConnection).mockImplementation(sign)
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

test('an unanswered request fails after its `patience`, and never without one, while the connection works', async () => {
  answer.comes.mockImplementation(sign)
  const failed = jest.fn()
  const signals: AbortSignal[] = []
  const send = (signal: AbortSignal) => {
    signals.push(signal)
    return silence()
  }
  for (const patience of [30_000, undefined]) request(send, patience).catch(failed)
  await jest.advanceTimersByTimeAsync(29_000)
  expect(failed).not.toHaveBeenCalled()
  await jest.advanceTimersByTimeAsync(60_000)
  expect(failed).toHaveBeenCalledTimes(1)
  expect(signals.map(({ aborted }) => aborted)).toEqual([true, false])
})

test('a slow connection counts as dead only the first time, and a dead one is still noticed as quickly as before', async () => {
  let delay = 20_000
  let running: AbortSignal[] = []
  let most = 0
  jest.mocked(fetch).mockImplementation((_, init) => {
    const signal = init?.signal as AbortSignal
    running = [...running.filter(({ aborted }) => !aborted), signal]
    most = Math.max(most, running.length)
    return new Promise((resolve, reject) => {
      setTimeout(resolve, delay)
      signal.addEventListener('abort', reject)
    })
  })
  const told: boolean[] = []
  const end = onConnectivityChange((connected) => told.push(connected))
  told.length = 0
  const owe = async (ms: number) => {
    const work = withConnectionCheck(new Promise<void>((resolve) => setTimeout(resolve, ms)))
    await jest.advanceTimersByTimeAsync(ms)
    await work
    return told.splice(0)
  }
  noteSending(200_000)
  expect(await owe(30_000)).toEqual([false, true])
  expect(await owe(90_000)).toEqual([])
  delay = 100
  await jest.advanceTimersByTimeAsync(40_000)
  // The next large upload fills the line again.
  delay = 20_000
  noteSending(200_000)
  expect(await owe(22_000)).toEqual([])
  delay = 100
  await jest.advanceTimersByTimeAsync(40_000)
  delay = 1_000_000
  expect(await owe(17_000)).toEqual([false])
  await jest.advanceTimersByTimeAsync(60_000)
  delay = 100
  await jest.advanceTimersByTimeAsync(4000)
  expect(told).toEqual([true])
  // Android's network library lets no more than five run.
  expect(most).toBeLessThan(5)
  end()
})

test.each([
  ['', 0, [10_000, 10_000, 10_000, 10_000]],
  [', and even longer on a slow connection', 1000, [30_000, 10_000, 50_000, 20_000]],
])(
  'when only the database is silent, it gets a new connection, each time after a longer wait%s',
  async (_, delay, steps) => {
    answer.comes.mockImplementation(() => new Promise<void>((resolve) => setTimeout(resolve, delay)))
    let arrive = () => {}
    jest.mocked(read).mockReturnValue(new Promise((resolve) => (arrive = () => resolve(null))))
    const work = withConnectionCheck(new Promise<void>((resolve) => setTimeout(resolve, 200_000)))
    jest.mocked(reconnect).mockClear()
    const counts: number[] = []
    for (const ms of steps) {
      await jest.advanceTimersByTimeAsync(ms)
      counts.push(jest.mocked(reconnect).mock.calls.length)
    }
    expect(counts).toEqual([0, 1, 1, 2])
    arrive()
    await jest.advanceTimersByTimeAsync(200_000)
    expect(reconnect).toHaveBeenCalledTimes(2)
    await work
  },
)

test('a silent database is reconnected after the shortest wait again once its answers have become quick', async () => {
  answer.comes.mockImplementation(sign)
  let delay = 25_000
  jest.mocked(read).mockImplementation(() => new Promise((resolve) => setTimeout(() => resolve(null), delay)))
  const owe = async (ms: number) => {
    const work = withConnectionCheck(new Promise<void>((resolve) => setTimeout(resolve, ms)))
    await jest.advanceTimersByTimeAsync(ms)
    await work
  }
  await owe(60_000)
  delay = 100
  await jest.advanceTimersByTimeAsync(60_000)
  jest.mocked(reconnect).mockClear()
  delay = 1_000_000
  await owe(17_000)
  expect(reconnect).toHaveBeenCalledTimes(1)
})
