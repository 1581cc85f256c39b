/** Tells browsers and screen readers in which language the page is. */
export function showLanguage(tag: string): void {
  // Node reads texts, too.
  if (typeof document !== 'undefined') document.documentElement.lang = tag
}
