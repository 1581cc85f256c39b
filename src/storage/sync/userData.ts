import { AppConfig } from '#/core/AppConfig'
import { FIRST_COMPANY } from '#/core/sponsorIds'
import { replaceRows } from '../replaceRows'
import { COLUMNS } from '../schema'
import type { TableStore } from '../TableStore'
import { each, entries, type Fields, fields, gain, isMap, isSame, latest, type Rule, total } from './merge'

/**
 * What the user's database and the cloud's record have in common, each thing under its own key: lists by position can't
 * be merged. Courses go by "language/title".
 */
export interface UserData {
  statistics?: Fields
  settings?: Fields
  courses?: Readonly<Record<string, CourseFields>>
  /** By "language/title/topic", whether it is activated. */
  topics?: Readonly<Record<string, boolean>>
  /** Each with its courses by "language/title". */
  leagues?: Readonly<Record<string, Fields>>
  clubs?: Readonly<Record<string, Fields>>
  sponsor?: number
  /** By course: how often the learner trained, by the midnight that began the day. */
  days?: Readonly<Record<string, Readonly<Record<string, number>>>>
}

export interface CourseFields extends Fields {
  readonly Language: string
  readonly Title: string
}

const {
  TABLE_NAME_LEAGUES,
  TABLE_NAME_LEAGUES_COURSES,
  TABLE_NAME_SESSIONS,
  TABLE_NAME_SETTINGS,
  TABLE_NAME_STATISTICS,
  TABLE_NAME_USER_CLUBS,
  TABLE_NAME_USER_LANGUAGES,
  TABLE_NAME_USER_LANGUAGES_TOPICS,
  TABLE_NAME_USER_SPONSORS,
} = AppConfig

/**
 * Each device computes a missing total from its courses. So if none was agreed, the lower one counts as agreed: otherwise,
 * the same sessions would count twice.
 */
const sessionsCount: Rule = (agreed, own, cloud) =>
  total(agreed ?? Math.min(Number(own ?? 0), Number(cloud ?? 0)), own, cloud)

/** Changing one setting stores all: where nothing was agreed, the local value may be a default, and the cloud's wins. */
const setting: Rule = (agreed, own, cloud) => (agreed === undefined ? (cloud ?? own) : latest(agreed, own, cloud))

const rules: Readonly<Record<keyof UserData, Rule>> = {
  statistics: entries((name) => (name === 'SessionsCount' ? sessionsCount : total)),
  settings: each(setting),
  courses: each(fields({ SessionCount: total })),
  topics: each(latest),
  leagues: each(fields({ Score: total, Courses: each(fields({ Score: total })) })),
  clubs: each(fields({ Score: total })),
  sponsor: latest,
  days: each(each(gain)),
}
export const KINDS = Object.keys(rules) as (keyof UserData)[]

/** A course in the data that devices and cloud share, such as "English/Basic". Its database is "EnglishBasic". */
export type CourseKey = `${string}/${string}`

export const courseKey = ({ Language, Title }: { Language: unknown; Title: unknown }): CourseKey =>
  `${Language}/${Title}`

/** The value without what the cloud doesn't keep: missing and empty parts. */
export function asInCloud<Value>(value: Value): Value | undefined {
  if (value === null || value === undefined || (typeof value === 'number' && !Number.isFinite(value))) return undefined
  if (typeof value !== 'object') return value
  const parts = Object.entries(value).flatMap(([key, part]) => {
    const kept = asInCloud(part)
    return kept === undefined ? [] : [[key, kept]]
  })
  if (parts.length === 0) return undefined
  return (Array.isArray(value) ? parts.map(([, part]) => part) : Object.fromEntries(parts)) as Value
}

/** Rows by their key, without their ids on the device. Of rows with the same key, the first one counts. */
export function byKey<Item extends object>(
  rows: readonly Item[],
  keyOf: (row: Item) => string,
): Record<string, Fields> {
  const map: Record<string, Fields> = {}
  for (const row of rows) {
    const { ID: _id, ...rest } = row as Item & { ID?: unknown }
    const key = keyOf(row)
    if (!Object.hasOwn(map, key)) map[key] = asInCloud(rest) ?? {}
  }
  return map
}

interface TopicRow {
  Language: string
  Title: string
  Topic: string
  Activated: boolean
}

export interface DayRow {
  Language: string
  Title: string
  Date: number
  SessionCount: number
  /** Whether the day came with the new course, without a training. */
  IsGiven?: boolean
}

