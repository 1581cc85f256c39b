import { AppConfig } from '#/core/AppConfig'
import { isPersonalCourse } from '#/core/courseTitle'
import { DataFunctions } from '#/core/DataFunctions'
import { dictionaryCode } from '#/core/dictionaryCode'
import { ErrorModel } from '#/core/ErrorModel'
import { ERROR_IDS } from '#/core/errorIds'
import { LanguageTables } from '#/core/LanguageTables'
import type { TargetLanguageModel } from '#/core/records/TargetLanguageModel'
import { WordModel } from '#/core/records/WordModel'
import { getCurrentLocale } from '#/texts/texts'
import { changeText, listKeys, readShared } from './entries'
import type { LocalDatabaseService } from './LocalDatabaseService'
import { replaceRows } from './replaceRows'
import { COLUMNS, courseDatabase, type WordRow } from './schema'
import { copyValue, type Row } from './table'

const {
  PACKAGE_TYPES,
  DB_NAME_COURSE_PACKAGES,
  TABLE_NAME_WORDS,
  TABLE_NAME_WORDS_VERSION,
  TABLE_NAME_COURSE_PACKAGES,
} = AppConfig

/** Files of words may hold null where a translation is missing. */
interface Translation {
  Word?: string | null
  Phrase?: string | null
}

/** The translations of a course into one language, by the ids of its words. */
export type Translations = Record<string, Translation | undefined>

const parse = (text: string | null): Translations => (text === null ? {} : (JSON.parse(text) ?? {}))

/** Language codes of word columns differ from the interface's in a few cases. */
const translationKey = (course: string, locale: string) => course + WordModel.mapLocale(locale)

/**
 * Takes the translations out of the rows: each language has an entry of its own, and only one is ever read. "Transde"
 * holds the translation into the language de, and "Phrasede" beside it that of the example sentence.
 */
function splitRows(rows: readonly (object | null | undefined)[]) {
  const words: object[] = []
  const translations: Record<string, Translations> = {}
  const readName = (field: string) => {
    if (!field.includes('Trans') || field.includes('Transliteration'))
      return { besideTranslation: field.startsWith('Phrase') && field.replace('Phrase', 'Trans') }
    const code = field.replace('Trans', '')
    translations[code] ??= {}
    return { ofLanguage: translations[code], phrase: `Phrase${code}` }
  }
  const names = new Map<string, ReturnType<typeof readName>>()
  for (const row of rows as readonly (Record<string, unknown> | null | undefined)[]) {
    if (!row) continue
    const id = String(row.ID)
    const word: Record<string, unknown> = {}
    for (const field in row) {
      let name = names.get(field)
      if (!name) {
        name = readName(field)
        names.set(field, name)
      }
      const value = row[field]
      if (value === undefined) continue
      if (name.ofLanguage)
        name.ofLanguage[id] = { Word: value as string, Phrase: row[name.phrase] as string | undefined }
      else if (!name.besideTranslation || !(name.besideTranslation in row))
        word[field] = typeof value === 'object' ? copyValue(value) : value
    }
    words.push(word)
  }
  return { words, translations }
}

