// What is won: badges with the oak that grows from Rufo's acorn, wreaths, ribbons, wings.
import { C } from '../colours.ts'
import { rounded } from '../lib/rounded.ts'
import { at, bothSides, box, type Colour, circle, group, line, path, type Shape, within } from '../lib/shapes.ts'
import { acorn, starPath } from './signs.ts'
import type { Metal } from './things.ts'

/** A leaf that grows upwards from 0, 0, 30 long. */
export const leaf = (light: Colour = C.leaf, dark: Colour = C.leafDark): Shape[] => [
  path('M0 0C-10 -6 -11 -20 0 -30C11 -20 10 -6 0 0Z', light),
  path('M0 0C10 -6 11 -20 0 -30Z', dark),
]

/** Two branches around 0, 0 that meet below and are open above. */
export const wreath = (radius: number, leaves: number, light: Colour, dark: Colour): Shape[] =>
  bothSides((side) => [
    group(
      Array.from({ length: leaves }, (_, i) => {
        const angle = 188 + (i * 112) / (leaves - 1)
        const radians = (angle * Math.PI) / 180
        const place = { x: Math.sin(radians) * radius, y: -Math.cos(radians) * radius, turn: angle + 78 }
        return group(leaf(light, dark), place)
      }),
      { mirrored: side > 0 },
    ),
  ])

/** The two ends of a ribbon that hang from 0, 0. */
export const ribbonEnds = (length: number, light: Colour, dark: Colour): Shape[] =>
  bothSides((side) => [
    group([path(`M-13 0H13V${length}L0 ${length - 10}L-13 ${length}Z`, side < 0 ? light : dark)], {
      x: side * 17,
      turn: side * -16,
    }),
  ])

const SHIELD =
  'M0 -50C14 -42 28 -39 42 -39Q46 -39 46 -35V-4C46 26 24 42 0 53C-24 42 -46 26 -46 -4V-35Q-46 -39 -42 -39C-28 -39 -14 -42 0 -50Z'
const hexagon = rounded(
  Array.from({ length: 6 }, (_, i) => [Math.sin((i * Math.PI) / 3) * 54, -Math.cos((i * Math.PI) / 3) * 54] as const),
  13,
)
const DISC = 'M-48 0A48 48 0 1 1 48 0A48 48 0 1 1 -48 0Z'

/** Outlines of badges, about 100 wide. */
export const PLATES = { disc: DISC, hexagon, shield: SHIELD, sun: starPath(58, 12, 0.88) }
export type PlateName = keyof typeof PLATES

/** A rim with one half in the shade, and the field within. */
export const plate = (name: PlateName, { light, dark }: Metal, field: Colour, shade: Colour): Shape[] => [
  within(PLATES[name], [path(PLATES[name], light), box(0, -70, 70, 140, 0, dark)]),
  group([within(PLATES[name], [path(PLATES[name], field), box(0, -70, 70, 140, 0, shade)])], { scale: 0.8 }),
]

const crownOfLeaves = (): Shape[] => [
  circle(0, -16, 17, C.leaf),
  circle(-15, -3, 13.5, C.leaf),
  circle(15, -3, 13.5, C.leafDark),
  path('M0 -33A17 17 0 0 1 17 -16C17 -8 8 -2 0 4Z', C.leafDark),
  circle(0, -2, 11, C.leaf),
]

/** From the nut to the old tree, each about 50 high. */
export const GROWTH: readonly (() => Shape[])[] = [
  () => [at(0, 2, acorn(), 0, 1.34)],
  () => [
    line('M0 8V-8', C.leafDark, 5),
    at(0, -5, leaf(), -52, 0.92),
    at(0, -5, leaf(), 52, 0.92),
    at(0, 14, acorn(), 0, 0.92),
  ],
  () => [path('M-5 0H5L8 26H-8Z', C.woodDark), ...crownOfLeaves()],
  () => [
    path('M-5 0H5L8 26H-8Z', C.woodDark),
    ...crownOfLeaves(),
    ...[
      [-15, -3],
      [3, -18],
      [15, 0],
    ].map(([x, y]) => circle(x, y, 4.6, C.gold)),
  ],
]
