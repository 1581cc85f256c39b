import { act, renderHook } from '@testing-library/react-native'
import { useMedia } from './useMedia'

jest.mock('#/core/useUserSettings')
jest.mock('#/core/useStore', () => ({ useStore: () => ({}) }))
jest.mock('./useLessonFile', () => ({ useLessonFile: () => ({ file: {} }) }))

test('a playing film doesn’t move the position that is being dragged', async () => {
  const { result } = await renderHook(() => useMedia('film.mp4', 'playing'))
  const player = () => result.current.player
  await act(async () => player().film.onLoad(60))
  await act(async () => player().dragged(40))
  await act(async () => player().film.onProgress(5))
  expect(player().position).toBe(40)
  await act(async () => player().seek(41))
  await act(async () => player().film.onProgress(42))
  expect(player().position).toBe(42)
})
