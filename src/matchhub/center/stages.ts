import type { BotProfile } from '#/core/ApplicationServices'
import type { PlayerType } from '#/core/GameConstants'
import type { MatchInviteModel } from '#/core/records/MatchInviteModel'
import type { Character } from '#/ui/people/AvatarHelper'

/** What the match centre is opened for. Without any, the user chooses an opponent. */
export interface MatchCenterParameters {
  /** The course to play, if the user has learnt enough of it. There is no choice then. */
  language?: string
  title?: string
  matchID?: string
  eventPairKey?: string
  /** Another course for the user's side of a match. */
  resetLanguage?: boolean
  userType?: PlayerType
  /** A match that the user may join. */
  joinMatch?: boolean
  /** Declined when the user goes back. */
  matchInvite?: MatchInviteModel
  /** Invites `userID`. */
  inviteUser?: boolean
  userID?: string
  userName?: string
  userCharacter?: Character | null
  /** Played against in place of `userID`. */
  bot?: BotProfile
}

export type Stage = 'chooseOpponent' | 'joinMatch' | 'inviteUser' | 'startMatch'

export function stageOf(parameters: MatchCenterParameters): Stage {
  const { matchID, joinMatch, inviteUser, userID, userName, userCharacter, resetLanguage, userType } = parameters
  if (joinMatch && matchID) return 'joinMatch'
  if (inviteUser && userID && userName && userCharacter !== undefined && userCharacter !== null) return 'inviteUser'
  return resetLanguage && userType && matchID ? 'startMatch' : 'chooseOpponent'
}
