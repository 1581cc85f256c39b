/*
 * Draws the cat: its colours and the parts that differ from other characters, each as a list of
 * shapes from back to front. Head and muzzle follow the gaze they are given, while the tail is
 * chosen by name, either as a thick line or as a bristling outline.
 */
import { C } from '../../colours.ts'
import { type Ball, bristles, roll } from '../../lib/hull.ts'
import { at, bothSides, circle, ellipse, line, path } from '../../lib/shapes.ts'
import type { Character, Skin, TailName } from '../Character.ts'
import { ears } from '../ears.ts'

const skin: Skin = {
  fur: '#ffc94f',
  arm: '#f5b333',
  dark: '#de8a1c',
  belly: '#fff5e0',
  paw: '#eda02c',
  pawDark: '#b86f12',
  blush: '#ff9f87',
  teeth: 'fangs',
}

/**
 * The last two numbers of each path need a space before them, because tail() reads the tip's
 * position from there.
 */
const TAILS: Record<Exclude<TailName, 'puff'>, string> = {
  up: 'M12 -22C50 0 92 -20 88 -62C84 -96 104 -116 126 -106',
  high: 'M12 -22C56 -2 96 -30 92 -84C90 -120 94 -148 106 -166',
  low: 'M12 -20C50 -6 90 -8 112 -14C132 -20 146 -34 138 -48',
}

const PUFFED: Ball[] = [
  [20, -16, 12],
  [58, -22, 17],
  [86, -50, 22],
  [96, -92, 25],
  [97, -134, 25],
  [96, -172, 21],
  [94, -200, 4],
]

export const cat: Character = {
  skin,
  // The ears come first, so the skull covers their roots. The muzzle moves less than the gaze: 10
  // to the side shifts it by 6, 10 down by 3.
  head: (gaze) => [
    ...ears([38, -31], 10, gaze, () => [
      path('M-22 14L-7 -25Q-2 -33 5 -28Q18 -14 22 14Z', skin.fur),
      path('M-11 10L-3 -13Q0 -17 4 -14Q12 -4 13 10Z', skin.blush),
    ]),
    path(
      'M0 -46C33 -46 53 -30 57 -4C58 4 66 12 65 22C61 40 36 46 0 46C-36 46 -61 40 -65 22C-66 12 -58 4 -57 -4C-53 -30 -33 -46 0 -46Z',
      skin.fur,
    ),
    line('M0 -41V-25M-13 -40L-11 -29M13 -40L11 -29', skin.dark, 6),
    ellipse(gaze.x * 0.6, 28 + gaze.y * 0.3, 30, 17.5, skin.belly),
    ...bothSides((side) => [line(`M${54 * side} 17L${76 * side} 12M${53 * side} 27L${75 * side} 30`, skin.dark, 3.4)]),
  ],
  nose: () => [path('M-7 8Q0 5 7 8Q6 14 0 16Q-6 14 -7 8Z', '#f0607a')],
  mouth: [0, 0.95],
  tail(name) {
    // This has to come before the lookup below, as TAILS has no entry for it.
    if (name === 'puff')
      return [path(bristles(roll(PUFFED, 2)), skin.fur), path(bristles(roll(PUFFED, 2).slice(-4)), skin.dark)]
    // Cuts out the end point, "126 -106" for "up". A line of almost no length with round ends then
    // paints a dark dot there, as wide as the tail.
    const end = TAILS[name].slice(TAILS[name].lastIndexOf(' ', TAILS[name].lastIndexOf(' ') - 1) + 1)
    return [line(TAILS[name], skin.fur, 19), line(`M${end}h.1`, skin.dark, 19)]
  },
  collar: () => [
    line('M-25 -78Q0 -68 25 -78', C.red, 9),
    at(0, -65, [circle(0, 0, 9, C.gold), line('M-5 1H5M0 1V5', C.goldDark, 2.6)]),
  ],
}
