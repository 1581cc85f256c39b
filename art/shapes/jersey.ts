// Jerseys that a team would wear, in two cuts, around 0, 0 and about 90 wide and high.
import { bothSides, box, type Colour, circle, group, line, path, type Shape, within } from '../lib/shapes.ts'

type Draw = (colour: Colour) => Shape[]
const everyone = (numbers: readonly number[], draw: (at: number) => Shape) => numbers.map(draw)

/** What is on the cloth, beneath collar and cuffs. */
export const PATTERNS = {
  plain: () => [],
  stripes: (colour) => everyone([-34, -17, 0, 17, 34], (x) => box(x - 4.2, -50, 8.4, 100, 0, colour)),
  pinstripes: (colour) => everyone([-28, -20, -12, -4, 4, 12, 20, 28], (x) => box(x - 1, -50, 2, 100, 0, colour)),
  hoops: (colour) => everyone([-20, 0, 20, 40], (y) => box(-50, y - 5, 100, 10, 0, colour)),
  band: (colour) => [box(-50, -6, 100, 17, 0, colour)],
  sash: (colour) => [path('M-40 -46H-20L52 50H28Z', colour)],
  halves: (colour) => [box(0, -50, 50, 100, 0, colour)],
  quarters: (colour) => [box(0, -50, 50, 52, 0, colour), box(-50, 2, 50, 50, 0, colour)],
  chevron: (colour) => [path('M-50 -22L0 12L50 -22V-4L0 30L-50 -4Z', colour)],
  middle: (colour) => [box(-9, -50, 18, 100, 0, colour)],
  sleeves: (colour) => [path('M-14 -50L-26 -5L-28 12H-60V-50ZM14 -50L26 -5L28 12H60V-50Z', colour)],
  dots: (colour) =>
    Array.from({ length: 35 }, (_, i) => {
      const row = Math.floor(i / 5)
      return circle((i % 5) * 18 - 36 + (row % 2 ? 9 : 0), row * 13 - 38, 4, colour)
    }),
} satisfies Record<string, Draw>

const CUTS = {
  m: {
    outline:
      'M-14 -42C-24 -39 -31 -36 -35 -31C-41 -23 -45 -13 -47 -3Q-47.500 -1 -45.500 0L-31 4.500Q-29 5 -28 3L-26 -5V39Q-26 41.500 -23.500 42C-8 44.500 8 44.500 23.500 42Q26 41.500 26 39V-5L28 3Q29 5 31 4.500L45.500 0Q47.500 -1 47 -3C45 -13 41 -23 35 -31C31 -36 24 -39 14 -42C9 -36 -9 -36 -14 -42Z',
    cuff: 'M-54 -11L-26.500 -1L-28 14L-56 4Z',
    seam: 'M-26 -5C-27 -16 -29 -25 -33 -32',
  },
  w: {
    outline:
      'M-16 -42C-23 -40 -28 -37 -31 -33C-36 -26 -39 -19 -41 -11Q-41.500 -9 -39.500 -8L-28 -4Q-26 -3.500 -25 -5.500L-24 -8C-22 4 -21 12 -22 20C-23 28 -26 34 -27 39Q-27 41.500 -24.500 42C-8 44.500 8 44.500 24.500 42Q27 41.500 27 39C26 34 23 28 22 20C21 12 22 4 24 -8L25 -5.500Q26 -3.500 28 -4L39.500 -8Q41.500 -9 41 -11C39 -19 36 -26 31 -33C28 -37 23 -40 16 -42C10 -30 -10 -30 -16 -42Z',
    cuff: 'M-48 -18L-24.500 -9.500L-25 4L-50 -5Z',
    seam: 'M-24 -8C-25 -18 -27 -26 -30 -33',
  },
}

/** The hole for the head: its front edge, and the inside of the back. */
const NECKS = {
  m: ['M-14 -42C-9 -35.500 9 -35.500 14 -42', 'M-14 -42C-8 -46 8 -46 14 -42C9 -35 -9 -35 -14 -42Z'],
  w: ['M-16 -42C-10 -29.500 10 -29.500 16 -42', 'M-16 -42C-9 -46 9 -46 16 -42C10 -29 -10 -29 -16 -42Z'],
}

export interface Kit {
  cloth: Colour
  /** Pattern, collar and cuffs. */
  trim: Colour
  pattern: keyof typeof PATTERNS
  /** On the chest, about 30 wide. */
  sign: Shape[]
}

export function jersey(cut: 'm' | 'w', { cloth, trim, pattern, sign }: Kit): Shape[] {
  const { outline, cuff, seam } = CUTS[cut]
  const [edge, inside] = NECKS[cut]
  return [
    path(inside, trim),
    path(inside, '#00000030'),
    within(outline, [
      path(outline, cloth),
      ...PATTERNS[pattern](trim),
      ...bothSides((side) => [group([path(cuff, trim), line(seam, '#00000018', 2)], { mirrored: side > 0 })]),
      line(edge, trim, 10),
      path('M0 -50H60V60H0Z', '#00000014'),
    ]),
    ...sign,
  ]
}
