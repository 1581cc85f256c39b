// One skeleton for all characters. A pose says only what differs from standing there with hanging arms.
import { at, bothSides, ellipse, group, line, mirrored, path, type Shape, turned } from '../lib/shapes.ts'
import type { Character } from './Character.ts'
import { EYES, type EyeName, type Face, MOODS, MOUTHS, type Mood, type MouthName } from './face.ts'
import { ARMS, type Arm, type ArmName, arm, type LegsName, legs } from './limbs.ts'
import { BEHIND, SIGNS, type SignName } from './signs.ts'
import { THINGS, type Thing, type ThingName, WORN, type WornName } from './things.ts'

type Side = -1 | 1

export interface Pose {
  mood?: Mood
  /** These replace one part of the mood. */
  eyes?: EyeName
  mouth?: MouthName
  brows?: Face['brows'] | null
  tail?: Face['tail'] | 'none'
  ears?: number
  /** Left and right as the viewer sees them; "grip" takes hold of the thing. */
  arms?: readonly [ArmName | Arm | 'grip', ArmName | Arm | 'grip']
  legs?: LegsName | 'lie'
  /** Degrees: of the head, of the body, of all. */
  tilt?: number
  lean?: number
  roll?: number
  /** Turns the face: x, y. */
  look?: readonly [number, number]
  /** Lifts or lowers the head: x, y. */
  head?: readonly [number, number]
  flip?: boolean
  thing?: ThingName
  /** Where the thing is; where its kind is carried otherwise. */
  hold?: { x?: number; y?: number; turn?: number; scale?: number }
  worn?: readonly WornName[]
  signs?: readonly SignName[]
}

const TORSO = 'M0 -94C25 -94 39 -62 39 -38C39 -17 26 -8 0 -8C-26 -8 -39 -17 -39 -38C-39 -62 -25 -94 0 -94Z'
const HEAD_SCALE = 1.26

function head(who: Character, pose: Pose, mood: Face): Shape[] {
  const { skin } = who
  const [x, y] = pose.look ?? [0, 0]
  const [eyeX, eyeY] = who.eyes ?? [25, -1]
  const [mouthY, mouthScale] = who.mouth ?? [0, 1]
  const brows = pose.brows === null ? undefined : (pose.brows ?? mood.brows)
  const eye = EYES[pose.eyes ?? mood.eyes]
  const mouth = MOUTHS[pose.mouth ?? mood.mouth]
  const brow = (side: Side) => {
    if (!brows) return []
    const [height, slope] = brows
    const d = `M${(eyeX - 8) * side} ${height + slope}Q${eyeX * side} ${height - 3} ${(eyeX + 9) * side} ${height - slope}`
    return [line(d, skin.brow ?? skin.dark, 5.6)]
  }
  const worn = (on: 'face' | 'head') =>
    (pose.worn ?? []).flatMap((name) => (WORN[name].on === on ? WORN[name].draw() : []))
  return [
    ...who.head({ x, y, ears: pose.ears ?? mood.ears ?? 0 }),
    at(x, y, [
      ...bothSides((side) => [ellipse((eyeX + 17) * side, 15, 8.5, 5.8, skin.blush)]),
      group(
        bothSides((side) => [at(eyeX * side, 0, eye(side, skin))]),
        { y: eyeY },
        'eyes',
      ),
      ...bothSides(brow),
      who.beak ? group(who.beak(mouth)) : group(mouth.draw(skin), { y: mouthY, scale: mouthScale }, 'mouth'),
      ...who.nose(),
      ...worn('face'),
    ]),
    ...worn('head'),
  ]
}

interface Held extends Thing {
  x: number
  y: number
  turn: number
  scale: number
}

/** Where a hand takes hold of the thing. */
function grip(held: Held, side: Side): Arm {
  const [gx, gy] = held.grips[held.grips.length > 1 && side > 0 ? 1 : 0]
  const angle = (held.turn * Math.PI) / 180
  const [sin, cos] = [Math.sin(angle) * held.scale, Math.cos(angle) * held.scale]
  return [held.x + gx * cos - gy * sin, held.y + gx * sin + gy * cos, 0.8]
}

function carried({ x, y, turn, scale, draw, readable }: Held, flipped = false): Shape {
  return at(x, y, flipped && readable ? [mirrored(draw())] : draw(), turn, scale)
}

export function puppet(who: Character, pose: Pose = {}): Shape[] {
  const { skin } = who
  const mood: Face = MOODS[pose.mood ?? 'neutral']
  const thing: Thing | undefined = pose.thing && THINGS[pose.thing]
  const held = thing && { ...thing, turn: 0, scale: 1, ...thing.at, ...pose.hold }
  const lying = pose.legs === 'lie'

  const arms = (
    pose.arms ?? (held ? (held.grips.length > 1 ? ['grip', 'grip'] : ['grip', 'down']) : ['down', 'down'])
  ).map((name, i) => {
    const side = i ? 1 : -1
    if (name === 'grip') return arm(held ? grip(held, side) : ARMS.down, side, skin)
    if (typeof name !== 'string') return arm(name, side, skin)
    const [x, ...rest] = ARMS[name] as Arm
    return arm([x * -side, ...rest], side, skin)
  })
  const sleeves = (layer: (typeof arms)[number]['layer']) =>
    arms.flatMap((one) => (one.layer === layer ? one.sleeve : []))
  const hands = (front: boolean) => arms.flatMap((one) => ((one.layer === 'before the face') === front ? one.hand : []))

  const [headX, headY] = pose.head ?? (lying ? [-6, 76] : [0, 0])
  const tail = pose.tail === 'none' || !who.tail ? [] : who.tail(pose.tail ?? mood.tail ?? 'up')
  const body = lying
    ? [ellipse(34, -38, 70, 38, skin.fur)]
    : [path(TORSO, skin.fur), ellipse(0, -35, 25, 23, skin.belly), ...(who.body?.() ?? [])]

  const all = group(
    [
      turned(8, -22, 0, tail, 'tail'),
      ...(lying ? [] : legs((pose.legs as LegsName) ?? 'stand', skin)),
      turned(
        0,
        -14,
        pose.lean ?? 0,
        [
          ...(lying ? [] : (who.back?.() ?? [])),
          ...sleeves('behind the head'),
          ...body,
          ...sleeves('before the body'),
          ...(lying ? [] : (who.collar?.() ?? [])),
          group(
            [
              turned(
                0,
                -84,
                pose.tilt ?? 0,
                [group(head(who, pose, mood), { x: 0, y: -134, scale: HEAD_SCALE })],
                'head',
              ),
            ],
            { x: headX, y: headY },
          ),
          ...sleeves('before the face'),
          group([...(held ? [carried(held, pose.flip)] : []), ...hands(false), ...hands(true)], {}, 'hands'),
        ],
        'body',
      ),
    ],
    { mirrored: pose.flip, turn: pose.roll, pivot: pose.roll ? [0, -70] : undefined, y: pose.roll ? -70 : 0 },
    'all',
  )
  const signs = (behind: boolean) =>
    (pose.signs ?? []).flatMap((name) => (BEHIND.includes(name) === behind ? SIGNS[name]() : []))
  return [...signs(true), all, ...signs(false)]
}
