import { bothSides, group, type Shape } from '../lib/shapes.ts'
import type { Gaze } from './Character.ts'

/**
 * Both ears, horns or whatever else stands on the head's sides. The right one is drawn around the point where it grows
 * and is mirrored for the left; `lean` turns it outwards.
 */
export const ears = (at: readonly [number, number], lean: number, gaze: Gaze, drawRight: () => Shape[]): Shape[] =>
  bothSides((side) => [
    group(
      [group(drawRight(), { mirrored: side < 0 })],
      { x: at[0] * side - gaze.x * 0.3, y: at[1] - gaze.y * 0.3, turn: (lean + gaze.ears) * side },
      side < 0 ? 'earLeft' : 'earRight',
    ),
  ])
