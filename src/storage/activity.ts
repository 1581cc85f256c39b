import { AppConfig } from '#/core/AppConfig'
import { EncryptionHelper } from '#/core/EncryptionHelper'
import { ErrorModel } from '#/core/ErrorModel'
import { ERROR_IDS } from '#/core/errorIds'
import { SessionModel } from '#/core/records/SessionModel'
import { SettingsModel } from '#/core/records/SettingsModel'
import { StatisticsModel } from '#/core/records/StatisticsModel'
import type { UserModel } from '#/core/records/UserModel'
import type { WordModel } from '#/core/records/WordModel'
import { COURSES_TO_UPLOAD } from './coursesToUpload'
import { listKeys, removeEntries } from './entries'
import { checkTable } from './LocalDatabaseConnector'
import type { LocalDatabaseService } from './LocalDatabaseService'
import { LAST_UPLOAD } from './lastUpload'
import { COLUMNS, progressDatabase, userDatabase, type WordRow } from './schema'
import { isDamage, type TableStore } from './TableStore'

const {
  DB_NAME_DELETED_EVENTS,
  DB_NAME_EVENTS,
  DB_NAME_MAIN,
  DB_NAME_USER,
  MILLISECONDS_IN_DAY,
  TABLE_NAME_SESSIONS,
  TABLE_NAME_SETTINGS,
  TABLE_NAME_STATISTICS,
  TABLE_NAME_USER,
  TABLE_NAME_USER_CLUBS,
  TABLE_NAME_USER_LANGUAGES,
  TABLE_NAME_WORDS,
} = AppConfig

interface CourseCounts {
  Language: string
  Title: string
  SessionCount: number
  NewSetsCount: number
}

interface DayRow {
  Date: number
  SessionCount: number
}

export type StatisticsRow = Record<
  'Score' | 'TimePlayed' | 'TrainingsScore' | 'MatchesScore' | 'SessionsCount' | 'MatchesPlayed',
  number | null
>

const midnight = () => new Date().setHours(0, 0, 0, 0)

function removeOldDays(store: TableStore): void {
  const firstDay = midnight() - 12 * MILLISECONDS_IN_DAY
  store.deleteRows<DayRow>(TABLE_NAME_SESSIONS, (day) => day.Date < firstDay)
}

/** Adds to the user's totals. */
function addToStatistics(
  { databaseConnector }: LocalDatabaseService,
  userId: number,
  gains: Partial<Record<keyof StatisticsRow, number>>,
): Promise<void> {
  return databaseConnector.changeDatabase(userDatabase(userId), (store) => addGains(store, gains))
}

function addGains(store: TableStore, gains: Partial<Record<keyof StatisticsRow, number>>): void {
  checkTable(store, TABLE_NAME_STATISTICS)
  store.update<StatisticsRow>(TABLE_NAME_STATISTICS, {}, (row) => {
    for (const [column, gain] of Object.entries(gains))
      row[column as keyof StatisticsRow] = (row[column as keyof StatisticsRow] ?? 0) + gain
    return row
  })
}

async function findStatistics(service: LocalDatabaseService, userId: number): Promise<StatisticsModel | undefined> {
  const { databaseConnector } = service
  const database = userDatabase(userId)
  const [row] = await databaseConnector.queryTable<StatisticsRow>(database, TABLE_NAME_STATISTICS)
  if (!row) return undefined
  if (row.SessionsCount === null || row.SessionsCount === undefined) {
    // The total is younger than the counts of the courses.
    const SessionsCount = await service.getSessionCountAllLanguages(userId)
    row.SessionsCount = SessionsCount
    await databaseConnector.updateTable(database, TABLE_NAME_STATISTICS, {}, (old) => ({ ...old, SessionsCount }))
  }
  return StatisticsModel.createFromObject(row)
}

