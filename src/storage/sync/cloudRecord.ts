/** The user's record in the cloud, and its conversion to `UserData`, the form in which the sync merges data. */
import type { Keys } from './keys'
import { type Fields, isMap } from './merge'
import { asInCloud, byKey, type CourseFields, type CourseKey, courseKey, type UserData } from './userData'

/** A list in the cloud may have holes. With many of them, it comes as a map from position to item. */
export type List<Item = object> = readonly (Item | null)[] | Readonly<Record<string, Item | null>>
/** By language and title. */
export type ByCourse<Value> = Readonly<Record<string, Readonly<Record<string, Value | undefined>> | undefined>>

interface League {
  LeagueId?: unknown
  Courses?: List
  [field: string]: unknown
}

interface Day {
  Date: number
  SessionCount: number
}

/** The user's record in the cloud, as far as devices store it, too. */
export interface UserRecord {
  user: { FirebaseId: string; [field: string]: unknown }
  statistics?: Fields | null
  settings?: Fields | null
  userLanguages?: List | null
  /** By course and topic, whether it is activated. */
  userLanguagesTopics?: ByCourse<Readonly<Record<string, boolean>>> | null
  userLeagues?: List<League> | null
  clubs?: Readonly<Record<string, object | null>> | null
  /** The words of each course. Undefined if they weren't read. */
  wordsProgress?: ByCourse<List> | null
  /** The days of each course. Undefined if they weren't read. */
  sessions?: ByCourse<List> | null
  sponsor?: List<{ SponsorID: number }> | null
  subtopicProgress?: Readonly<Record<string, number | null>> | readonly (number | null)[] | null
  /** The number of the latest upload: each one raises it by 1. */
  lastUpload?: number | null
  uploads?: Keys | null
}

/** Returns a valid `lastUpload`, or null. As in the cloud's rules, a damaged number counts as missing. */
export const uploadNumber = (lastUpload: unknown): number | null => (typeof lastUpload === 'number' ? lastUpload : null)

/** Returns the list's items that have all the named fields. Others are damaged, or holes. */
export const itemsWith = <Item extends object>(list: List | null | undefined, ...names: (keyof Item)[]): Item[] =>
  Object.values<object | null>(list ?? {}).filter(
    (item): item is Item => isMap(item) && names.every((name) => (item as Item)[name] !== undefined),
  )

/** Flattens a map by language and title to one entry per course. */
export const byCourse = <Value>(map: ByCourse<Value> | null | undefined): [key: CourseKey, value: Value][] =>
  Object.entries(map ?? {}).flatMap(([Language, titles]) =>
    Object.entries(titles ?? {}).flatMap(([Title, value]): [CourseKey, Value][] =>
      value === undefined || value === null ? [] : [[courseKey({ Language, Title }), value]],
    ),
  )

/**
 * Returns the record as `UserData`. The cloud stores nothing empty: if the record has no totals, courses or clubs, the user
 * has none there. Other missing data counts as unchanged, so it is taken from `agreed`.
 */
export function toUserData(record: UserRecord, agreed: UserData): UserData {
  const { statistics, settings, userLanguages, userLanguagesTopics, userLeagues, clubs, sponsor, sessions } = record
  const withoutId = ({ ID: _id, ...row }: Fields): Fields => asInCloud(row) ?? {}
  return {
    statistics: isMap(statistics) ? withoutId(statistics) : {},
    settings: settings ? { ...agreed.settings, ...withoutId(settings) } : agreed.settings,
    // Before the first upload, missing courses count as unchanged, too.
    courses:
      userLanguages || uploadNumber(record.lastUpload) !== null
        ? (byKey(itemsWith<CourseFields>(userLanguages, 'Language', 'Title'), courseKey) as UserData['courses'])
        : agreed.courses,
    topics: userLanguagesTopics
      ? Object.fromEntries(
          byCourse(userLanguagesTopics).flatMap(([key, topics]) =>
            Object.entries(topics).map(([topic, isActivated]) => [`${key}/${topic}`, isActivated]),
          ),
        )
      : agreed.topics,
    leagues: userLeagues
      ? byKey(
          itemsWith<League>(userLeagues, 'LeagueId').map(
            ({ Courses, ...league }): Fields => ({
              ...league,
              Courses: byKey(itemsWith<CourseFields>(Courses, 'Language', 'Title'), courseKey),
            }),
          ),
          ({ LeagueId }) => String(LeagueId),
        )
      : agreed.leagues,
    clubs: byKey(
      Object.entries(clubs ?? {}).flatMap(([ClubId, club]) => (club ? [{ ...club, ClubId }] : [])),
      ({ ClubId }) => ClubId,
    ),
    sponsor: itemsWith<{ SponsorID: number }>(sponsor, 'SponsorID').at(-1)?.SponsorID ?? agreed.sponsor,
    days: sessions
      ? Object.fromEntries(
          byCourse(sessions).map(([key, rows]) => [
            key,
            Object.fromEntries(itemsWith<Day>(rows, 'Date', 'SessionCount').map((row) => [row.Date, row.SessionCount])),
          ]),
        )
      : agreed.days,
  } satisfies Record<keyof UserData, unknown>
}
