import { midnight } from '#/basics/midnight'
import { AppConfig } from '#/core/AppConfig'
import type { UserModel } from '#/core/records/UserModel'
import { readNote, removeNote, writeNote } from '#/platform/notes'
import { addGains, addPoints, type CourseCounts, countOnce } from './activity'
import { withEntryLock } from './entries'
import { isStorageFull } from './isStorageFull'
import { parseJson, toJson } from './keyValueEntries'
import { checkTable } from './LocalDatabaseConnector'
import type { LocalDatabaseService } from './LocalDatabaseService'
import { addLeaguePoints } from './leagues'
import { COLUMNS, userDatabase } from './schema'
import type { DayRow } from './sync/userData'
import type { TableStore } from './TableStore'

const { MILLISECONDS_IN_DAY, TABLE_NAME_SESSIONS, TABLE_NAME_STATISTICS, TABLE_NAME_USER_LANGUAGES } = AppConfig

/** A finished round of a training. */
export interface FinishedRound {
  language: string
  title: string
  points: number
  /** How long it took. */
  seconds: number
  hasStartedNewWords: boolean
}

interface FinishedMatch {
  matchId: string
  points: number
  seconds: number
}

/** A round or match that a full device could not count. */
type Waiting = (FinishedRound & { endedAt: number }) | FinishedMatch

const idOf = (waiting: Waiting) => ('matchId' in waiting ? waiting.matchId : `round ${waiting.endedAt}`)

const noteOf = (userId: number) => `waitingRounds${userId}`

const readWaiting = async (userId: number): Promise<Waiting[]> => parseJson(await readNote(noteOf(userId)), [])

const changeWaiting = (userId: number, change: (all: Waiting[]) => Waiting[]): Promise<void> =>
  withEntryLock(noteOf(userId), async () => {
    const all = change(await readWaiting(userId))
    await (all.length > 0 ? writeNote(noteOf(userId), toJson(all)) : removeNote(noteOf(userId)))
  })

/** Keeps today and the twelve days before. A clock that was wrong may have left days that are still to come. */
function countDay(store: TableStore, course: { Language: string; Title: string }, time: number): void {
  const today = midnight()
  const day = { ...course, Date: midnight(time) }
  store.createTable(TABLE_NAME_SESSIONS, COLUMNS.SESSIONS)
  if (store.look<DayRow>(TABLE_NAME_SESSIONS, day).length === 0)
    store.insert(TABLE_NAME_SESSIONS, { ...day, SessionCount: 1 })
  else store.update<DayRow>(TABLE_NAME_SESSIONS, day, (row) => ({ ...row, SessionCount: row.SessionCount + 1 }))
  const [first, last] = [today - 12 * MILLISECONDS_IN_DAY, today + MILLISECONDS_IN_DAY]
  store.deleteRows<DayRow>(TABLE_NAME_SESSIONS, (row) => row.Date < first || row.Date > last)
}

function countRound(store: TableStore, round: FinishedRound, endedAt: number): void {
  const { language: Language, title: Title, points, seconds, hasStartedNewWords } = round
  const course = { Language, Title }
  checkTable(store, TABLE_NAME_USER_LANGUAGES)
  addPoints(store, points, 0)
  addGains(store, { TimePlayed: seconds, SessionsCount: 1 })
  addLeaguePoints(store, course, points)
  store.update<CourseCounts>(TABLE_NAME_USER_LANGUAGES, course, (row) => ({
    ...row,
    SessionCount: row.SessionCount + 1,
    NewSetsCount: hasStartedNewWords ? 0 : row.NewSetsCount + 1,
  }))
  countDay(store, course, endedAt)
}

function countMatch(store: TableStore, { points, seconds }: FinishedMatch): void {
  addPoints(store, 0, points)
  addGains(store, { TimePlayed: seconds, MatchesPlayed: 1 })
}

function countFinished(store: TableStore, finished: Waiting): void {
  checkTable(store, TABLE_NAME_STATISTICS)
  countOnce(store, idOf(finished), () =>
    'matchId' in finished ? countMatch(store, finished) : countRound(store, finished, finished.endedAt),
  )
}

/** What a round of a training and a match bring. */
export const finishedRounds = {
  /**
   * Stores all that a finished round changes but the words, in one commit: it counts whole or not at all. On a full
   * device, it rejects, and the round counts later, when the points are read and there is room.
   */
  async finishRound(this: LocalDatabaseService, user: UserModel, round: FinishedRound): Promise<void> {
    const [userId, endedAt] = [user.getId(), Date.now()]
    try {
      const count = (store: TableStore) => countRound(store, round, endedAt)
      await this.databaseConnector.changeDatabase(userDatabase(userId), count)
    } catch (error) {
      if (isStorageFull(error)) await changeWaiting(userId, (all) => [...all, { ...round, endedAt }])
      throw error
    }
  },

  /** Adds what a match has brought, once: it is noted together with its points. On a full device, they wait, too. */
  async finishMatch(
    this: LocalDatabaseService,
    user: UserModel,
    matchId: string,
    points: number,
    seconds: number,
  ): Promise<void> {
    const match = { matchId, points, seconds }
    try {
      await this.databaseConnector.changeDatabase(userDatabase(user.getId()), (store) => countFinished(store, match))
    } catch (error) {
      if (!isStorageFull(error)) throw error
      this.logger.logWarning(error)
      await changeWaiting(user.getId(), (all) => [...all, match])
    }
  },

  /** Counts the rounds and matches that had to wait for room. */
  async countWaiting(this: LocalDatabaseService, userId: number): Promise<void> {
    const waiting = await readWaiting(userId)
    if (waiting.length === 0) return
    await this.databaseConnector.changeDatabase(userDatabase(userId), (store) => {
      for (const finished of waiting) countFinished(store, finished)
    })
    const counted = new Set(waiting.map(idOf))
    await changeWaiting(userId, (all) => all.filter((finished) => !counted.has(idOf(finished))))
  },

  forgetWaiting: (userId: number): Promise<void> => changeWaiting(userId, () => []),
}
