import { AppConfig } from '#/core/AppConfig'
import { CourseModel } from '#/core/records/CourseModel'
import { LeagueModel } from '#/core/records/LeagueModel'
import { UserClubModel } from '#/core/records/UserClubModel'
import type { LocalDatabaseService } from './LocalDatabaseService'
import { replaceRows } from './replaceRows'
import { COLUMNS, userDatabase } from './schema'
import type { TableStore } from './TableStore'

const {
  TABLE_NAME_CHALLENGE_LEAGUE,
  TABLE_NAME_CHALLENGES,
  TABLE_NAME_LEAGUES,
  TABLE_NAME_LEAGUES_COURSES,
  TABLE_NAME_USER_CLUBS,
  TABLE_NAME_USER_SPONSORS,
} = AppConfig

interface LeagueRow {
  LeagueId: string
  HasCourseRestrictions: boolean | null
  Score: number
}

interface LeagueCourseRow {
  LeagueId: string
  Language: string
  Title: string
  Score: number
}

export interface SponsorRow {
  ID: number
  SponsorID: number
}

export interface ChallengeLeagueRow {
  ID: number
  /** When the user joined, in ms. */
  Accepted: number
  ChallengeKey: string
}

interface ChallengeRow {
  ChallengeId: number | string
  Score: number
  Rank: number
}

async function readChallenge(
  { databaseConnector }: LocalDatabaseService,
  userId: number,
  challengeId: number | string,
): Promise<ChallengeRow | undefined> {
  const database = userDatabase(userId)
  await databaseConnector.createTable(database, TABLE_NAME_CHALLENGES, COLUMNS.CHALLENGE)
  const query = { ChallengeId: challengeId }
  return (await databaseConnector.queryTable<ChallengeRow>(database, TABLE_NAME_CHALLENGES, { query }))[0]
}

function changeChallenge(
  { databaseConnector }: LocalDatabaseService,
  userId: number,
  challengeId: number | string,
  change: (row: ChallengeRow) => ChallengeRow,
): Promise<void> {
  return databaseConnector.changeDatabase(userDatabase(userId), (store) => {
    store.createTable(TABLE_NAME_CHALLENGES, COLUMNS.CHALLENGE)
    store.update<ChallengeRow>(TABLE_NAME_CHALLENGES, { ChallengeId: challengeId }, change)
  })
}

/** The points of a training count in the leagues of its course and in those of all courses. */
export function addLeaguePoints(store: TableStore, course: { Language: string; Title: string }, points: number): void {
  if (!store.tableExists(TABLE_NAME_LEAGUES_COURSES)) return
  const add = <R extends { Score: number }>(row: R) => ({ ...row, Score: row.Score + points })
  const ofCourse = store.look<LeagueCourseRow>(TABLE_NAME_LEAGUES_COURSES, course)
  const leaguesOfCourse = new Set(ofCourse.map(({ LeagueId }) => LeagueId))
  store.update<LeagueCourseRow>(TABLE_NAME_LEAGUES_COURSES, course, add)
  if (!store.tableExists(TABLE_NAME_LEAGUES)) return
  const counts = (league: Readonly<LeagueRow>) => !league.HasCourseRestrictions || leaguesOfCourse.has(league.LeagueId)
  store.update<LeagueRow>(TABLE_NAME_LEAGUES, counts, add)
}

