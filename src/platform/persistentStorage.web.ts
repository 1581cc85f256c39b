/**
 * Asks the browser to throw nothing away that the app has stored, even when the device is nearly full. Firefox, the one
 * without a vendor, has the learner decide: once, and at a good time.
 */
export async function persistStorage(goodTime: () => Promise<void>): Promise<void> {
  const ask = async () => void (await navigator.storage?.persist?.())
  if (navigator.vendor) return ask()
  await goodTime()
  if (localStorage.getItem('hasAskedToKeep')) return
  await ask()
  localStorage.setItem('hasAskedToKeep', 'true')
}

/**
 * Whether everything may be gone one day although the device has room: unless Safari has agreed to keep it, a page loses
 * it after seven days on which the browser was used and the page wasn't.
 */
export const mayLoseStorage = async (): Promise<boolean> =>
  navigator.vendor.startsWith('Apple') && !(await navigator.storage?.persisted?.())
