import { Resvg } from '@resvg/resvg-js'
import type { Picture } from './picture.ts'

const GAP = 12
const WIDTH = 1500

/** All pictures of a kind as the app shows them: at each of their sizes, on white and on light grey. */
export function sheet(pictures: readonly (Picture & { content: Uint8Array })[]): Uint8Array {
  let [x, y, rowHeight] = [GAP, GAP, 0]
  const cells = pictures.map(({ file, shown, content }) => {
    const type = file.endsWith('.png') ? 'png' : 'jpeg'
    const data = `data:image/${type};base64,${Buffer.from(content).toString('base64')}`
    const width = shown.reduce((sum, [w]) => sum + w + GAP, GAP)
    const height = Math.max(...shown.map(([, h]) => h)) + 2 * GAP
    if (x + 2 * width > WIDTH) [x, y, rowHeight] = [GAP, y + rowHeight + GAP * 2, 0]
    const half = (left: number, ground: string) => {
      let at = left + GAP
      const images = shown.map(([w, h]) => {
        const image = `<image x="${at}" y="${y + GAP}" width="${w}" height="${h}" href="${data}"/>`
        at += w + GAP
        return image
      })
      return `<rect x="${left}" y="${y}" width="${width}" height="${height}" fill="${ground}"/>${images.join('')}`
    }
    const name = `<text x="${x}" y="${y + height + GAP}" font-size="11" fill="#777">${file.split('/').pop()}</text>`
    const cell = half(x, '#fff') + half(x + width, '#f2f2f2') + name
    x += 2 * width + GAP
    rowHeight = Math.max(rowHeight, height)
    return cell
  })
  const height = y + rowHeight + 3 * GAP
  const markup = `<svg xmlns="http://www.w3.org/2000/svg" width="${WIDTH}" height="${height}"><rect width="100%" height="100%" fill="#fff"/>${cells.join('')}</svg>`
  return new Resvg(markup, { fitTo: { mode: 'zoom', value: 1.3 } }).render().asPng()
}
