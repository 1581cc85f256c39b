/**
 * When the cloud is restored from an old backup, it loses the uploads since then. The device notices that, and its next
 * upload brings them back. Until then, the sync base has `SetBack`.
 *
 * For example, the user was renamed from Ann to Anna, and now the cloud has Ann again. The usual merge would take this for
 * a later change by another device. So where a lost upload has changed a value, the cloud's one counts as agreed: Anna is
 * then a local change, and wins. All other values are merged as usual.
 */
import type { UserRecord } from './cloudRecord'
import { type Keys, lostKeys } from './keys'
import { at, type Fields, isMap, isSame } from './merge'
import type { SyncBase } from './syncBase'
import { inBoth, lowerTotals, type UserData } from './userData'
import { noneSent } from './words'

/** The names that lead to a value, such as `['settings', 'Vibration']` or `['profile', 'Name']`. */
type Place = readonly string[]

/** What has changed from one sync base to the next. */
export interface Step {
  /** The keys of the uploads that brought the changes. None if a company made them: its servers leave no keys. */
  Keys: Keys
  /** Where a value has changed. Totals need no place: after a loss, the higher ones count. */
  Places: readonly Place[]
  /**
   * By course, the number of the latest change to its words that the cloud had before this step. `NONE_SENT` if the step
   * brought words from another device: their changes aren't numbered here.
   */
  Words: SyncBase['Words']
}

/** With more steps, the two oldest become one. */
const MOST_STEPS = 50

const namesIn = (map: Fields = {}) => Object.fromEntries(Object.keys(map).map((name) => [name, true]))

/** Returns the data without totals: of courses and leagues, only which ones there are. */
const withoutTotals = ({ settings, topics, sponsor, courses, leagues }: UserData, profile: Fields): Fields =>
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

/** Returns the places at which the values differ. */
function differences(one: unknown, other: unknown, place: Place = []): Place[] {
  if (isSame(one, other)) return []
  if (place.length > 0 && (!isMap(one) || !isMap(other))) return [place]
  const [map, otherMap] = [one, other].map((value) => (isMap(value) ? value : {}))
  const names = new Set([...Object.keys(map), ...Object.keys(otherMap)])
  return [...names].flatMap((name) => differences(at(map, name), at(otherMap, name), [...place, name]))
}

const EMPTY_STEP: Step = { Keys: {}, Places: [], Words: {} }
const isEmpty = (map: object) => Object.keys(map).length === 0

const joinSteps = (earlier: Step, later: Step): Step => ({
  Keys: { ...earlier.Keys, ...later.Keys },
  // Each place once.
  Places: [...new Map([...earlier.Places, ...later.Places].map((place) => [place.join('\n'), place])).values()],
  Words: Object.fromEntries(
    Object.keys({ ...earlier.Words, ...later.Words }).map((course) => [
      course,
      Math.min(earlier.Words[course] ?? Number.POSITIVE_INFINITY, later.Words[course] ?? Number.POSITIVE_INFINITY),
    ]),
  ),
})

/** What an upload or a download has changed outside of `Data` in the sync base. */
export interface OtherChanges {
  profiles: readonly [before: Fields, after: Fields]
  /** The courses whose words it had. */
  courses: readonly string[]
  /** Whether a company has changed the user's courses. */
  isFromCompany?: boolean
}

/** Returns the `Steps` for the new sync base `next`: those of `base`, and one more if anything has changed since. */
export function stepsTo(
  next: SyncBase,
  base: SyncBase,
  { profiles: [profileBefore, profile], courses, isFromCompany }: OtherChanges,
): readonly Step[] {
  const data = withoutTotals(next.Data, profile)
  const newKeys = Object.fromEntries(Object.entries(next.Keys).filter(([device, key]) => key !== base.Keys[device]))
  // The first step has brought everything.
  if (base.Steps.length === 0) {
    const allCourses = Object.keys({ ...next.Data.courses, ...next.Words })
    return [{ Keys: newKeys, Places: differences({}, data), Words: noneSent(allCourses) }]
  }
  const sentCourses = Object.keys(next.Words).filter((course) => next.Words[course] !== base.Words[course])
  const isFromOtherDevice = Object.keys(newKeys).some((device) => device !== next.Device)
  const step: Step = {
    Keys: isFromCompany ? {} : newKeys,
    Places: differences(withoutTotals(base.Data, profileBefore), data),
    Words: {
      ...Object.fromEntries(sentCourses.map((course) => [course, base.Words[course] ?? 0])),
      ...(isFromOtherDevice ? noneSent(courses) : {}),
    },
  }
  if (step.Places.length === 0 && isEmpty(step.Words)) return base.Steps
  if (base.Steps.length < MOST_STEPS) return [...base.Steps, step]
  const [first, second, ...others] = base.Steps
  return [joinSteps(first, second), ...others, step]
}

