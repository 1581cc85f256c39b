import { useLayoutEffect } from 'react'
import { DOUBLE_TAP_MS } from './buttons/goBackOnce'

/** A finger doesn't hit quite the same place again. */
const REACH = 30

let last = { x: 0, y: 0, time: Number.NEGATIVE_INFINITY, hasChangedView: false }
let viewChangedAt = Number.NEGATIVE_INFINITY

/** Call it when something else has taken the place of what was tapped. */
export function noteNewView(): void {
  last.hasChangedView = true
  viewChangedAt = performance.now()
}

/** For a screen with several views: `view` tells which one is shown. */
export function useNewView(view: unknown): void {
  // biome-ignore lint/correctness/useExhaustiveDependencies: only that it is another one counts
  useLayoutEffect(noteNewView, [view])
}

/**
 * Whether a tap is the second of a double tap whose first has already opened another view. `time` is when the finger
 * tapped, in ms: a slow device tells of the tap only when it has drawn the next view. A tap right after that view has
 * appeared is too early to be meant for it: `now` is the tap's time by the clock of `performance`, where that is known.
 */
export function isLeftOver(
  x: number,
  y: number,
  time: number,
  longestPause = DOUBLE_TAP_MS,
  now = performance.now(),
): boolean {
  const isSoon = time - last.time < longestPause || now - viewChangedAt < DOUBLE_TAP_MS
  const isSecond = isSoon && Math.hypot(x - last.x, y - last.y) < REACH
  if (isSecond && last.hasChangedView) return true
  last = { x, y, time, hasChangedView: false }
  return false
}
