import { getCurrentLocale } from './texts'

/** What a record says in each interface language; "default" stands for the others. */
export type Localized<Value = string> = Readonly<Record<string, Value>>

/** The names of things, such as courses or languages. Tables as they are stored also have an entry "version". */
export type NameTable = Readonly<Record<string, Localized | undefined>>

/** In the learner's language, or another one. Some records have no text at all, and some a plain text. */
export const localized = (texts: Localized | string | null | undefined, locale = getCurrentLocale()): string =>
  typeof texts === 'string' ? texts : texts?.[locale] || texts?.default || ''
