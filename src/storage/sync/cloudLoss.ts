/**
 * When the cloud is restored from an old backup, it loses the uploads since then. The device notices that, and its next
 * upload brings them back. Until then, the sync base has `SetBack`.
 *
 * For example, the user was renamed from Ann to Anna, and now the cloud has Ann again. The agreed name is Anna, so the usual
 * merge would take Ann for a new name from another device. To prevent that, the cloud's value counts as agreed wherever a
 * lost upload has changed something. Then Anna is an unsent change, and wins.
 */
import type { UserRecord } from './cloudRecord'
import { type Keys, lostKeys } from './keys'
import { at, type Fields, isMap, isSame } from './merge'
import type { SentChanges, SyncBase } from './syncBase'
import { inBoth, lowerTotals, type UserData } from './userData'
import { noneSent } from './words'

/** The names that lead to a value, such as `['settings', 'Vibration']` or `['profile', 'Name']`. */
type Place = readonly string[]

/** What one sync has changed in the agreed data. */
export interface Step {
  /** The keys of the uploads with these changes. If a company's servers made them, there are none. */
  Keys: Keys
  /** Where a value has changed. Totals are left out: after a loss, the higher one counts. */
  Places: readonly Place[]
  /**
   * Which words to send again if the cloud loses this step: by course, those after this change number. It is `NONE_SENT`,
   * for all words, if the changes came from another device.
   */
  Words: SentChanges
}

/** With more steps, the two oldest become one. */
const MOST_STEPS = 50

const namesIn = (map: Fields = {}) => Object.fromEntries(Object.keys(map).map((name) => [name, true]))

/** Returns the data without totals. Of courses and leagues, only the keys are left. */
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

/** What a sync has changed besides `Data`. */
export interface Transfer {
  /** The agreed profile before and after the sync. */
  profiles: readonly [before: Fields, after: Fields]
  /** The courses whose words may have been transferred. */
  courses: readonly string[]
  /** Whether a company has changed the user's courses. */
  isFromCompany?: boolean
}

/** Returns the steps of the old sync base, and one more if the sync has changed anything. */
export function addStep(
  old: SyncBase,
  next: Omit<SyncBase, 'Steps'>,
  { profiles: [oldProfile, nextProfile], courses, isFromCompany }: Transfer,
): readonly Step[] {
  const nextData = withoutTotals(next.Data, nextProfile)
  const newKeys = Object.fromEntries(Object.entries(next.Keys).filter(([device, key]) => key !== old.Keys[device]))
  const isFirstSync = old.Steps.length === 0
  if (isFirstSync) {
    const allCourses = [...courses, ...Object.keys({ ...next.Data.courses, ...next.Words })]
    return [{ Keys: newKeys, Places: differences({}, nextData), Words: noneSent(allCourses) }]
  }
  const sentCourses = Object.keys(next.Words).filter((course) => next.Words[course] !== old.Words[course])
  const isFromOtherDevice = Object.keys(newKeys).some((device) => device !== next.Device)
  const step: Step = {
    Keys: isFromCompany ? {} : newKeys,
    Places: differences(withoutTotals(old.Data, oldProfile), nextData),
    Words: {
      ...Object.fromEntries(sentCourses.map((course) => [course, old.Words[course] ?? 0])),
      ...(isFromOtherDevice ? noneSent(courses) : {}),
    },
  }
  if (step.Places.length === 0 && isEmpty(step.Words)) return old.Steps
  if (old.Steps.length < MOST_STEPS) return [...old.Steps, step]
  const [first, second, ...others] = old.Steps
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

/** Returns all that the cloud has lost, as one step. */
export function findLostChanges({ Steps }: SyncBase, { uploads }: UserRecord): Step {
  // A company's step has no key. It is lost if the next step with a key is lost, or there is none. So go backwards.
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

/** Returns `agreed` with the cloud's values at the places of the step. */
const withLostPlaces = (agreed: Fields, cloud: Fields, { Places }: Step): Fields =>
  Places.reduce((changed, place) => withValue(changed, place, valueAt(cloud, place)), agreed)

/**
 * Returns the data that counts as agreed after a loss: the cloud's totals, the cloud's values where a lost upload has changed
 * something, and otherwise `agreed`. Without `lostChanges`, the cloud has lost the whole record.
 */
export function agreedAfterLoss(agreed: UserData, own: UserData, cloud: UserData, lostChanges?: Step): UserData {
  const fromCloud: UserData = {
    // With these totals, the merge results in the higher ones: 50 in the cloud and 60 here become 60.
    ...inBoth(cloud, own),
    // Clubs that the cloud has lost count as agreed, too. So the merge removes them: the cloud would refuse their points.
    clubs: lowerTotals(own, cloud).clubs,
  }
  if (!lostChanges) return fromCloud
  const corrected: UserData = withLostPlaces({ ...agreed }, { ...cloud }, lostChanges)
  return {
    statistics: fromCloud.statistics,
    clubs: fromCloud.clubs,
    days: fromCloud.days,
    settings: corrected.settings,
    topics: corrected.topics,
    sponsor: corrected.sponsor,
    // These have totals, too. So if both sides have an entry, that of `fromCloud` counts.
    courses: { ...corrected.courses, ...fromCloud.courses },
    leagues: { ...corrected.leagues, ...fromCloud.leagues },
  } satisfies Record<keyof UserData, unknown>
}

/** Returns the profile that counts as agreed after a loss, with the parameters of `agreedAfterLoss`. */
export const agreedProfileAfterLoss = (agreed: Fields, own: Fields, cloud: Fields, lostChanges?: Step): Fields =>
  lostChanges
    ? (withLostPlaces({ profile: agreed }, { profile: cloud }, lostChanges).profile as Fields)
    : inBoth(cloud, own)
