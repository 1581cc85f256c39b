// Signs of the sample cloud's sponsors, around 0, 0 and about 90 high: on their logos and on their jerseys.
import { C } from '../colours.ts'
import { emoji } from '../lib/emoji.ts'
import { at, bothSides, box, circle, group, line, path, type Shape, within } from '../lib/shapes.ts'
import { acorn } from './signs.ts'

export const wheel = (): Shape[] => [
  line('M-52 -20H-30M-60 -2H-34M-52 16H-30', C.sky, 6),
  line('M-32 0A32 32 0 1 1 32 0A32 32 0 1 1 -32 0Z', C.night, 8),
  ...[0, 45, 90, 135].map((turn) => at(0, 0, [line('M-27 0H27', C.grey, 2.6)], turn)),
  circle(0, 0, 7, C.blue),
]

export const crest = (): Shape[] => [
  path('M0 -46C14 -38 28 -36 40 -36V-4C40 24 22 38 0 48C-22 38 -40 24 -40 -4V-36C-28 -36 -14 -38 0 -46Z', '#e4692f'),
  group(
    [
      within('M0 -46C14 -38 28 -36 40 -36V-4C40 24 22 38 0 48C-22 38 -40 24 -40 -4V-36C-28 -36 -14 -38 0 -46Z', [
        box(-40, -50, 80, 100, 0, C.white),
        ...[-30, 0, 30].map((x) => box(x - 7.5, -50, 15, 100, 0, '#ffd9bd')),
      ]),
    ],
    { scale: 0.82 },
  ),
  at(0, 4, acorn(), 0, 1.25),
]

export const talk = (): Shape[] => [
  circle(-14, -8, 26, C.green),
  path('M-34 6L-40 30Q-40 34 -36 32L-12 18Z', C.green),
  circle(18, 8, 26, C.blue),
  path('M38 20L44 42Q44 46 40 44L18 32Z', C.blue),
  ...[8, 18, 28].map((x) => circle(x, 8, 3.6, C.white)),
]

/** A sunrise in a cup. */
export const cup = (): Shape[] => [
  ...[-60, -30, 0, 30, 60].map((turn) => at(0, -6, [line('M0 -30V-38', C.goldDark, 5.5)], turn)),
  path('M-24 -6A24 24 0 0 1 24 -6Z', C.gold),
  line('M26 4Q42 0 40 12Q37 24 22 22', '#7a4a2b', 7),
  path('M-32 -6H32V8Q32 36 4 36H-4Q-32 36 -32 8Z', '#a3623a'),
  path('M6 -6H32V8Q32 36 4 36Q10 20 6 -6Z', '#7a4a2b'),
]

export const harbour = (): Shape[] => [
  at(0, -10, emoji('bellhop-bell', 78)),
  line('M-42 30Q-28 20 -14 30T14 30T42 30', '#1f6f8b', 6),
  line('M-28 43Q-14 33 0 43T28 43', C.blue, 6),
]

export const houses = (): Shape[] => [
  box(-40, -8, 26, 48, 4, C.blue),
  box(-16, -42, 32, 82, 4, C.green),
  box(14, -20, 26, 60, 4, C.gold),
  ...bothSides((side) => [box(side * 7 - 3.5, -30, 7, 8, 2, C.white), box(side * 7 - 3.5, -14, 7, 8, 2, C.white)]),
  box(-5, 22, 10, 18, 2, C.white),
]
