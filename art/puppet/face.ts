// Eyes, mouths and moods that all characters share. An eye is drawn around its own middle, a mouth around that of the
// head; side is -1 for the eye on the viewer's left.
import { C } from '../colours.ts'
import { at, box, circle, ellipse, line, path, type Shape } from '../lib/shapes.ts'
import { drop, heart, star } from '../shapes/signs.ts'
import type { Skin } from './Character.ts'

type Side = -1 | 1
type Eye = (side: Side, skin: Skin) => Shape[]

/**
 * Calling `dull` before its declaration is fine here, because the call runs only once the whole
 * module has loaded.
 */
const ball = (): Shape[] => [dull(), ellipse(-3, -4.8, 4.2, 4.6, C.white)]
/** What a lid hides: all of the eye above a line, which may slope. */
function lid(height: number, slope: number, skin: Skin): Shape {
  // Half the width of a circle of radius 15 at that height: -3 gives 14.7. Heights should stay
  // between -15 and 0; beyond 15 the root is NaN, and below the middle the short arc no longer
  // follows this circle. Turning about the centre keeps the eye covered at any slope.
  const half = Math.sqrt(15 ** 2 - height ** 2).toFixed(1)
  return at(0, 0, [path(`M-${half} ${height}A15 15 0 0 1 ${half} ${height}Z`, skin.lid ?? skin.fur)], slope)
}
/**
 * The pupil without its highlight, for eyes whose upper part a lid will cover.
 */
const dull = () => ellipse(0, 0, 10.5, 13, C.ink)
/**
 * Added after the lid and lower than the highlight in `ball`, which would lie beneath it.
 */
const gleam = (x: number, y: number) => ellipse(x, y, 3.2, 3, C.white)
/**
 * Skins with dark colouring round the eyes set `eyeLine`, or the ink would vanish into it.
 */
const stroke = (d: string, skin: Skin, width = 5.8) => line(d, skin.eyeLine ?? C.ink, width)

/**
 * `satisfies` checks each entry and types its parameters, yet keeps the exact keys from which
 * EyeName is made. Both sides call the same entry, so uneven eyes have to use `side`.
 */
export const EYES = {
  open: ball,
  wide: () => [
    ellipse(0, -1, 12, 15.5, C.ink),
    ellipse(-3.5, -6.5, 4.8, 5.2, C.white),
    ellipse(3.8, 6, 2.5, 2.5, C.white),
  ],
  happy: (_, skin) => [stroke('M-11 5Q0 -14 11 5', skin, 6.2)],
  closed: (_, skin) => [stroke('M-11 -1Q0 11 11 -1', skin)],
  // The points face each other: the left eye runs from -8 to 7 and back, the right one mirrors it.
  squint: (side, skin) => [stroke(`M${8 * side} -9L${-7 * side} 0L${8 * side} 9`, skin)],
  half: (_, skin) => [dull(), lid(-3, 0, skin), stroke('M-11.500 -3H11.500', skin, 4.6), gleam(-3, 3)],
  // The lid slopes down towards the nose on both sides. The stroke follows it to mark its edge,
  // nearly at the same angle.
  sly: (side, skin) => [
    dull(),
    lid(-4, -14 * side, skin),
    at(0, 0, [stroke('M-12 -4H12', skin, 4.6)], -13 * side),
    gleam(-3, 3),
  ],
  // Multiplying by `side` lowers the inner ends of both lids, giving a frown; `sad` has the
  // opposite sign and lowers the outer ends.
  angry: (side, skin) => [dull(), lid(-6, -24 * side, skin), gleam(-3, 1)],
  sad: (side, skin) => [dull(), lid(-7, 20 * side, skin), gleam(-3, -1)],
  // Both tears sit on the outer side of the eye, the smaller one further out and lower.
  wet: (side) => [
    ellipse(0, 0, 11.5, 14, C.ink),
    ellipse(-3, -4.8, 4.6, 4.8, C.white),
    ellipse(3.4, 5.4, 3.2, 2.8, C.white),
    at(9 * side, 18, [drop(1.15)], -10 * side),
    at(20 * side, 32, [drop(0.85)], -24 * side),
  ],
  begging: () => [
    ellipse(0, 0, 13.5, 16, C.ink),
    ellipse(-3.5, -6, 5.6, 6, C.white),
    ellipse(4.5, 6.5, 3.6, 3.6, C.white),
    ellipse(-5, 7.5, 2, 2, C.white),
  ],
  heart: () => [heart(1.6, '#c8102e'), ellipse(-5.4, -5, 3, 2.6, C.white)],
  star: () => [star(15.5, C.gold)],
  // Only the eye on the viewer's right closes.
  wink: (side, skin) => (side < 0 ? ball() : [stroke('M-10 4Q0 -10 11 4', skin, 6)]),
  dizzy: (_, skin) => [stroke('M1 1C4 -4 -5 -6 -6 1C-7 9 6 10 9 2C12 -8 1 -14 -8 -11', skin, 3.8)],
  cross: (_, skin) => [stroke('M-8 -8L8 8M8 -8L-8 8', skin, 5.4)],
  dot: () => [circle(0, 0, 12.5, C.white), circle(0, 0, 4.5, C.ink)],
} satisfies Record<string, Eye>

