/*
 * Draws the panda, whose markings come from two shared dark tones. White shapes lie on slightly
 * larger ones in the fur colour, which leaves a soft rim.
 */
import { C } from '../../colours.ts'
import { bothSides, circle, ellipse, path } from '../../lib/shapes.ts'
import type { Character, Skin } from '../Character.ts'
import { ears } from '../ears.ts'

const DARK = '#4b4370'
const PATCH = '#7a70a6'

/**
 * `lid` must match the eye patches, since a lid hides the eye by painting over it; `eyeLine` is
 * white because ink strokes would be hard to see there.
 */
const skin: Skin = {
  fur: '#d9d3e8',
  arm: DARK,
  leg: DARK,
  dark: DARK,
  belly: '#ffffff',
  paw: '#3a3260',
  pawDark: '#221c40',
  blush: '#ffb0b5',
  lid: PATCH,
  eyeLine: '#ffffff',
}

export const panda: Character = {
  skin,
  // Patches follow 0.9 of the gaze so that the eyes, which move the full way, stay inside them.
  head: (gaze) => [
    ...ears([43, -35], 14, { ...gaze, ears: gaze.ears * 0.5 }, () => [
      circle(0, -4, 20, DARK),
      circle(0, -2, 10.5, PATCH),
    ]),
    path(
      'M0 -47C37 -47 59 -26 61 2C62 10 64 15 63 23C59 41 35 47 0 47C-35 47 -59 41 -63 23C-64 15 -62 10 -61 2C-59 -26 -37 -47 0 -47Z',
      skin.fur,
    ),
    path(
      'M0 -44C35 -44 56 -24 57 2C58 9 60 13 59 19C56 34 34 39 0 39C-34 39 -56 34 -59 19C-60 13 -58 9 -57 2C-56 -24 -35 -44 0 -44Z',
      C.white,
    ),
    ...bothSides((side) => [ellipse(27 * side + gaze.x * 0.9, 2 + gaze.y * 0.9, 18.5, 21.5, PATCH, 24 * side)]),
  ],
  eyes: [26, 0],
  nose: () => [path('M-8 8Q0 3.500 8 8Q7 15.500 0 16Q-7 15.500 -8 8Z', C.ink)],
  rump: () => [ellipse(38, -40, 70, 40, skin.fur), ellipse(38, -43, 64, 34, C.white), ellipse(84, -16, 26, 15, DARK)],
  tail: () => [circle(38, -22, 13, DARK)],
  body: () => [path('M-34 -62C-40 -78 -26 -96 0 -96C26 -96 40 -78 34 -62Q0 -52 -34 -62Z', DARK)],
}
