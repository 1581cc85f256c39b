import { act, renderHook } from '@testing-library/react-native'
import { NO_FREE_SLOT } from '#/backend/waitForDownloadSlot'
import { StoreContext } from '#/core/useStore'
import { testStore } from './testing/testStore'
import { useLoaded } from './useLoaded'

test('useLoaded tries again while there is no free download slot, until it is unmounted', async () => {
  const answers: ((failure?: string) => void)[] = []
  const load = () =>
    new Promise((resolve, reject) => answers.push((failure) => (failure ? reject(failure) : resolve('picture'))))
  const store = testStore({ logger: { logWarning: jest.fn() } })
  const wrapper = ({ children }: { children: React.ReactNode }) => <StoreContext value={store}>{children}</StoreContext>
  const { result, unmount } = renderHook(() => useLoaded(load, []), { wrapper })
  for (const failure of [NO_FREE_SLOT, NO_FREE_SLOT, undefined]) await act(async () => answers.at(-1)?.(failure))
  expect([result.current.value, answers.length]).toEqual(['picture', 3])

  await act(async () => result.current.retry())
  unmount()
  await act(async () => answers.at(-1)?.(NO_FREE_SLOT))
  expect(answers).toHaveLength(4)
})
