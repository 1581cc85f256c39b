import { readWindowValue } from '#/platform/ownWindow'
import { changeItem, getItem, listKeys, removeItem, setItem } from '#/platform/sharedStore'
import { AppConfig } from './AppConfig'
import { EncryptionHelper } from './EncryptionHelper'
import { UserModel } from './records/UserModel'

const { APP_GROUP, APP_INDICES_GROUP } = AppConfig

/** From a word, or the id of a dictionary sense, to the languages of the personal courses that hold it. */
export type WordIndex = Record<string, string[]>

export interface PersonalCourse {
  language: string
  title: string
}

export type MediaKind = 'verbaroImage' | 'verbaroAudio' | 'firebaseAudio'

export interface MediaFile {
  name: string
  time?: number
}

async function read<Value>(group: string, key: string, missing: Value): Promise<Value> {
  const text = await getItem(group, key)
  return text ? (JSON.parse(text) ?? missing) : missing
}

const write = (group: string, key: string, value: unknown) => setItem(group, key, JSON.stringify(value))

const WORDS = 'wordIndex'
const IDENTIFIERS = 'wordIdentifierIndex'

const letterOf = (word: string) => word.charAt(0).toLowerCase()
const indexKey = (index: string, uid: string, letter: string) => `${index}.${uid}.personal.${letter}`

const readIndex = (index: string, uid: string, letter: string): Promise<WordIndex> =>
  read<WordIndex>(APP_INDICES_GROUP, indexKey(index, uid, letter), {})

async function findLanguages(index: string, uid: string, word: string): Promise<string[]> {
  const entries = await readIndex(index, uid, letterOf(word))
  return Object.hasOwn(entries, word) ? [...new Set(entries[word])] : []
}

/** Sets each word's languages to what `change` returns for them; undefined leaves the word as it is. */
async function changeIndex(
  index: string,
  uid: string,
  words: readonly string[],
  change: (languages: string[]) => string[] | undefined,
) {
  for (const letter of new Set(words.map(letterOf))) {
    // An entry holds the words of all courses, and the app and its extension both change it.
    await changeItem(APP_INDICES_GROUP, indexKey(index, uid, letter), (text) => {
      const entries = new Map<string, string[]>(Object.entries((text && JSON.parse(text)) || {}))
      for (const word of words) {
        const languages = letterOf(word) === letter && change([...new Set(entries.get(word))])
        if (!languages) continue
        if (languages.length > 0) entries.set(word, languages)
        else entries.delete(word)
      }
      return JSON.stringify(Object.fromEntries(entries))
    })
  }
}

const updateKey = (uid: string, language: string, title: string) => `lastIndicesUpdate.${uid}${language}${title}`

const mediaKey = (uid: string, language: string, title: string, kind: MediaKind) =>
  `mediaFiles.${uid}${language.replace(AppConfig.DICTIONARY_LANGUAGE_REGEX, '')}${title}${kind}`

/** What the app and the dictionary extension, a process of its own, tell each other. */
export class SharedStorageService {
  /** Mail and password go into the secure store. */
  async setUser(user: UserModel): Promise<void> {
    await EncryptionHelper.encryptUserCredentialsFromModel(UserModel.getByValue(user))
    await write(APP_GROUP, 'user', { ...UserModel.serialize(user), Mail: '', Password: '' })
  }

  async getUser(): Promise<UserModel | null> {
    const row = await read<object | null>(APP_GROUP, 'user', null)
    if (!row) return null
    const user = UserModel.createFromObject(row)
    await EncryptionHelper.addCredentialsToUser(user)
    return user
  }

  /** Removes the user, the index of their own words, and the list of missing files. */
  async removeUser(firebaseId: string): Promise<void> {
    for (const key of await listKeys(APP_INDICES_GROUP))
      if (key.includes(firebaseId)) await removeItem(APP_INDICES_GROUP, key)
    for (const key of await listKeys(APP_GROUP))
      if (key.startsWith(`mediaFiles.${firebaseId}`)) await removeItem(APP_GROUP, key)
    await this.releaseUser(firebaseId)
  }

  /** Ends the dictionary in other apps after a logout. All the rest stays for the next login. */
  async releaseUser(firebaseId: string): Promise<void> {
    // Another user may be current by now.
    const isOwn = (text: string) => JSON.parse(text)?.FirebaseId === firebaseId
    await changeItem(APP_GROUP, 'user', (text) => (text && !isOwn(text) ? text : 'null'))
  }

  /** For a user who gets another account: the extension finds their words by its id. */
  async moveUser(oldAccountId: string, newAccountId: string): Promise<void> {
    for (const group of [APP_GROUP, APP_INDICES_GROUP])
      for (const key of (await listKeys(group)).filter((key) => key.includes(oldAccountId))) {
        const text = await getItem(group, key)
        if (text !== null) await setItem(group, key.replaceAll(oldAccountId, newAccountId), text)
      }
    await this.removeUser(oldAccountId)
  }

  setColorPrimary(color: string): Promise<void> {
    return setItem(APP_GROUP, 'colorPrimary', color)
  }

  getColorPrimary(): Promise<string | null> {
    return getItem(APP_GROUP, 'colorPrimary')
  }

  setSponsorDictionaries(dictionaries: readonly string[]): Promise<void> {
    return write(APP_GROUP, 'sponsorDictionaries', dictionaries)
  }

