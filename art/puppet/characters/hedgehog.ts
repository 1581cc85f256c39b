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
  head: (gaze) => [
    at(0, -6, [path(starPath(74, 19, 0.84), SPINES_DARK)]),
    at(0, -8, [path(starPath(62, 17, 0.84), SPINES)], 9),
    ...ears([44, -22], 20, gaze, () => [circle(2, -6, 14, skin.arm), circle(2, -5, 8, skin.blush)]),
    path(
      'M0 -20C8 -32 20 -36 30 -33C44 -28 50 -14 51 -2C53 6 60 12 59 23C56 40 34 46 0 46C-34 46 -56 40 -59 23C-60 12 -53 6 -51 -2C-50 -14 -44 -28 -30 -33C-20 -36 -8 -32 0 -20Z',
      skin.fur,
    ),
    ellipse(gaze.x * 0.6, 26 + gaze.y * 0.3, 31, 19, skin.belly),
  ],
  nose: () => [ellipse(0, 9, 9.5, 8, C.ink), ellipse(-3, 6.5, 3, 2.2, C.white)],
  mouth: [2, 0.92],
  back: () => [
    at(0, -54, [path(starPath(62, 18, 0.83), SPINES_DARK)]),
    at(0, -54, [path(starPath(51, 16, 0.83), SPINES)], 8),
  ],
}
