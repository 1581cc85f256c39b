import { AppConfig } from '#/core/AppConfig'
import { CourseModel } from '#/core/records/CourseModel'
import { LeagueModel } from '#/core/records/LeagueModel'
import { SettingsModel } from '#/core/records/SettingsModel'
import { StatisticsModel } from '#/core/records/StatisticsModel'
import { UserClubModel } from '#/core/records/UserClubModel'
import { UserLanguageModel } from '#/core/records/UserLanguageModel'
import { COLUMNS } from './schema'
import type { TableStore } from './TableStore'

// Each function writes one kind of a user's data into the open user database; the caller commits.

const {
  TABLE_NAME_LEAGUES,
  TABLE_NAME_LEAGUES_COURSES,
  TABLE_NAME_SETTINGS,
  TABLE_NAME_STATISTICS,
  TABLE_NAME_USER_CLUBS,
  TABLE_NAME_USER_LANGUAGES,
  TABLE_NAME_USER_LANGUAGES_TOPICS,
} = AppConfig

type Given<T> = T | null | undefined

export function replaceRows(
  store: TableStore,
  table: string,
  columns: readonly string[],
  rows: readonly object[],
): void {
  store.createTable(table, columns)
  store.deleteRows(table)
  for (const row of rows) store.insert(table, row)
}

export function saveUserLoginUserLanguages(store: TableStore, courses: Given<readonly UserLanguageModel[]>): void {
  if (!courses) return
  const rows = UserLanguageModel.serializeMultiple(courses)
  replaceRows(store, TABLE_NAME_USER_LANGUAGES, COLUMNS.USER_LANGUAGES, rows)
}

/** Takes the activated topics by language, title and name. */
export function saveUserLoginUserLanguagesTopics(
  store: TableStore,
  topics: Given<Readonly<Record<string, Readonly<Record<string, Readonly<Record<string, boolean>>>>>>>,
): void {
  if (!topics) return
  const rows = Object.entries(topics).flatMap(([Language, titles]) =>
    Object.entries(titles).flatMap(([Title, names]) =>
      Object.entries(names).map(([Topic, Activated]) => ({ Language, Title, Topic, Activated })),
    ),
  )
  replaceRows(store, TABLE_NAME_USER_LANGUAGES_TOPICS, COLUMNS.USER_LANGUAGES_TOPICS, rows)
}

export function saveUserLoginSettings(store: TableStore, settings: Given<SettingsModel>): void {
  store.createTable(TABLE_NAME_SETTINGS, COLUMNS.SETTINGS)
  const row = SettingsModel.serialize(settings ?? SettingsModel.createDefaultSettings())
  store.insertOrUpdate(TABLE_NAME_SETTINGS, { ID: 1 }, row)
}

export function saveUserLoginStatistics(store: TableStore, statistics: StatisticsModel): void {
  store.createTable(TABLE_NAME_STATISTICS, COLUMNS.STATISTICS)
  store.insertOrUpdate(TABLE_NAME_STATISTICS, { ID: 1 }, StatisticsModel.serialize(statistics))
}

export function saveUserLeagues(store: TableStore, leagues: Given<readonly LeagueModel[]>): void {
  if (!leagues) return
  const courses = leagues
    .filter((league) => league.getHasCourseRestrictions())
    .flatMap((league) =>
      league.getCourses().map((course) => {
        course.setLeagueId(league.getLeagueId())
        return course
      }),
    )
  replaceRows(store, TABLE_NAME_LEAGUES, COLUMNS.LEAGUES, leagues.map(LeagueModel.serializeWithoutCourses))
  replaceRows(store, TABLE_NAME_LEAGUES_COURSES, COLUMNS.LEAGUES_COURSES, CourseModel.serializeMultiple(courses))
}

export function saveUserClubs(store: TableStore, clubs: Given<readonly UserClubModel[]>): void {
  store.createTable(TABLE_NAME_USER_CLUBS, COLUMNS.USER_CLUBS)
  if (clubs) replaceRows(store, TABLE_NAME_USER_CLUBS, COLUMNS.USER_CLUBS, UserClubModel.serializeMultiple(clubs))
}
