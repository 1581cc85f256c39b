import type { Friend } from './untrusted'

/** What links have brought that the app hasn't followed yet; null where they brought nothing. */
export interface BranchInput {
  matchId: string | null
  userId: string | null
  eventPairKey: string | null
  friendData: Friend | null
  matchInvite: boolean | null
  clubShortId: string | null
  sponsorId: string | number | null
  colorPrimary: string | null
  onboardingWay: string | null
  course: { language: string; title: string } | null
  locale: string | null
  mail: string | null
  password: string | null
  directLogin: string | null
  validated: string | null
  challengeCourseName: string | null
  challengeWelcomeText: string | null
}

/** Copy it to begin a record of one's own. */
export const DefaultBranchInput: Readonly<BranchInput> = {
  matchId: null,
  userId: null,
  eventPairKey: null,
  friendData: null,
  matchInvite: null,
  clubShortId: null,
  sponsorId: null,
  colorPrimary: null,
  onboardingWay: null,
  course: null,
  locale: null,
  mail: null,
  password: null,
  directLogin: null,
  validated: null,
  challengeCourseName: null,
  challengeWelcomeText: null,
}
