import locales from './locales.json'

export interface Locale {
  /** Name of the flag's picture. */
  image: string
  /** The language's name in itself. */
  label: string
  labelEn: string
  rtl?: boolean
}

/** By interface language. Beside the languages such a table has an entry "version": list them with `localeCodes`. */
export type LocaleTable = { readonly [code: string]: Locale | undefined }

export const SeedLocales = locales as unknown as LocaleTable

export const localeCodes = (table: LocaleTable) => Object.keys(table).filter((code) => code !== 'version')
