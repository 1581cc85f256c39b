import type { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { AppConfig } from '#/core/AppConfig'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { ERROR_IDS } from '#/core/errorIds'
import { GameConstants, type PlayerType } from '#/core/GameConstants'
import type { MatchModel } from '#/core/records/MatchModel'
import type { MatchUserModel } from '#/core/records/MatchUserModel'
import type { UserModel } from '#/core/records/UserModel'
import { challengeKeyOf, takePartInChallenge } from './leagueEntry'

const { RESULTS, STATE } = GameConstants
const { STREAK_LENGTH } = AppConfig
const PATIENCE_MS = 15_000

/** Of equal scores, the one with fewer errors wins. */
export function resultOf(own: MatchUserModel, opponent: MatchUserModel): number {
  const lead = own.getScore() - opponent.getScore() || opponent.getErrors() - own.getErrors()
  if (lead === 0) return RESULTS.TIE
  return lead > 0 ? RESULTS.WON : RESULTS.LOST
}

/** Nobody can call off a match that has begun. */
export const isCalledOff = (match: MatchModel): boolean =>
  match.getGameState() === STATE.DECLINED && !match.getServerStartTime()

/** What the side gets for its score: who wins gets twice as much. */
export const pointsOf = (side: MatchUserModel, result: number): number =>
  result === RESULTS.WON ? 2 * side.getScore() : side.getScore()

const SILENCE = 'The cloud has not answered'
/** The line broke before there was an answer; "disconnect" is what the cloud's library says. */
const isLost = (error: unknown) => error instanceof Error && [SILENCE, 'disconnect'].includes(error.message)

/** A cloud that can't be reached answers never. */
export async function limited<Value>(work: Promise<Value>): Promise<Value> {
  let timer: ReturnType<typeof setTimeout> | undefined
  const late = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(new Error(SILENCE)), PATIENCE_MS)
  })
  try {
    return await Promise.race([work, late])
  } finally {
    clearTimeout(timer)
  }
}

/** The day of the streak that this match makes. */
export function streakAfterMatch({ streaks }: ApplicationStore, opponentId: string, now: number): number {
  const streak = streaks[opponentId]
  const pause = now - (streak?.lastTimePlayedDate ?? 0)
  return streak && pause >= STREAK_LENGTH && pause <= 2 * STREAK_LENGTH ? streak.daysPlayed + 1 : 1
}

interface SettledMatch {
  store: ApplicationStore
  cloud: FirebaseDatabaseService
  user: UserModel
  matchId: string
  match: MatchModel
  userType: PlayerType
  opponentType: PlayerType
}

/**
 * Tells the cloud of a settled match. Each step is tried, whatever becomes of the others, and may be repeated. False
 * when it has to be done again: the line broke, or the cloud doesn't even know yet that the side is settled.
 */
export async function publishResult(settled: SettledMatch): Promise<boolean> {
  const { store, cloud, user, matchId, match, userType, opponentType } = settled
  const id = user.getFirebaseId()
  const [own, opponent] = [match.getUserByType(userType), match.getUserByType(opponentType)]
  const challengeKey = challengeKeyOf(store)
  const score = `${match.getHomeUser().getScore()}:${match.getGuestUser().getScore()}`
  const now = Date.now()

  let isDone = true
  const attempt = async (errorId: string, step: () => Promise<unknown>, isNeeded = false): Promise<void> => {
    try {
      await limited(step())
    } catch (error) {
      store.logger.logWarning(error, errorId)
      if (isNeeded || isLost(error)) isDone = false
    }
  }
  const { MATCH_SERVICE_COLLECT_POINTS_01: first, MATCH_SERVICE_COLLECT_POINTS_02: second } = ERROR_IDS
  const tellResult = () => cloud.matchSetPointsCollectedAndResult(matchId, userType, own.getResult())
  await attempt(first, tellResult, true)
  await attempt(first, () => cloud.addStreak(id, opponent.getUserId(), opponent.getUserName()))
  await attempt(second, () =>
    cloud.saveUserMatch(
      id,
      matchId,
      opponent.getUserId(),
      opponent.getUserName(),
      opponent.getUserCharacter(),
      own.getResult(),
      userType,
      score,
    ),
  )
  await attempt(second, () => store.requestUpload(user))
  await attempt(second, () => cloud.updateUserClubs(user, match, userType, matchId, challengeKey, now))
  await attempt(second, async () => {
    await takePartInChallenge({ user, logger: store.logger }, challengeKey, cloud)
    await cloud.addToChallengeLeague(id, match, userType, matchId, challengeKey, now)
  })
  return isDone
}
