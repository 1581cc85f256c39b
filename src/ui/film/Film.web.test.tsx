import { act, type ReactNode } from 'react'
import { Film } from './Film.web'

/** It comes without types. */
interface ReactDom {
  createRoot(element: Element): { render(node: ReactNode): void }
}
const { createRoot } = jest.requireActual<ReactDom>('react-dom/client')

const NO_LISTENERS = { onLoad() {}, onProgress() {}, onEnd() {}, onPlayback() {}, onError() {} }

test('a playing film keeps the screen on, even after the page was hidden', async () => {
  const release = jest.fn()
  const request = jest.fn(async () => ({ release }))
  Object.assign(navigator, { wakeLock: { request } })
  Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: true })
  // jsdom plays nothing.
  for (const method of ['pause', 'load'] as const) jest.spyOn(HTMLMediaElement.prototype, method).mockImplementation()
  const root = createRoot(document.createElement('div'))
  const show = (paused: boolean) => act(async () => root.render(<Film uri="" paused={paused} {...NO_LISTENERS} />))

  await show(false)
  document.dispatchEvent(new Event('visibilitychange'))
  expect(request).toHaveBeenCalledTimes(2)
  await show(true)
  expect(release).toHaveBeenCalledTimes(1)
})
