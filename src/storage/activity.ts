import { midnight } from '#/basics/midnight'
import { AppConfig } from '#/core/AppConfig'
import { ERROR_IDS } from '#/core/errorIds'
import { SessionModel } from '#/core/records/SessionModel'
import { SettingsModel } from '#/core/records/SettingsModel'
import { StatisticsModel } from '#/core/records/StatisticsModel'
import type { UserModel } from '#/core/records/UserModel'
import { checkTable } from './LocalDatabaseConnector'
import type { LocalDatabaseService } from './LocalDatabaseService'
import { addLeaguePoints } from './leagues'
import { COLUMNS, userDatabase } from './schema'
import type { DayRow } from './sync/userData'
import { isDamage, type TableStore } from './TableStore'

const {
  MILLISECONDS_IN_DAY,
  TABLE_NAME_SESSIONS,
  TABLE_NAME_SETTINGS,
  TABLE_NAME_STATISTICS,
  TABLE_NAME_USER_CLUBS,
  TABLE_NAME_USER_LANGUAGES,
} = AppConfig

/** The matches whose points are counted. Those that are still to be settled are always among the latest. */
const BOOKED_MATCHES = 'BookedMatches'
const MOST_BOOKED_MATCHES = 200

interface CourseCounts {
  Language: string
  Title: string
  SessionCount: number
  NewSetsCount: number
}

/** A finished round of a training. */
export interface FinishedRound {
  language: string
  title: string
  points: number
  /** How long it took. */
  seconds: number
  hasStartedNewWords: boolean
}

export type StatisticsRow = Record<
  'Score' | 'TimePlayed' | 'TrainingsScore' | 'MatchesScore' | 'SessionsCount' | 'MatchesPlayed',
  number | null
>

/** Keeps today and the twelve days before. A clock that was wrong may have left days that are still to come. */
function countDay(store: TableStore, course: { Language: string; Title: string }): void {
  const today = midnight()
  const day = { ...course, Date: today }
  store.createTable(TABLE_NAME_SESSIONS, COLUMNS.SESSIONS)
  store.decide(() => {
    if (store.look<DayRow>(TABLE_NAME_SESSIONS, day).length === 0)
      store.insert(TABLE_NAME_SESSIONS, { ...day, SessionCount: 1 })
    else store.update<DayRow>(TABLE_NAME_SESSIONS, day, (row) => ({ ...row, SessionCount: row.SessionCount + 1 }))
  })
  const [first, last] = [today - 12 * MILLISECONDS_IN_DAY, today + MILLISECONDS_IN_DAY]
  store.deleteRows<DayRow>(TABLE_NAME_SESSIONS, (row) => row.Date < first || row.Date > last)
}

function addGains(store: TableStore, gains: Partial<Record<keyof StatisticsRow, number>>): void {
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
  /** All that a finished round changes but the words, in one commit: it counts whole or not at all. */
  finishRound(this: LocalDatabaseService, user: UserModel, round: FinishedRound): Promise<void> {
    const { language: Language, title: Title, points, seconds, hasStartedNewWords } = round
    const course = { Language, Title }
    return this.databaseConnector.changeDatabase(userDatabase(user.getId()), (store) => {
      checkTable(store, TABLE_NAME_USER_LANGUAGES)
      addPoints(store, points, 0)
      addGains(store, { TimePlayed: seconds, SessionsCount: 1 })
      addLeaguePoints(store, course, points)
      store.update<CourseCounts>(TABLE_NAME_USER_LANGUAGES, course, (row) => ({
        ...row,
        SessionCount: row.SessionCount + 1,
        NewSetsCount: hasStartedNewWords ? 0 : row.NewSetsCount + 1,
      }))
      countDay(store, course)
    })
  },

  /** Adds what a match has brought, once: it is noted together with its points. */
  finishMatch(
    this: LocalDatabaseService,
    user: UserModel,
    matchId: string,
    points: number,
    seconds: number,
  ): Promise<void> {
    return this.databaseConnector.changeDatabase(userDatabase(user.getId()), (store) => {
      checkTable(store, TABLE_NAME_STATISTICS)
      store.createTable(BOOKED_MATCHES, ['MatchId'])
      store.decide(() => {
        if (store.look(BOOKED_MATCHES, { MatchId: matchId }).length > 0) return
        store.insert(BOOKED_MATCHES, { MatchId: matchId })
        const oldest = store.look(BOOKED_MATCHES).at(-MOST_BOOKED_MATCHES)?.ID ?? 0
        store.deleteRows(BOOKED_MATCHES, ({ ID }) => ID < oldest)
        addPoints(store, 0, points)
        addGains(store, { TimePlayed: seconds, MatchesPlayed: 1 })
      })
    })
  },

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

  /** For whoever overwrites what is known elsewhere: zeros stand only for a user without statistics. */
  async readStatistics(this: LocalDatabaseService, userId: number): Promise<StatisticsModel> {
    const statistics = await findStatistics(this, userId).catch((error) => {
      // It will be replaced by what the cloud has.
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
      store.decide(() => {
        if (store.rowCount(TABLE_NAME_SETTINGS) === 0)
          store.insert(TABLE_NAME_SETTINGS, SettingsModel.serialize(SettingsModel.createDefaultSettings()))
      })
      store.update(TABLE_NAME_SETTINGS, {}, (row) => ({ ...row, [column]: value }))
    })
  },
}
