import names from './courseLanguageNames.json'
import type { NameTable } from './names'

/** Names of the course languages, by the names that courses carry ("Deutsch"). */
export const SeedCoursesLanguagesTranslations = names as unknown as NameTable
