/*
 * Draws the hedgehog, whose spines are pairs of stars laid behind the head, the back and the rump.
 * In each pair the dark, larger star comes first and the lighter one on top is turned further, so
 * dark points show between light ones.
 */
import { C } from '../../colours.ts'
import { at, circle, ellipse, path } from '../../lib/shapes.ts'
import { starPath } from '../../shapes/signs.ts'
import type { Character, Skin } from '../Character.ts'
import { ears } from '../ears.ts'

const skin: Skin = {
  fur: '#fbd3a4',
  arm: '#efbd87',
  dark: '#8a5a44',
  belly: '#ffeedb',
  paw: '#c88a5c',
  pawDark: '#94603c',
  blush: '#ffa98f',
}
const SPINES = '#8a5a44'
const SPINES_DARK = '#6b4233'

export const hedgehog: Character = {
  skin,
  // The muzzle follows 0.6 of the sideways gaze and 0.3 of the vertical. Features placed by head()
  // move the full way and ears slightly backwards, which makes the head seem to turn.
  head: (gaze) => [
    at(0, -8, [path(starPath(80, 17, 0.79), SPINES_DARK)]),
    at(0, -12, [path(starPath(67, 15, 0.79), SPINES)], 12),
    ...ears([45, -16], 24, gaze, () => [circle(1, -5, 11.5, skin.arm), circle(1, -4, 6.5, skin.blush)]),
    path(
      'M0 -26C7 -18 13 -30 23 -28C36 -26 46 -14 49 -2C51 6 58 12 57 22C55 38 32 46 0 46C-32 46 -55 38 -57 22C-58 12 -51 6 -49 -2C-46 -14 -36 -26 -23 -28C-13 -30 -7 -18 0 -26Z',
      skin.fur,
    ),
    ellipse(gaze.x * 0.6, 25 + gaze.y * 0.3, 33, 19.5, skin.belly),
  ],
  nose: () => [ellipse(0, 9, 11, 9.5, C.ink), ellipse(-3.5, 6, 3.6, 2.6, C.white)],
  mouth: [3.5, 0.88],
  back: () => [
    at(0, -54, [path(starPath(66, 16, 0.79), SPINES_DARK)]),
    at(0, -56, [path(starPath(54, 14, 0.79), SPINES)], 10),
  ],
  rump: () => [
    at(42, -44, [path(starPath(66, 16, 0.79), SPINES_DARK)], 6),
    at(40, -46, [path(starPath(54, 14, 0.79), SPINES)], 12),
  ],
}
