/** Has the service worker fetch what of the app was never opened, so that it opens without a connection, too. */
export async function keepWholeApp(): Promise<void> {
  const { active } = (await navigator.serviceWorker?.ready) ?? {}
  active?.postMessage('keep the whole app')
}
