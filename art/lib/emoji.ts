// Things drawn by Fluent Emoji (© Microsoft Corporation, MIT licence), as shapes of ours.
import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { type Colour, circle, ellipse, group, type Shape } from './shapes.ts'

const file = createRequire(import.meta.url).resolve('@iconify-json/fluent-emoji-flat/icons.json')
const { icons } = JSON.parse(readFileSync(file, 'utf8')) as { icons: Record<string, { body: string }> }

/**
 * The drawing around 0, 0, as large as `size`. The names are those of the set; it is searched at its makers' page or in
 * icons.json. `recolour` replaces colours.
 */
export function emoji(name: string, size: number, recolour: Record<Colour, Colour> = {}): Shape[] {
  const body = icons[name]?.body
  if (!body) throw new Error(`The emoji set has no "${name}"`)
  let inherited = ''
  const shapes = [...body.matchAll(/<(\w+)([^>]*)>/g)].flatMap(([, tag, text]): Shape[] => {
    const value = Object.fromEntries(
      [...text.matchAll(/([\w-]+)="([^"]*)"/g)].map(([, key, content]) => [key, content]),
    )
    if (tag === 'g') {
      inherited = value.fill
      return []
    }
    const own = value.fill ?? inherited
    const fill = recolour[own] ?? own
    if (tag === 'path' && own !== 'none' && !value.opacity)
      return [{ type: 'path', d: value.d, fill, evenOdd: value['fill-rule'] === 'evenodd' }]
    if (tag === 'circle') return [circle(Number(value.cx), Number(value.cy), Number(value.r), fill)]
    if (tag === 'ellipse') {
      const turn = Number(value.transform?.match(/^rotate\(([-\d.]+)/)?.[1] ?? 0)
      return [ellipse(Number(value.cx), Number(value.cy), Number(value.rx), Number(value.ry), fill, turn)]
    }
    throw new Error(`The emoji "${name}" has a <${tag}> that isn't understood`)
  })
  return [group(shapes, { scale: size / 32, pivot: [16, 16] })]
}
