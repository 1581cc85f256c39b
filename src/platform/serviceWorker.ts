/** Resolves once public/sw.js runs. `ready` alone would wait for ever after a failed registration. */
export async function registerServiceWorker(): Promise<ServiceWorkerRegistration> {
  await navigator.serviceWorker.register('/sw.js')
  return navigator.serviceWorker.ready
}

/** Only for the browser: resolves once public/sw.js serves this page, so that stored files have their addresses. */
export async function startServiceWorker(): Promise<void> {
  const { serviceWorker } = navigator
  if (!serviceWorker) throw new Error('The browser stores files only for a page from https or localhost')
  if (serviceWorker.controller) return
  const controlled = new Promise<unknown>((resolve) =>
    serviceWorker.addEventListener('controllerchange', resolve, { once: true }),
  )
  const { active } = await registerServiceWorker()
  const tell = (loaded: PerformanceEntry[]) => active?.postMessage(loaded.map(({ name }) => name))
  tell(performance.getEntriesByType('resource'))
  // Requests under way, such as a font's, don't pass the worker either, however late they end.
  new PerformanceObserver((list) => {
    const loaded = list.getEntries() as PerformanceResourceTiming[]
    const missed = loaded.filter(({ name, workerStart }) => !workerStart && name.startsWith(`${location.origin}/`))
    if (missed.length > 0) tell(missed)
  }).observe({ type: 'resource' })
  if (!serviceWorker.controller) await controlled
}

/** Safari's worker forgets the page when it ends, and serves it again once the page has called. */
export async function callServiceWorker(): Promise<void> {
  const registration = await navigator.serviceWorker?.getRegistration()
  registration?.active?.postMessage([])
}
