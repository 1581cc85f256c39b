import { inTurn } from '#/basics/inTurn'
import { AppConfig } from '#/core/AppConfig'
import { ERROR_IDS } from '#/core/errorIds'
import { LeagueModel } from '#/core/records/LeagueModel'
import { SettingsModel } from '#/core/records/SettingsModel'
import { StatisticsModel } from '#/core/records/StatisticsModel'
import { UserClubModel } from '#/core/records/UserClubModel'
import { UserLanguageModel } from '#/core/records/UserLanguageModel'
import { type Password, UserModel } from '#/core/records/UserModel'
import { getCoursesToUpload, getCourseToUpload, keepUnsentSteps } from './coursesToUpload'
import type { LocalDatabaseService } from './LocalDatabaseService'
import { getLastUpload, setLastUpload, type UploadMark } from './lastUpload'
import {
  replaceRows,
  saveUserClubs,
  saveUserLeagues,
  saveUserLoginSettings,
  saveUserLoginStatistics,
  saveUserLoginUserLanguages,
  saveUserLoginUserLanguagesTopics,
} from './loginTables'
import { COLUMNS, type ProgressRow, progressDatabase, userDatabase } from './schema'
import type { TableStore } from './TableStore'

const { TABLE_NAME_SESSIONS, TABLE_NAME_STATISTICS, TABLE_NAME_USER_LANGUAGES, TABLE_NAME_USER_PROGRESS } = AppConfig

/** The back end's lists may have holes, and come as maps by position when those are many. */
type List<Item = object> = readonly (Item | null)[] | Readonly<Record<string, Item | null>>
type ByCourse<Value> = Readonly<Record<string, Readonly<Record<string, Value | undefined>> | undefined>>

/** All that the back end keeps of a user, as far as it is restored here. */
export interface UserRecord {
  user: { FirebaseId: string; [field: string]: unknown }
  statistics?: { Score?: number | null } | null
  settings?: object | null
  userLanguages?: List | null
  userLanguagesTopics?: Record<string, Record<string, Record<string, boolean>>> | null
  userLeagues?: List<{ Courses?: List; [field: string]: unknown }> | null
  clubs?: Record<string, object | null> | null
  wordsProgress?: ByCourse<List> | null
  sessions?: ByCourse<List> | null
  sponsor?: List<{ SponsorID: number }> | null
  lastUpload?: UploadMark
}

const itemsOf = <Item>(list: List<Item>): Item[] => Object.values<Item | null>(list).filter((item) => item !== null)

async function restoreUser(
  service: LocalDatabaseService,
  record: UserRecord,
  mail: string,
  password: Password,
): Promise<UserModel> {
  const stored = { ...record.user, Mail: mail, Password: password }
  const known = await service.getUserByFirebaseId(record.user.FirebaseId)
  let user: UserModel
  let before: StatisticsModel | undefined
  if (known) {
    const { Score } = record.statistics ?? {}
    before = await service.readStatistics(known.getId())
    if (Score == null) return known
    if (Score < before.getScore()) {
      if ((record.lastUpload ?? null) === (await getLastUpload(known.getId()))) return known
      // It has earned more, and still lacks what another one has learnt.
      before = getLower(before, record.statistics ?? {})
      user = known
    } else {
      user = UserModel.createFromObject({ ...stored, ID: known.getId(), Active: known.getActive() })
      await service.updateUser(user)
    }
  } else {
    user = await service.saveUserLoginUserData(UserModel.createFromObject({ ...stored, Active: false }))
  }

  try {
    await service.saveUserLoginProgressAndSessions(user.getId(), record.wordsProgress, record.sessions)
  } catch (error) {
    service.logger.logInfo(error, ERROR_IDS.LOCALDATABASESERVICE_SAVEUSERLOGIN_02)
    throw error
  }
  try {
    await service.saveUserLoginUserDatabase(user, record, before)
  } catch (error) {
    service.logger.logInfo(error, ERROR_IDS.LOCALDATABASESERVICE_SAVEUSERLOGIN_01)
    throw error
  }
  try {
    const sponsor = itemsOf(record.sponsor ?? []).at(-1)
    if (sponsor) await service.setPersonalSponsor(user.getId(), sponsor.SponsorID)
  } catch (error) {
    service.logger.logInfo(error, ERROR_IDS.LOCALDATABASESERVICE_SAVEUSERLOGIN_03)
  }
  await setLastUpload(user.getId(), record.lastUpload ?? null)
  return user
}

interface CourseRow {
  Language: string
  Title: string
}

/** The courses that were added here, and that the record doesn't know yet. */
async function getOwnCourses(store: TableStore, userId: number, known: readonly CourseRow[]): Promise<CourseRow[]> {
  if (!store.tableExists(TABLE_NAME_USER_LANGUAGES)) return []
  const isIn = (courses: readonly CourseRow[], { Language, Title }: CourseRow) =>
    courses.some((course) => course.Language === Language && course.Title === Title)
  const added = (await getCoursesToUpload(userId))
    .filter((course) => course.added)
    .map(({ language: Language, title: Title }) => ({ Language, Title }))
  return store
    .queryAll<CourseRow & { ID: number }>(TABLE_NAME_USER_LANGUAGES)
    .filter((course) => isIn(added, course) && !isIn(known, course))
    .map(({ ID: _id, ...course }) => course)
}

