import { AppConfig } from '#/core/AppConfig'
import type { SubtopicArticle, SubtopicAudio, SubtopicExercise, SubtopicVideo } from '#/core/records/lessons'
import { MilestoneModel } from '#/core/records/MilestoneModel'
import { type CatalogueRow, TargetLanguageModel } from '#/core/records/TargetLanguageModel'
import type { Localized } from '#/texts/localized'
import type { LocalDatabaseService } from './LocalDatabaseService'
import { replaceRows } from './replaceRows'
import { COLUMNS } from './schema'
import type { TableStore } from './TableStore'
import type { Query } from './table'

const {
  DB_NAME_COURSE_PACKAGES,
  DB_NAME_MILESTONES,
  DB_NAME_SUBTOPICS,
  DB_NAME_TARGET_LANGUAGES,
  DB_NAME_TOPICS,
  TABLE_NAME_COURSE_PACKAGES,
  TABLE_NAME_COURSES,
  TABLE_NAME_MILESTONES,
  TABLE_NAME_SUBTOPICS,
  TABLE_NAME_TOPICS,
} = AppConfig

type PackageType = (typeof AppConfig.PACKAGE_TYPES)[keyof typeof AppConfig.PACKAGE_TYPES]

/** A document of the back end, with its time of change. */
interface Content {
  id: string
  /** The key of its course: language and title. */
  languageTitle: string
  lastModified: number
  ordering: number
  name: Localized
  imagePath?: string | null
  /** The document is to be deleted. */
  outdated?: boolean
}

export type TopicRow = Content

export interface SubtopicRow extends Content {
  topicId: string
  /** The ids of its words. */
  words?: string[] | null
  exercise?: SubtopicExercise | null
  video?: SubtopicVideo | null
  audio?: SubtopicAudio | null
  article?: SubtopicArticle | null
}

export interface PackageRow {
  ID: number
  PackageName: string
  PackagePath: string
  Downloaded: boolean
}

const noText = { default: '' }

/** As version and as number of words. */
const UNKNOWN = -1

const unknownCourse = (language: string, title: string): CatalogueRow => ({
  language,
  title,
  version: UNKNOWN,
  items: UNKNOWN,
  ordering: 0,
  lastModified: 0,
  available: [],
  description: noText,
  privacyPolicy: noText,
  termsConditions: noText,
  category: '',
  copyright: '',
  image: '',
  publisherLogo: '',
  size: '',
  videoURI: '',
  feldor: false,
  community: false,
  monoLingual: false,
  manualWordsSelection: false,
  videoFullscreen: false,
  topics: false,
  topicImages: false,
  subtopics: false,
  subtopicImages: false,
})

const BY_ORDERING = [['ordering', 'ASC']] as const

/** Replaces the documents with the same ids, and returns the time of the newest change. */
async function replaceContents(
  { databaseConnector }: LocalDatabaseService,
  database: string,
  table: string,
  columns: readonly string[],
  contents: readonly Content[],
): Promise<number> {
  await databaseConnector.changeDatabase(database, (store) => {
    store.createTable(table, columns)
    const replaced = new Set(contents.map(({ id }) => id))
    store.deleteRows<Content>(table, ({ id }) => replaced.has(id))
    const newest = new Map(contents.map((content) => [content.id, content]))
    for (const content of newest.values()) if (!content.outdated) store.insert(table, content)
  })
  return contents.reduce((latest, { lastModified }) => Math.max(latest, lastModified || 0), 0)
}

