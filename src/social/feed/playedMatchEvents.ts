import type { PlayedMatch } from '#/backend/areas/playedMatches'
import { GameConstants } from '#/core/GameConstants'
import { EventModel } from '#/core/records/EventModel'
import type { UserModel } from '#/core/records/UserModel'

const { EVENT_IDS, TRIGGER_IDS } = EventModel
const { PLAYER_TYPE, RESULTS } = GameConstants

/** Older entries don't tell the user's side: it is the one that holds the user's score. */
function isHome({ userType, result }: PlayedMatch, home: number, guest: number) {
  if (userType) return userType === PLAYER_TYPE.HOME_USER
  return result === RESULTS.WON ? home >= guest : home <= guest
}

function eventOfMatch(user: UserModel, matchID: string, match: PlayedMatch) {
  const { opponent, result, score, time } = match
  const [homeScore, guestScore] = score.split(':').map(Number)
  const isHomeUser = isHome(match, homeScore, guestScore)
  const [ownScore, opponentScore] = isHomeUser ? [homeScore, guestScore] : [guestScore, homeScore]
  const bySide = (ownValue: string, opponents: string) => (isHomeUser ? [ownValue, opponents] : [opponents, ownValue])
  const [homeUser, guestUser] = bySide(user.getName(), opponent.userName)
  const [homeUserId, guestUserId] = bySide(user.getFirebaseId(), opponent.userID)

  const board = {
    matchID,
    homeScore,
    guestScore,
    ownScoreWithBonus: result === RESULTS.WON ? 2 * ownScore : ownScore,
    homeUser,
    guestUser,
    homeUserId,
    guestUserId,
    homeSticker: '',
    guestSticker: '',
    homeEmojiName: '',
    guestEmojiName: '',
    opponentId: opponent.userID,
    opponentCharacter: opponent.userCharacter,
  }
  const rematch = { ...opponent, userResult: result, userScore: opponentScore, userFitness: '', userSkills: '' }
  return EventModel.createFromObject({
    FirebaseId: matchID,
    Timestamp: time,
    EventId: EVENT_IDS.LIVE_MATCH,
    PairKey: '',
    EventValues: [opponent.userName],
    EventOptions: [{ mode: EventModel.MODES.MATCH.RESULT }],
    InsideTriggerValues: [{ id: TRIGGER_IDS.MATCH_RESULT, value: board }],
    OutsideTriggerValues: [{ id: TRIGGER_IDS.REMATCH, value: rematch }],
  })
}

/** Results of the user's history that the feed doesn't have yet. */
export function eventsOfMatches(
  user: UserModel,
  matches: Record<string, PlayedMatch>,
  stored: readonly EventModel[],
): EventModel[] {
  const known = new Set(stored.map((event) => event.getInsideTriggerValues()[0]?.value?.matchID))
  return Object.entries(matches)
    .filter(([id]) => !known.has(id))
    .map(([id, match]) => eventOfMatch(user, id, match))
}
