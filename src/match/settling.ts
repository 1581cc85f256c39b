import { PromiseHelper } from '#/basics/PromiseHelper'
import { AppConfig } from '#/core/AppConfig'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { ErrorConstants } from '#/core/ErrorConstants'
import { ErrorModel } from '#/core/ErrorModel'
import { GameConstants } from '#/core/GameConstants'
import type { MatchModel } from '#/core/records/MatchModel'
import type { MatchUserModel } from '#/core/records/MatchUserModel'

const { RESULTS, STATE } = GameConstants
const { STREAK_LENGTH } = AppConfig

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

/** A cloud that can't be reached answers never. */
export const limited = <Value>(work: Promise<Value>, patience = 15_000): Promise<Value> =>
  PromiseHelper.rejectAfterTimeout(work, patience).catch((error) => {
    throw error ?? ErrorModel.createFromErrorJson(ErrorConstants.FIREBASE.NO_CONNECTION)
  })

/** The day of the streak that this match makes. */
export function streakAfterMatch({ streaks }: ApplicationStore, opponentId: string, now: number): number {
  const streak = streaks[opponentId]
  const pause = now - (streak?.lastTimePlayedDate ?? 0)
  return streak && pause >= STREAK_LENGTH && pause <= 2 * STREAK_LENGTH ? streak.daysPlayed + 1 : 1
}