/** The words of the courses, as they arrive from the back end. */
export const wordImport = {
  async updateWords(
    this: LocalDatabaseService,
    language: string,
    title: string,
    rows: readonly (object | null | undefined)[],
  ): Promise<void> {
    const { words, translations } = splitRows(rows)
    await Promise.all([
      this.databaseConnector.changeDatabase(courseDatabase(language, title), (store) => {
        store.createTable(TABLE_NAME_WORDS, COLUMNS.WORDS)
        store.insertOrUpdateMultiple(TABLE_NAME_WORDS, 'ID', words)
      }),
      ...Object.keys(translations).map((code) =>
        this.updateTranslationsInAsyncStorage(language, title, code, translations),
      ),
    ])
  },

  createWordsTable(this: LocalDatabaseService, language: string, title: string): Promise<void> {
    return this.databaseConnector.createTable(courseDatabase(language, title), TABLE_NAME_WORDS, COLUMNS.WORDS)
  },

  /** With their translations, so that other words can have their numbers. */
  async removeWords(
    this: LocalDatabaseService,
    language: string,
    title: string,
    ids: ReadonlySet<number>,
  ): Promise<void> {
    const course = courseDatabase(language, title)
    const keys = (await listKeys()).filter((key) => key.startsWith(course) && /^[a-z]+$/.test(key.slice(course.length)))
    for (const key of keys)
      await changeText(key, (text) => {
        const kept = Object.entries(parse(text)).filter(([id]) => !ids.has(Number(id)))
        return JSON.stringify(Object.fromEntries(kept))
      })
    await this.databaseConnector.deleteTableRows<WordRow>(course, TABLE_NAME_WORDS, ({ ID }) => ids.has(ID))
  },

  async checkDatabaseExists(this: LocalDatabaseService, database: string): Promise<boolean> {
    try {
      return (await this.databaseConnector.getCount(database, TABLE_NAME_WORDS)) > 0
    } catch {
      return false
    }
  },

  async hasWords(this: LocalDatabaseService, language: string, title: string): Promise<boolean> {
    const [words] = await this.getDownloadablePackages(language, title, PACKAGE_TYPES.WORDS)
    // While a course is loaded anew, its former words are still there.
    return words?.Downloaded || this.checkDatabaseExists(courseDatabase(language, title))
  },

  /** Whether the words of a course that has some, or may have, were never loaded. */
  async lacksWords(this: LocalDatabaseService, course: TargetLanguageModel): Promise<boolean> {
    const [language, title] = [course.getLanguage(), course.getTitle()]
    return course.getItems() !== 0 && !isPersonalCourse(title) && !(await this.hasWords(language, title))
  },

  /** Returns no row when the course's words were never imported. */
  async checkForWordsVersion(this: LocalDatabaseService, language: string, title: string): Promise<Row[]> {
    try {
      return await this.databaseConnector.changeDatabase(courseDatabase(language, title), (store) => {
        store.createTable(TABLE_NAME_WORDS, COLUMNS.WORDS)
        store.createTable(TABLE_NAME_WORDS_VERSION, COLUMNS.WORDS_VERSION)
        return store.queryAll(TABLE_NAME_WORDS_VERSION)
      })
    } catch (error) {
      this.logger.logWarning(error, ERROR_IDS.LOCALDATABASESERVICE_CHECK_FOR_WORDS_VERSION_01)
      throw error
    }
  },

  updateWordsVersion(this: LocalDatabaseService, language: string, title: string, version: number): Promise<void> {
    return this.databaseConnector.changeDatabase(courseDatabase(language, title), (store) =>
      replaceRows(store, TABLE_NAME_WORDS_VERSION, COLUMNS.WORDS_VERSION, [{ Version: version }]),
    )
  },

  /** Makes the next start load the course once more. */
  async resetWordsVersion(this: LocalDatabaseService, language: string, title: string): Promise<void> {
    for (const type of Object.values(PACKAGE_TYPES)) {
      const packages = DB_NAME_COURSE_PACKAGES + language + title + type
      await this.databaseConnector.dropTable(packages, TABLE_NAME_COURSE_PACKAGES)
    }
    await this.databaseConnector.deleteTableRows(courseDatabase(language, title), TABLE_NAME_WORDS_VERSION)
  },

  async getNumberOfRandomWords(
    this: LocalDatabaseService,
    language: string,
    title: string,
    count: number,
  ): Promise<Row[]> {
    const course = courseDatabase(language, title)
    const words = await this.databaseConnector.lookAtTable(course, TABLE_NAME_WORDS)
    if (words.length <= count) throw ErrorModel.createFromParams(9999, 'Words do not exist')
    const drawn = new Set(DataFunctions.shuffle(words.map(({ ID }) => ID)).slice(0, count))
    const rows = await this.databaseConnector.queryTable(course, TABLE_NAME_WORDS, {
      query: ({ ID }) => drawn.has(ID),
    })
    return DataFunctions.shuffle(rows)
  },

  getAllWords(this: LocalDatabaseService, language: string, title: string): Promise<WordRow[]> {
    return this.databaseConnector.queryTable<WordRow>(courseDatabase(language, title), TABLE_NAME_WORDS)
  },

  async getWords(this: LocalDatabaseService, language: string, title: string): Promise<WordModel[]> {
    return this._createWords(courseDatabase(language, title), await this.getAllWords(language, title))
  },

  async getWord(this: LocalDatabaseService, language: string, title: string, text: string): Promise<WordModel> {
    const course = courseDatabase(language, title)
    const query = { Word: text }
    const rows = await this.databaseConnector.queryTable<WordRow>(course, TABLE_NAME_WORDS, { query })
    if (rows.length === 0) throw ErrorModel.createFromParams(2400, 'Word not found')
    const [word] = await this._createWords(course, rows.slice(0, 1))
    return word
  },

  /** Words with their translations into the interface's language. */
  _createWords(this: LocalDatabaseService, course: string, rows: readonly object[]): Promise<WordModel[]> {
    const locale = getCurrentLocale()
    return this.getTranslationsForWords(course, locale, WordModel.createFromObjectMultiple(rows, locale))
  },

  async getTranslationsForWords(
    this: LocalDatabaseService,
    course: string,
    locale: string,
    words: WordModel[],
  ): Promise<WordModel[]> {
    const translations = await this._getTranslations(course, locale)
    // In the language that one learns, the dictionary has each word as its own translation.
    const canBeItself =
      isPersonalCourse(course) && course.split('__')[0] === LanguageTables.LTOLLONG[dictionaryCode(locale)]
    for (const word of words) {
      const translation = translations[word.getId()]
      const isItself = canBeItself && translation?.Word === word.getWord()
      word._setTranslation(isItself ? '' : (translation?.Word ?? ''))
      word._setPhraseTranslation(translation?.Phrase ?? '')
    }
    return words
  },

  /** A course's translations into one language, to look at only; none when they can't be read. */
  async _getTranslations(this: LocalDatabaseService, course: string, locale: string): Promise<Translations> {
    try {
      const own = await readShared(translationKey(course, locale), parse)
      const standIn = dictionaryCode(locale)
      return standIn === locale ? own : { ...(await readShared(translationKey(course, standIn), parse)), ...own }
    } catch (error) {
      this.logger.logWarning(error, ERROR_IDS.LOCALDATABASESERVICE_GET_TRANSLATIONS_FOR_WORDS)
      return {}
    }
  },

  /** Adds one language's translations to the stored ones, and the stored ones to the given map. */
  updateTranslationsInAsyncStorage(
    this: LocalDatabaseService,
    language: string,
    title: string,
    code: string,
    translations: Record<string, Translations>,
  ): Promise<void> {
    return changeText(language + title + code, (text) => {
      const stored = parse(text)
      const added = translations[code]
      for (const id in stored) added[id] ??= stored[id]
      return JSON.stringify(added)
    })
  },

  /** Leaves out words without a meaning to translate: they teach a sound, and their translation is "-". */
  async filterOutPhonicsWords<Word extends { readonly ID: number }>(
    this: LocalDatabaseService,
    rows: readonly Word[],
    course: string,
  ): Promise<Word[]> {
    const translations = await this._getTranslations(course, getCurrentLocale())
    return rows.filter(({ ID }) => translations[ID]?.Word !== '-')
  },
}
