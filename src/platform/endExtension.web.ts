/** A browser closes only a window that a page has opened. */
export function endExtension(): void {
  window.close()
  location.assign('/')
}
