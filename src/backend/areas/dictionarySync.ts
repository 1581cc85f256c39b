import { AppConfig } from '#/core/AppConfig'
import { cleanCourseTitle, personalTitle } from '#/core/courseTitle'
import { dictionaryCode } from '#/core/dictionaryCode'
import { LanguageTables } from '#/core/LanguageTables'
import type { UserModel } from '#/core/records/UserModel'
import { WordModel } from '#/core/records/WordModel'
import { type MediaFile, type MediaKind, type PersonalCourse, SharedStorageService } from '#/core/SharedStorageService'
import { services } from '#/core/services'
import { exists } from '#/platform/files'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { courseDatabase, type WordRow } from '#/storage/schema'
import { entriesOf, itemsOf, type Stored, serverTimeOffset } from '../database'
import type { FirebaseDatabaseService } from '../FirebaseDatabaseService'
import { FirebaseStorageService } from '../FirebaseStorageService'
import { risingTime } from '../risingTime'
import {
  cleanIdentifier,
  type DictionaryItem,
  languageKeyOf,
  nameOf,
  type PersonalWord,
  personalListOf,
  personalWords,
} from './dictionary'
import { beginImport, type IndexChanges, indexChanges } from './dictionaryChanges'

/** What an import found, for the search index and for the words that are to go. */
export interface ImportSummary extends IndexChanges {
  deleteIds: number[]
  addedIds: number[]
  hasSyncedDictionary: boolean
  /** By the cloud's clock, and before it was asked: what changes after that belongs to the next run. */
  time: number
  /** From when on the cloud was asked. */
  since: number
}

export const mediaKinds: readonly MediaKind[] = ['verbaroImage', 'verbaroAudio', 'firebaseAudio']

const codeOf = (language: string) => LanguageTables.LLONGTOL[language] ?? language
const fileNameOf = (text: string) => text.replace(AppConfig.FIREBASE_DB_IDENTIFIER_REGEX, '')

/** Courses have names of their own for three languages: "Transptbr" is what the dictionary calls "Transbr". */
const fieldOf = (name: string) =>
  name.startsWith('Trans') ? `Trans${WordModel.mapLocale(name.slice('Trans'.length))}` : name

/**
 * The word as the device keeps it, with paths to its files, and a list of those that are still to be fetched. `storedRow`
 * is what the device has of a word that hasn't changed.
 */
async function prepare(
  word: PersonalWord,
  folder: string,
  missing: Record<MediaKind, MediaFile[]>,
  storedRow?: OwnRow,
): Promise<object> {
  const row: Record<string, unknown> & { Picture?: string; Soundfile?: string } = {}
  for (const [name, value] of Object.entries(word)) row[fieldOf(name)] = value
  if (word.Picture) {
    row.Picture = folder + word.Picture
    if (!(await exists(row.Picture))) missing.verbaroImage.push({ name: word.Picture })
  }
  if (word.VerbaroAudio) {
    row.Soundfile = `${folder}${fileNameOf(word.VerbaroAudio)}.mp3`
    if (!(await exists(row.Soundfile))) missing.verbaroAudio.push({ name: word.VerbaroAudio })
  }
  if (word.FirebaseAudio && storedRow?.Word === word.Word && storedRow.Soundfile && (await exists(storedRow.Soundfile)))
    row.Soundfile = storedRow.Soundfile
  else if (word.FirebaseAudio) {
    // Nothing may be left of a Japanese word's name, so its time alone has to tell the file from others.
    const time = risingTime()
    missing.firebaseAudio.push({ name: word.Word, time })
    row.Soundfile = `${folder}${fileNameOf(word.Word).slice(0, 30)}${time}.mp3`
  }
  return row
}

/** A word as the device keeps it. */
type OwnRow = WordRow & Pick<PersonalWord, 'Misc'> & { Soundfile?: string | null }

/** Turns the device's words back into the cloud's form: undoes `prepare`, and the import of translations. */
async function readPersonalWords(local: LocalDatabaseService, language: string, title: string) {
  const folder = `/${languageKeyOf(language)}/${title}/`
  const codes = Object.keys(LanguageTables.LTOLLONG).filter((code) => dictionaryCode(code) === code)
  const translations = await Promise.all(
    codes.map((code) => local._getTranslations(courseDatabase(language, title), code)),
  )
  return (await local.getAllWords(language, title)).map((row) => {
    const { Soundfile: _, Picture, ...word } = row as WordRow & { Picture?: string | null; Soundfile?: string | null }
    const texts = codes.map((code, index) => [`Trans${code}`, translations[index][word.ID]?.Word || null])
    return { ...word, ...Object.fromEntries(texts), Picture: Picture?.replace(folder, '') ?? null } as PersonalWord
  })
}

