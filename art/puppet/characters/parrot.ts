/*
 * Draws the parrot, which has a crest in place of ears and a beak in place of a mouth. Because it
 * supplies a beak, head() passes it the mouth's opening and corners and skips the mouth's own
 * drawing. Crest and tail are both fans made by turning one feather shape several times.
 */
import { C } from '../../colours.ts'
import { bothSides, ellipse, group, line, path, type Shape, turned } from '../../lib/shapes.ts'
import type { Character, Skin, TailName } from '../Character.ts'

const skin: Skin = {
  fur: '#35c46a',
  arm: '#22a457',
  dark: '#147a44',
  belly: '#ffe066',
  paw: '#2f8fe8',
  pawDark: '#1b66b3',
  foot: '#f58a1f',
  blush: '#ff9d8a',
  brow: '#147a44',
}
const BEAK = '#ffb02e'
const BEAK_DARK = '#ee7f1c'

const TAIL_TURN: Record<TailName, number> = { up: 0, high: -14, low: 22, puff: -26 }

export const parrot: Character = {
  skin,
  // The ear angle is added to each feather's lean, so the whole crest swings one way: 36 adds
  // 32.4, and the leans -34, 0 and 30 become -1.6, 32.4 and 62.4.
  head: (gaze) => [
    ...[-34, 0, 30].map((lean, i) =>
      turned(4, -36, lean + gaze.ears * 0.9, [
        path('M-8 -36C-13 -54 -4 -74 8 -80Q13 -81 13 -76C14 -60 14 -46 11 -36Z', i === 1 ? C.red : '#ff6b4a'),
      ]),
    ),
    path(
      'M0 -47C36 -47 58 -26 59 2C60 10 61 14 60 22C57 40 34 46 0 46C-34 46 -57 40 -60 22C-61 14 -60 10 -59 2C-58 -26 -36 -47 0 -47Z',
      skin.fur,
    ),
    ...bothSides((side) => [ellipse(27 * side + gaze.x * 0.7, 3 + gaze.y * 0.5, 24, 27, '#f4fff3')]),
  ],
  eyes: [27, 0],
  nose: () => [],
  // Zero `open` picks the closed jaw. Otherwise the jaw hangs by `drop`: 1 gives 22 and a lower
  // edge at y 50. The upper beak comes later to cover the hinge. Corners of 1 run from y 20 up to
  // 13, those of -1 from 16 down to 23.
  beak({ open, corners }): Shape[] {
    const drop = 5 + open * 17
    return [
      ...(open
        ? [
            path(
              `M-15 13H15C15 ${24 + drop} 7 ${28 + drop} 0 ${28 + drop}C-7 ${28 + drop} -15 ${24 + drop} -15 13Z`,
              BEAK_DARK,
            ),
            path(
              `M-11 13H11C11 ${20 + drop} 5 ${23 + drop} 0 ${23 + drop}C-5 ${23 + drop} -11 ${20 + drop} -11 13Z`,
              C.mouth,
            ),
            ellipse(0, 17 + drop, 6.5, 4.5, C.pink),
          ]
        : [path('M-12 18H12C11 32 6 36 0 36C-6 36 -11 32 -12 18Z', BEAK_DARK)]),
      path('M0 -4C13 -4 20 3 20 13C20 22 10 24 4 31Q0 36 -4 31C-10 24 -20 22 -20 13C-20 3 -13 -4 0 -4Z', BEAK),
      ...bothSides((side) => [
        ellipse(6 * side, 5, 2, 2.6, BEAK_DARK),
        ...(corners
          ? [
              line(
                `M${20 * side} ${18 + corners * 2}Q${25 * side} ${17 + corners * 2} ${27 * side} ${18 - corners * 5}`,
                C.ink,
                3.4,
              ),
            ]
          : []),
      ]),
    ]
  },
  // Number() and String() are there because the mixed pairs are typed as string or number. For
  // `up` the feathers end at -6, -22 and -38 degrees.
  tail: (name) => [
    group(
      [
        [70, '#2f8fe8'],
        [54, C.red],
        [38, skin.arm],
      ].map(([turn, colour]) => turned(0, 0, Number(turn), [ellipse(54, 0, 52, 11.5, String(colour))])),
      { x: 14, y: -34, turn: TAIL_TURN[name] - 76 },
    ),
  ],
}
