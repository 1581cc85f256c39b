import { act, render } from '@testing-library/react-native'
import { createRef, lazy, type ReactNode, Suspense } from 'react'
import type { ScreenProps } from '#/core/routes'
import { PromiseComponent } from './PromiseComponent'

class Counter extends PromiseComponent<object, { count: number }> {
  state = { count: 0 }
  left = false
  componentWillUnmount() {
    this.left = true
  }
  render(): ReactNode {
    return null
  }
}

function show(props: object = {}) {
  const ref = createRef<Counter>()
  const { unmount } = render(<Counter ref={ref} {...props} />)
  return { counter: ref.current as Counter, unmount }
}

test('promisedSetState resolves once the state is set or the component has unmounted', async () => {
  const seen: number[] = []
  const { counter, unmount } = show()
  await act(() => void counter.promisedSetState({ count: 1 }).then(() => seen.push(counter.state.count)))
  expect(seen).toEqual([1])

  let pending: Promise<void> | undefined
  act(() => {
    pending = counter.promisedSetState({ count: 2 })
    unmount()
  })
  expect(counter.left).toBe(true)
  await pending
  await counter.promisedSetState({ count: 3 })
})

test('promisedSetState still works after a child was loaded lazily', async () => {
  let load = (_: { default: () => null }) => {}
  const Late = lazy(
    () =>
      new Promise<{ default: () => null }>((resolve) => {
        load = resolve
      }),
  )
  class Host extends Counter {
    render() {
      return this.state.count === 1 ? <Late /> : null
    }
  }
  const ref = createRef<Host>()
  render(
    <Suspense>
      <Host ref={ref} />
    </Suspense>,
  )
  const host = ref.current as Host
  act(() => host.setState({ count: 1 }))
  expect(host.left).toBe(true)
  await act(async () => load({ default: () => null }))
  await act(async () => void host.promisedSetState({ count: 2 }))
  expect(host.state.count).toBe(2)
})

test('getNavigationParams returns only the screen’s own parameters', () => {
  const navigation = { getState: () => ({ routes: [{ params: { a: 0 } }, { params: { a: 1, c: 4 } }] }) }
  const route = { params: { a: 2, b: 3 } } as unknown as ScreenProps['route']
  expect(show({ navigation, route }).counter.getNavigationParams()).toEqual({ a: 2, b: 3 })
  expect(show().counter.getNavigationParams()).toEqual({})
})
