/*
 * Lays finished pictures out on white pages of a fixed size and returns each page as a PNG. Every
 * picture first becomes a piece of markup with its own width and height; these pieces are then
 * placed from left to right in rows, and the rows from top to bottom.
 */
import { Resvg } from '@resvg/resvg-js'
import { type Drawn, fitted } from './picture.ts'

const GAP = 10
const WIDTH = 1500
const HEIGHT = 1500

/** A picture as the app shows it: at each of its sizes, on white and on light grey. */
function cell({ file, shown, content, ratio }: Drawn) {
  const type = file.endsWith('.png') ? 'png' : 'jpeg'
  const data = `data:image/${type};base64,${Buffer.from(content).toString('base64')}`
  const sizes = shown.map((size) => fitted(ratio, size))
  // The sum starts with one gap, so there is room on both sides: widths 100 and 50 give 10 + 110 +
  // 60 = 180.
  const half = sizes.reduce((sum, [width]) => sum + width + GAP, GAP)
  const height = Math.max(...sizes.map(([, high]) => high)) + 2 * GAP
  const images = ['#fff', '#f2f2f2'].map((ground, i) => {
    let x = i * half
    const row = sizes.map(([wide, high]) => {
      // Moved past the image first, so its left edge is x - wide: 110 - 100 = 10 for the first.
      x += wide + GAP
      return `<image x="${x - wide}" y="${GAP}" width="${wide}" height="${high}" href="${data}"/>`
    })
    return `<rect x="${i * half}" width="${half}" height="${height}" fill="${ground}"/>${row.join('')}`
  })
  const name = `<text x="${GAP}" y="${height + 12}" font-size="11" fill="#777">${file.split('/').pop()}</text>`
  return { markup: images.join('') + name, width: 2 * half + GAP, height: height + 24 }
}

/** All pictures of a kind, on as many pages as they need. */
export function sheets(pictures: readonly Drawn[]): Uint8Array[] {
  const pages: string[] = []
  let [x, y, rowHeight] = [0, 0, 0]
  for (const { markup, width, height } of pictures.map(cell)) {
    if (x + width > WIDTH) [x, y, rowHeight] = [0, y + rowHeight, 0]
    // The first picture opens the first page here; without pictures there are no pages.
    if (!pages.length || y + height > HEIGHT) {
      pages.push('')
      y = 0
    }
    pages[pages.length - 1] += `<g transform="translate(${x} ${y})">${markup}</g>`
    x += width
    rowHeight = Math.max(rowHeight, height)
  }
  return pages.map((page) => {
    const size = `width="${WIDTH}" height="${HEIGHT}"`
    const ground = '<rect width="100%" height="100%" fill="#fff"/>'
    return new Resvg(`<svg xmlns="http://www.w3.org/2000/svg" ${size}>${ground}${page}</svg>`).render().asPng()
  })
}
