import type { Agreement } from './agreed'
import { markOf, type UserRecord } from './cloudRecord'
import { isTime, type Keys, latestTime, lostKeys, numberOf } from './keys'
import { at, type Fields, isMap, isNumber, isSame } from './merge'
import { inBoth, lowerTotals, type UserData } from './userData'
import { ANY } from './words'

/** A value in the user's data or profile, by the names that lead there. */
type Place = readonly string[]
type Words = Readonly<Record<string, number>>

/** One of the steps to what device and cloud have in common, in case that the cloud is set back to before it. */
export interface Step {
  /** Of the uploads that it came with. None for what a company has changed. */
  Keys: Keys
  /** With an upload by an early client, which has no key: nobody can tell whether a copy has it. */
  IsEarly?: boolean
  /** What has changed, but for totals. */
  Places: readonly Place[]
  /** By course, up to which change of the device the cloud had the words before. `ANY` where words came from there. */
  Words: Words
}

/** Older ones become one. */
const MOST_STEPS = 50

const namesIn = (map: Fields = {}) => Object.fromEntries(Object.keys(map).map((name) => [name, true]))

/** What learners change themselves. Of courses and leagues, that is which ones they have. */
const choicesOf = ({ settings, topics, sponsor, courses, leagues }: UserData, profile: Fields): Fields => ({
  ...{ settings, topics, sponsor, profile },
  courses: namesIn(courses),
  leagues: namesIn(leagues),
})

function differences(one: unknown, other: unknown, place: Place = []): Place[] {
  if (isSame(one, other)) return []
  if (place.length > 0 && (!isMap(one) || !isMap(other))) return [place]
  const [before, after] = [one, other].map((part) => (isMap(part) ? part : {}))
  const names = new Set([...Object.keys(before), ...Object.keys(after)])
  return [...names].flatMap((name) => differences(at(before, name), at(after, name), [...place, name]))
}

/** Whether an early client has uploaded, too: the numbers of the others don't explain the time. */
function hasEarly({ Landed, Mark }: Agreement, record: UserRecord): boolean {
  const before = Landed?.Keys ?? {}
  const counts = Object.entries(record.uploads ?? {}).map(([device, key]) =>
    Math.max(numberOf(key) - numberOf(before[device]), 0),
  )
  const uploads = Number(markOf(record)) - Number(Mark)
  return isTime(markOf(record)) && uploads > counts.reduce((sum, count) => sum + count, 0)
}

const NOTHING: Step = { Keys: {}, Places: [], Words: {} }
const isEmpty = (map: object) => Object.keys(map).length === 0

const joined = (one: Step, other: Step): Step => ({
  Keys: { ...one.Keys, ...other.Keys },
  IsEarly: one.IsEarly || other.IsEarly,
  Places: [...new Map([...one.Places, ...other.Places].map((place) => [place.join('\n'), place])).values()],
  Words: Object.fromEntries(
    Object.keys({ ...one.Words, ...other.Words }).map((course) => [
      course,
      Math.min(one.Words[course] ?? Number.POSITIVE_INFINITY, other.Words[course] ?? Number.POSITIVE_INFINITY),
    ]),
  ),
})

/**
 * The steps with the one from `before` to `next`, that is with the cloud's `record` or an upload. `courses` are those whose
 * words it had.
 */
export function stepsTo(
  next: Agreement,
  before: Agreement,
  [formerProfile, profile]: readonly [Fields, Fields],
  courses: readonly string[],
  record?: UserRecord,
): readonly Step[] {
  const { Landed, Steps = [], Words } = before
  const choices = choicesOf(next.Data, profile)
  const Keys = Object.fromEntries(
    Object.entries(next.Landed?.Keys ?? {}).filter(([device, key]) => key !== Landed?.Keys?.[device]),
  )
  // Early versions note no steps: what they have left is one.
  if (!Landed?.Keys) {
    const all = Object.keys({ ...next.Data.courses, ...next.Words })
    const Words = Object.fromEntries(all.map((course) => [course, ANY]))
    return [{ Keys, IsEarly: isTime(next.Mark), Places: differences({}, choices), Words }]
  }
  const IsEarly = record && hasEarly(before, record)
  const isCompany = record?.user.UpdateBusinessUserLanguages === true
  const sent = Object.keys(next.Words).filter((course) => next.Words[course] !== Words[course])
  const heard = IsEarly || Object.keys(Keys).some((device) => device !== next.Device) ? courses : []
  const step: Step = {
    Keys: isCompany ? {} : Keys,
    IsEarly,
    Places: differences(choicesOf(before.Data, formerProfile), choices),
    Words: Object.fromEntries([
      ...sent.map((course) => [course, Words[course] ?? 0]),
      ...heard.map((course) => [course, ANY]),
    ]),
  }
  if (step.Places.length === 0 && isEmpty(step.Words)) return Steps
  if (Steps.length < MOST_STEPS) return [...Steps, step]
  const [first, second, ...others] = Steps
  return [joined(first, second), ...others, step]
}