const isGiven = ({ IsGiven }: DayRow) => Boolean(IsGiven)
const dayKey = (row: DayRow) => `${courseKey(row)}/${row.Date}`
const topicKey = (row: TopicRow) => `${courseKey(row)}/${row.Topic}`

function groupDays(rows: readonly DayRow[], countOf: (row: DayRow) => number) {
  const days: Record<string, Record<string, number>> = {}
  for (const row of rows) {
    const key = courseKey(row)
    days[key] ??= {}
    days[key][row.Date] = countOf(row)
  }
  return days
}

const rowsOf = <R extends object>(store: TableStore, table: string): readonly Readonly<R>[] =>
  store.tableExists(table) ? store.look<R>(table) : []

export function readUserData(store: TableStore): UserData {
  const [statistics] = rowsOf<{ ID: number }>(store, TABLE_NAME_STATISTICS)
  const [settings] = rowsOf<{ ID: number }>(store, TABLE_NAME_SETTINGS)
  const leagueCourses = rowsOf<{ LeagueId: string; Language: string; Title: string }>(store, TABLE_NAME_LEAGUES_COURSES)
  const leagues = byKey(rowsOf<{ LeagueId: string }>(store, TABLE_NAME_LEAGUES), ({ LeagueId }) => LeagueId)
  for (const [id, league] of Object.entries(leagues)) {
    const courses = leagueCourses.filter(({ LeagueId }) => LeagueId === id)
    if (courses.length > 0) leagues[id] = { ...league, Courses: byKey(courses, courseKey) }
  }
  return {
    statistics: statistics && byKey([statistics], () => 'row').row,
    settings: settings && byKey([settings], () => 'row').row,
    courses: byKey(rowsOf<CourseFields>(store, TABLE_NAME_USER_LANGUAGES), courseKey) as UserData['courses'],
    topics: Object.fromEntries(
      rowsOf<TopicRow>(store, TABLE_NAME_USER_LANGUAGES_TOPICS).map((row) => [topicKey(row), row.Activated]),
    ),
    leagues,
    clubs: byKey(rowsOf<{ ClubId: string }>(store, TABLE_NAME_USER_CLUBS), ({ ClubId }) => ClubId),
    sponsor: rowsOf<{ SponsorID: number }>(store, TABLE_NAME_USER_SPONSORS)[0]?.SponsorID,
    days: groupDays(rowsOf<DayRow>(store, TABLE_NAME_SESSIONS), ({ SessionCount }) => SessionCount),
  } satisfies Record<keyof UserData, unknown>
}

/** Days that came with a new course count as agreed if the cloud has days of it: otherwise they would be added up. */
function withGivenDays(store: TableStore, agreed: UserData, cloud: UserData): UserData {
  const given = rowsOf<DayRow>(store, TABLE_NAME_SESSIONS).filter(
    (row) => isGiven(row) && !agreed.days?.[courseKey(row)] && cloud.days?.[courseKey(row)],
  )
  return given.length === 0 ? agreed : { ...agreed, days: { ...agreed.days, ...groupDays(given, () => 1) } }
}

/** Puts the rows of a changed table in the place of the old ones. */
const writers: Readonly<Record<keyof UserData, (store: TableStore, data: UserData) => void>> = {
  statistics: (store, { statistics }) =>
    replaceRows(store, TABLE_NAME_STATISTICS, COLUMNS.STATISTICS, [{ ...statistics, ID: 1 }]),
  settings: (store, { settings }) =>
    replaceRows(store, TABLE_NAME_SETTINGS, COLUMNS.SETTINGS, [{ ...settings, ID: 1 }]),
  courses: (store, { courses }) =>
    replaceRows(store, TABLE_NAME_USER_LANGUAGES, COLUMNS.USER_LANGUAGES, Object.values(courses ?? {})),
  topics: (store, { topics }) =>
    replaceRows(
      store,
      TABLE_NAME_USER_LANGUAGES_TOPICS,
      COLUMNS.USER_LANGUAGES_TOPICS,
      Object.entries(topics ?? {}).map(([key, Activated]) => {
        const [language, title, topic] = key.split('/')
        return { Language: language, Title: title, Topic: topic, Activated }
      }),
    ),
  leagues(store, { leagues = {} }) {
    const rows = Object.values(leagues)
    const courses = rows.flatMap(({ LeagueId, Courses }) =>
      Object.values((Courses ?? {}) as Record<string, Fields>).map((course) => ({ ...course, LeagueId })),
    )
    replaceRows(
      store,
      TABLE_NAME_LEAGUES,
      COLUMNS.LEAGUES,
      rows.map(({ Courses: _courses, ...league }) => league),
    )
    replaceRows(store, TABLE_NAME_LEAGUES_COURSES, COLUMNS.LEAGUES_COURSES, courses)
  },
  clubs: (store, { clubs }) =>
    replaceRows(store, TABLE_NAME_USER_CLUBS, COLUMNS.USER_CLUBS, Object.values(clubs ?? {})),
  sponsor: (store, { sponsor }) =>
    replaceRows(store, TABLE_NAME_USER_SPONSORS, COLUMNS.USER_SPONSORS, sponsor ? [{ SponsorID: sponsor }] : []),
  days(store, { days }) {
    const given = new Set(rowsOf<DayRow>(store, TABLE_NAME_SESSIONS).filter(isGiven).map(dayKey))
    const rows = Object.entries(days ?? {}).flatMap(([key, counts]) => {
      const [language, title] = key.split('/')
      return Object.entries(counts).map(([date, count]): DayRow => {
        const row = { Language: language, Title: title, Date: Number(date), SessionCount: count }
        return given.has(dayKey(row)) ? { ...row, IsGiven: true } : row
      })
    })
    replaceRows(store, TABLE_NAME_SESSIONS, COLUMNS.SESSIONS, rows)
  },
}

