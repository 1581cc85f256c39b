import { AppConfig } from '#/core/AppConfig'
import { FIRST_COMPANY } from '#/core/sponsorIds'
import { replaceRows } from '../replaceRows'
import { COLUMNS } from '../schema'
import type { TableStore } from '../TableStore'
import { each, entries, type Fields, fields, gain, isMap, isSame, latest, type Rule, total } from './merge'

/**
 * The synced part of the user's database, in a form that can be merged: each entry has a key, as its place in a list may
 * differ. `readUserData` reads it from the device, and `toUserData` from the cloud's record.
 */
export interface UserData {
  statistics?: Fields
  settings?: Fields
  /** By "language/title". */
  courses?: Readonly<Record<string, CourseFields>>
  /** By "language/title/topic", whether it is activated. */
  topics?: Readonly<Record<string, boolean>>
  /** By id. `Courses` has the league's courses by "language/title". */
  leagues?: Readonly<Record<string, Fields>>
  /** By id. */
  clubs?: Readonly<Record<string, Fields>>
  sponsor?: number
  /** By "language/title" and the midnight that began the day, how often the user trained. */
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
 * Each device computes a missing total from its courses. So if none was agreed, don't add the two up: take the higher one.
 * That is the result if the lower one counts as agreed.
 */
const sessionsCount: Rule = (agreed, own, cloud) =>
  total(agreed ?? Math.min(Number(own ?? 0), Number(cloud ?? 0)), own, cloud)

/** If no value was agreed, the device's may be a default. So the cloud's wins. */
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

/** A course in the synced data, such as "English/Basic". Its database is called "EnglishBasic". */
export type CourseKey = `${string}/${string}`

export const courseKey = ({ Language, Title }: { Language: unknown; Title: unknown }): CourseKey =>
  `${Language}/${Title}`

/** Returns the value as the cloud stores it: without missing and empty parts. */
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

/**
 * Returns the rows by their keys, without `ID`, which differs by device. Of rows with the same key, the first one counts.
 */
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
  /** Whether this is one of the 11 days that every new course begins with, as if the user had trained (`addUserLanguage`). */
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

/**
 * If a course was added both here and on another device, both have the given days of a new course. Returns `agreed` with
 * these days, so that the merge doesn't add them up.
 */
function withGivenDays(store: TableStore, agreed: UserData, cloud: UserData): UserData {
  const wasAddedTwice = (course: CourseKey) => !agreed.days?.[course] && cloud.days?.[course]
  const given = rowsOf<DayRow>(store, TABLE_NAME_SESSIONS).filter(
    (row) => isGiven(row) && wasAddedTwice(courseKey(row)),
  )
  return given.length === 0 ? agreed : { ...agreed, days: { ...agreed.days, ...groupDays(given, () => 1) } }
}

/** For each kind of data, replaces all rows of its tables. */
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

/** Returns `value` without the entries that `other` lacks, at all depths. */
export function inBoth<Value>(value: Value, other: unknown): Value {
  if (!isMap(value) || !isMap(other)) return value
  const names = Object.keys(value).filter((name) => Object.hasOwn(other, name))
  return Object.fromEntries(names.map((name) => [name, inBoth(value[name], other[name])])) as Value
}

/** Returns `own`, with each number lowered to the cloud's if that is lower, at all depths. */
const lower = (own: unknown, cloud: unknown): unknown => {
  if (typeof own === 'number') return Math.min(own, Number(cloud ?? 0))
  if (!isMap(own)) return own
  const other = isMap(cloud) ? cloud : {}
  return Object.fromEntries(Object.entries(own).map(([name, value]) => [name, lower(value, other[name])]))
}

/**
 * Returns `own` with the lower totals of both sides, for a merge where the agreed totals are unknown. If the lower one counts
 * as agreed, the higher one results: 50 points here and 60 in the cloud become 60, not 110.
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

/** Returns `data` with the entries of `others` added. Of entries with the same key, that of `others` counts. */
export const withEntries = (data: UserData, others: UserData): UserData =>
  Object.fromEntries(
    KINDS.map((kind) => {
      const [entries, otherEntries] = [data[kind], others[kind]]
      const haveEntries = isMap(entries) && isMap(otherEntries)
      return [kind, haveEntries ? { ...entries, ...otherEntries } : (otherEntries ?? entries)]
    }),
  )

/** Merges the cloud's data into the user's database. Returns whether anything is new there. */
export function mergeUserData(store: TableStore, agreed: UserData, cloud: UserData): boolean {
  const own = readUserData(store)
  const agreedWithGivenDays = withGivenDays(store, agreed, cloud)
  // If the record was read without its days, `toUserData` has put the agreed ones there.
  const wereDaysRead = cloud.days !== agreed.days
  const merge = (kind: keyof UserData) =>
    kind === 'days' && !wereDaysRead ? own.days : rules[kind](agreedWithGivenDays[kind], own[kind], cloud[kind])
  const merged = Object.fromEntries(KINDS.map((kind) => [kind, merge(kind)]))
  // `isSame` ignores the order of the courses, but users see it.
  const orderOf = ({ courses }: UserData) => Object.keys(courses ?? {}).join()
  const isReordered = orderOf(own) !== orderOf(merged)
  const changed = KINDS.filter((kind) => !isSame(own[kind], merged[kind]) || (kind === 'courses' && isReordered))
  for (const kind of changed) writers[kind](store, merged)
  return changed.length > 0
}

/**
 * Old records have a company's number in place of a sponsor. Makes that company the user's sponsor, if there is none yet.
 * The cloud gets it with the next upload. Returns whether the sponsor has changed.
 */
export function takeCompanyOfOldRecord(store: TableStore, company: unknown): boolean {
  if (company == null || readUserData(store).sponsor) return false
  writers.sponsor(store, { sponsor: FIRST_COMPANY + Number(company) })
  return true
}