/** The user among others: leagues, sponsor, clubs and challenges. */
export const leagues = {
  async getUserLeagues(this: LocalDatabaseService, userId: number): Promise<LeagueModel[]> {
    const database = userDatabase(userId)
    const rows = await this.databaseConnector.queryTable(database, TABLE_NAME_LEAGUES)
    const courses = await this.databaseConnector.queryTable<LeagueCourseRow>(database, TABLE_NAME_LEAGUES_COURSES)
    return LeagueModel.createFromObjectMultiple(rows).map((league) => {
      if (!league.getHasCourseRestrictions()) return league
      for (const { LeagueId, Language, Title, Score } of courses) {
        if (LeagueId === league.getLeagueId())
          league.addCourse(CourseModel.createFromParams(1, LeagueId, Language, Title, Score))
      }
      return league
    })
  },

  /** One row with the user's own sponsor, or none. */
  async checkPersonalSponsor(this: LocalDatabaseService, userId: number): Promise<SponsorRow[]> {
    const database = userDatabase(userId)
    await this.databaseConnector.createTable(database, TABLE_NAME_USER_SPONSORS, COLUMNS.USER_SPONSORS)
    return this.databaseConnector.queryTable<SponsorRow>(database, TABLE_NAME_USER_SPONSORS)
  },

  setPersonalSponsor(this: LocalDatabaseService, userId: number, sponsorId: number): Promise<void> {
    return this.databaseConnector.changeDatabase(userDatabase(userId), (store) =>
      replaceRows(store, TABLE_NAME_USER_SPONSORS, COLUMNS.USER_SPONSORS, [{ SponsorID: sponsorId }]),
    )
  },

  async getUserClubs(this: LocalDatabaseService, userId: number): Promise<UserClubModel[]> {
    await this.databaseConnector.createTable(userDatabase(userId), TABLE_NAME_USER_CLUBS, COLUMNS.USER_CLUBS)
    return UserClubModel.createFromObjectArray(
      await this.databaseConnector.queryTable(userDatabase(userId), TABLE_NAME_USER_CLUBS),
    )
  },

  saveUserClubsLocal(
    this: LocalDatabaseService,
    userId: number,
    clubs: readonly UserClubModel[] | null | undefined,
  ): Promise<void> {
    return this.databaseConnector.changeDatabase(userDatabase(userId), (store) => {
      store.createTable(TABLE_NAME_USER_CLUBS, COLUMNS.USER_CLUBS)
      if (clubs) replaceRows(store, TABLE_NAME_USER_CLUBS, COLUMNS.USER_CLUBS, UserClubModel.serializeMultiple(clubs))
    })
  },

  removeUserClub(this: LocalDatabaseService, userId: number, clubId: string): Promise<void> {
    return this.databaseConnector.deleteTableRows(userDatabase(userId), TABLE_NAME_USER_CLUBS, { ClubId: clubId })
  },

  saveChallengeLeagueJoined(
    this: LocalDatabaseService,
    userId: number,
    time: number,
    challengeKey: string,
  ): Promise<void> {
    return this.databaseConnector.changeDatabase(userDatabase(userId), (store) => {
      store.createTable(TABLE_NAME_CHALLENGE_LEAGUE, COLUMNS.CHALLENGE_LEAGUE)
      const league = { ChallengeKey: challengeKey }
      store.insertOrUpdate(TABLE_NAME_CHALLENGE_LEAGUE, league, { ...league, Accepted: time })
    })
  },

  async getChallengeLeagues(this: LocalDatabaseService, userId: number): Promise<ChallengeLeagueRow[]> {
    const database = userDatabase(userId)
    await this.databaseConnector.createTable(database, TABLE_NAME_CHALLENGE_LEAGUE, COLUMNS.CHALLENGE_LEAGUE)
    return this.databaseConnector.queryTable<ChallengeLeagueRow>(database, TABLE_NAME_CHALLENGE_LEAGUE)
  },

  signUpToChallenge(
    this: LocalDatabaseService,
    userId: number,
    challengeId: number | string,
    rank: number,
  ): Promise<void> {
    return this.databaseConnector.changeDatabase(userDatabase(userId), (store) => {
      store.createTable(TABLE_NAME_CHALLENGES, COLUMNS.CHALLENGE)
      store.insert(TABLE_NAME_CHALLENGES, { ChallengeId: challengeId, Score: 0, Rank: rank })
    })
  },

  saveChallengePoints(
    this: LocalDatabaseService,
    userId: number,
    challengeId: number | string,
    points: number,
  ): Promise<void> {
    return changeChallenge(this, userId, challengeId, (row) => ({ ...row, Score: row.Score + points }))
  },

  async getChallengePoints(this: LocalDatabaseService, userId: number, challengeId: number | string): Promise<number> {
    return (await readChallenge(this, userId, challengeId))?.Score ?? 0
  },

  setRankInChallenge(
    this: LocalDatabaseService,
    userId: number,
    challengeId: number | string,
    rank: number,
  ): Promise<void> {
    return changeChallenge(this, userId, challengeId, (row) => ({ ...row, Rank: rank }))
  },

  async getRankInChallenge(this: LocalDatabaseService, userId: number, challengeId: number | string): Promise<number> {
    return (await readChallenge(this, userId, challengeId))?.Rank ?? 0
  },
}
