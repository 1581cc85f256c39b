import { Resvg } from '@resvg/resvg-js'
import type { Animation } from './lottie.ts'
import { frozen } from './moves.ts'
import { svg } from './svg.ts'

const ACROSS = 8

/** Animations as film strips: every few frames of each, to see how things move. */
export function film(animations: readonly Animation[], pictures = 24): Uint8Array {
  const width = 180
  let y = 0
  const strips = animations.map(({ file, shapes, moves, view, frames, ...canvas }) => {
    const height = (width * canvas.height) / canvas.width
    const cells = Array.from({ length: pictures }, (_, i) => {
      const frame = Math.round((i * frames) / pictures)
      const [left, top] = [(i % ACROSS) * (width + 4), y + 20 + Math.floor(i / ACROSS) * (height + 4)]
      const cell = `<svg x="${left}" y="${top}" width="${width}" height="${height}" `
      return (
        `<rect x="${left}" y="${top}" width="${width}" height="${height}" fill="#fff"/>` +
        svg(frozen(shapes, moves, frame), view).replace('<svg ', cell)
      )
    })
    const title = `<text x="4" y="${y + 15}" font-size="13">${file}</text>`
    y += 28 + Math.ceil(pictures / ACROSS) * (height + 4)
    return title + cells.join('')
  })
  const size = `width="${ACROSS * (width + 4)}" height="${y}"`
  return new Resvg(
    `<svg xmlns="http://www.w3.org/2000/svg" ${size}><rect width="100%" height="100%" fill="#ddd"/>${strips.join('')}</svg>`,
  )
    .render()
    .asPng()
}
