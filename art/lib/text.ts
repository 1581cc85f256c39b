/*
 * Turns words into one filled path, so that drawings need no font when they are rendered. The font
 * is read once, on import, and shared by all calls.
 */
import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import opentype from 'opentype.js'
import { type Colour, path, type Shape } from './shapes.ts'

const fonts = join(import.meta.dirname, '..', '..', 'assets', 'fonts')
const load = (name: string) => {
  // A Buffer can be a window into a larger ArrayBuffer, so only its own bytes are cut out.
  const { buffer, byteOffset, byteLength } = readFileSync(join(fonts, name))
  return opentype.parse(buffer.slice(byteOffset, byteOffset + byteLength))
}
const bold = load('NotoSans-Bold.ttf')

/** Letters as outlines, in the app's own bold font: around 0, 0, or from there on, with capitals `height` high. */
export function text(content: string, height: number, colour: Colour, align: 'middle' | 'start' = 'middle'): Shape {
  const size = height / 0.714
  const width = bold.getAdvanceWidth(content, size)
  // The baseline lies at height / 2 and y grows downwards, so capitals reach from -height / 2 to
  // height / 2.
  const outline = bold
    .getPath(content, align === 'start' ? 0 : -width / 2, height / 2, size)
    .commands.map((command) => {
      const { type, x1, y1, x2, y2, x, y } = { x1: 0, y1: 0, x2: 0, y2: 0, x: 0, y: 0, ...command }
      const numbers = { M: [x, y], L: [x, y], Q: [x1, y1, x, y], C: [x1, y1, x2, y2, x, y], Z: [] }[type]
      return type + numbers.map((value) => value.toFixed(2)).join(' ')
    })
  return path(outline.join(''), colour)
}
