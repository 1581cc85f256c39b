/** For a cloud restored from an old backup ("set back"): how the device notices it, and finds out what was lost. */

import type { UserRecord } from './cloudRecord'
import { type Keys, lostKeys } from './keys'
import { at, type Fields, isMap, isSame } from './merge'
import type { SyncBase } from './syncBase'
import { inBoth, lowerTotals, type UserData } from './userData'
import { NONE_SENT } from './words'

/** A value in the user's data or profile, by the names that lead there. */
type Place = readonly string[]

/** One of the steps to what device and cloud have in common, kept in case the cloud is set back to before it. */
export interface Step {
  /** The keys of the uploads that brought it. None for what a company has changed. */
  Keys: Keys
  /** What has changed, but for totals. */
  Places: readonly Place[]
  /** By course, the last change to its words that the cloud had before. `NONE_SENT` where words came from the cloud. */
  Words: SyncBase['Words']
}

/** With more, the two oldest become one. */
const MOST_STEPS = 50

const namesIn = (map: Fields = {}) => Object.fromEntries(Object.keys(map).map((name) => [name, true]))

/** What learners choose themselves: no totals, and of courses and leagues only which ones they have. */
const choicesOf = ({ settings, topics, sponsor, courses, leagues }: UserData, profile: Fields): Fields =>
  ({
    settings,
    topics,
    sponsor,
    profile,
    courses: namesIn(courses),
    leagues: namesIn(leagues),
    statistics: undefined,
    clubs: undefined,
    days: undefined,
  }) satisfies Record<keyof UserData | 'profile', unknown>

function differences(one: unknown, other: unknown, place: Place = []): Place[] {
  if (isSame(one, other)) return []
  if (place.length > 0 && (!isMap(one) || !isMap(other))) return [place]
  const [before, after] = [one, other].map((part) => (isMap(part) ? part : {}))
  const names = new Set([...Object.keys(before), ...Object.keys(after)])
  return [...names].flatMap((name) => differences(at(before, name), at(after, name), [...place, name]))
}

const NOTHING: Step = { Keys: {}, Places: [], Words: {} }
const isEmpty = (map: object) => Object.keys(map).length === 0

const joinSteps = (one: Step, other: Step): Step => ({
  Keys: { ...one.Keys, ...other.Keys },
  Places: [...new Map([...one.Places, ...other.Places].map((place) => [place.join('\n'), place])).values()],
  Words: Object.fromEntries(
    Object.keys({ ...one.Words, ...other.Words }).map((course) => [
      course,
      Math.min(one.Words[course] ?? Number.POSITIVE_INFINITY, other.Words[course] ?? Number.POSITIVE_INFINITY),
    ]),
  ),
})

/** What an upload or the cloud's record has changed outside of the user's database. */
export interface OtherChanges {
  profiles: readonly [before: Fields, after: Fields]
  /** The courses of which it had words. */
  courses: readonly string[]
}

/** Returns the steps, with a new one from `base` to `next`. It came with the cloud's `record`, or else with an upload. */
export function stepsTo(
  next: SyncBase,
  base: SyncBase,
  { profiles: [formerProfile, profile], courses }: OtherChanges,
  record?: UserRecord,
): readonly Step[] {
  const choices = choicesOf(next.Data, profile)
  const newKeys = Object.fromEntries(Object.entries(next.Keys).filter(([device, key]) => key !== base.Keys[device]))
  if (base.Steps.length === 0) {
    const all = Object.keys({ ...next.Data.courses, ...next.Words })
    return [
      {
        Keys: newKeys,
        Places: differences({}, choices),
        Words: Object.fromEntries(all.map((course) => [course, NONE_SENT])),
      },
    ]
  }
  const isFromCompany = record?.user.UpdateBusinessUserLanguages === true
  const sentCourses = Object.keys(next.Words).filter((course) => next.Words[course] !== base.Words[course])
  const receivedCourses = Object.keys(newKeys).some((device) => device !== next.Device) ? courses : []
  const step: Step = {
    Keys: isFromCompany ? {} : newKeys,
    Places: differences(choicesOf(base.Data, formerProfile), choices),
    Words: Object.fromEntries([
      ...sentCourses.map((course) => [course, base.Words[course] ?? 0]),
      ...receivedCourses.map((course) => [course, NONE_SENT]),
    ]),
  }
  if (step.Places.length === 0 && isEmpty(step.Words)) return base.Steps
  if (base.Steps.length < MOST_STEPS) return [...base.Steps, step]
  const [first, second, ...others] = base.Steps
  return [joinSteps(first, second), ...others, step]
}

const scoreOf = (statistics?: Fields | null) => Number(statistics?.Score) || 0

/** Whether the cloud's record is older than the device knows it, or missing. Scores never fall. */
export const isCloudSetBack = (
  { Beginning, Data, Keys }: SyncBase,
  { statistics, uploads, user }: UserRecord,
): boolean =>
  !user.FirebaseId ||
  !isEmpty(lostKeys(Keys, uploads ?? {})) ||
  (!Beginning && scoreOf(statistics) < scoreOf(Data.statistics))

/** The steps that the cloud has lost, as one. */
export function findLostSteps({ Steps }: SyncBase, { uploads }: UserRecord): Step {
  // Begins with the latest step: one without keys is lost together with the one after it.
  let isLost = true
  const lost = [...Steps].reverse().filter(({ Keys }) => {
    if (!isEmpty(Keys)) isLost = !isEmpty(lostKeys(Keys, uploads ?? {}))
    return isLost
  })
  return lost.reduce((later, earlier) => joinSteps(earlier, later), NOTHING)
}

const valueAt = (tree: unknown, place: Place): unknown =>
  place.reduce<unknown>((part, name) => (isMap(part) ? at(part, name) : undefined), tree)

const withValue = (tree: unknown, [name, ...rest]: Place, value: unknown): Fields => {
  const map = isMap(tree) ? tree : {}
  return { ...map, [name]: rest.length > 0 ? withValue(at(map, name), rest, value) : value }
}

/** In lost places, what the cloud has counts as agreed, so that whatever the device has counts as changed. */
const withLoss = (tree: Fields, cloud: Fields, { Places }: Step): Fields =>
  Places.reduce((changed, place) => withValue(changed, place, valueAt(cloud, place)), tree)

/** Returns what counts as agreed with a cloud that was set back. Without `loss`, it has lost the whole record. */
export function agreedAfterLoss(agreed: UserData, own: UserData, cloud: UserData, loss?: Step): UserData {
  const shared = {
    // The cloud's totals count, so that the higher ones win.
    ...inBoth(cloud, own),
    // Clubs that the cloud lacks count as removed there: it takes no points for them.
    clubs: lowerTotals(own, cloud).clubs,
  }
  if (!loss) return shared
  const { settings, topics, sponsor, courses, leagues }: UserData = withLoss({ ...agreed }, { ...cloud }, loss)
  const { statistics, clubs, days } = shared
  return {
    statistics,
    clubs,
    days,
    settings,
    topics,
    sponsor,
    courses: { ...courses, ...shared.courses },
    leagues: { ...leagues, ...shared.leagues },
  } satisfies Record<keyof UserData, unknown>
}

export const agreedProfileAfterLoss = (agreed: Fields, own: Fields, cloud: Fields, loss?: Step): Fields =>
  loss ? (withLoss({ profile: agreed }, { profile: cloud }, loss).profile as Fields) : inBoth(cloud, own)
