import { Resvg } from '@resvg/resvg-js'
import sharp from 'sharp'
import type { Colour, Shape } from './shapes.ts'
import { type Frame, svg } from './svg.ts'

/** Width and height in points. */
export type Size = readonly [number, number]

/** One picture of the app: a line in a table of its kind. */
export interface Picture {
  /** Below assets/; the ending says the format. */
  file: string
  /** Where the app shows it, the largest size first. It is drawn for that one, three times over for sharp screens. */
  shown: readonly Size[]
  draw(): Shape[]
  /** The part of the drawing to show. Without it, the picture fits closely around the drawing. */
  frame?: Frame
  /** Fits around the drawing as a square, so that a circle cut out of it loses nothing, or this many times as wide as high. */
  fit?: 'square' | 'circle' | number
  /** Room around a drawing that is fitted, as a share of its size. */
  margin?: number
  ground?: Colour
  /** Colours that are kept of a PNG; more for pictures with many things in them. */
  colours?: number
}

/** The largest phone, in points: what "vw" and "vh" are measured on. */
const PHONE: Size = [430, 860]
export const vw = (share: number): number => (share * PHONE[0]) / 100
export const vh = (share: number): number => (share * PHONE[1]) / 100

const SHARP_SCREENS = 3
/** Drawings that are fitted lie within this field. */
const FIELD: Frame = { x: -400, y: -400, width: 800, height: 800 }

// Looking through the system's fonts takes longer than all the rest, and would let pictures differ between machines.
const raster = (markup: string, width: number) =>
  new Resvg(markup, { fitTo: { mode: 'width', value: width }, font: { loadSystemFonts: false } }).render()

/** As fine as the raster is by which the fitting goes. */
const STEP = 2

/** What can be seen of a drawing: the middles of all painted squares of a raster. */
function seen(shapes: Shape[]): [number, number][] {
  const { pixels, width } = raster(svg(shapes, FIELD), FIELD.width / STEP)
  const points: [number, number][] = []
  for (let i = 0; i < pixels.length / 4; i++)
    if (pixels[i * 4 + 3] > 30)
      points.push([FIELD.x + ((i % width) + 0.5) * STEP, FIELD.y + (Math.floor(i / width) + 0.5) * STEP])
  if (!points.length) throw new Error('There is nothing to be seen')
  return points
}

function boxAround(points: readonly [number, number][]): Frame {
  let [left, top, right, bottom] = [FIELD.width, FIELD.height, -FIELD.width, -FIELD.height]
  for (const [x, y] of points) {
    left = Math.min(left, x - STEP / 2)
    right = Math.max(right, x + STEP / 2)
    top = Math.min(top, y - STEP / 2)
    bottom = Math.max(bottom, y + STEP / 2)
  }
  return { x: left, y: top, width: right - left, height: bottom - top }
}

/** The smallest circle around all points, found by walking towards the farthest one in ever smaller steps. */
function circleAround(points: readonly [number, number][]): Frame {
  const start = boxAround(points)
  let [x, y] = [start.x + start.width / 2, start.y + start.height / 2]
  let radius = 0
  for (let step = 2; step <= 200; step++) {
    let [toX, toY] = points[0]
    radius = 0
    for (const [px, py] of points) {
      const distance = Math.hypot(px - x, py - y)
      if (distance > radius) [radius, toX, toY] = [distance, px, py]
    }
    x += (toX - x) / step
    y += (toY - y) / step
  }
  return { x: x - radius, y: y - radius, width: 2 * radius, height: 2 * radius }
}

const grow = ({ x, y, width, height }: Frame, share: number): Frame => ({
  x: x - width * share,
  y: y - height * share,
  width: width * (1 + 2 * share),
  height: height * (1 + 2 * share),
})

function frameOf({ frame, fit, margin = 0.02 }: Picture, shapes: Shape[]): Frame {
  if (frame) return frame
  const points = seen(shapes)
  const { x, y, width, height } = fit === 'circle' ? circleAround(points) : boxAround(points)
  const ratio = fit === 'square' ? 1 : typeof fit === 'number' ? fit : width / height
  const wide = Math.max(width, height * ratio)
  const high = wide / ratio
  return grow({ x: x - (wide - width) / 2, y: y - (high - height) / 2, width: wide, height: high }, margin)
}

export interface Drawn extends Picture {
  content: Uint8Array
  /** How many times as wide as high. */
  ratio: number
}

/** As large as a picture becomes in the place where it is shown whole. */
export const fitted = (ratio: number, [width, height]: Size): Size =>
  width < height * ratio ? [width, width / ratio] : [height * ratio, height]

export async function draw(picture: Picture): Promise<Drawn> {
  const shapes = picture.draw()
  const frame = frameOf(picture, shapes)
  const ratio = frame.width / frame.height
  const isPhoto = /\.jpe?g$/.test(picture.file)
  const markup = svg(shapes, frame, picture.ground ?? (isPhoto ? '#ffffff' : ''))
  const png = raster(markup, Math.round(fitted(ratio, picture.shown[0])[0] * SHARP_SCREENS)).asPng()
  const content = await (isPhoto
    ? sharp(png).flatten().jpeg({ quality: 82, mozjpeg: true })
    : sharp(png).png({
        palette: true,
        colours: picture.colours ?? 96,
        quality: 100,
        effort: 10,
        dither: 0,
        compressionLevel: 9,
      })
  ).toBuffer()
  return { ...picture, content, ratio }
}
