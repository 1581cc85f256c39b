/*
 * Draws Rufo from one palette, with a curled tail that has a second form for hair on end. The
 * normal tail stacks a stem, a ball and a stripe; the puffed one wraps bristles round a chain of
 * balls. In the head, ears and tuft come before the skull, and the muzzle slides over it with part
 * of the gaze.
 */
import { C } from '../../colours.ts'
import { type Ball, bristles, hull, roll } from '../../lib/hull.ts'
import { at, circle, line, path, type Shape } from '../../lib/shapes.ts'
import { acorn } from '../../shapes/signs.ts'
import type { Character, Skin, TailName } from '../Character.ts'
import { ears } from '../ears.ts'

const skin: Skin = {
  fur: '#e4692f',
  arm: '#d05825',
  dark: '#b5441a',
  belly: '#ffe6c7',
  paw: '#74300f',
  pawDark: '#4f1d07',
  blush: '#ff9a7b',
  teeth: 'buck',
}

/** A stem, the ball into which it rolls up, and the lighter stripe along both. */
const TAILS: Record<Exclude<TailName, 'puff'>, { stem: Ball[]; curl: Ball; stripe: string }> = {
  up: {
    stem: [
      [8, -22, 10],
      [42, -16, 20],
      [74, -40, 27],
      [84, -84, 29],
      [90, -150, 30],
    ],
    curl: [106, -158, 43],
    stripe: 'M72 -52C90 -86 82 -122 82 -156A24.500 24.500 0 0 1 131 -157A16 16 0 0 1 105 -150',
  },
  high: {
    stem: [
      [8, -22, 10],
      [42, -16, 20],
      [76, -44, 27],
      [86, -94, 29],
      [92, -168, 30],
    ],
    curl: [108, -178, 44],
    stripe: 'M74 -56C92 -90 84 -132 84 -176A24.500 24.500 0 0 1 133 -177A16 16 0 0 1 107 -170',
  },
  low: {
    stem: [
      [8, -20, 10],
      [40, -16, 18],
      [78, -22, 24],
      [98, -40, 28],
    ],
    curl: [104, -52, 41],
    stripe: 'M54 -18C88 -14 128 -18 128 -52A23 23 0 0 1 82 -54A15 15 0 0 1 107 -58',
  },
}

/** All hair on end. */
const PUFFED: Ball[] = [
  [16, -18, 13],
  [52, -20, 22],
  [82, -48, 32],
  [95, -94, 38],
  [98, -142, 38],
  [98, -184, 29],
  [96, -218, 5],
]

export const rufo: Character = {
  skin,
  head: (gaze) => [
    ...ears([35, -34], 12, gaze, () => [
      path('M-15 10C-17 -10 -10 -24 -1 -27Q5 -29 9 -23C15 -13 17 0 14 14Z', skin.fur),
      path('M-7 8C-8 -5 -4 -14 1 -17Q4 -18 6 -14C9 -7 10 2 8 10Z', skin.dark),
    ]),
    path('M-13 -38C-16 -56 -6 -70 14 -72Q18 -72 15 -69C9 -63 9 -59 12 -55C16 -50 15 -44 12 -38Z', skin.fur),
    path(
      'M0 -47C30 -47 46 -32 51 -10C53 0 62 6 62 21C62 40 36 46 0 46C-36 46 -62 40 -62 21C-62 6 -53 0 -51 -10C-46 -32 -30 -47 0 -47Z',
      skin.fur,
    ),
    at(gaze.x * 0.6, gaze.y * 0.3, [
      path(
        'M0 4C9 4 14 12 28 11C44 10 54 16 52 26C48 40 22 46 0 46C-22 46 -48 40 -52 26C-54 16 -44 10 -28 11C-14 12 -9 4 0 4Z',
        skin.belly,
      ),
    ]),
  ],
  nose: () => [path('M-7 8Q0 4.500 7 8Q6 15 0 15.500Q-6 15 -7 8Z', C.ink)],
  // The puffed case must return first: TAILS has no such entry, and the early return narrows
  // `name` for the lookup below. Its lighter core drops four balls at the root and three at the
  // tip, so it needs more than seven rolled balls to show; a radius of 38 shrinks to about 16. In
  // the other tails the stripe has its own absolute coordinates, so it must move with the curl:
  // from `up` to `high` both shift by 2 and -20.
  tail(name): Shape[] {
    if (name === 'puff') {
      const balls = roll(PUFFED, 2)
      return [
        path(bristles(balls), skin.dark),
        path(hull(balls.slice(4, -3).map(([x, y, r]) => [x, y, r * 0.42])), skin.arm),
      ]
    }
    const { stem, curl, stripe } = TAILS[name]
    return [path(hull(roll(stem)), skin.dark), circle(...curl, skin.dark), line(stripe, skin.arm, 15)]
  },
  // The dark neckband overlaps the top of the scarf, and the acorn lies over both.
  collar: () => [
    path('M-27 -84H27L34 -73C28 -59 14 -47 4 -42Q0 -40 -4 -42C-14 -47 -28 -59 -34 -73Z', C.green),
    path('M-28 -88H28L31 -80C16 -70 -16 -70 -31 -80Z', C.greenDark),
    at(0, -57, acorn(), 0, 0.74),
  ],
}