  getSponsorDictionaries(): Promise<string[]> {
    return read<string[]>(APP_GROUP, 'sponsorDictionaries', [])
  }

  setSponsorDict(state: string): Promise<void> {
    return setItem(APP_GROUP, 'sponsorDict', state)
  }

  getSponsorDict(): Promise<string | null> {
    return getItem(APP_GROUP, 'sponsorDict')
  }

  getTargetLanguages(): Promise<string[]> {
    return read<string[]>(APP_GROUP, 'targetLanguages', [])
  }

  removeTargetLanguages(): Promise<void> {
    return removeItem(APP_GROUP, 'targetLanguages')
  }

  getCustomLanguages(): Promise<string[]> {
    return read<string[]>(APP_GROUP, 'customLanguages', [])
  }

  removeCustomLanguages(): Promise<void> {
    return removeItem(APP_GROUP, 'customLanguages')
  }

  /** Keeps the first three. Fails while no user is stored. */
  async setDictionaryLanguages(codes: readonly (string | null | undefined)[]): Promise<void> {
    const languages = [...new Set(codes.filter(Boolean))].slice(0, 3)
    await write(APP_GROUP, await this.getDictionaryLanguagesKey(), languages)
  }

  async getDictionaryLanguages(): Promise<string[]> {
    const codes = await read<(string | null)[]>(APP_GROUP, await this.getDictionaryLanguagesKey(), [])
    return codes.filter((code) => code !== null)
  }

  private async getDictionaryLanguagesKey() {
    const windowUser = readWindowValue('learner')
    if (windowUser) return `dictionaryLanguages${windowUser.account}`
    const user = await this.getUser()
    if (!user) throw new Error('There is no stored user to have dictionary languages')
    return `dictionaryLanguages${user.getFirebaseId()}`
  }

  setWordsIndex(uid: string, letter: string, index: WordIndex): Promise<void> {
    return write(APP_INDICES_GROUP, indexKey(WORDS, uid, letter), index)
  }

  setWordsIdentifierIndex(uid: string, letter: string, index: WordIndex): Promise<void> {
    return write(APP_INDICES_GROUP, indexKey(IDENTIFIERS, uid, letter), index)
  }

  getWordIndex(uid: string, letter: string): Promise<WordIndex> {
    return readIndex(WORDS, uid, letter)
  }

  getWordIdentifierIndex(uid: string, letter: string): Promise<WordIndex> {
    return readIndex(IDENTIFIERS, uid, letter)
  }

  isWordInIndices(uid: string, word: string): Promise<string[]> {
    return findLanguages(WORDS, uid, word)
  }

  isWordIdentifierInIndices(uid: string, identifier: string): Promise<string[]> {
    return findLanguages(IDENTIFIERS, uid, identifier)
  }

  async addWordsToIndex(
    uid: string,
    code: string,
    words: readonly string[],
    identifiers: readonly string[],
  ): Promise<void> {
    const add = (languages: string[]) => [...new Set([...languages, code])]
    await changeIndex(WORDS, uid, words, add)
    await changeIndex(IDENTIFIERS, uid, identifiers, add)
  }

  async removeWordsFromIndex(
    uid: string,
    code: string,
    words: readonly string[],
    identifiers: readonly string[],
  ): Promise<void> {
    const remove = (languages: string[]) =>
      languages.includes(code) ? languages.filter((language) => language !== code) : undefined
    await changeIndex(WORDS, uid, words, remove)
    await changeIndex(IDENTIFIERS, uid, identifiers, remove)
  }

  getLastIndicesUpdate(uid: string, language: string, title: string): Promise<number> {
    return read(APP_INDICES_GROUP, updateKey(uid, language, title), 0)
  }

  setLastIndicesUpdate(uid: string, language: string, title: string, time = Date.now()): Promise<void> {
    return write(APP_INDICES_GROUP, updateKey(uid, language, title), time)
  }

  /** Courses that the extension has filled and the app has still to add to the user's; null when there are none. */
  async getPersonalCourses(uid: string): Promise<PersonalCourse[] | null> {
    return uid ? read<PersonalCourse[] | null>(APP_GROUP, `userLanguages.${uid}`, null) : null
  }

  async addPersonalCourses(uid: string, courses: readonly PersonalCourse[]): Promise<void> {
    const pending = (await this.getPersonalCourses(uid)) ?? []
    for (const { language, title } of courses) {
      if (!pending.some((course) => course.language === language && course.title === title))
        pending.push({ language, title })
    }
    await write(APP_GROUP, `userLanguages.${uid}`, pending)
  }

  resetPersonalCourses(uid: string): Promise<void> {
    return write(APP_GROUP, `userLanguages.${uid}`, null)
  }

  getMediaFilesToDownload(uid: string, language: string, title: string, kind: MediaKind): Promise<MediaFile[]> {
    return read<MediaFile[]>(APP_GROUP, mediaKey(uid, language, title, kind), [])
  }

  async addMediaFileToDownload(
    uid: string,
    language: string,
    title: string,
    kind: MediaKind,
    files: readonly MediaFile[],
  ): Promise<void> {
    const pending = await this.getMediaFilesToDownload(uid, language, title, kind)
    await write(APP_GROUP, mediaKey(uid, language, title, kind), [...pending, ...files])
  }

  clearMediaFilesToDownload(uid: string, language: string, title: string, kind: MediaKind): Promise<void> {
    return write(APP_GROUP, mediaKey(uid, language, title, kind), [])
  }
}
