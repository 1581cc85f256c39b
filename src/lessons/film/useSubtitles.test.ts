import { act, renderHook } from '@testing-library/react-native'
import { useSubtitles } from './useSubtitles'

const mockStore = { logger: { logWarning() {} } }
jest.mock('#/core/useStore', () => ({ useStore: () => mockStore }))

test('useSubtitles returns no words and no failure for a lesson without subtitles', async () => {
  const { result } = await renderHook(() => useSubtitles(undefined, true, { started() {}, finished() {} }))
  await act(async () => {})
  expect(result.current).toMatchObject({ words: [], isWhole: true, failure: undefined })
})