/** How a mouth stands in a beak: how far it opens, and whether its corners go up (1) or down (-1). */
export interface BeakMouth {
  /**
   * From 0 for shut to 1 for the widest in MOUTHS. A beak treats 0 as a separate, closed shape.
   */
  open: number
  corners: number
}
/**
 * `draw` serves characters without a beak; a beak reads only the two inherited numbers, so both
 * descriptions should agree.
 */
interface Mouth extends BeakMouth {
  draw(skin: Skin): Shape[]
}

/**
 * `y` is the upper edge. Buck teeth leave a gap of 0.6 in the middle, while fangs hang between 5
 * and 12 on either side. A skin without teeth gets an empty list, so callers can spread the result
 * unchecked.
 */
const teeth = (y: number, height: number, skin: Skin): Shape[] => {
  if (skin.teeth === 'buck') return [box(-6.7, y, 6.4, height, 2, C.white), box(0.3, y, 6.4, height, 2, C.white)]
  if (skin.teeth === 'fangs') return [path(`M-12 ${y}H-5L-8 ${y + height}ZM12 ${y}H5L8 ${y + height}Z`, C.white)]
  return []
}
const mouthLine = (d: string, width = 3.8) => line(d, C.ink, width)

export const MOUTHS = {
  cat: {
    open: 0,
    corners: 1,
    // Teeth come before the line so that the lip covers their upper edge. With fangs only one
    // shows, on the viewer's right.
    draw: (skin) => [
      ...(skin.teeth === 'buck' ? [path('M-6 21H6V27Q6 30 3 30H-3Q-6 30 -6 27Z', C.white)] : []),
      ...(skin.teeth === 'fangs' ? [path('M4 22H9L7 28Z', C.white)] : []),
      mouthLine('M-11 18.500Q-5.500 25.500 0 20.500Q5.500 25.500 11 18.500'),
    ],
  },
  smile: {
    open: 0.55,
    corners: 1,
    draw: (skin) => [
      path('M-15 18Q0 23 15 18Q14 36 0 36Q-14 36 -15 18Z', C.mouth),
      ellipse(0, 32.2, 7.5, 3.3, C.pink),
      ...teeth(19.8, 7.5, skin),
    ],
  },
  laugh: {
    open: 1,
    corners: 1,
    draw: (skin) => [
      path('M-21 15Q0 22 21 15Q21 42 0 42Q-21 42 -21 15Z', C.mouth),
      ellipse(0, 35.6, 11.5, 5.8, C.pink),
      ...teeth(18, 8.5, skin),
    ],
  },
  grin: {
    open: 0.3,
    corners: 1,
    // Ignores the skin's teeth: the white shape fills the mouth, and the larger ink shape behind
    // it leaves an outline.
    draw: () => [
      path('M-21 16Q0 22 21 16Q19 35 0 35Q-19 35 -21 16Z', C.ink),
      path('M-17.500 19.500Q0 24 17.500 19.500Q15 31.500 0 31.500Q-15 31.500 -17.500 19.500Z', C.white),
    ],
  },
  smirk: { open: 0, corners: 1, draw: () => [mouthLine('M-9 21.500Q5 28 14 16.500', 4)] },
  sad: { open: 0, corners: -1, draw: () => [mouthLine('M-10 28Q0 18 10 28', 4)] },
  brave: { open: 0, corners: -1, draw: () => [mouthLine('M-11 25Q-5.500 18.500 0 23Q5.500 27.500 11 21', 4)] },
  wail: {
    open: 1,
    corners: -1,
    draw: (skin) => [
      path('M-17 37Q-18 17 0 17Q18 17 17 37Q0 30 -17 37Z', C.mouth),
      ellipse(0, 31.5, 8, 2.8, C.pink),
      ...teeth(17.6, 6.5, skin),
    ],
  },
  o: { open: 0.6, corners: 0, draw: () => [ellipse(0, 28, 7.5, 9.5, C.mouth), ellipse(0, 33, 4.5, 3, C.pink)] },
  flat: { open: 0, corners: 0, draw: () => [mouthLine('M-9 23.500H9', 4)] },
  grit: {
    open: 0.3,
    corners: -1,
    draw: () => [
      box(-14, 18, 28, 14.5, 6.5, C.ink),
      box(-10.8, 20.8, 21.6, 9, 3.2, C.white),
      line('M-3.700 20.800V29.800M3.700 20.800V29.800', C.ink, 1.8),
    ],
  },
  side: { open: 0, corners: 0, draw: () => [mouthLine('M1 25.500Q7 20 14 23', 4)] },
  busy: {
    open: 0.2,
    corners: 1,
    // The tongue is drawn first, so the lip line crosses it and it seems to stick out from
    // beneath.
    draw: () => [box(3.5, 19, 10, 12, 5, C.pink), mouthLine('M-10 20Q2 25 14 19', 4)],
  },
  tongue: {
    open: 0.5,
    corners: 1,
    draw: () => [
      path('M-7 20H9V33Q9 41 1 41Q-7 41 -7 33Z', C.pink),
      line('M1 22V32', '#e04a63', 2.4),
      mouthLine('M-15 17Q0 25 15 17', 4.2),
    ],
  },
  kiss: { open: 0, corners: 0, draw: () => [line('M-2 18.500Q7 18.500 3 23.500Q8 28.500 -2 29', C.mouth, 4.4)] },
  wavy: {
    open: 0,
    corners: -1,
    draw: () => [mouthLine('M-14 25Q-10.500 19 -7 24Q-3.500 29 0 24Q3.500 19 7 24Q10.500 29 14 23', 3.8)],
  },
  yawn: {
    open: 1,
    corners: 0,
    // Fangs are left out: at y 16.5 the opening reaches only about 4.5 to each side, and they
    // start at 5, so they would hang outside it.
    draw: (skin) => [
      ellipse(0, 29, 12, 13.5, C.mouth),
      ellipse(0, 37, 7.5, 4.6, C.pink),
      ...(skin.teeth === 'buck' ? teeth(16.5, 6, skin) : []),
    ],
  },
  full: { open: 0, corners: 1, draw: () => [mouthLine('M-6 23Q0 27.500 6 23', 4)] },
} satisfies Record<string, Mouth>

