// The app's own mark: a Q that speaks, with Rufo's acorn in it; and its name in letters of one line.
import brand from '../../src/basics/brand.json' with { type: 'json' }
import { C } from '../colours.ts'
import { at, type Colour, circle, line, path, type Shape } from '../lib/shapes.ts'
import { acorn } from './signs.ts'

/** The colours of the consumers' and the professions' edition. */
export const EDITIONS = { quorvo: C.green, t8feldor: brand.t8feldor.color }

/** A ring with a radius of 50 around 0, 0 that speaks to the lower right. */
export const mark = (colour: Colour, ground: Colour = C.white): Shape[] => [
  path('M8 42L43 13C43 30 47 40 57 50Q61 56 54 57C36 57 20 52 8 42Z', colour),
  circle(0, 0, 50, colour),
  circle(0, 0, 35, ground),
  at(-1, 3, acorn(), 0, 1.3),
]

const LINE = 13
/** x-height 40, between the middles of the lines; with the room that each letter takes. */
const LETTERS: Record<string, { d: string; width: number }> = {
  Q: { d: 'M0 -10A30 30 0 1 1 60 -10A30 30 0 1 1 0 -10ZM42 8L60 26', width: 60 },
  u: { d: 'M0 -20V2A18 18 0 0 0 36 2V-20', width: 36 },
  o: { d: 'M0 0A20 20 0 1 1 40 0A20 20 0 1 1 0 0Z', width: 40 },
  r: { d: 'M0 20V-20M0 0C0 -12 7 -20 17 -20', width: 13 },
  v: { d: 'M0 -20L18 20L36 -20', width: 36 },
}

/** Around 0, 0. */
export function name(letters: string, colour: Colour): Shape[] {
  const gap = LINE + 9
  const glyphs = [...letters].map((letter) => LETTERS[letter])
  let x = -(glyphs.reduce((sum, { width }) => sum + width + gap, 0) - gap) / 2
  return glyphs.map(({ d, width }) => {
    x += width + gap
    return at(x - width - gap, 0, [line(d, colour, LINE)])
  })
}

/** The mark is the first letter. */
export const lockup = (colour: Colour): Shape[] => [at(-183, -12, mark(colour), 0, 0.92), ...name('uorvo', C.nightDark)]
