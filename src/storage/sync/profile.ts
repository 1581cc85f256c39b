/** The user's row: which of its fields reach the other devices, and how the cloud's are merged into it. */
import type { UserModel } from '#/core/records/UserModel'
import { itemsWith, type List, type UserRecord } from './cloudRecord'
import { each, type Fields, fields, goals, isSame, latest, uniteGoals, withChanges } from './merge'
import { agreedProfileAfterLoss, type Step } from './setBack'
import { asInCloud, inBoth } from './userData'

type Place = 'profile' | 'league' | 'device'

/**
 * Where the fields of users belong. Those of the profile reach the learner's other devices. Leagues also change without
 * the user, so a sync only takes them from the cloud.
 */
const PLACES: Record<keyof ReturnType<typeof UserModel.serialize>, Place> = {
  Name: 'profile',
  Character: 'profile',
  Gender: 'profile',
  Locale: 'profile',
  DeviceCountry: 'profile',
  Provider: 'profile',
  Stickers: 'profile',
  EmojiName: 'profile',
  Introductions: 'profile',
  MilestonesReached: 'profile',
  OnboardingCompleted: 'profile',
  OnboardingTimestamp: 'profile',
  AcceptedOptInInfo: 'profile',
  AppReviewGiven: 'profile',
  NextAppReviewRequestStage: 'profile',
  QuorvoLeague: 'league',
  QuorvoLeaguePoints: 'league',
  ID: 'device',
  FirebaseId: 'device',
  Active: 'device',
  Mail: 'device',
  Password: 'device',
  Online: 'device',
  IsDeepLinkSponsor: 'device',
}
const namesIn = (place: Place) => Object.entries(PLACES).flatMap(([name, own]) => (own === place ? name : []))
const [PROFILE, LEAGUE] = [namesIn('profile'), namesIn('league')]

const rule = fields({
  MilestonesReached: goals,
  Introductions: each(latest),
  // An answer on any device counts: the user isn't asked again.
  AppReviewGiven: (_, own, cloud) => Boolean(own || cloud),
  NextAppReviewRequestStage: (_, own, cloud) => Math.max(Number(own) || 0, Number(cloud) || 0),
})

/** What a user's row remembers beside its data. */
export interface AgreedProfile {
  /** The user's id on the back end. */
  account: string
  profile: Fields
  /** The upload after which this was agreed. */
  key?: string
}

export interface UserRow extends Fields {
  readonly ID: number
  readonly FirebaseId: string
  readonly Agreed?: AgreedProfile | null
}

const pick = (row: Fields, names: readonly string[]): Fields =>
  asInCloud(Object.fromEntries(names.map((name) => [name, row[name]]))) ?? {}

export const profileOf = (row: Fields): Fields => pick(row, PROFILE)

/** The profile that the cloud has, as far as known. Rows without `Agreed` are unchanged; a new account has nothing yet. */
export function agreedProfile({ Agreed, FirebaseId, ...row }: UserRow): Fields {
  if (!Agreed) return profileOf(row)
  return Agreed.account === FirebaseId ? Agreed.profile : {}
}

/** The goals stand in two places of the record. */
export function cloudProfile({ user }: UserRecord): Fields {
  const goalsOf = (name: string) => itemsWith<ReturnType<typeof uniteGoals>[number]>(user[name] as List, 'id')
  return profileOf({
    ...user,
    MilestonesReached: uniteGoals(goalsOf('MilestonesReached'), goalsOf('milestonesReached')),
  })
}

/** If an upload has `arrived` without an answer, its profile counts as agreed; if that isn't known, what both sides have. */
export function mergeProfile(row: UserRow, record: UserRecord, arrived?: { Key: string; Profile?: Fields }): UserRow {
  const [agreedBefore, storedInCloud] = [agreedProfile(row), cloudProfile(record)]
  // After a sudden end, the row may have noted this upload before.
  const isNew = arrived && arrived.Key !== row.Agreed?.key
  const agreed = isNew
    ? (arrived.Profile ?? { ...agreedBefore, ...inBoth(profileOf(row), storedInCloud) })
    : agreedBefore
  const cloud = { ...agreed, ...storedInCloud }
  return {
    ...row,
    ...(rule(agreed, profileOf(row), cloud) as Fields),
    ...pick(record.user, LEAGUE),
    Agreed: { account: row.FirebaseId, profile: cloud, key: arrived?.Key ?? row.Agreed?.key },
  }
}

/** Merges with a cloud that was set back. What was agreed before still holds, but for what the device takes from there. */
export function keepProfile(row: UserRow, record: UserRecord, loss?: Step): UserRow {
  const [agreed, own, cloud] = [agreedProfile(row), profileOf(row), cloudProfile(record)]
  const merged = rule(agreedProfileAfterLoss(agreed, own, cloud, loss), own, cloud) as Fields
  return {
    ...row,
    ...merged,
    ...pick(record.user, LEAGUE),
    Agreed: { ...row.Agreed, account: row.FirebaseId, profile: withChanges(agreed, own, merged) as Fields },
  }
}

export const changedProfile = (agreed: Fields, own: Fields): Fields =>
  Object.fromEntries(Object.entries(own).filter(([name, value]) => !isSame(agreed[name], value)))
