/** Asks the browser to throw nothing away that the app has stored, even when the device is nearly full. */
export async function keepStorage(): Promise<void> {
  await navigator.storage?.persist?.()
}

/**
 * Whether everything may be gone one day although the device has room: unless Safari has agreed to keep it, a page loses
 * it after seven days on which the browser was used and the page wasn't.
 */
export const mayLoseStorage = async (): Promise<boolean> =>
  navigator.vendor.startsWith('Apple') && !(await navigator.storage?.persisted?.())
