declare global {
  /** The addresses of the code that several parts of the app share, and of the texts in the browser's language. */
  var sharedCode: string | undefined
  var firstTexts: string | undefined
  /** What `import()` calls for a file that isn't there yet. */
  var __loadBundleAsync: (address: string) => Promise<void>
}

/**
 * The built web app's page begins with the first screen alone (scripts/build.mts). Later imports wait for the shared
 * code; if that has failed, the next import retries it.
 */
export function waitForSharedCode(): void {
  const { sharedCode, firstTexts, __loadBundleAsync: load } = globalThis
  if (!sharedCode) return
  load(sharedCode).catch(() => {})
  globalThis.__loadBundleAsync = (address) =>
    address === firstTexts ? load(address) : load(sharedCode).then(() => load(address))
}
