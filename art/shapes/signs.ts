// Small shapes around the origin: what stands on badges, floats beside characters, decorates screens.
import { C } from '../colours.ts'
import { rounded } from '../lib/rounded.ts'
import { at, type Colour, line, path, type Shape } from '../lib/shapes.ts'

export const heart = (size: number, colour: Colour): Shape =>
  path(
    `M0 ${10 * size}C${-18 * size} ${-2 * size} ${-10 * size} ${-14 * size} 0 ${-5 * size}C${10 * size} ${-14 * size} ${18 * size} ${-2 * size} 0 ${10 * size}Z`,
    colour,
  )

export const drop = (size: number, colour: Colour = C.sky): Shape =>
  path(
    `M0 ${-11 * size}C${4 * size} ${-4 * size} ${7 * size} 0 ${7 * size} ${4 * size}A${7 * size} ${7 * size} 0 0 1 ${-7 * size} ${4 * size}C${-7 * size} 0 ${-4 * size} ${-4 * size} 0 ${-11 * size}Z`,
    colour,
  )

export function starPath(radius: number, points = 5, inner = 0.52): string {
  const corners = Array.from({ length: points * 2 }, (_, i) => {
    const angle = (i * Math.PI) / points
    const r = i % 2 ? radius * inner : radius
    return [Math.sin(angle) * r, -Math.cos(angle) * r] as const
  })
  return rounded(corners, radius * 0.16)
}

export const star = (radius: number, colour: Colour): Shape => path(starPath(radius), colour)

/** A gleam with four points. */
export const spark = (size: number, colour: Colour = C.gold): Shape =>
  path(
    `M0 ${-12 * size}Q${2 * size} ${-2 * size} ${12 * size} 0Q${2 * size} ${2 * size} 0 ${12 * size}Q${-2 * size} ${2 * size} ${-12 * size} 0Q${-2 * size} ${-2 * size} 0 ${-12 * size}Z`,
    colour,
  )

/** Rufo's treasure, 32 wide and 39 high. */
export const acorn = (): Shape[] => [
  path('M-13 -4H13C13 8 6 14 0 18C-6 14 -13 8 -13 -4Z', C.nut),
  line('M0 -14Q0 -19 4 -21', C.woodDark, 4.5),
  path('M-16 -4C-16 -13 -8 -16 0 -16C8 -16 16 -13 16 -4Q16 -1 13 -1H-13Q-16 -1 -16 -4Z', C.wood),
]

export const tick = (colour: Colour, width = 8): Shape => line('M-12 1L-4 9L12 -8', colour, width)

export const note = (colour: Colour): Shape[] => [
  line('M-5 9V-14L13 -18V5', colour, 5),
  at(-10.5, 9.5, [path('M-7 0A7 5.500 0 1 0 7 0A7 5.500 0 1 0 -7 0Z', colour)], -15),
  at(7.5, 5.5, [path('M-7 0A7 5.500 0 1 0 7 0A7 5.500 0 1 0 -7 0Z', colour)], -15),
]
