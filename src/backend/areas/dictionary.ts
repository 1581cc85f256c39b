import { AppConfig } from '#/core/AppConfig'
import { ERROR_IDS } from '#/core/errorIds'
import { sha256 } from '#/platform/crypto'
import { read, type Stored, serverTime, transact, update } from '../database'
import type { FirebaseConnector } from '../FirebaseConnector'
import type { FirebaseDatabaseService } from '../FirebaseDatabaseService'
import { path } from '../path'

/** A word that the user took from the dictionary. */
export interface PersonalWord {
  ID: number
  Package: number
  Personal: true
  Word: string
  Phrase?: string
  Picture?: string
  Link?: string
  Definition?: string
  Distractors?: string[]
  /** The id of the dictionary's sense. */
  Misc?: string
  /** The id of the dictionary's pronunciation. */
  VerbaroAudio?: string
  /** Set when the cloud is to speak the word. */
  FirebaseAudio?: string
  Deleted?: true
  /** `Transde` and the like. */
  [translation: `Trans${string}`]: string | undefined
}

export interface DictionaryItem {
  Word?: PersonalWord
  /** By the cloud's clock. */
  LastUpdate: number
}

export interface MissingTranslations {
  translations: { WordIdentifier: string; Language: string }[]
  languages: string[]
}

const wordsPerPackage = 10

/** Languages with spaces and other signs in their names are keys without them. */
export const languageKeyOf = (language: string) => language.replace(AppConfig.DICTIONARY_LANGUAGE_REGEX, '')
export const cleanIdentifier = (identifier: string) => identifier.replace(AppConfig.FIREBASE_DB_IDENTIFIER_REGEX, '_')

/** Where the words of a personal course are. */
export const personalListOf = (firebaseId: string, language: string, title: string): string[] => [
  'users',
  firebaseId,
  'Courses',
  language,
  title,
]

/** The records of a list, as the app and its extension both write them. */
export const personalWords = {
  async takeNumber(list: string[]): Promise<number> {
    const { value } = await transact<number>(path(...list, 'settings_autoIncrement'), (last) => (last ?? 0) + 1)
    return value ?? 1
  },

  /** A word that is there already keeps its number. */
  async put(list: string[], identifier: string, word: Partial<PersonalWord>, number: number): Promise<void> {
    await transact<DictionaryItem>(path(...list, sha256(identifier)), (present) => {
      const ID = present?.Word?.ID ?? number
      const Package = Math.ceil(ID / wordsPerPackage)
      return { Word: { ...word, ID, Package, Personal: true }, LastUpdate: serverTime }
    })
  },

  /** Old records have the identifier itself as their key. */
  async findKey(list: string[], identifier: string): Promise<string> {
    const plainKey = cleanIdentifier(identifier)
    const hashedKey = sha256(plainKey)
    const isHashed = (await read(path(...list, hashedKey))) !== null
    return isHashed ? hashedKey : plainKey
  },

  /** Gives a list its first words. One that has some already stays as it is, and gives false. */
  async fill(list: string[], words: readonly PersonalWord[], LastUpdate: number): Promise<boolean> {
    if (await read(path(...list, 'settings_autoIncrement'))) return false
    const entries = words.map((Word) => {
      const key = sha256(cleanIdentifier(Word.Misc ? `verbaro_${Word.Misc}` : `word ${Word.ID}`))
      return [key, { Word, LastUpdate }]
    })
    const last = Math.max(0, ...words.map(({ ID }) => ID))
    await update(path(...list), { ...Object.fromEntries(entries), settings_autoIncrement: last })
    return true
  },

  /** The record stays, so that every device learns of the removal. */
  async markDeleted(list: string[], key: string): Promise<void> {
    await transact<DictionaryItem>(path(...list, key), (present) =>
      present?.Word ? { Word: { ...present.Word, Deleted: true }, LastUpdate: serverTime } : present,
    )
  },

  changedSince: (list: string[], since: number): Promise<Stored<DictionaryItem> | null> =>
    read(path(...list), { orderBy: 'LastUpdate', from: since }),
}

