import type { Upload } from '#/storage/deviceSync'
import { type Fields, isNumber, isSame } from '#/storage/sync/merge'
import type { UserData } from '#/storage/sync/userData'
import { plus } from '../database'
import { isKey, type Path, path } from '../path'

export type Changes = Record<Path, unknown>

const differences = (agreed: Fields = {}, own: Fields = {}): [name: string, own: unknown, agreed: unknown][] =>
  [...new Set([...Object.keys(agreed), ...Object.keys(own)])]
    .filter((name) => !isSame(agreed[name], own[name]))
    .map((name) => [name, own[name], agreed[name]])

/** Anything but a number counts as 0, as it does for the cloud, which adds to it. */
const numberIn = (value: unknown) => (isNumber(value) ? value : 0)

/** Totals are uploaded as gains: another device can add to them at the same time. */
const gains = (place: string[], agreed?: Fields, own?: Fields): Changes =>
  Object.fromEntries(
    differences(agreed, own).map(([name, total, before]) => [
      path(...place, name),
      plus(numberIn(total) - numberIn(before)),
    ]),
  )

export const values = (place: string[], agreed?: Fields, own?: Fields): Changes =>
  Object.fromEntries(
    differences(agreed, own)
      .map(([name, value]): [string[], unknown] => [[...place, ...name.split('/')], value])
      // The cloud can't hold names with certain signs.
      .filter(([names]) => names.every(isKey))
      .map(([names, value]) => [path(...names), value]),
  )

const dayRows = (days: unknown) =>
  Object.entries((days ?? {}) as Record<string, number>).map(([date, SessionCount], index) => ({
    ID: index + 1,
    Date: Number(date),
    SessionCount,
  }))

const leagueRows = ({ leagues = {} }: UserData) =>
  Object.values(leagues).map(({ Courses, ...league }) => ({ ...league, Courses: Object.values(Courses ?? {}) }))

/** Returns the number and the keys that an upload leaves in the record. `lastUpload` is the number of the one before. */
export const uploadOf = ({ keys }: Pick<Upload, 'keys'>, lastUpload: number | null): Changes => ({
  [path('lastUpload')]: (lastUpload ?? 0) + 1,
  ...Object.fromEntries(Object.entries(keys).map(([device, key]) => [path('uploads', device), key])),
})

/**
 * The changes to the user's record but for words (`wordChanges.ts`), by their places in it. Where the cloud has
 * nothing yet, that is the whole record: pass `values` as `totals`, as there is nothing to add to.
 */
export function changesOf(
  { cloudData, data, profile }: Pick<Upload, 'cloudData' | 'data' | 'profile'>,
  totals = gains,
): Changes {
  const isChanged = (kind: keyof UserData) => !isSame(cloudData[kind], data[kind])
  const days = values(['sessions'], cloudData.days, data.days)
  const changes: Record<keyof UserData, Changes | false> = {
    statistics: totals(['statistics'], cloudData.statistics, data.statistics),
    settings: values(['settings'], cloudData.settings, data.settings),
    courses: isChanged('courses') && { [path('userLanguages')]: Object.values(data.courses ?? {}) },
    topics: values(['userLanguagesTopics'], cloudData.topics, data.topics),
    leagues: isChanged('leagues') && { [path('userLeagues')]: leagueRows(data) },
    clubs: Object.assign(
      {},
      ...Object.entries(data.clubs ?? {}).map(([id, { Score }]) =>
        gains(['clubs', id], { Score: cloudData.clubs?.[id]?.Score ?? 0 }, { Score: Score ?? 0 }),
      ),
    ),
    sponsor: isChanged('sponsor') && { [path('sponsor')]: [{ SponsorID: data.sponsor }] },
    days: Object.fromEntries(Object.entries(days).map(([place, counts]) => [place, dayRows(counts)])),
  }
  return {
    ...values(['user'], {}, profile),
    ...(profile.MilestonesReached ? { [path('user', 'milestonesReached')]: profile.MilestonesReached } : {}),
    ...Object.assign({}, ...Object.values(changes)),
  }
}
