import { ErrorModel } from '../ErrorModel'
import { GameConstants, type PlayerType } from '../GameConstants'
import { defineRecord, field, filled, nested } from '../record'
import { shared } from '../untrusted'
import { MatchUserModel } from './MatchUserModel'

const { HOME_USER, GUEST_USER } = GameConstants.PLAYER_TYPE

/** A live match as both devices share it. The guest has no name before joining. */
export class MatchModel extends defineRecord(
  shared(field('gameState', 'gameState', undefined as number | undefined), 0),
  nested('guestUser', 'guestUser', MatchUserModel),
  nested('homeUser', 'homeUser', MatchUserModel),
  shared(field('eventPairKey', 'eventPairKey', '')),
  shared(filled('version', 'version', 1)),
  shared(field('serverStartTime', 'serverStartTime', undefined as number | undefined), 0),
) {
  getUserByType(type: PlayerType) {
    if (type === HOME_USER) return this.getHomeUser()
    if (type === GUEST_USER) return this.getGuestUser()
    throw ErrorModel.createFromParams(-1, 'Invalid player type provided to getUserByType in MatchModel')
  }

  /** What a settled match adds to the challenge leagues of the player on side `userType`. */
  static serializeForChallengeLeagues(match: MatchModel, userType: PlayerType) {
    const home = match.getHomeUser()
    const guest = match.getGuestUser()
    return {
      homeUserId: home.getUserId(),
      guestUserId: guest.getUserId(),
      homeUser: home.getUserName(),
      guestUser: guest.getUserName(),
      homeUserCharacter: home.getUserCharacter(),
      guestUserCharacter: guest.getUserCharacter(),
      homeScore: home.getScore(),
      guestScore: guest.getScore(),
      score: match.getUserByType(userType).getPointsToCollect(),
      userType,
    }
  }
}
