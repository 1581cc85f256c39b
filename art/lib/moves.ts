// How groups of a drawing move. The same table makes the animation's file and the film strip to look at.
import type { Group, Shape } from './shapes.ts'

/** A frame and the value there. What lies between two keys starts slowly and ends slowly. */
export type Key = readonly [frame: number, value: number]
export type SpotKey = readonly [frame: number, x: number, y: number]

/** Curves between two keys, as in style sheets: x1, y1, x2, y2. */
export const PACES = {
  /** Starts slowly, ends slowly. */
  gentle: [0.42, 0, 0.58, 1],
  /** At one speed. */
  even: [0, 0, 1, 1],
  /** Thrown: fast at first, ever slower. */
  thrown: [0.12, 0.6, 0.4, 1],
  /** Falling: ever faster. */
  falling: [0.5, 0, 0.9, 0.5],
} as const satisfies Record<string, readonly [number, number, number, number]>
export type Pace = keyof typeof PACES

/** Everything is added to where the group stands in the drawing; scale, stretch and opacity multiply. */
export interface Move {
  /** How it gets from key to key; "gentle" unless said. */
  pace?: Pace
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

/** The share of the way after a share of the time. */
function eased(time: number, [x1, y1, x2, y2]: (typeof PACES)[Pace]): number {
  const along = (s: number, a: number, b: number) => 3 * (1 - s) ** 2 * s * a + 3 * (1 - s) * s ** 2 * b + s ** 3
  let [low, high] = [0, 1]
  for (let i = 0; i < 20; i++) {
    const s = (low + high) / 2
    if (along(s, x1, x2) < time) low = s
    else high = s
  }
  return along(low, y1, y2)
}

type Track = 'turn' | 'shift' | 'scale' | 'stretch' | 'opacity'

function valueAt(move: Move, track: Track, axis: number, frame: number, rest: number): number {
  const keys: readonly (readonly number[])[] | undefined = move[track]
  if (!keys) return rest
  const next = keys.findIndex(([start]) => start > frame)
  if (next === 0) return keys[0][axis]
  if (next < 0) return keys[keys.length - 1][axis]
  const [from, to] = [keys[next - 1], keys[next]]
  const share = eased((frame - from[0]) / (to[0] - from[0]), PACES[move.pace ?? 'gentle'])
  return from[axis] + (to[axis] - from[axis]) * share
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
      opacity: (shape.opacity ?? 1) * valueAt(move, 'opacity', 1, frame, 1),
      place: {
        ...shape.place,
        x: x + valueAt(move, 'shift', 1, frame, 0),
        y: y + valueAt(move, 'shift', 2, frame, 0),
        turn: turn + valueAt(move, 'turn', 1, frame, 0),
        scale: scale * valueAt(move, 'scale', 1, frame, 1),
        stretch: stretch * valueAt(move, 'stretch', 1, frame, 1),
      },
    }
  })
}