/** What the back end offers: courses, their topics and packages, and milestones. All users share it. */
export const catalogue = {
  /** A catalogue that can't be read any more begins anew. */
  updateTargetLanguages(this: LocalDatabaseService, rows: readonly CatalogueRow[]): Promise<void> {
    const update = (store: TableStore) => {
      store.createTable(TABLE_NAME_COURSES, COLUMNS.COURSES)
      for (const row of rows) {
        store.deleteRows<CatalogueRow>(TABLE_NAME_COURSES, { language: row.language, title: row.title })
        store.insert(TABLE_NAME_COURSES, row)
      }
    }
    return this.databaseConnector.changeDatabase(DB_NAME_TARGET_LANGUAGES, update, { replacesDamaged: true })
  },

  async getTargetLanguages(this: LocalDatabaseService, isCommunity = false): Promise<TargetLanguageModel[]> {
    const rows = await queryCourses(this, isCommunity ? { community: true } : {})
    return TargetLanguageModel.createFromObjectMultiple(rows.filter(({ version }) => version !== UNKNOWN))
  },

  /** Notes that the cloud's catalogue lacks the course, too: it has no words, until a newer catalogue says otherwise. */
  noteMissingCourse(this: LocalDatabaseService, language: string, title: string): Promise<void> {
    return this.updateTargetLanguages([{ ...unknownCourse(language, title), items: 0 }])
  },

  /** For a course that the device's catalogue lacks, an entry with -1 as version and as number of words: it may be new. */
  async getTargetLanguage(this: LocalDatabaseService, language: string, title: string): Promise<TargetLanguageModel> {
    const [row] = await queryCourses(this, { language, title })
    return row
      ? TargetLanguageModel.createFromObject(row)
      : TargetLanguageModel._createFromRow(unknownCourse(language, title))
  },

  async getTargetLanguageWordsCount(this: LocalDatabaseService, language: string, title: string): Promise<number> {
    const [row] = await queryCourses(this, { language, title })
    return row?.items ?? 0
  },

  updateTopics(this: LocalDatabaseService, topics: readonly TopicRow[]): Promise<number> {
    return replaceContents(this, DB_NAME_TOPICS, TABLE_NAME_TOPICS, COLUMNS.TOPICS, topics)
  },

  getTopics(this: LocalDatabaseService, course: string): Promise<TopicRow[]> {
    return this.databaseConnector.queryTable<TopicRow>(DB_NAME_TOPICS, TABLE_NAME_TOPICS, {
      query: { languageTitle: course },
      sort: BY_ORDERING,
    })
  },

  async getTopic(this: LocalDatabaseService, id: string): Promise<TopicRow | undefined> {
    const query = { id }
    return (await this.databaseConnector.queryTable<TopicRow>(DB_NAME_TOPICS, TABLE_NAME_TOPICS, { query }))[0]
  },

  updateSubtopics(this: LocalDatabaseService, subtopics: readonly SubtopicRow[]): Promise<number> {
    return replaceContents(this, DB_NAME_SUBTOPICS, TABLE_NAME_SUBTOPICS, COLUMNS.SUBTOPICS, subtopics)
  },

  getSubtopics(this: LocalDatabaseService, course: string, topicId?: string): Promise<SubtopicRow[]> {
    return this.databaseConnector.queryTable<SubtopicRow>(DB_NAME_SUBTOPICS, TABLE_NAME_SUBTOPICS, {
      query: topicId ? { languageTitle: course, topicId } : { languageTitle: course },
      sort: BY_ORDERING,
    })
  },

  async getSubtopic(this: LocalDatabaseService, id: string): Promise<SubtopicRow | undefined> {
    const query = { id }
    return (await this.databaseConnector.queryTable<SubtopicRow>(DB_NAME_SUBTOPICS, TABLE_NAME_SUBTOPICS, { query }))[0]
  },

  deleteMilestones(this: LocalDatabaseService): Promise<void> {
    return this.databaseConnector.changeDatabase(DB_NAME_MILESTONES, (store) =>
      replaceRows(store, TABLE_NAME_MILESTONES, COLUMNS.MILESTONES, []),
    )
  },

  /** The table must exist: `getMilestones` and `deleteMilestones` make it. */
  async saveMilestones(this: LocalDatabaseService, rows: readonly object[] | null | undefined): Promise<void> {
    if (rows?.length) await this.databaseConnector.insertMultiple(DB_NAME_MILESTONES, TABLE_NAME_MILESTONES, rows)
  },

  /** Conditions that are empty or 0 are ignored. */
  async getMilestones(
    this: LocalDatabaseService,
    action?: string | null,
    courseLanguage?: string | null,
    courseTitle?: string | null,
    sponsorId?: number | string | null,
  ): Promise<MilestoneModel[]> {
    await this.databaseConnector.createTable(DB_NAME_MILESTONES, TABLE_NAME_MILESTONES, COLUMNS.MILESTONES)
    const conditions = {
      Action: action,
      CourseLanguage: courseLanguage,
      CourseTitle: courseTitle,
      SponsorId: sponsorId,
    }
    const query = Object.fromEntries(Object.entries(conditions).filter(([, wanted]) => wanted))
    return MilestoneModel.createFromDbObjectMultiple(
      await this.databaseConnector.queryTable(DB_NAME_MILESTONES, TABLE_NAME_MILESTONES, { query }),
    )
  },

  /** Takes the paths of the packages by their names, and forgets which packages were downloaded. */
  saveAvailableCoursePackages(
    this: LocalDatabaseService,
    language: string,
    title: string,
    type: PackageType,
    packages: Readonly<Record<string, string | null>>,
  ): Promise<void> {
    const rows = Object.entries(packages).flatMap(([PackageName, PackagePath]) =>
      PackagePath ? [{ PackageName, PackagePath, Downloaded: false }] : [],
    )
    return this.databaseConnector.changeDatabase(DB_NAME_COURSE_PACKAGES + language + title + type, (store) =>
      replaceRows(store, TABLE_NAME_COURSE_PACKAGES, COLUMNS.COURSE_PACKAGES, rows),
    )
  },

  async getDownloadablePackages(
    this: LocalDatabaseService,
    language: string,
    title: string,
    type: PackageType,
  ): Promise<PackageRow[]> {
    const database = DB_NAME_COURSE_PACKAGES + language + title + type
    await this.databaseConnector.createTable(database, TABLE_NAME_COURSE_PACKAGES, COLUMNS.COURSE_PACKAGES)
    return this.databaseConnector.queryTable<PackageRow>(database, TABLE_NAME_COURSE_PACKAGES)
  },

  markPackageAsDownloaded(
    this: LocalDatabaseService,
    language: string,
    title: string,
    name: string,
    type: PackageType,
  ): Promise<void> {
    const database = DB_NAME_COURSE_PACKAGES + language + title + type
    return this.databaseConnector.updateTable<PackageRow>(
      database,
      TABLE_NAME_COURSE_PACKAGES,
      { PackageName: name },
      (row) => ({ ...row, Downloaded: true }),
    )
  },
}

async function queryCourses({ databaseConnector }: LocalDatabaseService, query: Query<CatalogueRow>) {
  await databaseConnector.createTable(DB_NAME_TARGET_LANGUAGES, TABLE_NAME_COURSES, COLUMNS.COURSES)
  const options = { query, sort: BY_ORDERING }
  return databaseConnector.queryTable<CatalogueRow>(DB_NAME_TARGET_LANGUAGES, TABLE_NAME_COURSES, options)
}
