import { retry } from '#/basics/retry'
import { AppConfig } from '#/core/AppConfig'
import { ERROR_IDS } from '#/core/errorIds'
import { sha256 } from '#/platform/crypto'
import { itemsOf, read, type Stored, serverTime, transact, update } from '../database'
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

const packageOf = (number: number) => Math.ceil(number / 10)

/** The language as a key, without spaces and other signs. */
export const languageKeyOf = (language: string) => language.replace(AppConfig.DICTIONARY_LANGUAGE_REGEX, '')
export const cleanIdentifier = (identifier: string) => identifier.replace(AppConfig.FIREBASE_DB_IDENTIFIER_REGEX, '_')

/** What a word keeps on every device and in the cloud, whatever its number is. */
export const nameOf = ({ Misc, Word }: Pick<PersonalWord, 'Misc' | 'Word'>): string =>
  Misc ? cleanIdentifier(`verbaro_${Misc}`) : `word ${Word}`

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
  /** `highest` is the highest number that the device knows: a cloud restored from a backup may have forgotten it. */
  async reserveNumber(list: string[], highest = 0): Promise<number> {
    const count = (last: number | null) => Math.max(last ?? 0, highest) + 1
    const { value } = await transact<number>(path(...list, 'settings_autoIncrement'), count)
    return value ?? 1
  },

  /** A word that is there already keeps its number. Tries twice: a transaction fails when the connection breaks. */
  async put(list: string[], identifier: string, word: Partial<PersonalWord>, number: number): Promise<void> {
    const write = () =>
      transact<DictionaryItem>(path(...list, sha256(identifier)), (present) => {
        const ID = present?.Word?.ID ?? number
        return { Word: { ...word, ID, Package: packageOf(ID), Personal: true }, LastUpdate: serverTime }
      })
    await retry(write, { tries: 2, pause: 500 })
  },

  /** Old records have the identifier itself as their key. */
  async findKey(list: string[], identifier: string): Promise<string> {
    const plainKey = cleanIdentifier(identifier)
    const hashedKey = sha256(plainKey)
    const isHashed = (await read(path(...list, hashedKey))) !== null
    return isHashed ? hashedKey : plainKey
  },

  /**
   * Adds the words that a list has no record of, not even a removed one: all of them for a new account, and those that a
   * cloud restored from a backup has lost. A word whose number belongs to another one by now gets a new one. Returns
   * whether the list was empty before.
   */
  async addMissing(list: string[], words: readonly PersonalWord[], LastUpdate: unknown = serverTime): Promise<boolean> {
    const readAll = async () => itemsOf(await personalWords.changedSince(list, 0)).flatMap(({ Word }) => Word ?? [])
    const findMissing = (listed: readonly PersonalWord[]) => {
      const names = new Set(listed.map(nameOf))
      return words.filter((word) => !names.has(nameOf(word)))
    }
    const wordsBefore = await readAll()
    if (findMissing(wordsBefore).length === 0) return wordsBefore.length === 0
    // First, so that no other word gets one of their numbers meanwhile.
    const highest = Math.max(...words.map(({ ID }) => ID))
    await transact<number>(path(...list, 'settings_autoIncrement'), (last) => Math.max(last ?? 0, highest))
    const wordsNow = await readAll()
    const takenIds = new Set(wordsNow.map(({ ID }) => ID))
    const add = async (word: PersonalWord) => {
      const ID = takenIds.has(word.ID) ? await personalWords.reserveNumber(list) : word.ID
      return [sha256(nameOf(word)), { Word: { ...word, ID, Package: packageOf(ID) }, LastUpdate }]
    }
    await update(path(...list), Object.fromEntries(await Promise.all(findMissing(wordsNow).map(add))))
    return wordsNow.length === 0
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
      highest = 0,
    ): Promise<boolean> {
      const list = personalListOf(firebaseId, language, title)
      const number = await this.attempt('addToDictionary', () => personalWords.reserveNumber(list, highest))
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
