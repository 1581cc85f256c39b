import { act, renderHook } from '@testing-library/react-native'
import { useTapTheWord } from './useTapTheWord'

const mockStore = { logger: { logEvent() {} } }
jest.mock('#/core/useStore', () => ({ useStore: () => mockStore }))

test('the hint about too many marked words shows until two seconds after the last tap beyond the limit', async () => {
  jest.useFakeTimers()
  const words = Array.from({ length: 30 }, (_, start) => ({ word: 'word', start, refCounter: start }))
  const scroll = { showWord() {} }
  const text = { words, course: { getLanguage: () => 'English' }, title: '', pause() {}, scroll } as never
  const { result } = await renderHook(() => useTapTheWord(text))
  const tap = (index: number) => act(() => result.current.tap(index, {} as never))
  const wait = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms))
  await act(async () => result.current.startMarking())
  await wait(6000)
  await tap(0)
  await tap(25)
  await wait(1500)
  await tap(25)
  await wait(1500)
  expect(result.current.showsInfo).toBe(true)
  await wait(600)
  expect(result.current.showsInfo).toBe(false)
})
