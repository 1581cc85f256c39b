import { getCurrentLocale } from './texts'

/** The address for the interface language out of addresses by code, else the English one: not every language has its own page. */
export function languagePage(pages: Readonly<Record<string, string | undefined>>, locale = getCurrentLocale()): string {
  return pages[locale] || pages.en || ''
}
