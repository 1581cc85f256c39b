/** The user's record as the cloud keeps it, and what of it belongs in the user's database. */
import type { Keys } from './keys'
import { type Fields, isMap } from './merge'
import { asInCloud, byKey, type CourseFields, type CourseKey, courseKey, type UserData } from './userData'

/** The cloud's lists may have holes, and come as maps by position when those are many. */
export type List<Item = object> = readonly (Item | null)[] | Readonly<Record<string, Item | null>>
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

/** All that the cloud keeps of a user, as far as devices have it, too. */
export interface UserRecord {
  user: { FirebaseId: string; [field: string]: unknown }
  statistics?: Fields | null
  settings?: Fields | null
  userLanguages?: List | null
  userLanguagesTopics?: Readonly<Record<string, ByCourse<boolean>>> | null
  userLeagues?: List<League> | null
  clubs?: Readonly<Record<string, object | null>> | null
  /** Undefined when it wasn't read. */
  wordsProgress?: ByCourse<List> | null
  sessions?: ByCourse<List> | null
  sponsor?: List<{ SponsorID: number }> | null
  subtopicProgress?: Readonly<Record<string, number | null>> | readonly (number | null)[] | null
  /** The number of the latest upload. */
  lastUpload?: number | null
  uploads?: Keys | null
}

/** Anything but a number counts as none, for the cloud's rules, too. */
export const markOf = ({ lastUpload }: Pick<UserRecord, 'lastUpload'>): number | null =>
  typeof lastUpload === 'number' ? lastUpload : null

/** The items that have all the named fields. Whatever else stands in a list is damaged, and counts as a hole. */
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

/** The record as `UserData`. For most branches that it lacks, what was agreed still holds. */
export function toUserData(record: UserRecord, agreed: UserData): UserData {
  const { statistics, settings, userLanguages, userLanguagesTopics, userLeagues, clubs, sponsor, sessions } = record
  const withoutId = ({ ID: _id, ...row }: Fields): Fields => asInCloud(row) ?? {}
  return {
    statistics: isMap(statistics) ? withoutId(statistics) : {},
    settings: settings ? { ...agreed.settings, ...withoutId(settings) } : agreed.settings,
    // The cloud keeps no empty list: after an upload, a missing one means that the last course was removed.
    courses:
      userLanguages || markOf(record) !== null
        ? (byKey(itemsWith<CourseFields>(userLanguages, 'Language', 'Title'), courseKey) as UserData['courses'])
        : agreed.courses,
    topics: userLanguagesTopics
      ? Object.fromEntries(
          byCourse(userLanguagesTopics as ByCourse<Record<string, boolean>>).flatMap(([key, topics]) =>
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
