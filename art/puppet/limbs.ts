// Arms, hands and legs. Coordinates are those of the body: x = 0 its middle, y = 0 the ground, up is negative.
import { emoji } from '../lib/emoji.ts'
import { at, circle, ellipse, group, line, path, type Shape } from '../lib/shapes.ts'
import type { Skin } from './Character.ts'

type Side = -1 | 1

/** Drawn along the forearm, which comes from the left. */
export const HANDS = {
  paw: (_: Side, { paw }: Skin) => [circle(3, 0, 12.5, paw)],
  // The hand is turned to follow the forearm and not mirrored, so `side` must put the thumb on the
  // right edge.
  open: (side: Side, { paw }: Skin) => [
    line(`M4 0L18 -8.500M4 0L21 0.500M4 0L17.500 9M2 0L4 ${-14 * side}`, paw, 8.6),
    circle(4, 0, 11, paw),
  ],
  point: (_: Side, { paw, pawDark }: Skin) => [
    line('M4 -4L27 -5', paw, 8.8),
    circle(3, 0, 12.5, paw),
    line('M9 4Q12 6 14 4', pawDark, 2.4),
  ],
  // Drawn upright, as arm() does not turn this hand; `side` only moves the finger lines.
  thumb: (side: Side, { paw, pawDark }: Skin) => [
    line('M-1 -4L-1 -21', paw, 10.5),
    path('M-13 -1A11 11 0 0 1 -2 -12H3A11 11 0 0 1 14 -1V1A11 11 0 0 1 3 12H-2A11 11 0 0 1 -13 1Z', paw),
    line(`M${-3 * side} -2.500H${-10 * side}M${-3 * side} 3.500H${-9 * side}`, pawDark, 2.5),
  ],
  two: (_: Side, { paw }: Skin) => [line('M4 0L21 -10M4 0L23 3', paw, 8.6), circle(3, 0, 12, paw)],
  glove: (side: Side) => [group([group(emoji('boxing-glove', 58), { mirrored: side < 0 })], { x: 9, turn: 90 })],
  none: () => [],
} satisfies Record<string, (side: Side, skin: Skin) => Shape[]>

type Hand = keyof typeof HANDS
type Layer = 'behind the head' | 'before the body' | 'before the face'

/** Where the hand is, how far the elbow stands out, what the hand does, and what it covers. */
export type Arm = readonly [x: number, y: number, bend?: number, hand?: Hand, layer?: Layer]

/** For the viewer's left; mirrored for the right. */
export const ARMS = {
  down: [-47, -38, 0.4],
  back: [-46, -46, 0.3, 'none'],
  hip: [-34, -35, 1.9],
  belly: [-13, -38, 1],
  heart: [-12, -58, 1],
  up: [-90, -140, 0.3, 'open', 'behind the head'],
  fist: [-90, -134, 0.3, 'paw', 'behind the head'],
  wave: [-94, -112, 0.6, 'open', 'before the body'],
  shrug: [-76, -70, 1, 'open'],
  out: [-82, -78, 0.2, 'open'],
  thumb: [-66, -70, 0.9, 'thumb'],
  point: [-72, -80, 0.4, 'point'],
  pointUp: [-88, -118, 0.6, 'point', 'behind the head'],
  victory: [-88, -112, 0.6, 'two', 'before the body'],
  flex: [-92, -112, 5.5],
  guard: [-56, -76, 1.2, 'glove', 'before the face'],
  clasped: [-7, -62, 1],
  asleep: [-40, -9, 0],
  chin: [-8, -82, 1.2, 'paw', 'before the face'],
  cheek: [-58, -100, 0.8, 'paw', 'before the face'],
  mouth: [-14, -94, 1.1, 'paw', 'before the face'],
  nap: [-74, -132, 1, 'none', 'behind the head'],
  none: [-26, -60, 0, 'none'],
} satisfies Record<string, Arm>

export type ArmName = keyof typeof ARMS

/**
 * `x` is used as given and not multiplied by `side`, so an arm on the viewer's right must arrive
 * with its x already mirrored.
 */
