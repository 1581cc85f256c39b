import { getCurrentLocale } from './texts'

/** By interface language, or 'default'. */
export type Localized = Readonly<Record<string, string | undefined>>

/** In the interface's language, unless another is asked for. A plain text is the same in all. */
export const localized = (texts: Localized | string | null | undefined, code = getCurrentLocale()): string =>
  typeof texts === 'string' ? texts : texts?.[code] || texts?.default || ''
