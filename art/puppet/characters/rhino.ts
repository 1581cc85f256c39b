/*
 * Draws the rhino as lists of shapes from one palette. Both horns belong to the nose, so head()
 * draws them after mouth and brows and moves them with the full gaze. The tail is one stroke with
 * a thicker tuft at its end, worked out from the path itself.
 */
import { bothSides, ellipse, line, path } from '../../lib/shapes.ts'
import type { Character, Skin, TailName } from '../Character.ts'
import { ears } from '../ears.ts'

const skin: Skin = {
  fur: '#8ea6c4',
  arm: '#7b93b3',
  dark: '#5a7193',
  belly: '#c4d3e6',
  paw: '#5f7799',
  pawDark: '#43587a',
  blush: '#f0a3ab',
}
const HORN = '#fff1d6'
const HORN_DARK = '#e6cda0'

/**
 * Each path must end in an x and a y separated by a space, as the tuft is cut from that text.
 */
const TAILS: Record<TailName, string> = {
  up: 'M20 -24C50 -14 66 -30 66 -54',
  high: 'M20 -24C54 -16 70 -38 66 -66',
  low: 'M20 -24C44 -22 58 -16 66 -6',
  puff: 'M20 -24L48 -30L74 -62',
}

export const rhino: Character = {
  skin,
  head: (gaze) => [
    ...ears([40, -34], 16, gaze, () => [
      path('M-13 10C-17 -8 -8 -24 3 -27Q8 -27 11 -22C17 -10 16 2 12 12Z', skin.fur),
      path('M-6 8C-8 -4 -3 -14 3 -17Q6 -17 8 -13C11 -5 10 3 7 9Z', skin.dark),
    ]),
    path(
      'M0 -46C28 -46 44 -32 49 -10C51 0 65 6 65 24C65 42 38 49 0 49C-38 49 -65 42 -65 24C-65 6 -51 0 -49 -10C-44 -32 -28 -46 0 -46Z',
      skin.fur,
    ),
    ellipse(gaze.x * 0.6, 28 + gaze.y * 0.3, 55, 20, skin.belly),
  ],
  eyes: [29, -6],
  mouth: [7, 0.84],
  nose: () => [
    path('M-9 -28C-8 -38 -4 -46 0 -50C4 -46 8 -38 9 -28Q0 -24 -9 -28Z', HORN),
    path('M-14 12C-13 -2 -8 -16 0 -26C8 -16 13 -2 14 12Q0 18 -14 12Z', HORN),
    path('M3 15C6 2 5 -14 0 -26C8 -16 13 -2 14 12Q9 15 3 15Z', HORN_DARK),
    ...bothSides((side) => [ellipse(27 * side, 18, 4.2, 5.4, skin.dark, 20 * side)]),
  ],
  // The pattern keeps only the last point: `up` yields M66 -54h.1, a tiny stroke 16 wide.
  tail: (name) => [
    line(TAILS[name], skin.arm, 9),
    line(TAILS[name].replace(/^.*[ CL]([-\d.]+ [-\d.]+)$/, 'M$1h.1'), skin.dark, 16),
  ],
}
