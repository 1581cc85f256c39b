import { createRequire } from 'node:module'
import { Resvg } from '@resvg/resvg-js'
import jpeg from 'jpeg-js'
import UPNG from 'upng-js'
import { OWN_PICTURES } from './ownPictures.mts'

interface Icons {
  icons: Record<string, { body: string }>
}

const require = createRequire(import.meta.url)
const things: Icons = require('@iconify-json/fluent-emoji-flat/icons.json')
const flags: Icons = require('@iconify-json/circle-flags/icons.json')

const VIOLET = '#8d65c5'
const PALE = '#e3e0ea'
const COLOURS = 64
const GROUNDS = ['#fff0c2', '#d6ecfc', '#dcf5d6', '#e8dff7', '#ffe1d2', '#fbdde8']

/** Where the members of a group stand, and how large they are. */
const GROUP: [x: number, y: number, size: number][] = [
  [0, 1, 0.54],
  [15, 1, 0.54],
  [9, 16, 0.48],
]

/**
 * The drawing of a picture expression on a field of 32 × 32:
 *
 * - `dog`: a picture of the emoji set, by its name there, or one of ownPictures.mts
 * - `man-running@60`: turned by degrees
 * - `waving-hand+door`: the second one smaller, in the lower right corner; `woman^high-voltage`: in the upper one
 * - `group:man,woman,boy`: up to three together
 * - `part:man-standing,16,12`: a red ring around one place of a picture
 * - `spot:#f58bb5`: a coloured disc
 * - `flag:at`: a round flag
 * - `day:3`: the third of seven days; `days:1-7`: several; `month:12`: one of twelve
 */
export function draw(expression: string): string {
  const [kind, value = ''] = expression.split(':')
  if (kind === 'flag') return scale(bodyOf(flags, value), 2, 2, 28 / 512)
  if (kind === 'spot') return `<circle cx="16" cy="16" r="14" fill="${value}"/>`
  if (kind === 'part') {
    const [name, x, y] = value.split(',')
    return `${bodyOf(things, name)}<circle cx="${x}" cy="${y}" r="3.5" fill="none" stroke="#f8312f" stroke-width="1.4"/>`
  }
  if (kind === 'group') {
    const names = value.split(',')
    const drop = names.length < GROUP.length ? 7 : 0
    return names.map((name, at) => place(name, GROUP[at], drop)).join('')
  }
  if (kind === 'day' || kind === 'days') return calendar(7, 7, value)
  if (kind === 'month') return calendar(12, 4, value)
  const [main, second] = expression.split(/[+^]/)
  if (!second) return turned(main)
  if (expression.includes('^')) return scale(turned(main), 0, 7, 0.78) + scale(bodyOf(things, second), 15.5, 0, 0.46)
  return scale(turned(main), 0, 0, 0.78) + scale(bodyOf(things, second), 17, 17, 0.46)
}

function turned(picture: string): string {
  const [name, degrees] = picture.split('@')
  return degrees ? `<g transform="rotate(${degrees} 16 16)">${bodyOf(things, name)}</g>` : bodyOf(things, name)
}

/** A picture on a soft ground, whose colour goes by a number. It stays whole in a disc and above a caption. */
export const tile = (expression: string, number: number): string =>
  `<rect x="-32" width="96" height="32" fill="${GROUNDS[number % GROUNDS.length]}"/>${scale(draw(expression), 4.8, 3.6, 0.7)}`

export function png(body: string, width: number, height = width, box = boxFor(width, height)): Uint8Array {
  const image = render(body, width, height, box)
  return new Uint8Array(UPNG.encode([new Uint8Array(image.pixels).buffer], image.width, image.height, COLOURS))
}

/** On white: this format knows no transparency. */
export function photo(body: string, width: number, height: number): Uint8Array {
  const ground = '<rect width="100%" height="100%" fill="#ffffff"/>'
  const { pixels, ...size } = render(ground + body, width, height, boxFor(width, height))
  return jpeg.encode({ data: pixels, width: size.width, height: size.height }, 85).data
}

const boxFor = (width: number, height: number) => `0 0 32 ${(32 * height) / width}`

function render(body: string, width: number, height: number, box: string) {
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="${box}">${body}</svg>`
  const image = new Resvg(svg, { fitTo: { mode: 'width', value: width }, font: { loadSystemFonts: false } }).render()
  return { pixels: withFullColours(image.pixels), width: image.width, height: image.height }
}

/** The drawing's half-transparent pixels come with darkened colours, which would show as grey edges. */
function withFullColours(pixels: Uint8Array): Uint8Array {
  return pixels.map((value, at) => {
    const opacity = pixels[at | 3]
    return at % 4 === 3 || opacity === 0 ? value : Math.round((value * 255) / opacity)
  })
}

export function scale(body: string, x: number, y: number, factor: number): string {
  return `<g transform="translate(${x} ${y}) scale(${factor})">${body}</g>`
}

const place = (name: string, [x, y, size]: (typeof GROUP)[number], drop: number) =>
  scale(bodyOf(things, name), x, y + drop, size)

export const hasPicture = (name: string) => name in things.icons

function bodyOf(set: Icons, name: string): string {
  const body = OWN_PICTURES[name] ?? set.icons[name]?.body
  if (!body) throw new Error(`There is no picture "${name}"`)
  return body
}

/** A calendar page whose fields stand for days or months; the range given is filled. */
function calendar(fields: number, columns: number, range: string): string {
  const [first, last = first] = range.split('-').map(Number)
  const rows = Math.ceil(fields / columns)
  const width = 24 / columns
  const height = 15 / rows
  let body = '<rect x="2" y="4" width="28" height="25" rx="3" fill="#f4f4f4"/>'
  body += `<path d="M2 7a3 3 0 0 1 3-3h22a3 3 0 0 1 3 3v4H2z" fill="${VIOLET}"/>`
  for (const x of [9, 21]) body += `<rect x="${x}" y="2" width="2" height="5" rx="1" fill="#636363"/>`
  for (let field = 0; field < fields; field++) {
    const x = 4 + (field % columns) * width
    const y = 12.5 + Math.floor(field / columns) * height
    const filled = field + 1 >= first && field + 1 <= last
    body += `<rect x="${x + 0.4}" y="${y + 0.4}" width="${width - 0.8}" height="${height - 0.8}" rx="0.8" fill="${filled ? '#f8312f' : PALE}"/>`
  }
  return body
}
