// Things that several kinds of pictures need, drawn around 0, 0.
import { C } from '../colours.ts'
import { at, bothSides, box, type Colour, circle, ellipse, line, path, type Shape } from '../lib/shapes.ts'
import { acorn, heart, star, tick } from './signs.ts'

export interface Metal {
  light: Colour
  dark: Colour
}
export const GOLD: Metal = { light: C.gold, dark: C.goldDark }
export const SILVER: Metal = { light: '#dfe3ec', dark: '#aab2c5' }
export const BRONZE: Metal = { light: '#e9a36a', dark: '#b9703a' }

/** A cup with handles on a foot, 76 wide and 72 high. */
export const trophy = ({ light, dark }: Metal = GOLD, sign: Shape[] = [star(11.5, C.white)]): Shape[] => [
  line('M-20 -26C-39 -28 -37 0 -14 3M20 -26C39 -28 37 0 14 3', dark, 6.5),
  box(-5, 6, 10, 22, 0, dark),
  box(-19, 25, 38, 12, 4.5, C.wood),
  path('M-23 -32Q-23 -35 -20 -35H20Q23 -35 23 -32C23 -5 14 11 0 11C-14 11 -23 -5 -23 -32Z', light),
  path('M8 -35H20Q23 -35 23 -32C23 -5 14 11 0 11C8 4 12 -12 8 -35Z', dark),
  at(-1, -15, sign),
]

export const letter = (): Shape[] => [
  box(-37, -26, 74, 52, 7, C.sky),
  path('M-35 24L-4 -4H4L35 24Q33 26 30 26H-30Q-33 26 -35 24Z', C.skyLight),
  path('M-36 -23Q-34 -26 -30 -26H30Q34 -26 36 -23L5 4Q0 8 -5 4Z', C.blue),
  at(0, 1, [heart(1, C.red)]),
]

export const calendar = (): Shape[] => [
  box(-32, -29, 64, 60, 8, C.paper),
  path('M-32 -12V-21Q-32 -29 -24 -29H24Q32 -29 32 -21V-12Z', C.red),
  line('M-15 -35V-24M15 -35V-24', C.night, 5.5),
  at(1, 9, [tick(C.green, 8.5)]),
]

export const book = (): Shape[] => [
  path('M0 -18C-12 -30 -28 -30 -38 -27V14H38V-27C28 -30 12 -30 0 -18Z', C.white),
  path('M0 -14C-12 -24 -30 -24 -42 -21V20C-30 17 -12 18 0 27Z', C.blue),
  path('M0 -14C12 -24 30 -24 42 -21V20C30 17 12 18 0 27Z', C.blueDark),
  at(-21, -1, acorn(), 4, 0.66),
]

export const sheetOfPaper = (): Shape[] => [
  box(-30, -36, 60, 72, 7, C.paper),
  line('M-18 -22H4', C.night, 5.5),
  line('M-18 -9H18M-18 3H18M-18 15H6', C.paperDark, 5),
  circle(17, 23, 7, C.green),
]

/** A board with a sheet on it, and the pencil that writes. */
export const writing = (): Shape[] => [
  at(0, 2, [box(-38, -26, 76, 52, 7, C.wood), box(-32, -21, 64, 42, 4, C.white)], -4),
  line('M-22 -7H6M-22 3H0', C.paperDark, 4.6),
  line('M-22 14Q-17 8 -12 14T-2 13', C.blue, 4),
  path('M1 14L4 3L12 9Z', C.nut),
  line('M12 2L34 -25', C.gold, 10),
  line('M34 -25L37 -28.700', C.pink, 10),
]

export const bars = (): Shape[] => [
  box(-34, 4, 19, 32, 5, C.sky),
  box(-11, -18, 19, 54, 5, C.blue),
  box(12, -44, 19, 80, 5, C.green),
]

export const questionMark = (colour: Colour = C.blue): Shape[] => [
  line('M-13 -14C-13 -35 16 -35 16 -13C16 0 1 1 1 14', colour, 11.5),
  circle(1, 32, 7, colour),
]

