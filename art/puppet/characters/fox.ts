/*
 * Draws the fox as lists of shapes built from one palette. Head, nose and body are fixed outlines,
 * while the tail is an outline wrapped round a chain of balls chosen by name. The head's ears come
 * first so that the skull covers their roots, and the pale muzzle comes last.
 */
import { C } from '../../colours.ts'
import { type Ball, hull, roll } from '../../lib/hull.ts'
import { ellipse, path, type Shape } from '../../lib/shapes.ts'
import type { Character, Skin, TailName } from '../Character.ts'
import { ears } from '../ears.ts'

const skin: Skin = {
  fur: '#ff8c2e',
  arm: '#ea7522',
  dark: '#c4530f',
  belly: '#ffecd2',
  paw: '#5a2f26',
  pawDark: '#3a1a14',
  blush: '#ffb48c',
}

/**
 * Balls are x, y and radius. They must run from root to tip, because tail() finds the pale end by
 * its place in the list.
 */
const TAILS: Record<TailName, Ball[]> = {
  up: [
    [8, -20, 9],
    [44, -14, 18],
    [82, -36, 27],
    [104, -80, 30],
    [110, -126, 23],
    [98, -166, 5],
  ],
  high: [
    [8, -20, 9],
    [44, -14, 18],
    [84, -40, 28],
    [106, -92, 32],
    [110, -146, 25],
    [94, -192, 5],
  ],
  low: [
    [8, -18, 9],
    [44, -14, 18],
    [84, -18, 25],
    [122, -26, 23],
    [158, -20, 5],
  ],
  puff: [
    [8, -20, 10],
    [44, -18, 24],
    [82, -46, 37],
    [104, -100, 42],
    [108, -156, 31],
    [94, -208, 6],
  ],
}

export const fox: Character = {
  skin,
  head: (gaze) => [
    ...ears([37, -30], 10, gaze, () => [
      path('M-20 14L-5 -36Q-1 -44 5 -38Q17 -16 12 16Z', skin.fur),
      path('M-9 -22L-5 -36Q-1 -44 5 -38Q10 -29 12.500 -19Q1 -26 -9 -22Z', skin.paw),
      path('M-9 10L-3 -14Q0 -18 4 -14Q8 -4 7 12Z', skin.dark),
    ]),
    path(
      'M0 -45C27 -45 42 -31 48 -9C52 4 64 12 73 20Q76 24 71 27C56 36 40 46 0 46C-40 46 -56 36 -71 27Q-76 24 -73 20C-64 12 -52 4 -48 -9C-42 -31 -27 -45 0 -45Z',
      skin.fur,
    ),
    path(
      'M0 13C10 13 13 4 30 7C48 9 60 14 72 20Q77 24 72 28C57 37 41 47 0 47C-41 47 -57 37 -72 28Q-77 24 -72 20C-60 14 -48 9 -30 7C-13 4 -10 13 0 13Z',
      skin.belly,
    ),
  ],
  nose: () => [path('M-9 8Q0 3 9 8Q8 16 0 17Q-8 16 -9 8Z', C.ink)],
  mouth: [1.5, 0.95],
  // The tip starts at the rounded index 0.68 of the rolled balls: out of 20 it would be 14,
  // leaving the last six. Their radius grows by 0.7 so that the pale hull laps over the edge of
  // the darker one beneath.
  tail(name): Shape[] {
    const balls = roll(TAILS[name])
    return [
      path(hull(balls), skin.arm),
      path(hull(balls.slice(Math.round(balls.length * 0.68)).map(([x, y, r]) => [x, y, r + 0.7])), skin.belly),
    ]
  },
  body: () => [
    path('M-24 -90H24C28 -70 20 -56 8 -48Q0 -40 -8 -48C-20 -56 -28 -70 -24 -90Z', skin.belly),
    ellipse(0, -35, 25, 23, skin.belly),
  ],
}