export function arm([x, y, bend = 0.7, hand = 'paw', layer = 'before the body']: Arm, side: Side, skin: Skin) {
  const [shoulderX, shoulderY] = [side * 26, -70]
  const [dx, dy] = [x - shoulderX, y - shoulderY]
  // The 1 prevents a division by zero when the hand lies exactly on the shoulder.
  const length = Math.hypot(dx, dy) || 1
  // Treats the arm as two parts of 27. Past a distance of 54 the root is clamped to 0, and the
  // extra 6 keeps a slight bend. For `hip` the distance is 35.9, so 20.2 + 6, times 1.9, gives
  // about 49.7.
  const out = (Math.sqrt(Math.max(0, 27 ** 2 - (length / 2) ** 2)) + 6) * bend
  // Elbows point outwards and down.
  const flip = (-dy / length) * side + (dx / length) * 1.2 < 0 ? -1 : 1
  const elbowX = shoulderX + dx / 2 - (dy / length) * flip * out
  const elbowY = shoulderY + dy / 2 + (dx / length) * flip * out
  // Both control points lie 85% of the way to the elbow, so the sleeve rounds it off without
  // reaching it.
  const towards = (from: number, elbow: number) => (from + (elbow - from) * 0.85).toFixed(1)
  const curve = [
    towards(shoulderX, elbowX),
    towards(shoulderY, elbowY),
    towards(x, elbowX),
    towards(y, elbowY),
    x.toFixed(1),
    y.toFixed(1),
  ].join(' ')
  // Points the hand from elbow to wrist, in degrees: about 33 for `hip`. A thumb stays upright
  // whatever the forearm does.
  const turn = hand === 'thumb' ? 0 : (Math.atan2(y - elbowY, x - elbowX) * 180) / Math.PI
  // Sleeve and hand stay separate, with the layer beside them, so that the caller can decide where
  // each is drawn.
  return {
    layer,
    sleeve: [line(`M${shoulderX} ${shoulderY}C${curve}`, skin.arm, 18)] as Shape[],
    hand: [at(x, y, HANDS[hand](side, skin), turn)] as Shape[],
  }
}

/** x, y and turn of both feet. */
export const LEGS = {
  stand: [
    [-21, -7, 0],
    [21, -7, 0],
  ],
  together: [
    [-14, -7, 8],
    [14, -7, -8],
  ],
  step: [
    [-32, -9, 12],
    [22, -7, 0],
  ],
  jump: [
    [-36, -11, 38],
    [38, -19, -44],
  ],
  sit: [
    [-38, -14, -22],
    [38, -14, 22],
  ],
  kick: [
    [-21, -7, 0],
    [44, -20, -48],
  ],
} satisfies Record<string, readonly (readonly [number, number, number])[]>

export type LegsName = keyof typeof LEGS

/**
 * The index decides the side, so the left foot must come first in LEGS. Sitting shows the soles,
 * with a pad in the blush colour. Otherwise the ankle follows only 0.3 of the foot's x: 21 gives
 * 19.3, almost straight below the hip at 19, while a kick at 44 gives 26.2. The foot comes after
 * the leg to cover its end.
 */
export function legs(name: LegsName, skin: Skin): Shape[] {
  const foot = skin.foot ?? skin.paw
  return LEGS[name].flatMap(([x, y, turn], i) => {
    const side = i ? 1 : -1
    if (name === 'sit')
      return [
        line(`M${side * 20} -20L${x} ${y + 3}`, skin.leg ?? skin.fur, 25),
        ellipse(x, y, 13.5, 16, foot, turn),
        ellipse(x, y + 2.5, 7, 7.5, skin.blush, turn),
      ]
    return [
      line(`M${side * 19} -27L${(x * 0.3 + side * 13).toFixed(1)} ${y - 7}`, skin.leg ?? skin.fur, 24),
      ellipse(x + side * 3, y, 17, 9.5, foot, turn),
    ]
  })
}
