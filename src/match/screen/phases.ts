import { GameConstants, type PlayerType } from '#/core/GameConstants'
import type { MatchModel } from '#/core/records/MatchModel'
import { otherSide } from '../sides'

const { HALF_LENGTH, READY_PHASE_LENGTH, RESULTS } = GameConstants
const { MS_TIME_TO_END_FIRST_HALF, MS_TIME_TO_END_HALF_TIME, MS_TIME_TO_END_MATCH } = GameConstants

export type Phase = 'lobby' | 'countdown' | 'firstHalf' | 'halfTime' | 'secondHalf' | 'waiting' | 'result'

/** By the match's own time, in ms. */
const phases: [end: number, phase: Phase][] = [
  [READY_PHASE_LENGTH * 1000, 'countdown'],
  [MS_TIME_TO_END_FIRST_HALF, 'firstHalf'],
  [MS_TIME_TO_END_HALF_TIME, 'halfTime'],
  [MS_TIME_TO_END_MATCH, 'secondHalf'],
]

const settledResults: readonly number[] = [RESULTS.WON, RESULTS.LOST, RESULTS.TIE]

/** The phase that this device shows, by its own clock. */
export function phaseOf(match: MatchModel, userType: PlayerType, now: number): Phase {
  const ownSide = match.getUserByType(userType)
  const start = ownSide.getUserDeviceStartTime()
  const areReady = ownSide.isReady() && match.getUserByType(otherSide(userType)).isReady()
  if (!match.getServerStartTime() || !areReady || !start) return 'lobby'
  const running = phases.find(([end]) => now - start < end)
  return running?.[1] ?? (settledResults.includes(ownSide.getResult()) ? 'result' : 'waiting')
}

/** What is left of the running half. `elapsed` is the match's own time. */
export function halfClock(elapsed: number): { secondsLeft: number; fill: number } {
  const begin = elapsed < MS_TIME_TO_END_FIRST_HALF ? READY_PHASE_LENGTH * 1000 : MS_TIME_TO_END_HALF_TIME
  const passed = Math.ceil((elapsed - begin) / 1000)
  return { secondsLeft: HALF_LENGTH - passed, fill: passed / HALF_LENGTH }
}

/** Whether a side won't score any more: it has sent a ping after the end, or has its points. */
export function hasEndedFor(match: MatchModel, side: PlayerType, lastPing: number): boolean {
  const start = match.getServerStartTime()
  return match.getUserByType(side).hasCollectedPoints() || (!!start && lastPing > start + MS_TIME_TO_END_MATCH)
}

/** Whether the back key asks first: from the common start on, until the second half begins. */
export const asksBeforeLeaving = (start: number, now: number): boolean => now - start <= MS_TIME_TO_END_HALF_TIME