/** The personal dictionary: a list of words for each language, from which every device makes a course. */
export const dictionary = {
  connector: {
    /** False when the word could not be written. */
    async addToDictionary(
      this: FirebaseConnector,
      firebaseId: string,
      language: string,
      title: string,
      identifier: string,
      word: Partial<PersonalWord>,
    ): Promise<boolean> {
      const list = personalListOf(firebaseId, language, title)
      const number = await this.attempt('addToDictionary', () => personalWords.takeNumber(list))
      try {
        await personalWords.put(list, identifier, word, number)
        return true
      } catch (error) {
        this.logger.logWarning(error, ERROR_IDS.FIREBASECONNECTOR_ADD_TO_DICTIONARY_01)
        return false
      }
    },

    async removeFromDictionary(
      this: FirebaseConnector,
      firebaseId: string,
      language: string,
      title: string,
      identifier: string,
    ): Promise<true> {
      const list = personalListOf(firebaseId, language, title)
      const key = await personalWords.findKey(list, identifier)
      await this.attempt('removeFromDictionary', () => personalWords.markDeleted(list, key))
      return true
    },

    getDictionaryItemsSince(
      this: FirebaseConnector,
      firebaseId: string,
      language: string,
      title: string,
      since: number,
    ): Promise<Stored<DictionaryItem> | null> {
      return this.attempt('getDictionaryItemsSince', () =>
        personalWords.changedSince(personalListOf(firebaseId, language, title), since),
      )
    },

    /** Which words lack a translation, `Transde` for one, and which languages have words at all. */
    getMissingTranslations(
      this: FirebaseConnector,
      firebaseId: string,
      field: `Trans${string}`,
    ): Promise<MissingTranslations> {
      return this.attempt('getMissingTranslations', async () => {
        type Lists = Record<string, { Personal?: Record<string, DictionaryItem | number> }>
        const lists = Object.entries((await read<Lists>(path('users', firebaseId, 'Courses'))) ?? {})
        const translations = lists.flatMap(([Language, { Personal }]) =>
          Object.values(Personal ?? {}).flatMap((item) => {
            const word = typeof item === 'object' ? item.Word : undefined
            return word?.Misc && !word.Deleted && !word[field] ? [{ WordIdentifier: word.Misc, Language }] : []
          }),
        )
        return { translations, languages: lists.map(([language]) => language) }
      })
    },

    async addTranslationOfWord(
      this: FirebaseConnector,
      firebaseId: string,
      language: string,
      title: string,
      identifier: string,
      field: `Trans${string}`,
      translation: string,
    ): Promise<void> {
      const list = personalListOf(firebaseId, language, title)
      const plain = await read<DictionaryItem>(path(...list, identifier))
      const key = plain && !plain.Word?.Deleted ? identifier : sha256(identifier)
      await this.attempt('addTranslationOfWord', () =>
        transact<DictionaryItem>(path(...list, key), (present) =>
          present?.Word ? { Word: { ...present.Word, [field]: translation }, LastUpdate: serverTime } : present,
        ),
      )
    },
  },

  service: {
    addToDictionary(
      this: FirebaseDatabaseService,
      firebaseId: string,
      language: string,
      title: string,
      identifier: string,
      word: Partial<PersonalWord>,
    ): Promise<boolean> {
      const key = cleanIdentifier(identifier)
      return this.firebaseConnector.addToDictionary(firebaseId, languageKeyOf(language), title, key, word)
    },

    removeFromDictionary(
      this: FirebaseDatabaseService,
      firebaseId: string,
      language: string,
      title: string,
      identifier: string,
    ): Promise<true> {
      return this.firebaseConnector.removeFromDictionary(firebaseId, languageKeyOf(language), title, identifier)
    },

    addTranslationOfWord(
      this: FirebaseDatabaseService,
      firebaseId: string,
      language: string,
      title: string,
      identifier: string,
      field: `Trans${string}`,
      translation: string,
    ): Promise<void> {
      const key = languageKeyOf(language)
      return this.firebaseConnector.addTranslationOfWord(firebaseId, key, title, identifier, field, translation)
    },
  },
}