const scoreOf = (statistics?: Fields | null) => Number(statistics?.Score) || 0

/** Whether the cloud has lost uploads that the device knows of, or the whole record. */
export const hasCloudLostData = (
  { Beginning, Data, Keys }: SyncBase,
  { statistics, uploads, user }: UserRecord,
): boolean =>
  !user.FirebaseId ||
  !isEmpty(lostKeys(Keys, uploads ?? {})) ||
  // A score never falls by itself.
  (!Beginning && scoreOf(statistics) < scoreOf(Data.statistics))

/** Returns the steps that the cloud has lost, joined to one. */
export function findLostSteps({ Steps }: SyncBase, { uploads }: UserRecord): Step {
  // A step without keys counts as lost if the step after it is lost, or if it is the latest one. So go backwards.
  let isLost = true
  const lostSteps = [...Steps].reverse().filter(({ Keys }) => {
    if (!isEmpty(Keys)) isLost = !isEmpty(lostKeys(Keys, uploads ?? {}))
    return isLost
  })
  return lostSteps.reduce((later, earlier) => joinSteps(earlier, later), EMPTY_STEP)
}

const valueAt = (tree: unknown, place: Place): unknown =>
  place.reduce<unknown>((value, name) => (isMap(value) ? at(value, name) : undefined), tree)

const withValue = (tree: unknown, [name, ...rest]: Place, value: unknown): Fields => {
  const map = isMap(tree) ? tree : {}
  return { ...map, [name]: rest.length > 0 ? withValue(at(map, name), rest, value) : value }
}

/** Returns what was agreed, with the cloud's values where the lost steps have changed anything. */
const withLostPlaces = (agreed: Fields, cloud: Fields, { Places }: Step): Fields =>
  Places.reduce((changed, place) => withValue(changed, place, valueAt(cloud, place)), agreed)

/**
 * Returns the data that counts as agreed with a cloud that has lost uploads. Without `lostSteps`, it has lost the whole
 * record.
 */
export function agreedAfterLoss(agreed: UserData, own: UserData, cloud: UserData, lostSteps?: Step): UserData {
  const inCloud = {
    // The cloud's totals count as agreed. So the merge results in the higher ones: 50 there and 60 here become 60.
    ...inBoth(cloud, own),
    // A club that the cloud lacks counts as agreed, too, so that the merge removes it: the cloud would refuse its points.
    clubs: lowerTotals(own, cloud).clubs,
  }
  if (!lostSteps) return inCloud
  const { settings, topics, sponsor, courses, leagues }: UserData = withLostPlaces(
    { ...agreed },
    { ...cloud },
    lostSteps,
  )
  const { statistics, clubs, days } = inCloud
  return {
    statistics,
    clubs,
    days,
    settings,
    topics,
    sponsor,
    // These have totals, too. So where both sides have a course or league, take it from `inCloud`.
    courses: { ...courses, ...inCloud.courses },
    leagues: { ...leagues, ...inCloud.leagues },
  } satisfies Record<keyof UserData, unknown>
}

/** `agreedAfterLoss` for the profile. */
export const agreedProfileAfterLoss = (agreed: Fields, own: Fields, cloud: Fields, lostSteps?: Step): Fields =>
  lostSteps
    ? (withLostPlaces({ profile: agreed }, { profile: cloud }, lostSteps).profile as Fields)
    : inBoth(cloud, own)