export const magnifier = (): Shape[] => [
  line('M17 19L36 42', C.wood, 12),
  circle(0, 0, 29, C.night),
  circle(0, 0, 21.5, C.skyLight),
  line('M-11 -3Q-9 -11 -1 -12', C.white, 5),
]

/** A player with two speakers and a handle, 112 wide. */
export const boombox = (): Shape[] => [
  line('M-34 -26V-38Q-34 -43 -29 -43H29Q34 -43 34 -38V-26', C.greyDark, 7),
  box(-56, -30, 112, 62, 10, C.night),
  box(-56, -30, 112, 17, 8, C.red),
  ...bothSides((side) => [
    circle(33 * side, 9, 18.5, C.nightDark),
    circle(33 * side, 9, 13, C.grey),
    circle(33 * side, 9, 5.5, C.nightDark),
  ]),
  box(-11, -6, 22, 14, 3, C.sky),
  ...[-7, 0, 7].map((x) => circle(x, 19, 2.8, C.gold)),
]

export const glasses = (): Shape[] => [
  line('M-8 -3Q0 -8 8 -3M-41 -4L-49 -7M41 -4L49 -7', C.night, 4.4),
  ...bothSides((side) => [
    line(`M${25 * side - 17} -1A17 17 0 1 1 ${25 * side + 17} -1A17 17 0 1 1 ${25 * side - 17} -1Z`, C.night, 5),
  ]),
]

export const headphones = (): Shape[] => [
  line('M-58 2C-63 -66 63 -66 58 2', C.night, 8.5),
  ...bothSides((side) => [
    box(side * 60 - 10.5, -15, 21, 38, 10, C.blue),
    box(side * 66 - 5, -9, 10, 26, 5, C.blueDark),
  ]),
]

export const crown = (): Shape[] => [
  path(
    'M-30 14L-36 -16Q-36 -21 -31 -18L-16 -6L-3 -26Q0 -30 3 -26L16 -6L31 -18Q36 -21 36 -16L30 14Q0 20 -30 14Z',
    C.gold,
  ),
  path('M-30 14L-31.500 5Q0 11 31.500 5L30 14Q0 20 -30 14Z', C.goldDark),
  ellipse(0, -8, 4.5, 5.5, C.red),
  ellipse(-20, 0, 3.6, 4.2, C.blue),
  ellipse(20, 0, 3.6, 4.2, C.blue),
]

/** With what steams in it; the handle is on the right. */
export const mug = (light: Colour, dark: Colour): Shape[] => [
  line('M-12 -34Q-18 -42 -12 -49M6 -34Q0 -42 6 -49', C.paperDark, 5),
  line('M20 -10Q38 -12 34 4Q31 15 18 14', dark, 7),
  path('M-25 -24H23V12Q23 28 7 28H-9Q-25 28 -25 12Z', light),
  ellipse(-1, -23, 24, 6, C.woodDark),
]

export const trident = (): Shape[] => [
  line('M0 -34V76', C.night, 8),
  line('M-22 -62V-48Q-22 -30 0 -30Q22 -30 22 -48V-62M0 -68V-30', C.gold, 8.5),
  path('M-22 -78L-13 -58H-31ZM22 -78L31 -58H13ZM0 -84L9 -64H-9Z', C.gold),
]

export const course = (): Shape[] => [
  box(-36, -46, 72, 92, 9, C.greenDark),
  box(-30, -46, 66, 92, 9, C.green),
  box(-18, -30, 42, 42, 21, C.white),
  at(3, -8, acorn(), 0, 0.86),
  line('M-12 28H18', C.white, 6),
]

export const newspaper = (): Shape[] => [
  box(-46, -30, 92, 62, 7, C.paperDark),
  box(-46, -33, 92, 62, 7, C.paper),
  line('M-34 -20H34', C.night, 7),
  box(-36, -8, 32, 28, 4, C.blue),
  line('M8 -5H34M8 6H34M8 17H24', C.grey, 4.6),
]
