// What characters hold and wear. Most things come from the emoji set of the course pictures; "emoji" says how large.
import { emoji } from '../lib/emoji.ts'
import type { Shape } from '../lib/shapes.ts'
import { acorn } from '../shapes/signs.ts'
import * as things from '../shapes/things.ts'

export interface Thing {
  draw(): Shape[]
  /** Where hands take hold: one point for one hand, two for both. */
  grips: readonly (readonly [number, number])[]
  /** Where it is carried. */
  at: { x: number; y: number; turn?: number; scale?: number }
  /** Mirrored with its owner it would be wrong: it has writing, or a sign. */
  readable?: boolean
}

type Draw = () => Shape[]

/** Held before the body with both hands, which lie `half` from its middle. */
const both = (draw: Draw, half: number, y = -44, gripY = 6): Thing => ({
  draw,
  at: { x: 0, y },
  grips: [
    [-half, gripY],
    [half, gripY],
  ],
})

/** Held at the side. */
const one = (draw: Draw, grip: readonly [number, number], turn = 0, x = -84, y = -62): Thing => ({
  draw,
  at: { x, y, turn },
  grips: [grip],
})

export const THINGS = {
  trophy: one(() => things.trophy(), [0, 20], -8, -90, -96),
  bigTrophy: both(() => things.trophy(), 17, -52, 22),
  letter: { ...both(things.letter, 34), readable: true },
  calendar: { ...one(things.calendar, [26, 8], -6, -84, -36), readable: true },
  book: both(things.book, 38),
  paper: { ...one(things.sheetOfPaper, [24, 10], -6, -76, -50), readable: true },
  writing: { ...both(things.writing, 33, -38), readable: true },
  magnifier: one(things.magnifier, [30, 34], 0, -92, -92),
  boombox: both(things.boombox, 46, -40, 12),
  acorn: one(acorn, [0, 14], 0, -84, -82),
  snack: { ...both(acorn, 14, -86, 7), at: { x: 0, y: -84, scale: 1.75 } },
  bell: one(() => emoji('bell', 74), [0, -32], 14, -92, -74),
  camera: both(() => emoji('camera', 84), 36, -46, 10),
  popcorn: both(() => emoji('popcorn', 76), 26, -44, 12),
  lock: both(() => emoji('locked', 62), 24, -36, 10),
} satisfies Record<string, Thing>

export type ThingName = keyof typeof THINGS

/** Worn on the face, so that it moves with the eyes, or on the head. Drawn in the head's coordinates. */
export const WORN = {
  glasses: { on: 'face', draw: things.glasses },
  headphones: { on: 'head', draw: things.headphones },
} satisfies Record<string, { on: 'face' | 'head'; draw: Draw }>

export type WornName = keyof typeof WORN
