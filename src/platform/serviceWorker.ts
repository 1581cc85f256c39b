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
  active?.postMessage(performance.getEntriesByType('resource').map((entry) => entry.name))
  if (!serviceWorker.controller) await controlled
}
