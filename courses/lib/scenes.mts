import { draw, scale } from './pictures.mts'

/** What a piece of a scene does while its sentence is spoken. */
type Motion = 'nods' | 'hops' | 'drives' | 'walks'

/** A picture of the emoji set, or a person: a head of the set, a shirt and trousers. Both stand on `foot`. */
interface Piece {
  picture: string
  clothes?: [shirt: string, trousers: string]
  x: number
  foot: number
  height: number
  motion?: Motion
}

export interface Scene {
  wall: string
  floor: string
  /** On a field of 32 × 18, from the back to the front. */
  pieces: Piece[]
}

const SKIN = '#ffc83d'

/** 12 wide and 24 high, with the head at the top. */
function person(head: string, [shirt, trousers]: [string, string]): string {
  const limb = (path: string, colour: string, width: number) =>
    `<path d="${path}" stroke="${colour}" stroke-width="${width}" stroke-linecap="round" fill="none"/>`
  return [
    limb('M4.6 17v5.6M7.4 17v5.6', trousers, 2.2),
    limb('M3.9 23.2h.9M7.2 23.2h.9', '#393e41', 1.6),
    limb('M3 11.8 1.9 16.2M9 11.8l1.1 4.4', SKIN, 1.7),
    limb('M3 11.8l-.6 2.2M9 11.8l.6 2.2', shirt, 2),
    `<path d="M3.2 18.2V12a2.4 2.4 0 0 1 2.4-2.4h.8A2.4 2.4 0 0 1 8.8 12v6.2z" fill="${shirt}"/>`,
    scale(draw(head), 0.6, -0.3, 10.8 / 32),
  ].join('')
}

const moves: Record<Motion, (seconds: number, share: number) => string> = {
  nods: (seconds) => `rotate(${Math.sin(seconds * 5) * 2.5})`,
  hops: (seconds) => `translate(0 ${-Math.abs(Math.sin(seconds * 5)) * 1.2})`,
  drives: (_, share) => `translate(${(1 - share) ** 2 * 9} 0)`,
  walks: (seconds, share) => `translate(${share * 7} ${-Math.abs(Math.sin(seconds * 8)) * 0.4})`,
}

function drawPiece({ picture, clothes, x, foot, height, motion }: Piece, seconds: number, share: number): string {
  const unit = height / (clothes ? 24 : 32)
  const body = clothes ? person(picture, clothes) : draw(picture)
  const width = (clothes ? 12 : 32) * unit
  const move = motion ? moves[motion](seconds, share) : ''
  return `<g transform="translate(${x} ${foot}) ${move}">${scale(body, -width / 2, -height, unit)}</g>`
}

/** The scene after some seconds of speech, of which `share` is over. */
export const drawScene = ({ wall, floor, pieces }: Scene, seconds: number, share: number): string =>
  `<rect width="32" height="18" fill="${wall}"/><rect y="14.2" width="32" height="3.8" fill="${floor}"/>` +
  pieces.map((piece) => drawPiece(piece, seconds, share)).join('')
