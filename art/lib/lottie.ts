// Drawings and their moves as a vector animation (Lottie). Groups become groups, so that parts move with what holds them.
import svgpath from 'svgpath'
import { type Move, type Moves, PACES } from './moves.ts'
import type { Colour, Group, Shape } from './shapes.ts'
import type { Frame } from './svg.ts'

export type Json = string | number | boolean | null | Json[] | { [key: string]: Json }

export interface Animation {
  /** Below assets/. */
  file: string
  /** Size of the canvas, in points. */
  width: number
  height: number
  framesPerSecond: number
  frames: number
  shapes: Shape[]
  moves: Moves
  /** The part of the drawing that fills the canvas. */
  view: Frame
}

const short = (value: number) => Math.round(value * 10) / 10
export const fixed = (value: Json): Json => ({ a: 0, k: value })

function keyed(
  { pace = 'gentle' }: Move,
  keys: readonly (readonly number[])[],
  write: (values: number[]) => number[],
): Json {
  const [x1, y1, x2, y2] = PACES[pace]
  // Players differ about two keys on one frame; the later one counts.
  const single = keys.filter(([frame], i) => frame !== keys[i + 1]?.[0])
  return {
    a: 1,
    k: single.map(([frame, ...values], i) => ({
      t: short(frame),
      s: write(values),
      ...(i < single.length - 1 ? { i: { x: [x2], y: [y2] }, o: { x: [x1], y: [y1] } } : {}),
    })),
  }
}

function transform({ place, opacity = 1 }: Group, move: Move = {}): Json {
  const { x = 0, y = 0, turn = 0, scale = 1, stretch = 1, mirrored = false, pivot = [0, 0] } = place
  const size = (wide: number, tall: number) => [
    short(100 * scale * wide * (mirrored ? -1 : 1)),
    short(100 * scale * stretch * tall),
  ]
  if (move.scale && move.stretch) throw new Error('A group changes either its scale or its stretch')
  return {
    ty: 'tr',
    p: move.shift ? keyed(move, move.shift, ([dx, dy]) => [short(x + dx), short(y + dy)]) : fixed([short(x), short(y)]),
    a: fixed([short(pivot[0]), short(pivot[1])]),
    s: move.scale
      ? keyed(move, move.scale, ([by]) => size(by, by))
      : move.stretch
        ? keyed(move, move.stretch, ([by]) => size(1, by))
        : fixed(size(1, 1)),
    r: move.turn ? keyed(move, move.turn, ([by]) => [short(turn + by)]) : fixed(short(turn)),
    o: move.opacity ? keyed(move, move.opacity, ([by]) => [short(100 * opacity * by)]) : fixed(short(100 * opacity)),
  }
}

function colour(hex: Colour): Json {
  const values = [1, 3, 5].map((at) => Math.round((Number.parseInt(hex.slice(at, at + 2), 16) / 255) * 1000) / 1000)
  return fixed([...values, 1])
}
const alpha = (hex: Colour) => (hex.length === 9 ? short((Number.parseInt(hex.slice(7), 16) / 255) * 100) : 100)

/** Path data as outlines with a handle on each side of every corner. */
function outlines(d: string): Json[] {
  const result: { closed: boolean; v: number[][]; i: number[][]; o: number[][] }[] = []
  svgpath(d)
    .abs()
    .unshort()
    .unarc()
    .iterate(([command, ...values], _, x, y) => {
      const c = values as number[]
      const outline = result.at(-1)
      const to = (px: number, py: number, [ox, oy]: number[], [ix, iy]: number[]) => {
        if (!outline) throw new Error(`This path doesn't begin with a move: ${d}`)
        outline.o[outline.o.length - 1] = [short(ox - x), short(oy - y)]
        outline.v.push([short(px), short(py)])
        outline.i.push([short(ix - px), short(iy - py)])
        outline.o.push([0, 0])
      }
      if (command === 'M') result.push({ closed: false, v: [[short(c[0]), short(c[1])]], i: [[0, 0]], o: [[0, 0]] })
      else if (command === 'L') to(c[0], c[1], [x, y], [c[0], c[1]])
      else if (command === 'H') to(c[0], y, [x, y], [c[0], y])
      else if (command === 'V') to(x, c[0], [x, y], [x, c[0]])
      else if (command === 'C') to(c[4], c[5], [c[0], c[1]], [c[2], c[3]])
      else if (command === 'Q') {
        const handle = (px: number, py: number) => [px + ((c[0] - px) * 2) / 3, py + ((c[1] - py) * 2) / 3]
        to(c[2], c[3], handle(x, y), handle(c[2], c[3]))
      } else if (command === 'Z' && outline) outline.closed = true
      else throw new Error(`Unknown path command ${command}`)
    })
  return result.map(({ closed, v, i, o }) => ({ ty: 'sh', ks: fixed({ c: closed, v, i, o }) }))
}

const STILL = { ty: 'tr', p: fixed([0, 0]), a: fixed([0, 0]), s: fixed([100, 100]), r: fixed(0), o: fixed(100) }

const filled = (outline: Json[], fill: Colour, evenOdd = false): Json => ({
  ty: 'gr',
  it: [...outline, { ty: 'fl', c: colour(fill), o: fixed(alpha(fill)), r: evenOdd ? 2 : 1 }, STILL],
})

function item(shape: Shape, moves: Moves): Json {
  switch (shape.type) {
    case 'path':
      return filled(outlines(shape.d), shape.fill, shape.evenOdd)
    case 'ellipse': {
      const size = fixed([short(shape.rx * 2), short(shape.ry * 2)])
      return filled([{ ty: 'el', p: fixed([short(shape.x), short(shape.y)]), s: size }], shape.fill)
    }
    case 'box': {
      const { x, y, width, height, radius } = shape
      const middle = fixed([short(x + width / 2), short(y + height / 2)])
      return filled([{ ty: 'rc', p: middle, s: fixed([width, height]), r: fixed(radius) }], shape.fill)
    }
    case 'line': {
      const stroke = { ty: 'st', c: colour(shape.colour), o: fixed(100), w: fixed(shape.width), lc: 2, lj: 2 }
      return { ty: 'gr', it: [...outlines(shape.d), stroke, STILL] }
    }
    case 'group':
      if (shape.within) throw new Error('Animations have no cut-outs')
      return {
        ty: 'gr',
        it: [...items(shape.shapes, moves), transform(shape, shape.name ? moves[shape.name] : undefined)],
      }
  }
}

/** In the file, what comes first lies on top. */
export const items = (shapes: readonly Shape[], moves: Moves = {}): Json[] =>
  shapes.map((shape) => item(shape, moves)).reverse()

export function lottie({ width, height, framesPerSecond, frames, shapes, moves, view }: Animation): string {
  const scale = Math.min(width / view.width, height / view.height)
  const layer: Json = {
    ty: 4,
    ind: 1,
    nm: 'drawing',
    ip: 0,
    op: frames,
    st: 0,
    ks: {
      p: fixed([short(width / 2), short(height / 2), 0]),
      a: fixed([short(view.x + view.width / 2), short(view.y + view.height / 2), 0]),
      s: fixed([short(scale * 100), short(scale * 100), 100]),
      r: fixed(0),
      o: fixed(100),
    },
    shapes: items(shapes, moves),
  }
  return JSON.stringify({
    v: '5.7.4',
    fr: framesPerSecond,
    ip: 0,
    op: frames,
    w: width,
    h: height,
    assets: [],
    layers: [layer],
  })
}
