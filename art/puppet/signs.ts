// What floats around a character and says how it feels. Coordinates are those of the body.
import { C } from '../colours.ts'
import { at, box, circle, ellipse, group, line, path, type Shape } from '../lib/shapes.ts'
import { acorn, drop, heart, note, spark, star } from '../shapes/signs.ts'
import { questionMark } from '../shapes/things.ts'

type Spot = readonly [x: number, y: number, turn?: number, scale?: number]

const scattered = (spots: readonly Spot[], draw: (index: number) => Shape[]): Shape[] =>
  spots.map(([x, y, turn, scale], i) => at(x, y, draw(i), turn, scale))

const CONFETTI = [C.green, C.blue, C.gold, C.pink]

export const SIGNS = {
  confetti: () =>
    scattered(
      [
        [-106, -190],
        [-72, -218, 30],
        [-30, -232, 70],
        [40, -226, 10],
        [114, -202, 50],
        [-122, -150, 80],
        [-116, -84, 20],
        [118, -104, 40],
        [112, -44, 10],
        [-110, -34, 60],
        [76, -214, 100],
      ],
      (i) => (i % 3 ? [box(-7, -4, 14, 8, 2, CONFETTI[i % 4])] : [circle(0, 0, 5.6, CONFETTI[(i / 3) % 4])]),
    ),
  hearts: () =>
    scattered(
      [
        [-102, -158, -14, 1.5],
        [-84, -202, 10, 1.05],
        [-112, -112, 8, 0.8],
      ],
      () => [heart(1.1, C.red)],
    ),
  zzz: () =>
    scattered(
      [
        [54, -130, 0, 0.9],
        [80, -158, 8, 1.3],
        [114, -194, 14, 1.8],
      ],
      () => [line('M-7 -8H7L-7 8H7', C.blue, 5.2)],
    ),
  notes: () =>
    scattered(
      [
        [-108, -160, -8, 1.1],
        [-106, -104, 10, 0.8],
      ],
      () => note(C.blueDark),
    ),
  sparkles: () =>
    scattered(
      [
        [-104, -176, 0, 1.3],
        [-78, -210, 0, 0.8],
        [-114, -132, 0, 0.7],
      ],
      () => [spark(1.1)],
    ),
  stars: () =>
    scattered(
      [
        [-100, -164, -14, 1.2],
        [-62, -214, 8, 0.85],
        [-118, -112, 10, 0.7],
      ],
      () => [star(18, C.gold)],
    ),
  steam: () =>
    scattered(
      [
        [-84, -190, 0, 1.1],
        [66, -206, 0, 1],
      ],
      (i) => [ellipse(0, 0, 11, 10, C.grey), ellipse(i ? 13 : -13, -8, 8, 7, C.grey)],
    ),
  question: () => [at(-98, -176, questionMark(), -10, 0.95)],
  exclamation: () => [at(-94, -172, [line('M0 -30L0 2', C.red, 12), circle(0, 22, 7, C.red)], -12)],
  sweat: () => [at(-74, -176, [drop(1.5)], -20), at(-92, -150, [drop(1)], -40)],
  idea: () => [
    ellipse(-100, -182, 33, 28, C.skyLight),
    ellipse(-76, -146, 7, 6, C.skyLight),
    at(-100, -182, acorn(), 0, 1.05),
  ],
  ring: () => [line('M-134 -88Q-141 -76 -137 -62M-148 -94Q-158 -76 -152 -56', C.goldDark, 5.5)],
  puddle: () => [ellipse(14, -1, 88, 11, C.sky), ellipse(-10, -2, 28, 3.4, C.skyLight)],
  shadow: () => [ellipse(0, 16, 50, 5.5, '#0000001a')],
  flash: () =>
    scattered(
      [
        [-92, -70, 0, 1.5],
        [-106, -104, 0, 0.8],
      ],
      () => [spark(1.1)],
    ),
  bolt: () => [at(-96, -172, [path('M4 -30L-16 4H-3L-8 30L16 -8H2Z', C.gold)], 0, 1.1)],
  cloud: () => [
    group(
      [
        ellipse(0, 0, 34, 17, C.grey),
        circle(-10, -12, 17, C.grey),
        circle(13, -9, 13, C.grey),
        line('M-16 27L-20 38M2 27L-2 38M20 27L16 38', C.blue, 5),
      ],
      {
        x: -96,
        y: -196,
      },
    ),
  ],
} satisfies Record<string, () => Shape[]>

/** Drawn beneath the character. */
export const BEHIND: readonly SignName[] = ['puddle', 'shadow']

export type SignName = keyof typeof SIGNS
