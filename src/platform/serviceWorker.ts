const STRAGGLERS_MS = 2000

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
  const tellLoaded = (since: number) => {
    const entries = performance.getEntriesByType('resource') as PerformanceResourceTiming[]
    active?.postMessage(entries.filter(({ responseEnd }) => responseEnd > since).map(({ name }) => name))
  }
  const now = performance.now()
  tellLoaded(0)
  // What was on its way at this moment, such as a font, doesn't pass the worker either.
  setTimeout(() => tellLoaded(now), STRAGGLERS_MS)
  if (!serviceWorker.controller) await controlled
}

/** Resolves once the newest worker serves this page. By itself the browser looks for it when the page has long begun. */
export async function renewServiceWorker(): Promise<void> {
  const registration = await navigator.serviceWorker?.getRegistration()
  await registration?.update()
  const next = registration?.installing ?? registration?.waiting
  if (!next) return
  await new Promise<void>((resolve) =>
    next.addEventListener('statechange', () => next.state === 'activated' && resolve()),
  )
}
