import { AppConfig } from '#/core/AppConfig'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { GameConstants } from '#/core/GameConstants'
import type { MatchModel } from '#/core/records/MatchModel'
import type { MatchUserModel } from '#/core/records/MatchUserModel'

const { RESULTS, STATE } = GameConstants
const { STREAK_LENGTH } = AppConfig

/** The result of a side. With equal scores, fewer errors win. */
export function resultOf(side: MatchUserModel, opponent: MatchUserModel): number {
  const lead = side.getScore() - opponent.getScore() || opponent.getErrors() - side.getErrors()
  if (lead === 0) return RESULTS.TIE
  return lead > 0 ? RESULTS.WON : RESULTS.LOST
}

/** A match that has begun can't be called off. */
export const isCalledOff = (match: MatchModel): boolean =>
  match.getGameState() === STATE.DECLINED && !match.getServerStartTime()

/** Points for the side's score, doubled for a win. */
export const pointsOf = (side: MatchUserModel, result: number): number =>
  result === RESULTS.WON ? 2 * side.getScore() : side.getScore()

/** For analytics: the streak's length in days, if this match has made it longer; else 1. */
export function streakAfterMatch({ streaks }: ApplicationStore, opponentId: string, now: number): number {
  const streak = streaks[opponentId]
  const pause = now - (streak?.lastTimePlayedDate ?? 0)
  return streak && pause >= STREAK_LENGTH && pause <= 2 * STREAK_LENGTH ? streak.daysPlayed + 1 : 1
}
