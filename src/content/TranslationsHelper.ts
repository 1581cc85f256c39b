import { readText, remove } from '#/platform/files'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { removeEntries } from '#/storage/entries'
import { localized, type NameTable } from '#/texts/localized'
import { getCurrentLocale, I18N_FILES, installTables, type TextTable } from '#/texts/texts'

interface CourseNames {
  DisplayNames: NameTable | null
  Languages: NameTable | null
  Titles: NameTable | null
}

/** The locales for message formats, by our codes. All others take "en": the texts have forms for "one" and "other" only. */
const messageLocales: Record<string, string> = { br: 'pt', cz: 'cs', er: 'es', ex: 'es' }

const tableKey = (code: string) => `translations.${code}`

const nameIn = (names: NameTable | null | undefined, key: string): string => localized(names?.[key])

/** Downloaded texts of the interface, and names of courses and languages in the learner's language. */
export const TranslationsHelper = {
  /** Puts the downloaded texts in place of the shipped ones, which stay for whatever the download lacks. */
  async setI18nTranslations(): Promise<void> {
    const values = new AsyncStorageService()
    if (!(await values.getTranslationsVersion())?.languages.length) return
    await installTables(async (code) => ({
      ...(await I18N_FILES[code]?.()),
      ...(await values.getItem<TextTable>(tableKey(code))),
    }))
  },

  /** Stores the tables that an archive has left in a folder, one file for each language. None if one can't be read. */
  async saveTranslations(folder: string, languages: readonly string[]): Promise<void> {
    const fileOf = (code: string) => `${folder}/${code}.json`
    const tables = new Map<string, TextTable>()
    try {
      for (const code of languages) tables.set(code, JSON.parse(await readText(fileOf(code))))
    } finally {
      // A later set may lack one of them, and must not find it here.
      for (const code of languages) await remove(fileOf(code))
    }
    const values = new AsyncStorageService()
    for (const [code, table] of tables) await values.setItem(tableKey(code), table)
  },

  /** Removes the downloaded texts, so that the shipped ones count again. */
  async removeTranslations(languages: readonly string[]): Promise<void> {
    if (languages.length === 0) return
    await removeEntries(languages.map(tableKey))
    await installTables(async (code) => I18N_FILES[code]?.())
  },

  getLocaleForMessageFormat: (): string => messageLocales[getCurrentLocale()] ?? 'en',

  /** "German 1 - Beginner"; without a name of its own a course is called by its language and title. */
  translateCourseDisplayName(
    language: string,
    title: string,
    { DisplayNames, Languages, Titles }: CourseNames,
  ): string {
    return (
      nameIn(DisplayNames, language + title) ||
      `${TranslationsHelper.translateCourseLanguage(language, Languages)} ${TranslationsHelper.translateCourseTitle(title, Titles)}`
    )
  },

  translateCourseLanguage: (language: string, names: NameTable | null): string => nameIn(names, language) || language,

  translateCourseTitle: (title: string, names: NameTable | null): string => nameIn(names, title) || title,

  /** The name of an interface language; empty when it is unknown. */
  translateLocale: (code: string, names: NameTable | null | undefined): string => nameIn(names, code),
}
