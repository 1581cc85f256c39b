// One skeleton for all characters, put together from behind to the front.
import { at, ellipse, group, mirrored, path, type Shape, turned } from '../lib/shapes.ts'
import type { Character } from './Character.ts'
import { type Face, MOODS } from './face.ts'
import { head } from './head.ts'
import { ARMS, type Arm, arm, legs } from './limbs.ts'
import type { Pose } from './Pose.ts'
import { BEHIND, SIGNS } from './signs.ts'
import { THINGS, type Thing } from './things.ts'

const TORSO = 'M0 -94C25 -94 39 -62 39 -38C39 -17 26 -8 0 -8C-26 -8 -39 -17 -39 -38C-39 -62 -25 -94 0 -94Z'
const HEAD_SCALE = 1.26

interface Held extends Thing {
  x: number
  y: number
  turn: number
  scale: number
}

/** From the thing's own coordinates to those of the body. */
function onBody({ x, y, turn, scale }: Held, [px, py]: readonly [number, number]) {
  const angle = (turn * Math.PI) / 180
  const [sin, cos] = [Math.sin(angle) * scale, Math.cos(angle) * scale]
  return [x + px * cos - py * sin, y + px * sin + py * cos] as const
}

function hold({ thing, hold }: Pose): Held | undefined {
  if (!thing) return undefined
  const held = { ...(THINGS[thing] as Thing), turn: 0, scale: 1, ...THINGS[thing].at, ...hold }
  if (held.grips.length > 1) return held
  // One hand stays where it is, and the thing comes to it.
  const [x, y] = onBody({ ...held, x: 0, y: 0 }, held.grips[0])
  return { ...held, x: held.x - x, y: held.y - y }
}

function bothArms({ skin }: Character, pose: Pose, held?: Held) {
  const usual = held ? (['grip', held.grips.length > 1 ? 'grip' : 'down'] as const) : (['down', 'down'] as const)
  return (pose.arms ?? usual).map((name, i) => {
    const side = i ? 1 : -1
    if (typeof name !== 'string') return arm(name, side, skin)
    if (name === 'grip' && held)
      return arm([...onBody(held, held.grips[held.grips.length > 1 ? i : 0]), 0.8], side, skin)
    const [x, ...rest]: Arm = ARMS[name === 'grip' ? 'down' : name]
    return arm([x * -side, ...rest], side, skin)
  })
}

function body(who: Character, lying = false): Shape[] {
  if (lying) return who.rump?.() ?? [ellipse(34, -38, 70, 38, who.skin.fur)]
  return [path(TORSO, who.skin.fur), ellipse(0, -35, 25, 23, who.skin.belly), ...(who.body?.() ?? [])]
}

export function puppet(who: Character, pose: Pose = {}): Shape[] {
  const { portrait, lying, lean = 0, tilt = 0, roll = 0, flip } = pose
  const mood: Face = MOODS[pose.mood ?? 'neutral']
  const held = hold(pose)
  const arms = bothArms(who, pose, held)
  const sleeves = (layer: string) => (portrait ? [] : arms.flatMap((one) => (one.layer === layer ? one.sleeve : [])))
  const hands = portrait ? [] : arms.flatMap((one) => one.hand)
  const thing = (behind = false): Shape[] => {
    if (!held || behind !== !!held.behind) return []
    const drawn = held.draw()
    return [at(held.x, held.y, flip && held.readable ? [mirrored(drawn)] : drawn, held.turn, held.scale)]
  }
  const tail = pose.tail === 'none' ? [] : (who.tail?.(pose.tail ?? mood.tail ?? 'up') ?? [])
  const wholeBody = !portrait && !lying

  const character = [
    ...thing(true),
    ...(portrait ? [] : [turned(8, -22, 0, tail, 'tail')]),
    ...(wholeBody ? [turned(0, -14, lean, who.back?.() ?? []), ...legs(pose.legs ?? 'stand', who.skin)] : []),
    turned(
      0,
      -14,
      lean,
      [
        ...sleeves('behind the head'),
        ...(portrait ? [] : body(who, lying)),
        ...sleeves('before the body'),
        ...(wholeBody ? (who.collar?.() ?? []) : []),
        at(lying ? -6 : 0, lying ? 76 : 0, [
          turned(0, -84, tilt, [group(head(who, mood, pose), { y: -134, scale: HEAD_SCALE })], 'head'),
        ]),
        ...sleeves('before the face'),
        group([...thing(), ...hands], {}, 'hands'),
      ],
      'body',
    ),
  ]
  const signs = (behind: boolean) =>
    (pose.signs ?? []).flatMap((name) => (BEHIND.includes(name) === behind ? SIGNS[name]() : []))
  return [
    ...signs(true),
    group(character, { y: -70, pivot: [0, -70], turn: roll, mirrored: flip }, 'all'),
    ...signs(false),
  ]
}
