/** Asks the browser to throw nothing away that the app has stored, even when the device is nearly full. */
export async function keepStorage(): Promise<void> {
  await navigator.storage?.persist?.()
}
