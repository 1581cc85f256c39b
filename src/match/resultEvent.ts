import type { PlayerType } from '#/core/GameConstants'
import { EventModel, makeEvent } from '#/core/records/EventModel'
import type { MatchModel } from '#/core/records/MatchModel'
import { SkillsModel } from '#/core/records/SkillsModel'
import type { UserModel } from '#/core/records/UserModel'
import type { MatchService } from './MatchService'
import { pointsOf, resultOf } from './settling'

const { EVENT_IDS, TRIGGER_IDS } = EventModel

/** What the feed's card of a result shows, and what its button needs for a rematch, also against a bot. */
export function makeResultEvent(
  matchID: string,
  match: MatchModel,
  userType: PlayerType,
  opponentType: PlayerType,
): EventModel {
  const [home, guest] = [match.getHomeUser(), match.getGuestUser()]
  const [ownSide, opponent] = [match.getUserByType(userType), match.getUserByType(opponentType)]
  // The device of the player who hears of it may still have to settle this side, and will do it so.
  const ownResult = ownSide.hasCollectedPoints() ? ownSide.getResult() : resultOf(ownSide, opponent)
  const result = {
    matchID,
    homeScore: home.getScore(),
    ownScoreWithBonus: pointsOf(ownSide, ownResult),
    guestScore: guest.getScore(),
    homeUser: home.getUserName(),
    guestUser: guest.getUserName(),
    homeSticker: home.getSticker(),
    guestSticker: guest.getSticker(),
    homeEmojiName: home.getEmojiName(),
    guestEmojiName: guest.getEmojiName(),
    homeUserId: home.getUserId(),
    guestUserId: guest.getUserId(),
    opponentId: opponent.getUserId(),
    opponentCharacter: opponent.getUserCharacter(),
  }
  const rematch = {
    userID: opponent.getUserId(),
    userName: opponent.getUserName(),
    userCharacter: opponent.getUserCharacter(),
    userResult: ownResult,
    userScore: opponent.getScore(),
    userFitness: opponent.getFitness(),
    userSkills: SkillsModel.serialize(opponent.getSkills()),
  }
  return makeEvent({
    eventId: EVENT_IDS.LIVE_MATCH,
    eventValues: [opponent.getUserName()],
    eventOptions: [{ mode: EventModel.MODES.MATCH.RESULT }],
    insideTriggerValues: [{ id: TRIGGER_IDS.MATCH_RESULT, value: result }],
    outsideTriggerValues: [{ id: TRIGGER_IDS.REMATCH, value: rematch }],
    pairKey: match.getEventPairKey(),
  })
}

export const resultEvent = {
  /**
   * Stores the result in the user's own feed, and again with new reactions. Unless `isNews`, it keeps its place there.
   * Does nothing before the side is settled.
   */
  async writeEvent(
    this: MatchService,
    user: UserModel,
    matchId: string,
    match: MatchModel,
    userType: PlayerType,
    opponentType: PlayerType,
    isNews = true,
  ): Promise<void> {
    if (!match.getUserByType(userType).hasCollectedPoints() || !match.getEventPairKey()) return
    const event = makeResultEvent(matchId, match, userType, opponentType)
    if (isNews) await this.localDatabaseService.insertOrUpdateDuzuDuverEvent(user, event, true)
    else await this.localDatabaseService.completeResult(user, event)
  },
}
