import type { NameTable } from '#/texts/localized'
import names from './localeNames.json'

/** Names of the languages, by their codes. */
export const SeedLocalesTranslations = names as unknown as NameTable
