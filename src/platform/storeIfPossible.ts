/** For what the app can do without, as a browser may refuse to store it. The outdated value is then removed. */
export function storeIfPossible(storage: Storage, key: string, text: string): void {
  try {
    storage.setItem(key, text)
  } catch (error) {
    console.warn(`The browser did not store "${key}"`, error)
    storage.removeItem(key)
  }
}