const stateOf = (record: UserRecord) => ({ Mark: markOf(record), Keys: record.uploads ?? {} })

/** What the cloud had when device and cloud last agreed, and has no more. */
export function findLostKeys({ Device, Landed, Mark }: Agreement, cloud: { Mark: number | null; Keys: Keys }): Keys {
  if (Landed?.Mark !== Mark) return {}
  const known = Landed.Keys ?? (Landed.Key ? { [Device]: Landed.Key } : {})
  return lostKeys(known, cloud.Keys, Number(cloud.Mark) < Number(Mark))
}

/** Whether the cloud has lost an upload by an early client. Where there are times on both sides, a clock may be wrong. */
const lacksEarly = ({ Landed, Mark }: Agreement, record: UserRecord): boolean =>
  !isTime(markOf(record)) && latestTime(Mark, Landed?.Keys ?? {}) > latestTime(null, record.uploads ?? {})

/** An early client may have written over others' changes. */
function isPoorer({ Beginning, Data }: Agreement, { statistics }: UserRecord): boolean {
  const [before, now] = [Data.statistics?.Score, statistics?.Score]
  return !Beginning && isNumber(before) && isNumber(now) && now < before
}

/** Whether the cloud's record is older than the device knows it, or missing. */
export function isCloudSetBack(agreement: Agreement, record: UserRecord): boolean {
  if (!record.user.FirebaseId) return true
  const hasArrived = agreement.Attempts.some(({ Key }) => Key === record.uploads?.[agreement.Device])
  if (hasArrived) return false
  const hasLost = !isEmpty(findLostKeys(agreement, stateOf(record)))
  return hasLost || lacksEarly(agreement, record) || isPoorer(agreement, record)
}

/**
 * The steps that the cloud has lost, as one. Nobody knows them on a device from before there were any, nor when an early
 * client has written over others' changes.
 */
export function findLostSteps(agreement: Agreement, record: UserRecord): Step | undefined {
  const { Mark, Steps = [] } = agreement
  const cloud = stateOf(record)
  // What came without a key is lost with what came next.
  let isLost = true
  const lost = [...Steps].reverse().filter(({ IsEarly, Keys }) => {
    if (!isEmpty(Keys)) isLost = !isEmpty(lostKeys(Keys, cloud.Keys, Number(cloud.Mark) < Number(Mark)))
    return IsEarly || isLost
  })
  const isKnown = lost.length > 0 || (agreement.Steps && !isEmpty(findLostKeys(agreement, cloud)))
  return isKnown ? lost.reduce((later, earlier) => joined(earlier, later), NOTHING) : undefined
}

const valueAt = (tree: unknown, place: Place): unknown =>
  place.reduce<unknown>((part, name) => (isMap(part) ? at(part, name) : undefined), tree)

const withValue = (tree: unknown, [name, ...rest]: Place, value: unknown): Fields => {
  const map = isMap(tree) ? tree : {}
  return { ...map, [name]: rest.length > 0 ? withValue(at(map, name), rest, value) : value }
}

/** Where something was lost, it counts as changed here: agreed is what the cloud has. */
const withLoss = (tree: Fields, cloud: Fields, { Places }: Step): Fields =>
  Places.reduce((changed, place) => withValue(changed, place, valueAt(cloud, place)), tree)

/**
 * What counts as agreed with a cloud that was set back. When nobody knows what it has lost, that is what stands on both
 * sides, as the cloud has it: so all that the device has more or otherwise was changed here. The higher totals stay. Clubs
 * alone follow the cloud, which takes no points for one that it lacks.
 */
export function agreedAnew(agreed: UserData, own: UserData, cloud: UserData, loss?: Step): UserData {
  const shared = { ...inBoth(cloud, own), clubs: lowerTotals(own, cloud).clubs }
  if (!loss) return shared
  const { settings, topics, sponsor, courses, leagues }: UserData = withLoss({ ...agreed }, { ...cloud }, loss)
  return {
    ...{ ...shared, settings, topics, sponsor },
    courses: { ...courses, ...shared.courses },
    leagues: { ...leagues, ...shared.leagues },
  }
}

export const agreedProfileAnew = (agreed: Fields, own: Fields, cloud: Fields, loss?: Step): Fields =>
  loss ? (withLoss({ profile: agreed }, { profile: cloud }, loss).profile as Fields) : inBoth(cloud, own)
