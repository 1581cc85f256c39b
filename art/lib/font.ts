// An icon font from lines: they become outlines, because fonts know nothing else.
import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import PathKitInit from 'pathkit-wasm/bin/pathkit.js'
import svg2ttf from 'svg2ttf'
import svgpath from 'svgpath'

export interface Glyph {
  name: string
  code: number
  width: number
  /** Path data on a field as high as `EM`, with y downwards. */
  lines: string
}

export const EM = 1024
/** How much of a letter's height lies below the line on which letters stand. */
const BELOW = 64

const program = createRequire(import.meta.url).resolve('pathkit-wasm/bin/pathkit.wasm')
const pathKit = await PathKitInit({ wasmBinary: readFileSync(program) })

type Point = readonly [number, number]
/** A closed outline: where it starts, and what each of its curves needs to go on. */
interface Ring {
  start: Point
  curves: Point[][]
}

function rings(d: string): Ring[] {
  const result: Ring[] = []
  svgpath(d)
    .abs()
    .iterate(([command, ...values]) => {
      const numbers = values as number[]
      const points = numbers.flatMap((x, i): Point[] => (i % 2 ? [] : [[x, numbers[i + 1]]]))
      if (command === 'M') result.push({ start: points[0], curves: [] })
      else if (points.length) result[result.length - 1].curves.push(points)
    })
  return result
}

const corners = ({ start, curves }: Ring) => [start, ...curves.map((points) => points[points.length - 1])]

const area = (ring: Ring) =>
  corners(ring).reduce((sum, [x, y], i, all) => {
    const [nextX, nextY] = all[(i + 1) % all.length]
    return sum + x * nextY - nextX * y
  }, 0)

const isInside = ([x, y]: Point, ring: Ring) =>
  corners(ring).filter(([ax, ay], i, all) => {
    const [bx, by] = all[(i + 1) % all.length]
    return ay > y !== by > y && x < ax + ((y - ay) / (by - ay)) * (bx - ax)
  }).length %
    2 ===
  1

function reversed(ring: Ring): Ring {
  const points = [ring.start, ...ring.curves.flat()].reverse()
  const curves: Point[][] = []
  let next = 1
  for (const { length } of [...ring.curves].reverse()) {
    curves.push(points.slice(next, next + length))
    next += length
  }
  return { start: points[0], curves }
}

/** Fonts tell a hole by the direction in which its outline runs. */
function outline(lines: string, weight: number): string {
  const path = pathKit.FromSVGString(lines)
  path.stroke({ width: weight, join: pathKit.StrokeJoin.ROUND, cap: pathKit.StrokeCap.ROUND })
  const all = rings(path.simplify().toSVGString())
  path.delete()
  const directed = all.map((ring) => {
    const isHole = all.filter((other) => other !== ring && isInside(ring.start, other)).length % 2 === 1
    return area(ring) > 0 === isHole ? ring : reversed(ring)
  })
  const written = directed.map(
    ({ start, curves }) =>
      `M${start.join(' ')}${curves.map((points) => ` LQC`[points.length] + points.join(' ')).join('')}Z`,
  )
  return svgpath(written.join(''))
    .scale(1, -1)
    .translate(0, EM - BELOW)
    .round(0)
    .toString()
}

export function font(family: string, weight: number, glyphs: readonly Glyph[]) {
  const rows = glyphs.map(
    ({ name, code, width, lines }) =>
      `<glyph glyph-name="${name}" unicode="&#x${code.toString(16)};" horiz-adv-x="${width}" d="${outline(lines, weight)}"/>`,
  )
  const face = `<font-face font-family="${family}" units-per-em="${EM}" ascent="${EM - BELOW}" descent="${-BELOW}"/>`
  const source = `<svg xmlns="http://www.w3.org/2000/svg"><defs><font id="${family}" horiz-adv-x="${EM}">${face}<missing-glyph horiz-adv-x="${EM}"/>${rows.join('')}</font></defs></svg>`
  // A fixed date: the same drawing gives the same file.
  return Uint8Array.from(
    svg2ttf(source, { ts: 0, description: 'The icons of the app', url: ' ', version: '1.0' }).buffer,
  )
}
