// The app in small: phones with screens on them, bubbles, cards.
import { C } from '../colours.ts'
import { emoji } from '../lib/emoji.ts'
import { at, box, type Colour, circle, line, path, type Shape } from '../lib/shapes.ts'
import { text } from '../lib/text.ts'
import { tick } from './signs.ts'

/** A phone 124 wide and 232 high, with what its screen shows around 0, 0. */
export const phone = (screen: Shape[], ground: Colour = C.white): Shape[] => [
  box(-62, -116, 124, 232, 20, C.night),
  box(-55, -109, 110, 218, 14, ground),
  box(-18, -109, 36, 9, 4.5, C.night),
  ...screen,
]

/** Which word is it? */
export const wordCard = (picture: string): Shape[] => [
  box(-44, -86, 88, 8, 4, C.paperDark),
  box(-44, -86, 56, 8, 4, C.green),
  box(-44, -68, 88, 84, 12, C.paper),
  at(0, -26, emoji(picture, 66)),
  ...[26, 50, 74].map((y, i) => box(-44, y, 88, 18, 9, i === 1 ? C.green : C.paper)),
  box(-30, 32, 44, 6, 3, C.paperDark),
  box(-30, 56, 34, 6, 3, C.white),
  at(30, 59, [tick(C.white, 9)], 0, 0.5),
  box(-30, 80, 52, 6, 3, C.paperDark),
]

/** What there is to learn. */
export const topics = (pictures: readonly string[]): Shape[] =>
  pictures.flatMap((picture, i) => {
    const y = -70 + i * 48
    const full = [C.green, C.goldDark, C.blue, C.pink][i % 4]
    return [
      circle(-26, y, 19, C.paper),
      at(-26, y, emoji(picture, 26)),
      box(2, y - 10, 40, 7, 3.5, C.paperDark),
      box(2, y + 4, 40, 7, 3.5, C.paper),
      box(2, y + 4, [34, 24, 14, 8][i % 4], 7, 3.5, full),
    ]
  })

/** A bubble with a word in it; it speaks to the lower left, or to the lower right. */
export function bubble(word: string, colour: Colour, ink: Colour, right = false): Shape[] {
  const width = word.length * 13 + 34
  const side = right ? 1 : -1
  return [
    box(-width / 2, -22, width, 44, 21, colour),
    path(`M${side * 8} 16H${side * 28}L${side * 30} 35Q${side * 14} 32 ${side * 8} 16Z`, colour),
    text(word, 17, ink),
  ]
}

/** Two arrows that chase each other. */
export function again(radius: number, colour: Colour): Shape[] {
  const [end, tip] = [radius * 0.56, radius * 0.83]
  const head = `M${end + 9} ${-tip - 19}L${end + 31} ${-tip + 24}L${end - 15} ${-tip + 19}Z`
  const arrow = [
    line(`M${-radius} 0A${radius} ${radius} 0 0 1 ${end} ${-tip}`, colour, 16),
    line(head, colour, 8),
    path(head, colour),
  ]
  return [0, 180].map((turn) => at(0, 0, arrow, turn))
}

/** Three steps for the best; their tops are at -96, -66 and -48. */
export const podium = (): Shape[] => [
  box(-126, -66, 86, 66, 6, C.blue),
  box(40, -48, 86, 48, 6, C.blue),
  box(-44, -96, 88, 96, 6, C.green),
  at(0, -52, [text('1', 30, C.white)]),
  at(-84, -30, [text('2', 24, C.white)]),
  at(84, -22, [text('3', 20, C.white)]),
]
