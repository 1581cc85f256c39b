// Flags drawn by Circle Flags (© HatScripts, MIT licence), as shapes of ours.
import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { box, circle, path, type Shape } from './shapes.ts'

const file = createRequire(import.meta.url).resolve('@iconify-json/circle-flags/icons.json')
const { icons } = JSON.parse(readFileSync(file, 'utf8')) as { icons: Record<string, { body: string }> }

/** A flag that fills a square of 512 from 0, 0. The app cuts it to a circle, or to a rectangle. */
export function flag(code: string): Shape[] {
  const body = icons[code]?.body
  if (!body) throw new Error(`There is no flag "${code}"`)
  const drawing = body.replace(/<mask.*?<\/mask>/, '')
  return [...drawing.matchAll(/<(path|rect|circle)([^>]*)>/g)].map(([, tag, text]) => {
    const value = Object.fromEntries(
      [...text.matchAll(/([\w-]+)="([^"]*)"/g)].map(([, key, content]) => [key, content]),
    )
    if (tag === 'path') return path(value.d, value.fill)
    const number = (name: string) => Number(value[name] ?? 0)
    if (tag === 'circle') return circle(number('cx'), number('cy'), number('r'), value.fill)
    return box(number('x'), number('y'), number('width'), number('height'), number('rx'), value.fill)
  })
}
