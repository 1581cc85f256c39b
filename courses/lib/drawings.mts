import { draw, photo, png, scale } from './pictures.mts'

const SHIRT = 'M11 4 5 7l-3 7 4.5 1.8V28h19V15.8L30 14l-3-7-6-3a5 3.5 0 0 1-10 0z'
const FITTED = 'M11 4 6 6.5 3 13l4.5 2C8.5 19 8 24 7 28h18c-1-4-1.5-9-.5-13l4.5-2-3-6.5L21 4a5 4.5 0 0 1-10 0z'

const PATTERNS = [
  (colour: string) => `<path d="M14 4h4v24h-4z" fill="${colour}"/>`,
  (colour: string) => `<path d="M2 15h28v5H2z" fill="${colour}"/>`,
  (colour: string) => [8, 15, 22].map((x) => `<path d="M${x} 2h3v26h-3z" fill="${colour}"/>`).join(''),
  (colour: string) => `<path d="M2 4h14v24H2z" fill="${colour}"/>`,
  (colour: string) => [11, 17, 23].map((y) => `<path d="M2 ${y}h28v2.5H2z" fill="${colour}"/>`).join(''),
  (colour: string) => `<path d="M2 8 30 24v5L2 13z" fill="${colour}"/>`,
  (colour: string) => `<path d="M2 13 16 20l14-7v5l-14 7L2 18z" fill="${colour}"/>`,
]

export const JERSEY_SIZES = { '': 480, Medium: 240, Small: 120 }

export function jersey(gender: 'm' | 'w', index: number, colours: readonly [string, string], size: number): Uint8Array {
  const shape = gender === 'm' ? SHIRT : FITTED
  const pattern = PATTERNS[index % PATTERNS.length](colours[1])
  const body = `<clipPath id="shape"><path d="${shape}"/></clipPath><path d="${shape}" fill="${colours[0]}"/>
    <g clip-path="url(#shape)">${pattern}</g>`
  return png(`<rect width="32" height="32" fill="#f2f2f2"/>${scale(body, 3.2, 3.2, 0.8)}`, size)
}

/** A wide sign with a picture in the middle. */
export const logo = (picture: string, colour: string): Uint8Array =>
  png(
    `<rect width="64" height="32" rx="6" fill="${colour}"/>${scale(draw(picture), 20, 4, 0.75)}`,
    480,
    240,
    '0 0 64 32',
  )

export const cover = (picture: string, colour: string): Uint8Array =>
  png(`<rect width="32" height="32" fill="${colour}"/>${scale(draw(picture), 5, 5, 0.6875)}`, 480)

export const publisherLogo = (picture: string): Uint8Array => photo(scale(draw(picture), 6.4, 1, 0.6), 600, 400)