/** A training or a match may have ended while the record was on its way. */
function addGains(totals: StatisticsModel, before: StatisticsModel, store: TableStore): StatisticsModel {
  const now = store.tableExists(TABLE_NAME_STATISTICS) ? store.look<Totals>(TABLE_NAME_STATISTICS)[0] : undefined
  const sum = StatisticsModel.serialize(totals) as Totals
  const old = StatisticsModel.serialize(before) as Totals
  for (const column of Object.keys(sum)) {
    const gain = Number(now?.[column] ?? 0) - Number(old[column] ?? 0)
    if (column !== 'ID' && gain > 0) sum[column] = Number(sum[column] ?? 0) + gain
  }
  return StatisticsModel.createFromObject(sum)
}
type Totals = Record<string, number | null>

/** What this device is ahead by counts as gained since: of each total the higher one is left. */
function getLower(own: StatisticsModel, totals: object): StatisticsModel {
  const lower = StatisticsModel.serialize(own) as Totals
  for (const [column, total] of Object.entries(totals as Totals))
    if (column !== 'ID') lower[column] = Math.min(Number(lower[column] ?? 0), Number(total ?? 0))
  return StatisticsModel.createFromObject(lower)
}

/** Brings what the back end keeps of a user onto this device. */
export const loginRestore = {
  /**
   * Leaves the device as it is when its score is the higher one and no other device has uploaded anything since.
   * Rejects when something could not be written; the score is written last, so that the device counts as out of date
   * until everything has arrived.
   *
   * It makes nobody active: that is for whoever signs in. The back end may answer a user who has logged out meanwhile.
   */
  saveUserLogin(this: LocalDatabaseService, record: UserRecord, mail: string, password: Password): Promise<UserModel> {
    // One after the other: two logins at once would each store the same new user.
    return inTurn('saveUserLogin', () => restoreUser(this, record, mail, password))
  },

  saveUserLoginUserData(this: LocalDatabaseService, user: UserModel): Promise<UserModel> {
    return this.createNewUser(user)
  },

  /** What has been gained since `before` was read comes on top of the record's totals. */
  saveUserLoginUserDatabase(
    this: LocalDatabaseService,
    user: UserModel,
    record: UserRecord,
    before?: StatisticsModel,
  ): Promise<void> {
    const { userLanguages, userLanguagesTopics, settings, statistics, userLeagues, clubs } = record
    const restore = async (store: TableStore) => {
      if (userLanguages) {
        const added = await getOwnCourses(store, user.getId(), itemsOf(userLanguages) as CourseRow[])
        const courses = [...itemsOf(userLanguages), ...added]
        saveUserLoginUserLanguages(store, UserLanguageModel.createMultipleFromObject(courses))
      }
      saveUserLoginUserLanguagesTopics(store, userLanguagesTopics)
      saveUserLoginSettings(store, settings && SettingsModel.createFromObject(settings))
      const totals = statistics
        ? StatisticsModel.createFromObject(statistics)
        : StatisticsModel.createDefaultStatistics()
      saveUserLoginStatistics(store, before ? addGains(totals, before, store) : totals)
      if (userLeagues) {
        const rows = itemsOf(userLeagues).map((league) => ({ ...league, Courses: itemsOf(league.Courses ?? []) }))
        saveUserLeagues(store, LeagueModel.createFromObjectMultiple(rows))
      }
      saveUserClubs(store, UserClubModel.createFromObjectMultiple(clubs))
      await this.databaseCommit(store)
    }
    return this.databaseConnector.changeDatabase(userDatabase(user.getId()), restore, { replacesDamaged: true })
  },

  /** Ends when all courses have; then rejects if one of them failed. */
  async saveUserLoginProgressAndSessions(
    this: LocalDatabaseService,
    userId: number,
    wordsProgress: UserRecord['wordsProgress'],
    sessions: UserRecord['sessions'],
  ): Promise<void> {
    const courses = Object.entries(wordsProgress ?? {}).flatMap(([language, titles]) =>
      Object.entries(titles ?? {}).map(([title, rows]) => {
        const days = sessions?.[language]?.[title] ?? []
        return this.saveUserLoginProgressAndSessionsTitle(userId, rows, days, language, title)
      }),
    )
    for (const result of await Promise.allSettled(courses)) if (result.status === 'rejected') throw result.reason
  },

  saveUserLoginProgressAndSessionsTitle(
    this: LocalDatabaseService,
    userId: number,
    progress: List | null | undefined,
    sessions: List | null | undefined,
    language: string,
    title: string,
  ): Promise<void> {
    const restore = async (store: TableStore) => {
      if (progress) {
        store.createTable(TABLE_NAME_USER_PROGRESS, COLUMNS.USER_PROGRESS)
        const waiting = await getCourseToUpload(userId, language, title)
        const unsent = waiting?.progress ? store.look<ProgressRow>(TABLE_NAME_USER_PROGRESS) : []
        const rows = keepUnsentSteps(itemsOf(progress) as ProgressRow[], unsent, waiting?.switched)
        replaceRows(store, TABLE_NAME_USER_PROGRESS, COLUMNS.USER_PROGRESS, rows)
      }
      if (sessions) replaceRows(store, TABLE_NAME_SESSIONS, COLUMNS.SESSIONS, itemsOf(sessions))
    }
    const database = progressDatabase(userId, language + title)
    return this.databaseConnector.changeDatabase(database, restore, { replacesDamaged: true })
  },
}
