// What characters wear, in the coordinates of the head.
import { C } from '../colours.ts'
import { emoji } from '../lib/emoji.ts'
import { at, bothSides, circle, line, path, type Shape } from '../lib/shapes.ts'
import * as things from '../shapes/things.ts'

interface Worn {
  /** On the face it moves with the eyes. */
  on: 'face' | 'head'
  draw(): Shape[]
}

export const WORN = {
  cap: { on: 'head', draw: () => [at(6, -42, emoji('billed-cap', 86), -6)] },
  crown: { on: 'head', draw: () => [at(0, -58, things.crown())] },
  eyePatch: {
    on: 'face',
    draw: () => [line('M-52 -22L52 -12', C.ink, 4.5), path('M10 -17H40Q42 12 25 14Q8 12 10 -17Z', C.ink)],
  },
  glasses: { on: 'face', draw: things.glasses },
  graduate: { on: 'head', draw: () => [at(0, -50, emoji('graduation-cap', 96))] },
  halo: {
    on: 'head',
    draw: () => [
      line('M-26 -74C-26 -86 26 -86 26 -74C26 -62 -26 -62 -26 -74Z', C.goldDark, 8),
      line('M-26 -76C-26 -87 26 -87 26 -76', C.gold, 8),
    ],
  },
  headband: {
    on: 'head',
    draw: () => [
      path('M-48 -25Q0 -46 48 -25L50 -12Q0 -32 -50 -12Z', C.red),
      line('M-34 -24Q0 -36 34 -24', C.white, 3.5),
    ],
  },
  headphones: { on: 'head', draw: things.headphones },
  partyHat: {
    on: 'head',
    draw: () => [
      path('M-24 -38L2 -88Q5 -92 8 -88L30 -36Q2 -26 -24 -38Z', C.blue),
      line('M-13 -58L19 -58M-19 -46L25 -45', C.gold, 5),
      at(5, -90, [circle(0, 0, 8.5, C.pink)]),
    ],
  },
  plaster: { on: 'head', draw: () => [at(30, -28, emoji('adhesive-bandage', 36), 10)] },
  sunglasses: {
    on: 'face',
    draw: () => [
      line('M-50 -8H50', C.night, 6),
      ...bothSides((side) => [
        path(
          `M${5 * side} -11H${47 * side}Q${50 * side} 14 ${28 * side} 15Q${8 * side} 14 ${5 * side} -11Z`,
          C.nightDark,
        ),
        line(`M${16 * side} -2L${24 * side} -5`, '#8f86b8', 4.5),
      ]),
    ],
  },
  thermometer: { on: 'face', draw: () => [at(27, 33, emoji('thermometer', 44), 196)] },
  topHat: { on: 'head', draw: () => [at(2, -64, emoji('top-hat', 84), 4)] },
} satisfies Record<string, Worn>

export type WornName = keyof typeof WORN