/** The entries of `own` that the cloud has, too. */
export function inBoth<Value>(own: Value, cloud: unknown): Value {
  if (!isMap(own) || !isMap(cloud)) return own
  const names = Object.keys(own).filter((name) => Object.hasOwn(cloud, name))
  return Object.fromEntries(names.map((name) => [name, inBoth(own[name], cloud[name])])) as Value
}

const lower = (own: unknown, cloud: unknown): unknown => {
  if (typeof own === 'number') return Math.min(own, Number(cloud ?? 0))
  if (!isMap(own)) return own
  const other = isMap(cloud) ? cloud : {}
  return Object.fromEntries(Object.entries(own).map(([name, value]) => [name, lower(value, other[name])]))
}

/**
 * `own`, with the lower totals of both sides, to be used when the agreed ones aren't known: whatever one side is ahead by
 * then counts as earned since.
 */
export function lowerTotals(own: UserData, cloud: UserData): UserData {
  const lowerOf = <Kind extends keyof UserData>(kind: Kind) => lower(own[kind], cloud[kind]) as UserData[Kind]
  return {
    statistics: lowerOf('statistics'),
    settings: own.settings,
    courses: lowerOf('courses'),
    topics: own.topics,
    leagues: lowerOf('leagues'),
    clubs: lowerOf('clubs'),
    sponsor: own.sponsor,
    days: lowerOf('days'),
  } satisfies Record<keyof UserData, unknown>
}

/** What was agreed, overwritten by the entries of a later state. */
export const withEntries = (agreed: UserData, later: UserData): UserData =>
  Object.fromEntries(
    KINDS.map((kind) => {
      const [before, after] = [agreed[kind], later[kind]]
      return [kind, isMap(before) && isMap(after) ? { ...before, ...after } : (after ?? before)]
    }),
  )

/** Merges the cloud's data into the user's database. Returns whether anything is new there. */
export function mergeUserData(store: TableStore, agreed: UserData, cloud: UserData): boolean {
  const own = readUserData(store)
  const agreedNow = withGivenDays(store, agreed, cloud)
  const merge = (kind: keyof UserData) => {
    // Saves comparing thousands of days when the record came without them: `toUserData` then returns the agreed ones.
    const hasNoDays = kind === 'days' && cloud.days === agreedNow.days
    return hasNoDays ? own.days : rules[kind](agreedNow[kind], own[kind], cloud[kind])
  }
  const merged = Object.fromEntries(KINDS.map((kind) => [kind, merge(kind)]))
  // Learners see the order of their courses.
  const orderOf = ({ courses }: UserData) => Object.keys(courses ?? {}).join()
  const isReordered = orderOf(own) !== orderOf(merged)
  const changed = KINDS.filter((kind) => !isSame(own[kind], merged[kind]) || (kind === 'courses' && isReordered))
  for (const kind of changed) writers[kind](store, merged)
  return changed.length > 0
}

/**
 * Companies had numbers of their own before they became sponsors. Returns whether the user's has become one now: the cloud
 * gets it with the next upload.
 */
export function takeOldCompany(store: TableStore, company: unknown): boolean {
  if (company == null || readUserData(store).sponsor) return false
  writers.sponsor(store, { sponsor: FIRST_COMPANY + Number(company) })
  return true
}