/**
 * Derived from the table, so a new eye needs no second list, and a mood that names an unknown one
 * fails to compile.
 */
export type EyeName = keyof typeof EYES
export type MouthName = keyof typeof MOUTHS

/**
 * The optional fields are defaults as well: head() lets the pose override eyes, mouth, brows and
 * ears.
 */
export interface Face {
  eyes: EyeName
  mouth: MouthName
  /** Height above the eyes, and slope: below 0 worried, above 0 cross. */
  brows?: readonly [number, number]
  /** Degrees by which the ears lie back. */
  ears?: number
  /** How the tail is carried. */
  tail?: 'up' | 'high' | 'low' | 'puff'
}

/**
 * Left-out brows are not drawn, and left-out ears count as 0. Negative ears, as in `surprised`,
 * stand more upright: a lean of 10 becomes 4.
 */
export const MOODS = {
  neutral: { eyes: 'open', mouth: 'cat' },
  happy: { eyes: 'open', mouth: 'smile' },
  proud: { eyes: 'happy', mouth: 'smile', tail: 'high' },
  content: { eyes: 'happy', mouth: 'cat' },
  laughing: { eyes: 'squint', mouth: 'laugh', tail: 'high', ears: 8 },
  cheering: { eyes: 'happy', mouth: 'laugh', tail: 'high' },
  grinning: { eyes: 'open', mouth: 'grin', tail: 'high' },
  sly: { eyes: 'sly', mouth: 'smirk' },
  wicked: { eyes: 'angry', mouth: 'grin', brows: [-17, 6] },
  cheeky: { eyes: 'wink', mouth: 'tongue' },
  wink: { eyes: 'wink', mouth: 'smile' },
  cool: { eyes: 'half', mouth: 'smirk' },
  love: { eyes: 'heart', mouth: 'smile', tail: 'high' },
  starry: { eyes: 'star', mouth: 'laugh', tail: 'high' },
  kissing: { eyes: 'wink', mouth: 'kiss' },
  begging: { eyes: 'begging', mouth: 'brave', brows: [-23, -5], ears: 20 },
  sad: { eyes: 'sad', mouth: 'sad', brows: [-20, -5], tail: 'low', ears: 36 },
  brave: { eyes: 'sad', mouth: 'brave', brows: [-20, -5], tail: 'low', ears: 36 },
  crying: { eyes: 'wet', mouth: 'wail', brows: [-22, -6], tail: 'low', ears: 40 },
  surprised: { eyes: 'wide', mouth: 'o', brows: [-26, 0], tail: 'puff', ears: -6 },
  scared: { eyes: 'dot', mouth: 'wavy', brows: [-23, -6], tail: 'puff', ears: 40 },
  thinking: { eyes: 'open', mouth: 'side', brows: [-22, -2] },
  puzzled: { eyes: 'wide', mouth: 'side', brows: [-25, -3], ears: 10 },
  bored: { eyes: 'half', mouth: 'flat', tail: 'low', ears: 20 },
  annoyed: { eyes: 'half', mouth: 'sad', brows: [-15, 4], ears: 24 },
  angry: { eyes: 'angry', mouth: 'grit', brows: [-16, 6], tail: 'puff', ears: 30 },
  furious: { eyes: 'angry', mouth: 'wail', brows: [-16, 7], tail: 'puff', ears: 36 },
  asleep: { eyes: 'closed', mouth: 'cat', tail: 'low', ears: 20 },
  yawning: { eyes: 'closed', mouth: 'yawn', tail: 'low', ears: 26 },
  dizzy: { eyes: 'dizzy', mouth: 'wavy', tail: 'low', ears: 26 },
  beaten: { eyes: 'cross', mouth: 'wavy', tail: 'low', ears: 40 },
  busy: { eyes: 'open', mouth: 'busy' },
  chewing: { eyes: 'happy', mouth: 'full' },
  singing: { eyes: 'happy', mouth: 'yawn' },
} satisfies Record<string, Face>

export type Mood = keyof typeof MOODS