/** Fetches the files that imports have listed, and keeps those on the list that could not be had. */
async function fetchMedia(shared: SharedStorageService, firebaseId: string, language: string, title: string) {
  const { dictionaryMedia } = services
  if (!dictionaryMedia) return
  const storage = new FirebaseStorageService()
  const code = codeOf(language)
  const fetchFile: Record<MediaKind, (file: MediaFile) => Promise<unknown>> = {
    verbaroImage: async ({ name }) => dictionaryMedia.storeImage(name, language, title),
    verbaroAudio: async ({ name }) => dictionaryMedia.storeAudio(name, language, title),
    firebaseAudio: async ({ name, time }) => {
      if (!(await storage.audio(code, languageKeyOf(language), title, name, false, false, time)))
        throw new Error(`The cloud has no sound of "${name}"`)
    },
  }
  await Promise.all(
    mediaKinds.map(async (kind) => {
      const files = await shared.getMediaFilesToDownload(firebaseId, language, title, kind)
      if (files.length === 0) return
      const results = await Promise.allSettled(files.map(fetchFile[kind]))
      const fetched = files.filter((_, index) => results[index].status === 'fulfilled')
      if (fetched.length < files.length)
        console.warn(`${files.length - fetched.length} files of dictionary words could not be fetched`)
      // Another run may have changed the list meanwhile.
      const listed = await shared.getMediaFilesToDownload(firebaseId, language, title, kind)
      const missing = listed.filter(
        ({ name, time }) => !fetched.some((file) => file.name === name && file.time === time),
      )
      await shared.clearMediaFilesToDownload(firebaseId, language, title, kind)
      await shared.addMediaFileToDownload(firebaseId, language, title, kind, missing)
    }),
  )
}

/** The words of a course and their translations into the learner's language. */
async function textsOf(local: LocalDatabaseService, language: string, title: string): Promise<Set<string>> {
  const words = await local.getWords(language, title)
  return new Set(words.flatMap((word) => [word.getWord(), word.getTranslation() ?? '']))
}

const wordsOf = (items: Stored<DictionaryItem> | null) => itemsOf(items).flatMap(({ Word }) => Word ?? [])

/** Whether a word of the device has lost its number to another one, as the cloud was restored from a backup. */
function hasForgotten(items: Stored<DictionaryItem> | null, own: readonly OwnRow[]): boolean {
  const names = new Map(own.map((row) => [row.ID, nameOf(row)]))
  return wordsOf(items).some((word) => (names.get(word.ID) ?? nameOf(word)) !== nameOf(word))
}

function lacksAny(all: Stored<DictionaryItem> | null, own: readonly OwnRow[]): boolean {
  const names = new Set(wordsOf(all).map(nameOf))
  return own.some((row) => !names.has(nameOf(row)))
}

/** The words that the cloud has renumbered, by their numbers on this device. */
function findMoved(items: Stored<DictionaryItem> | null, own: readonly OwnRow[]): Map<number, PersonalWord> {
  const words = wordsOf(items)
  const isPresent = new Set(words.map((word) => `${word.ID} ${nameOf(word)}`))
  // Early clients may have left a removed record beside the present one.
  const removedFirst = [...words].sort((one, other) => Number(!!other.Deleted) - Number(!!one.Deleted))
  const byName = new Map(removedFirst.map((word) => [nameOf(word), word]))
  return new Map(
    own.flatMap((row) => {
      const word = byName.get(nameOf(row))
      return word && !isPresent.has(`${row.ID} ${nameOf(row)}`) ? [[row.ID, word]] : []
    }),
  )
}

