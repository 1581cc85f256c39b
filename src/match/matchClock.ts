import { GameConstants } from '#/core/GameConstants'
import type { MatchUserModel } from '#/core/records/MatchUserModel'

/** Starts of matches by a monotonic clock. After a restart of the app, the stored start counts. */
const begins = new Map<string, number>()

const keyOf = (matchId: string, ownSide: MatchUserModel) => `${matchId} ${ownSide.getUserId()}`

/** The match's own time on this device, in ms; none before the start. */
export function elapsedOf(matchId: string, ownSide: MatchUserModel): number | undefined {
  const start = ownSide.getUserDeviceStartTime()
  if (!start) return undefined
  const key = keyOf(matchId, ownSide)
  const begin = begins.get(key) ?? performance.now() - (Date.now() - start)
  begins.set(key, begin)
  return Math.round(performance.now() - begin)
}

/** Advances the match's clock after a phone has slept, which stops it. `elapsed` is the match's time by the cloud. */
export function catchUp(matchId: string, ownSide: MatchUserModel, elapsed: number): void {
  const missed = elapsed - (elapsedOf(matchId, ownSide) ?? elapsed)
  if (missed > 1000) begins.set(keyOf(matchId, ownSide), performance.now() - elapsed)
}

/** Whether the match's time is over: from then on, the side counts nothing. */
export const hasEnded = (matchId: string, ownSide: MatchUserModel): boolean =>
  (elapsedOf(matchId, ownSide) ?? 0) > GameConstants.MS_TIME_TO_END_MATCH
