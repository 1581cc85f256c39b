import { GameConstants } from '#/core/GameConstants'
import type { MatchUserModel } from '#/core/records/MatchUserModel'

/** Starts of matches by a monotonic clock. After a restart of the app, the stored start counts. */
const begins = new Map<string, number>()

const keyOf = (matchId: string, own: MatchUserModel) => `${matchId} ${own.getUserId()}`

/** The match's own time on this device, in ms; none before the start. */
export function elapsedOf(matchId: string, own: MatchUserModel): number | undefined {
  const start = own.getUserDeviceStartTime()
  if (!start) return undefined
  const key = keyOf(matchId, own)
  const begin = begins.get(key) ?? performance.now() - (Date.now() - start)
  begins.set(key, begin)
  return Math.round(performance.now() - begin)
}

/** Phones stop the clock while they sleep. `elapsed` is the match's time by the cloud; nothing is played twice. */
export function catchUp(matchId: string, own: MatchUserModel, elapsed: number): void {
  const missed = elapsed - (elapsedOf(matchId, own) ?? elapsed)
  if (missed > 1000) begins.set(keyOf(matchId, own), performance.now() - elapsed)
}

/** From then on the side counts nothing any more. */
export const hasEnded = (matchId: string, own: MatchUserModel): boolean =>
  (elapsedOf(matchId, own) ?? 0) > GameConstants.MS_TIME_TO_END_MATCH
