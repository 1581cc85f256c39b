import type { NameTable } from '#/texts/localized'
import names from './courseLanguageNames.json'

/** Names of the course languages, by the names that courses carry ("Deutsch"). */
export const SeedCoursesLanguagesTranslations = names as unknown as NameTable