/** Brings the words of the personal dictionary into courses on this device. */
export const dictionarySync = {
  service: {
    /** The word's number is new for this device, too, even if the cloud has forgotten some of its words. */
    async addToDictionary(
      this: FirebaseDatabaseService,
      firebaseId: string,
      language: string,
      title: string,
      identifier: string,
      word: Partial<PersonalWord>,
    ): Promise<boolean> {
      const own = await new LocalDatabaseService(this.logger).getAllWords(language, personalTitle(firebaseId, title))
      const highest = Math.max(0, ...own.map(({ ID }) => ID))
      const [key, languageKey] = [cleanIdentifier(identifier), languageKeyOf(language)]
      return this.firebaseConnector.addToDictionary(firebaseId, languageKey, title, key, word, highest)
    },

    /** True when there was anything new. Without media the words come at once, and their files in a later run. */
    async syncDictionary(
      this: FirebaseDatabaseService,
      user: UserModel,
      courses: readonly PersonalCourse[],
      withMedia = true,
    ): Promise<boolean> {
      const shared = new SharedStorageService()
      const values = new AsyncStorageService()
      const local = new LocalDatabaseService(this.logger)
      const firebaseId = user.getFirebaseId()
      const imports = courses.map(({ language, title }) => {
        const summary = this.getDictionaryItems(user, language, title, shared, values, local)
        // Its failure counts when it is awaited below.
        summary.catch(() => {})
        return { language, title: personalTitle(firebaseId, title), summary }
      })

      let hasNews = false
      for (const { language, title, summary } of imports) {
        const { deleteIds, addedIds, hasSyncedDictionary, since, time, ...index } = await summary
        hasNews ||= hasSyncedDictionary
        // A course that the learner has given up comes back with a new word, not because an old one has gone.
        if (addedIds.length > 0) await this.addUserLanguageIfNotExists(user, language, title, local)
        await local.forgetRemovedWords(user.getId(), courseDatabase(language, title), deleteIds, addedIds)
        await local.removeWordsAndProgresses(language, title, deleteIds, user.getId())

        const code = codeOf(language)
        await shared.removeWordsFromIndex(firebaseId, code, index.wordIndexDelete, index.wordIdentifierIndexDelete)
        // Another meaning of a removed word may still be there.
        const kept = index.wordIndexDelete.length > 0 ? await textsOf(local, language, title) : new Set<string>()
        const words = [...index.wordIndex, ...index.wordIndexDelete.filter((text) => kept.has(text))]
        await shared.addWordsToIndex(firebaseId, code, words, index.wordIdentifierIndex)
        await shared.setLastIndicesUpdate(firebaseId, language, title, time)

        await values.noteDictionaryUpdate(firebaseId, language, title, since, time)
      }
      // Files that can't be fetched stay listed for a later run.
      if (withMedia) for (const { language, title } of imports) await fetchMedia(shared, firebaseId, language, title)
      return hasNews
    },

    /** Imports the words of one list that changed since the last time. */
    async getDictionaryItems(
      this: FirebaseDatabaseService,
      user: UserModel,
      language: string,
      listTitle: string,
      shared: SharedStorageService,
      values: AsyncStorageService,
      local: LocalDatabaseService,
    ): Promise<ImportSummary> {
      const firebaseId = user.getFirebaseId()
      const title = personalTitle(firebaseId, listTitle)
      const languageKey = languageKeyOf(language)
      const { unlessAhead, nextTime } = await beginImport()
      const since = unlessAhead(await values.getLastDictionaryUpdate(firebaseId, language, title))
      const lastIndexUpdate = unlessAhead(await shared.getLastIndicesUpdate(firebaseId, language, title))
      const read = (since: number) =>
        this.firebaseConnector.getDictionaryItemsSince(firebaseId, languageKey, listTitle, since)
      const ownRows: readonly OwnRow[] = await local.getAllWords(language, title)
      let items = await read(since)
      const isWhole = ownRows.length > 0 && (since === 0 || hasForgotten(items, ownRows))
      if (isWhole && since > 0) items = await read(0)
      if (isWhole && lacksAny(items, ownRows)) {
        await this.sendForgottenWords(firebaseId, language, title, local)
        items = await read(0)
      }
      const moved = findMoved(items, ownRows)
      await local.renumberWords(user.getId(), language, title, moved)

      const summary: ImportSummary = {
        // A cloud restored from a backup brings back words that were removed here.
        ...indexChanges(items, isWhole ? 0 : lastIndexUpdate),
        deleteIds: [],
        addedIds: [],
        hasSyncedDictionary: items !== null,
        time: nextTime(items, since),
        since,
      }
      const rowsByName = new Map(isWhole ? ownRows.map((row) => [nameOf(row), row]) : [])
      const missing: Record<MediaKind, MediaFile[]> = { verbaroImage: [], verbaroAudio: [], firebaseAudio: [] }
      const rows: object[] = []
      for (const [, { Word: word }] of entriesOf(items)) {
        if (!word || !(word.Deleted || word.Word)) continue
        if (word.Deleted) summary.deleteIds.push(word.ID)
        else {
          // Progress under a number that the word has taken over is another word's.
          if (!moved.has(word.ID)) summary.addedIds.push(word.ID)
          rows.push(await prepare(word, `/${languageKey}/${title}/`, missing, rowsByName.get(nameOf(word))))
        }
      }

      for (const kind of mediaKinds)
        await shared.addMediaFileToDownload(firebaseId, language, title, kind, missing[kind])
      await local.createWordsTable(language, title)
      await local.updateWords(language, title, rows)
      return summary
    },

    /** Sends the words of own courses to an account that the user has just got. */
    async sendOwnWords(this: FirebaseDatabaseService, user: UserModel): Promise<void> {
      const local = new LocalDatabaseService(this.logger)
      const id = user.getFirebaseId()
      for (const { language, title } of await local.getOwnCourses(id)) {
        const time = Math.floor(Date.now() + (await serverTimeOffset()))
        // The device needn't download them again.
        if (await this.sendForgottenWords(id, language, title, local, time))
          await new AsyncStorageService().setLastDictionaryUpdate(id, language, title, time + 1)
      }
    },

    /** Sends the device's words that the cloud has no record of. Tells whether it had none at all. */
    async sendForgottenWords(
      this: FirebaseDatabaseService,
      firebaseId: string,
      language: string,
      title: string,
      local: LocalDatabaseService,
      time?: number,
    ): Promise<boolean> {
      const words = await readPersonalWords(local, language, title)
      const list = personalListOf(firebaseId, languageKeyOf(language), cleanCourseTitle(title))
      return this.firebaseConnector.attempt('sendOwnWords', () => personalWords.addMissing(list, words, time))
    },

    async addUserLanguageIfNotExists(
      this: FirebaseDatabaseService,
      user: UserModel,
      language: string,
      title: string,
      local: LocalDatabaseService,
    ): Promise<void> {
      await local.addUserLanguage(user, language, title)
    },
  },
}
