/** Only for the browser: resolves once public/sw.js serves this page, so that stored files have their addresses. */
export async function startServiceWorker(): Promise<void> {
  const { serviceWorker } = navigator
  if (!serviceWorker) throw new Error('The browser stores files only for a page from https or localhost')
  if (serviceWorker.controller) return
  const controlled = new Promise<unknown>((resolve) =>
    serviceWorker.addEventListener('controllerchange', resolve, { once: true }),
  )
  await serviceWorker.register('/sw.js')
  const { active } = await serviceWorker.ready
  const tell = (loaded: PerformanceEntry[]) => active?.postMessage(loaded.map(({ name }) => name))
  tell(performance.getEntriesByType('resource'))
  // What is on its way at this moment, such as a font, doesn't pass the worker either, however late it comes.
  new PerformanceObserver((list) => {
    const loaded = list.getEntries() as PerformanceResourceTiming[]
    const missed = loaded.filter(({ name, workerStart }) => !workerStart && name.startsWith(`${location.origin}/`))
    if (missed.length > 0) tell(missed)
  }).observe({ type: 'resource' })
  if (!serviceWorker.controller) await controlled
}

/**
 * Resolves once the newest worker serves this page. By itself the browser looks for it when the page has long begun, and it
 * waits until the app's windows are closed.
 */
export async function renewServiceWorker(): Promise<void> {
  const registration = await navigator.serviceWorker?.getRegistration()
  await registration?.update()
  const next = registration?.installing ?? registration?.waiting
  if (!next) return
  const activated = new Promise<void>((resolve) =>
    next.addEventListener('statechange', () => next.state === 'activated' && resolve()),
  )
  next.postMessage('take over')
  await activated
}
