import { AppConfig } from '#/core/AppConfig'
import { ERROR_IDS } from '#/core/errorIds'
import { SessionModel } from '#/core/records/SessionModel'
import { SettingsModel } from '#/core/records/SettingsModel'
import { StatisticsModel } from '#/core/records/StatisticsModel'
import { checkTable } from './LocalDatabaseConnector'
import type { LocalDatabaseService } from './LocalDatabaseService'
import { COLUMNS, userDatabase } from './schema'
import { isDamage, type TableStore } from './TableStore'

const {
  TABLE_NAME_SESSIONS,
  TABLE_NAME_SETTINGS,
  TABLE_NAME_STATISTICS,
  TABLE_NAME_USER_CLUBS,
  TABLE_NAME_USER_LANGUAGES,
} = AppConfig

/**
 * The matches and delayed rounds that were counted, so that a retry doesn't count them twice. Retries always concern the
 * latest ones.
 */
const BOOKED = 'BookedMatches'
const MOST_BOOKED = 200

export interface CourseCounts {
  Language: string
  Title: string
  SessionCount: number
  NewSetsCount: number
}

export type StatisticsRow = Record<
  'Score' | 'TimePlayed' | 'TrainingsScore' | 'MatchesScore' | 'SessionsCount' | 'MatchesPlayed',
  number | null
>

export function addGains(store: TableStore, gains: Partial<Record<keyof StatisticsRow, number>>): void {
  checkTable(store, TABLE_NAME_STATISTICS)
  store.update<StatisticsRow>(TABLE_NAME_STATISTICS, {}, (row) => {
    for (const [column, gain] of Object.entries(gains))
      row[column as keyof StatisticsRow] = (row[column as keyof StatisticsRow] ?? 0) + gain
    return row
  })
}

/** The points count for the user and for each of the user's clubs. */
export function addPoints(store: TableStore, trainingPoints: number, matchPoints: number): void {
  const points = trainingPoints + matchPoints
  addGains(store, { Score: points, TrainingsScore: trainingPoints, MatchesScore: matchPoints })
  store.createTable(TABLE_NAME_USER_CLUBS, COLUMNS.USER_CLUBS)
  store.update<{ Score: number | null }>(TABLE_NAME_USER_CLUBS, {}, (club) => ({
    ...club,
    Score: (club.Score ?? 0) + points,
  }))
}

/** Counts something unless that was done before: it is noted in the same commit. */
export function countOnce(store: TableStore, id: string, count: () => void): void {
  store.createTable(BOOKED, ['MatchId'])
  if (store.look(BOOKED, { MatchId: id }).length > 0) return
  store.insert(BOOKED, { MatchId: id })
  const oldest = store.look(BOOKED).at(-MOST_BOOKED)?.ID ?? 0
  store.deleteRows(BOOKED, ({ ID }) => ID < oldest)
  count()
}

async function findStatistics(service: LocalDatabaseService, userId: number): Promise<StatisticsModel | undefined> {
  const { databaseConnector, logger } = service
  // There may still be no room.
  await service.countWaiting(userId).catch((error) => logger.logInfo(error))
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
  async getSessions(
    this: LocalDatabaseService,
    userId: number,
    language: string,
    title: string,
  ): Promise<SessionModel[]> {
    try {
      const query = { Language: language, Title: title }
      return SessionModel.createFromObjectMultiple(
        await this.databaseConnector.queryTable(userDatabase(userId), TABLE_NAME_SESSIONS, { query }),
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

  /** For copies that others see: returns zeros only when the user's statistics are missing or damaged. */
  async readStatistics(this: LocalDatabaseService, userId: number): Promise<StatisticsModel> {
    const statistics = await findStatistics(this, userId).catch((error) => {
      // Damaged ones will be replaced by the cloud's.
      if (!isDamage(error)) throw error
    })
    return statistics ?? StatisticsModel.createDefaultStatistics()
  },

  async getSettings(this: LocalDatabaseService, userId: number): Promise<SettingsModel> {
    const [row] = await this.databaseConnector.queryTable(userDatabase(userId), TABLE_NAME_SETTINGS)
    return row ? SettingsModel.createFromObject(row) : SettingsModel.createDefaultSettings()
  },

  /** `column` is the setting's stored name, such as "Vibration". */
  setSetting(this: LocalDatabaseService, userId: number, column: string, value: unknown): Promise<void> {
    return this.databaseConnector.changeDatabase(userDatabase(userId), (store) => {
      store.createTable(TABLE_NAME_SETTINGS, COLUMNS.SETTINGS)
      if (store.rowCount(TABLE_NAME_SETTINGS) === 0)
        store.insert(TABLE_NAME_SETTINGS, SettingsModel.serialize(SettingsModel.createDefaultSettings()))
      store.update(TABLE_NAME_SETTINGS, {}, (row) => ({ ...row, [column]: value }))
    })
  },
}
