import names from './localeNames.json'
import type { NameTable } from './names'

/** Names of the languages, by their codes. */
export const SeedLocalesTranslations = names as unknown as NameTable