/** What learners have done: trainings by day and course, totals, score; and their settings. */
export const activity = {
  async setSessionProgress(
    this: LocalDatabaseService,
    userId: number,
    language: string,
    title: string,
    hasStartedNewWords: boolean,
  ): Promise<void> {
    await this.databaseConnector.updateTable<CourseCounts>(
      userDatabase(userId),
      TABLE_NAME_USER_LANGUAGES,
      { Language: language, Title: title },
      (course) => ({
        ...course,
        SessionCount: course.SessionCount + 1,
        NewSetsCount: hasStartedNewWords ? 0 : course.NewSetsCount + 1,
      }),
    )
    await this.setDailySession(userId, language, title)
  },

  setDailySession(this: LocalDatabaseService, userId: number, language: string, title: string): Promise<void> {
    return this.databaseConnector.changeDatabase(progressDatabase(userId, language + title), (store) => {
      store.createTable(TABLE_NAME_SESSIONS, COLUMNS.SESSIONS)
      const today = { Date: midnight() }
      store.decide(() => {
        if (store.look<DayRow>(TABLE_NAME_SESSIONS, today).length === 0)
          store.insert(TABLE_NAME_SESSIONS, { ...today, SessionCount: 1 })
        else store.update<DayRow>(TABLE_NAME_SESSIONS, today, (day) => ({ ...day, SessionCount: day.SessionCount + 1 }))
      })
      removeOldDays(store)
    })
  },

  /** Keeps today and the twelve days before. */
  cleanSessionsTable(this: LocalDatabaseService, userId: number, language: string, title: string): Promise<void> {
    return this.databaseConnector.changeDatabase(progressDatabase(userId, language + title), (store) => {
      checkTable(store, TABLE_NAME_SESSIONS)
      removeOldDays(store)
    })
  },

  async getSessions(
    this: LocalDatabaseService,
    userId: number,
    language: string,
    title: string,
  ): Promise<SessionModel[]> {
    try {
      const database = progressDatabase(userId, language + title)
      return SessionModel.createFromObjectMultiple(
        await this.databaseConnector.queryTable(database, TABLE_NAME_SESSIONS),
      )
    } catch (error) {
      this.logger.logWarning(error, ERROR_IDS.LOCALDATABASESERVICE_GETS_SESSIONS_01)
      throw error
    }
  },

  async getSessionCountAllLanguages(this: LocalDatabaseService, userId: number): Promise<number> {
    const courses = await this.databaseConnector.lookAtTable<CourseCounts>(
      userDatabase(userId),
      TABLE_NAME_USER_LANGUAGES,
    )
    return courses.reduce((sum, { SessionCount }) => sum + SessionCount, 0)
  },

  /** All zero when they can't be read. */
  async getStatistics(this: LocalDatabaseService, userId: number): Promise<StatisticsModel> {
    try {
      const statistics = await findStatistics(this, userId)
      if (!statistics) throw new Error('The user has no statistics')
      return statistics
    } catch (error) {
      this.logger.logWarning(error, ERROR_IDS.LOCALDATABASESERVICE_GET_STATISTICS_01)
      return StatisticsModel.createDefaultStatistics()
    }
  },

  /** For whoever overwrites what is known elsewhere: zeros stand only for a user without statistics. */
  async readStatistics(this: LocalDatabaseService, userId: number): Promise<StatisticsModel> {
    const statistics = await findStatistics(this, userId).catch((error) => {
      // It will be replaced by what the cloud has.
      if (!isDamage(error)) throw error
    })
    return statistics ?? StatisticsModel.createDefaultStatistics()
  },

  addPlayingTime(this: LocalDatabaseService, userId: number, seconds: number): Promise<void> {
    return addToStatistics(this, userId, { TimePlayed: seconds })
  },

  addMatchPlayed(this: LocalDatabaseService, userId: number): Promise<void> {
    return addToStatistics(this, userId, { MatchesPlayed: 1 })
  },

  addSession(this: LocalDatabaseService, userId: number): Promise<void> {
    return addToStatistics(this, userId, { SessionsCount: 1 })
  },

  /** The points count for the user and for each of the user's clubs. */
  addScore(this: LocalDatabaseService, user: UserModel, trainingPoints: number, matchPoints: number): Promise<void> {
    const points = trainingPoints + matchPoints
    return this.databaseConnector.changeDatabase(userDatabase(user.getId()), (store) => {
      addGains(store, { Score: points, TrainingsScore: trainingPoints, MatchesScore: matchPoints })
      store.createTable(TABLE_NAME_USER_CLUBS, COLUMNS.USER_CLUBS)
      store.update<{ Score: number | null }>(TABLE_NAME_USER_CLUBS, {}, (club) => ({
        ...club,
        Score: (club.Score ?? 0) + points,
      }))
    })
  },

  async getSettings(this: LocalDatabaseService, userId: number): Promise<SettingsModel> {
    const [row] = await this.databaseConnector.queryTable(userDatabase(userId), TABLE_NAME_SETTINGS)
    return row ? SettingsModel.createFromObject(row) : SettingsModel.createDefaultSettings()
  },

  /** `column` is the setting's stored name, such as "Vibration". */
  setSetting(this: LocalDatabaseService, userId: number, column: string, value: unknown): Promise<void> {
    return this.databaseConnector.changeDatabase(userDatabase(userId), (store) => {
      store.createTable(TABLE_NAME_SETTINGS, COLUMNS.SETTINGS)
      store.decide(() => {
        if (store.rowCount(TABLE_NAME_SETTINGS) === 0)
          store.insert(TABLE_NAME_SETTINGS, SettingsModel.serialize(SettingsModel.createDefaultSettings()))
      })
      store.update(TABLE_NAME_SETTINGS, {}, (row) => ({ ...row, [column]: value }))
    })
  },

  async getNumberAllWords(
    this: LocalDatabaseService,
    userId: number,
    language: string,
    title: string,
  ): Promise<number> {
    const items = (await this.getTargetLanguage(language, title)).getItems()
    if (items !== 0) return items
    const topics = await this.getTopicProgress(userId, language, title)
    return [...topics.values()].reduce((sum, topic) => sum + topic.getWordIds().length, 0)
  },

  async getWords(this: LocalDatabaseService, language: string, title: string): Promise<WordModel[]> {
    return this._createWords(language + title, await this.getAllWords(language, title))
  },

  async getWord(this: LocalDatabaseService, language: string, title: string, text: string): Promise<WordModel> {
    const query = { Word: text }
    const rows = await this.databaseConnector.queryTable<WordRow>(language + title, TABLE_NAME_WORDS, { query })
    if (rows.length === 0) throw ErrorModel.createFromParams(2400, 'Word not found')
    const [word] = await this._createWords(language + title, rows.slice(0, 1))
    return word
  },

  /** Removes all databases of a user, also those of courses that the user has given up. */
  async deleteUser(this: LocalDatabaseService, userId: number): Promise<void> {
    const user = await this.getUser(userId)
    const names = [DB_NAME_USER, DB_NAME_EVENTS, DB_NAME_DELETED_EVENTS, COURSES_TO_UPLOAD, LAST_UPLOAD].join('|')
    // Another digit would make it the number of another user.
    const isOwn = new RegExp(`^(${names})${userId}(?!\\d)`)
    await removeEntries((await listKeys()).filter((key) => isOwn.test(key)))
    if (user.getFirebaseId()) await EncryptionHelper.resetUserCredentials(user.getFirebaseId())
    // Last, so that a second try can finish the work.
    await this.databaseConnector.deleteTableRows(DB_NAME_MAIN, TABLE_NAME_USER, { ID: userId })
  },
}
