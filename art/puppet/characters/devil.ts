/*
 * Draws the devil as separate lists of shapes for head, tail and back, coloured from one palette.
 * Later shapes cover earlier ones, so ears and horns come before the skull, which hides their
 * roots. The tail is looked up by name and joined to its barb.
 */
import { at, bothSides, group, line, path } from '../../lib/shapes.ts'
import type { Character, Skin, TailName } from '../Character.ts'
import { ears } from '../ears.ts'

const skin: Skin = {
  fur: '#e8384f',
  arm: '#cf2a43',
  dark: '#9c1536',
  belly: '#ff8d86',
  paw: '#9c1536',
  pawDark: '#6b0a24',
  blush: '#ff8d86',
  teeth: 'fangs',
}
const HORN = '#ffdc9c'
const HORN_DARK = '#f0b35e'

/** A thin line to the barb, and where and how that sits. */
const TAILS: Record<TailName, readonly [string, number, number, number]> = {
  up: ['M10 -22C60 0 96 -20 84 -58C76 -86 112 -96 112 -124', 112, -128, 0],
  high: ['M10 -22C64 -2 100 -30 86 -76C78 -106 116 -118 116 -152', 116, -156, 0],
  low: ['M10 -22C50 0 76 -4 96 -18C112 -28 126 -24 134 -14', 138, -10, 130],
  puff: ['M10 -22L56 -8L78 -52L96 -66L108 -120', 109, -126, 12],
}

export const devil: Character = {
  skin,
  // Horns borrow ears() for placing and mirroring, but with `ears` set to 0, so they stay up when
  // a mood lays the ears back. The real ears take 0.6 of that angle: 36 becomes 21.6, or 15.6 with
  // the lean of -6.
  head: (gaze) => [
    ...ears([54, 2], -6, { ...gaze, ears: gaze.ears * 0.6 }, () => [
      path('M-4 -14L24 -25Q30 -27 29 -21C27 -4 14 10 -2 14Z', skin.fur),
      path('M0 -7L19 -15Q22 -16 21 -12C19 -3 10 5 0 8Z', skin.dark),
    ]),
    ...ears([31, -36], 6, { ...gaze, ears: 0 }, () => [
      path('M-13 10C-16 -12 -6 -30 16 -38Q21 -39 19 -34C13 -22 15 -10 15 8Z', HORN),
      path('M3 9C4 -8 8 -24 18 -37Q21 -38 19 -34C13 -22 15 -10 15 8Z', HORN_DARK),
    ]),
    path(
      'M0 -46C34 -46 56 -28 58 0C60 10 61 16 60 23C56 40 34 46 0 46C-34 46 -56 40 -60 23C-61 16 -60 10 -58 0C-56 -28 -34 -46 0 -46Z',
      skin.fur,
    ),
    path('M-13 -44Q-9 -30 0 -25Q9 -30 13 -44Q0 -48 -13 -44Z', skin.dark),
  ],
  // Empty but needed, because head() calls it without a check.
  nose: () => [],
  mouth: [-4, 1.04],
  // The barb's base lies just below its own origin, so it must sit slightly past the line's end to
  // overlap it: for `up` the line stops at y -124 and the base reaches -122.
  tail(name) {
    const [d, x, y, turn] = TAILS[name]
    return [
      line(d, skin.dark, 9),
      at(
        x,
        y,
        [path('M0 -24Q3 -24 5 -19L17 2Q20 9 12 8Q5 6 0 6Q-5 6 -12 8Q-20 9 -17 2L-5 -19Q-3 -24 0 -24Z', skin.dark)],
        turn,
      ),
    ]
  },
  back: () =>
    bothSides((side) => [
      group(
        [path('M20 -62C36 -92 62 -100 82 -92Q72 -82 76 -70Q62 -72 58 -58Q44 -62 40 -46Q30 -50 22 -42Z', skin.dark)],
        {
          mirrored: side < 0,
        },
      ),
    ]),
}
