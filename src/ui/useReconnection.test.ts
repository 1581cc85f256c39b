import { act, renderHook } from '@testing-library/react-native'
import { useReconnection } from './useReconnection'

let mockTell: (isConnected: boolean) => void
jest.mock('#/platform/connectivity', () => ({
  onConnectivityChange: (listener: typeof mockTell) => {
    mockTell = listener
    return jest.fn()
  },
}))

test.each([
  ['while something is missing', ['missing', 'lost', 'back'], 1],
  ['before the failure shows', ['lost', 'back', 'missing'], 1],
  ['while nothing is missing', ['lost', 'back'], 0],
  ['twice', ['missing', 'lost', 'back', 'lost', 'back'], 2],
  ['although it was never lost', ['missing', 'back'], 0],
])('if the connection comes back %s (%j), useReconnection retries %i times', async (_, events, tries) => {
  const retry = jest.fn()
  const { rerender } = await renderHook((isMissing: boolean) => useReconnection(isMissing, retry), {
    initialProps: false,
  })
  for (const event of events)
    if (event === 'missing') await rerender(true)
    else await act(async () => mockTell(event === 'back'))
  expect(retry).toHaveBeenCalledTimes(tries)
})
