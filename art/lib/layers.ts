// Vector animations that are timed frame by frame: layers, and compositions that hold layers.
import { fixed, items, type Json } from './lottie.ts'
import { PACES, type Pace } from './moves.ts'
import type { Shape } from './shapes.ts'

/** A frame, the values there, and how it goes on to the next. */
export type Key = readonly [frame: number, values: readonly number[], pace?: Pace]

/** One value for good, or keys. */
export type Track = readonly number[] | readonly Key[]

function track(values: Track): Json {
  if (!Array.isArray(values[0])) return fixed(values as number[])
  const keys = values as readonly Key[]
  const written = keys.map(([frame, value, pace = 'even'], i): Json => {
    const [x1, y1, x2, y2] = PACES[pace]
    const curve = { i: { x: [x2], y: [y2] }, o: { x: [x1], y: [y1] } }
    return { t: frame, s: [...value], ...(i < keys.length - 1 && curve) }
  })
  return { a: 1, k: written }
}

export interface Placing {
  position?: Track
  /** Per cent. */
  scale?: Track
  turn?: Track
  anchor?: readonly [number, number]
  /** Frames in which the layer shows. */
  from?: number
  to?: number
}

const END = 78

const common = ({
  position = [0, 0],
  scale = [100, 100],
  turn = [0],
  anchor = [0, 0],
  from = 0,
  to = END,
}: Placing) => ({
  ip: from,
  op: to,
  ks: { p: track(position), a: fixed([...anchor, 0]), s: track(scale), r: track(turn), o: fixed(100) },
})

type Layer = { [key: string]: Json }

export const drawn = (shapes: Shape[], placing: Placing, more: Layer = {}): Layer => ({
  ty: 4,
  st: 0,
  ...common(placing),
  shapes: items(shapes),
  ...more,
})

/** A composition in its place. Its own first frame is the layer's first. */
export const placed = (id: string, size: number, placing: Placing): Layer => ({
  ty: 0,
  refId: id,
  w: size,
  h: size,
  st: placing.from ?? 0,
  ...common({ anchor: [size / 2, size / 2], ...placing }),
})

interface Film {
  version: string
  framesPerSecond: number
  frames: number
  size: number
  /** The first lies on top. */
  layers: Layer[]
  compositions?: Record<string, Layer[]>
}

const numbered = (layers: Layer[]) => layers.map((layer, i) => ({ ind: i + 1, ...layer }))

export const write = ({ version, framesPerSecond, frames, size, layers, compositions = {} }: Film): string =>
  JSON.stringify({
    v: version,
    fr: framesPerSecond,
    ip: 0,
    op: frames,
    w: size,
    h: size,
    assets: Object.entries(compositions).map(([id, inner]) => ({ id, layers: numbered(inner) })),
    layers: numbered(layers),
  })
