import type { MilestoneDocument } from '#/core/records/MilestoneModel'
import type { SponsorRecord, TrikotFiles } from '#/core/records/SponsorModel'
import type { CatalogueDocument } from '#/core/records/TargetLanguageModel'
import type { SubtopicRow, TopicRow } from '#/storage/catalogue'
import type { NameTable } from '#/texts/localized'
import { LONGEST_DOWNLOAD } from '../connectionCheck'
import { entriesOf, itemsOf, read, readMap, type Stored } from '../database'
import type { FirebaseConnector } from '../FirebaseConnector'
import type { FirebaseDatabaseService } from '../FirebaseDatabaseService'
import { path } from '../path'
import { requestWithRetry } from '../requestWithRetry'

/** The versions of all that users share, and where the files of some of it lie. */
export type SyncVersions = Record<string, number | string>

interface LanguageTest {
  language: string
  title: string
  available: string[]
  courseTitles: string[]
  startpoints: number[]
  duration: number
}

/** As many values as the document store compares a field with in one query. */
const keysInQuery = 10

/**
 * A sponsor's record with lists that are lists: where items were taken out, the cloud leaves holes, and makes the list a map
 * by position when these are many.
 */
function withoutHoles<Value>(stored: Value): Value {
  if (typeof stored !== 'object') return stored
  const parts = entriesOf(stored as Stored<unknown>).map(([key, part]) => [key, withoutHoles(part)])
  const isList = parts.every(([key]) => /^\d+$/.test(`${key}`))
  return (isList ? parts.map(([, part]) => part) : Object.fromEntries(parts)) as Value
}

/** An operation that reads one place. */
function reading<Value>(name: string, ...place: string[]) {
  return function (this: FirebaseConnector): Promise<Value | null> {
    return this.attempt(name, () => read<Value>(path(...place)))
  }
}

/** The documents that changed after a time; of all courses, or of those whose keys are given. */
async function findChanged<Document>(collectionName: string, since: number, courseKeys?: readonly string[]) {
  const { collection, documents, getDocs, queryDocuments, where } = await import('../sdk')
  const ofCourses = courseKeys ? [where('languageTitle', 'in', courseKeys)] : []
  const changed = where('lastModified', '>', Number(since) || 0)
  const query = queryDocuments(collection(documents, collectionName), changed, ...ofCourses)
  const found = await requestWithRetry(() => getDocs(query), LONGEST_DOWNLOAD)
  return found.docs.map((document) => document.data() as Document)
}

async function findChangedOfCourses<Document>(name: string, since: number, courseKeys: readonly string[]) {
  const found: Document[] = []
  for (let start = 0; start < courseKeys.length; start += keysInQuery)
    found.push(...(await findChanged<Document>(name, since, courseKeys.slice(start, start + keysInQuery))))
  return found
}

/** What all users share. The app only reads it. */
export const commonData = {
  connector: {
    getSyncVersions: reading<SyncVersions>('getSyncVersions', 'SyncVersions'),
    getMilestonesSyncVersion: reading<number>('getMilestonesSyncVersion', 'SyncVersions', 'Milestones'),
    getNativeLanguages: reading<{ path: string; languages: string[]; checksum?: string }>(
      'getNativeLanguages',
      'Translations',
      'NativeLanguages',
    ),
    getCoursesTranslationsDisplayNames: reading<NameTable>(
      'getCoursesTranslationsDisplayNames',
      'Translations',
      'Courses',
      'DisplayNames',
    ),
    getCoursesTranslationsLanguages: reading<NameTable>(
      'getCoursesTranslationsLanguages',
      'Translations',
      'Courses',
      'Languages',
    ),
    getCoursesTranslationsTitles: reading<NameTable>(
      'getCoursesTranslationsTitles',
      'Translations',
      'Courses',
      'Titles',
    ),
    getLocalesTranslations: reading<NameTable>('getLocalesTranslations', 'Translations', 'Locales'),
    getLanguageTests: reading<Stored<LanguageTest>>('getLanguageTests', 'languageTests'),

    /** The courses of the catalogue that changed after a time. */
    getTargetLanguages(this: FirebaseConnector, since = 0): Promise<CatalogueDocument[]> {
      return this.attempt('getTargetLanguages', () => findChanged<CatalogueDocument>('Courses', since))
    },

    getTopicsSince(this: FirebaseConnector, since: number, courseKeys: readonly string[]): Promise<TopicRow[]> {
      return this.attempt('getTopicsSince', () => findChangedOfCourses<TopicRow>('Topics', since, courseKeys))
    },

    getSubtopicsSince(this: FirebaseConnector, since: number, courseKeys: readonly string[]): Promise<SubtopicRow[]> {
      return this.attempt('getSubtopicsSince', () => findChangedOfCourses<SubtopicRow>('Subtopics', since, courseKeys))
    },

    /** How many words each topic has, by course. */
    getTargetLanguagesTopics(this: FirebaseConnector): Promise<Record<string, object>> {
      return this.attempt('getTargetLanguagesTopics', async () => {
        const stored = await read<Record<string, object>>(path('TargetLanguagesTopics'))
        if (!stored) throw new Error('The cloud has no topics')
        const { Version: _, ...topics } = stored
        return topics
      })
    },

    getSponsors(this: FirebaseConnector): Promise<Record<string, SponsorRecord> | null> {
      return this.attempt('getSponsors', async () => {
        const sponsors = await readMap<SponsorRecord>(path('Communities'))
        return sponsors && Object.fromEntries(entriesOf(sponsors).map(([id, sponsor]) => [id, withoutHoles(sponsor)]))
      })
    },

    getSponsorTrikots(this: FirebaseConnector): Promise<Record<string, TrikotFiles> | null> {
      return this.attempt('getSponsorTrikots', () => readMap(path('SponsorTrikots')))
    },

    getMilestonesByCourse(this: FirebaseConnector, language: string, title: string): Promise<MilestoneDocument[]> {
      return this.attempt('getMilestonesByCourse', async () =>
        itemsOf(await read<Stored<MilestoneDocument>>(path('MilestonesV2', language + title))),
      )
    },

    getMilestonesBySponsor(this: FirebaseConnector, sponsorId: number | string): Promise<MilestoneDocument[]> {
      return this.attempt('getMilestonesBySponsor', async () =>
        itemsOf(await read<Stored<MilestoneDocument>>(path('MilestonesV2', sponsorId))),
      )
    },

    /** Rules for notifications, null without any. */
    getNotifications(this: FirebaseConnector): Promise<object[] | null> {
      return this.attempt('getNotifications', async () => {
        const rules = await read<Stored<object>>(path('ManagedNotifications'))
        return rules && itemsOf(rules)
      })
    },
  },

  service: {
    /** In the form of the stored records, whose fields begin with capitals. */
    async getLanguageTests(this: FirebaseDatabaseService): Promise<object[]> {
      return itemsOf(await this.firebaseConnector.getLanguageTests()).map((test) => ({
        Language: test.language,
        Title: test.title,
        Available: test.available,
        CourseTitles: test.courseTitles,
        Startpoints: test.startpoints,
        Duration: test.duration,
      }))
    },
  },
}
