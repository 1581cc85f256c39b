/** The user's row in the list of users: which of its fields are synced, and how the cloud's are merged into it. */
import type { UserModel } from '#/core/records/UserModel'
import { agreedProfileAfterLoss, type Step } from './cloudLoss'
import { itemsWith, type List, type UserRecord } from './cloudRecord'
import { applyChanges, each, type Fields, fields, goals, isSame, latest, uniteGoals } from './merge'
import type { ArrivedUpload } from './syncBase'
import { asInCloud, inBoth } from './userData'

/**
 * Fields of the `profile` are synced both ways. Those of the `league` are only downloaded: other operations upload
 * them. Those of the `device` aren't synced.
 */
type Group = 'profile' | 'league' | 'device'

const GROUPS: Record<keyof ReturnType<typeof UserModel.serialize>, Group> = {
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
const namesIn = (wanted: Group) => Object.entries(GROUPS).flatMap(([name, group]) => (group === wanted ? name : []))
const [PROFILE, LEAGUE] = [namesIn('profile'), namesIn('league')]

const profileRule = fields({
  MilestonesReached: goals,
  Introductions: each(latest),
  // An answer on any device counts: the user isn't asked again.
  AppReviewGiven: (_, own, cloud) => Boolean(own || cloud),
  NextAppReviewRequestStage: (_, own, cloud) => Math.max(Number(own) || 0, Number(cloud) || 0),
})

/** The profile that device and cloud had when they last agreed. It is stored in the user's row. */
export interface AgreedProfile {
  /** The user's id on the back end. */
  account: string
  profile: Fields
  /** The key of the upload after which this was agreed. */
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

export function agreedProfile({ Agreed, FirebaseId, ...row }: UserRow): Fields {
  // The first change stores `Agreed`. So without it, nothing has changed.
  if (!Agreed) return profileOf(row)
  const hasNewAccount = Agreed.account !== FirebaseId
  // The new account's record is still empty.
  return hasNewAccount ? {} : Agreed.profile
}

export function cloudProfile({ user }: UserRecord): Fields {
  // The record has the goals twice, and the two lists may differ.
  const goalsOf = (name: string) => itemsWith<ReturnType<typeof uniteGoals>[number]>(user[name] as List, 'id')
  return profileOf({
    ...user,
    MilestonesReached: uniteGoals(goalsOf('MilestonesReached'), goalsOf('milestonesReached')),
  })
}

/** Returns the agreed profile. If an upload has `arrived` since the last sync, that is the uploaded one. */
function newestAgreedProfile(row: UserRow, inCloud: Fields, arrived?: ArrivedUpload): Fields {
  const agreed = agreedProfile(row)
  // The row has the uploaded profile already if the app ended in the middle of an earlier sync.
  if (!arrived || arrived.key === row.Agreed?.key) return agreed
  // A restored device doesn't know what it has sent. Where both sides have a field, the device's counts as sent: the cloud's
  // then wins.
  return arrived.attempt?.Profile ?? { ...agreed, ...inBoth(profileOf(row), inCloud) }
}

export function mergeProfile(row: UserRow, record: UserRecord, arrived?: ArrivedUpload): UserRow {
  const inCloud = cloudProfile(record)
  const agreed = newestAgreedProfile(row, inCloud, arrived)
  // Fields that the record lacks count as unchanged.
  const cloud = { ...agreed, ...inCloud }
  return {
    ...row,
    ...(profileRule(agreed, profileOf(row), cloud) as Fields),
    ...pick(record.user, LEAGUE),
    Agreed: { account: row.FirebaseId, profile: cloud, key: arrived?.key ?? row.Agreed?.key },
  }
}

/** `mergeProfile` after a loss. `Agreed` keeps the lost values, and gets those that the device takes from the cloud. */
export function mergeProfileAfterLoss(row: UserRow, record: UserRecord, lostChanges?: Step): UserRow {
  const [agreed, own, cloud] = [agreedProfile(row), profileOf(row), cloudProfile(record)]
  const merged = profileRule(agreedProfileAfterLoss(agreed, own, cloud, lostChanges), own, cloud) as Fields
  return {
    ...row,
    ...merged,
    ...pick(record.user, LEAGUE),
    Agreed: { ...row.Agreed, account: row.FirebaseId, profile: applyChanges(agreed, own, merged) as Fields },
  }
}

export const changedProfile = (before: Fields, after: Fields): Fields =>
  Object.fromEntries(Object.entries(after).filter(([name, value]) => !isSame(before[name], value)))
