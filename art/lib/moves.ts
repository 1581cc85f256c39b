// How groups of a drawing move. The same table makes the animation's file and the film strip to look at.
import type { Group, Shape } from './shapes.ts'

/** A frame and the value there. What lies between two keys starts slowly and ends slowly. */
export type Key = readonly [frame: number, value: number]
export type SpotKey = readonly [frame: number, x: number, y: number]

/** Everything is added to where the group stands in the drawing; scale, stretch and opacity multiply. */
export interface Move {
  turn?: readonly Key[]
  shift?: readonly SpotKey[]
  scale?: readonly Key[]
  /** Taller or flatter. */
  stretch?: readonly Key[]
  opacity?: readonly Key[]
}

/** By the names of groups. */
export type Moves = Record<string, Move>

/** Swings over the end value and settles there: what moves has weight. */
export function settle(start: number, length: number, from: number, to: number, over = 0.12): Key[] {
  const way = to - from
  return [
    [start, from],
    [start + length * 0.55, to + way * over],
    [start + length * 0.8, to - way * over * 0.35],
    [start + length, to],
  ]
}

/** Away and back, as often as said, without a jump where the loop begins again. */
export function sway(frames: number, by: number, times = 1, delay = 0): Key[] {
  const half = frames / times / 2
  const keys: Key[] = [[0, 0]]
  if (delay) keys.push([delay, 0])
  for (let i = 0; i < times * 2; i++)
    keys.push([Math.min(frames, delay + Math.round((i + 1) * half * (1 - delay / frames))), i % 2 ? 0 : by])
  return keys
}

export const EASE = 0.42

/** The share of the way after a share of the time, for a curve that starts and ends slowly. */
function eased(time: number): number {
  let [low, high] = [0, 1]
  for (let i = 0; i < 20; i++) {
    const s = (low + high) / 2
    const x = 3 * (1 - s) ** 2 * s * EASE + 3 * (1 - s) * s ** 2 * (1 - EASE) + s ** 3
    if (x < time) low = s
    else high = s
  }
  return 3 * (1 - low) * low ** 2 + low ** 3
}

function valueAt(keys: readonly (readonly number[])[] | undefined, axis: number, frame: number, rest: number): number {
  if (!keys) return rest
  const next = keys.findIndex(([start]) => start > frame)
  if (next === 0) return keys[0][axis]
  if (next < 0) return keys[keys.length - 1][axis]
  const [from, to] = [keys[next - 1], keys[next]]
  return from[axis] + (to[axis] - from[axis]) * eased((frame - from[0]) / (to[0] - from[0]))
}

/** The drawing as it stands in one frame. */
export function frozen(shapes: readonly Shape[], moves: Moves, frame: number): Shape[] {
  return shapes.map((shape): Shape => {
    if (shape.type !== 'group') return shape
    const still: Group = { ...shape, shapes: frozen(shape.shapes, moves, frame) }
    const move = shape.name ? moves[shape.name] : undefined
    if (!move) return still
    const { x = 0, y = 0, turn = 0, scale = 1, stretch = 1 } = shape.place
    return {
      ...still,
      opacity: (shape.opacity ?? 1) * valueAt(move.opacity, 1, frame, 1),
      place: {
        ...shape.place,
        x: x + valueAt(move.shift, 1, frame, 0),
        y: y + valueAt(move.shift, 2, frame, 0),
        turn: turn + valueAt(move.turn, 1, frame, 0),
        scale: scale * valueAt(move.scale, 1, frame, 1),
        stretch: stretch * valueAt(move.stretch, 1, frame, 1),
      },
    }
  })
}
