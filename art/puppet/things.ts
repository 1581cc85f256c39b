// What characters hold. Most things come from the emoji set of the course pictures.
import { C } from '../colours.ts'
import { emoji } from '../lib/emoji.ts'
import { at, bothSides, box, line, mirrored, type Shape } from '../lib/shapes.ts'
import { acorn } from '../shapes/signs.ts'
import * as things from '../shapes/things.ts'

type Draw = () => Shape[]
type Spot = readonly [x: number, y: number]

export interface Thing {
  draw: Draw
  /** Where hands take hold, in the thing's own coordinates: one point for one hand, two for both. */
  grips: readonly Spot[]
  /** Where the hand is that holds it; of a thing in both hands, where its middle is. */
  at: { x: number; y: number; turn?: number; scale?: number }
  /** Mirrored with its owner it would be wrong: it has writing, or a sign. */
  readable?: boolean
  /** Its owner stands before it. */
  behind?: boolean
}

/** Held before the body with both hands, which lie `half` from its middle. */
const inArms = (draw: Draw, half: number, y = -42, gripY = 8): Thing => ({
  draw,
  at: { x: 0, y },
  grips: [
    [-half, gripY],
    [half, gripY],
  ],
})

/** Held at the side with one hand. */
const inHand = (draw: Draw, grip: Spot, turn = 0, [x, y]: Spot = [-72, -56]): Thing => ({
  draw,
  at: { x, y, turn },
  grips: [grip],
})

/** High up, for all to see. */
const RAISED: Spot = [-92, -106]

export const THINGS = {
  apple: inHand(() => emoji('red-apple', 62), [0, 24]),
  bag: inHand(() => emoji('money-bag', 74), [8, 22]),
  ball: inHand(() => emoji('soccer-ball', 72), [10, 30], 0, [-72, -30]),
  balloon: inHand(() => emoji('balloon', 104), [-7, 46], -28, [-76, -68]),
  banana: inHand(() => emoji('banana', 66), [0, 22]),
  barbell: {
    ...inArms(
      () => [
        line('M-110 0H110', C.greyDark, 8),
        ...bothSides((side) => [
          box(side * 92 - 8, -34, 16, 68, 7, C.night),
          box(side * 110 - 7, -24, 14, 48, 6, C.nightDark),
        ]),
      ],
      72,
      -212,
      0,
    ),
    behind: true,
  },
  basketball: inHand(() => emoji('basketball', 66), [6, 28], 0, [-88, -100]),
  bell: inHand(() => emoji('bell', 76), [0, -33], 14, [-90, -108]),
  bigTrophy: inArms(things.trophy, 17, -50, 22),
  bomb: inHand(() => emoji('bomb', 72), [4, 26]),
  book: inArms(things.book, 38),
  boombox: inArms(things.boombox, 46, -38, 12),
  bouquet: inHand(() => emoji('bouquet', 84), [20, 24], 10),
  brokenHeart: inArms(() => emoji('broken-heart', 66, { '#f92f60': '#ffd3de' }), 27, -46),
  cactus: inHand(() => emoji('cactus', 88), [14, 10], 0, [-58, -44]),
  cake: inArms(() => emoji('birthday-cake', 84), 34, -46, 22),
  calendar: { ...inHand(things.calendar, [27, 8], -6, [-58, -34]), readable: true },
  camera: inArms(() => emoji('camera', 86), 37, -46, 10),
  chess: inHand(() => emoji('chess-pawn', 84, { '#212121': C.night }), [0, 30], -6),
  clock: inHand(() => emoji('stopwatch', 76), [12, 28]),
  clover: inHand(() => emoji('four-leaf-clover', 76), [8, 32], -8),
  cocktail: inHand(() => emoji('tropical-drink', 82), [4, 14]),
  cocoa: inArms(() => things.mug(C.red, C.redDark), 27, -46, 4),
  coffee: inHand(() => things.mug(C.blue, C.blueDark), [33, 2], 0, [-50, -58]),
  course: { ...inHand(things.course, [28, 12], -8, [-62, -64]), readable: true },
  compass: inArms(() => emoji('compass', 70), 27, -44),
  cucumber: inHand(() => emoji('cucumber', 78), [10, 20]),
  drink: inHand(() => emoji('cup-with-straw', 72), [0, 14]),
  fire: inHand(() => emoji('fire', 70), [0, 34], 0, [-84, -76]),
  fish: inHand(() => emoji('fish', 76), [30, 2], 78, [-80, -56]),
  flower: inHand(() => emoji('sunflower', 92), [0, 38], -6),
  gamepad: inArms(() => emoji('video-game', 82), 34, -46, 6),
  gift: inArms(() => emoji('wrapped-gift', 78, { '#fcd53f': C.blue, '#ffb02e': C.blueDark }), 34, -44, 10),
  globe: inArms(() => emoji('globe-showing-europe-africa', 78), 36, -46, 6),
  grapes: inHand(() => emoji('grapes', 76), [0, -30], 0, [-84, -82]),
  guitar: {
    ...inArms(() => emoji('guitar', 122), 26, -46, 4),
    at: { x: -4, y: -46, turn: 6 },
    grips: [
      [-24, 28],
      [26, -28],
    ],
  },
  hourglass: inArms(() => emoji('hourglass-not-done', 74), 22, -46, 4),
  iceCream: inHand(() => emoji('soft-ice-cream', 82), [0, 24]),
  joker: { ...inHand(() => emoji('joker', 74), [18, 26], -10), readable: true },
  key: inHand(() => emoji('old-key', 78), [-24, 26], -46, [-66, -56]),
  leaf: inHand(() => emoji('maple-leaf', 74), [0, 34], -10),
  letter: { ...inHand(things.letter, [33, 6], -8, [-50, -46]), readable: true },
  lightBulb: inHand(() => emoji('light-bulb', 78), [0, 30], 0, RAISED),
  lock: inArms(() => emoji('locked', 64), 25, -36, 10),
  luggage: inHand(() => emoji('luggage', 84), [0, -34], 0, [-66, -72]),
  magnifier: inHand(things.magnifier, [32, 38], 0, [-66, -58]),
  medal: inArms(() => emoji('sports-medal', 82), 18, -50, -20),
  megaphone: inHand(() => [mirrored(emoji('megaphone', 92))], [10, 24], 0, [-70, -66]),
  microphone: inHand(() => emoji('microphone', 70), [-16, 18], -70, [-40, -62]),
  milk: inHand(() => emoji('glass-of-milk', 64), [8, 4]),
  mouse: inHand(() => emoji('mouse', 70), [24, 24], -76, [-84, -64]),
  mushroom: inHand(() => emoji('mushroom', 72), [0, 22]),
  palette: inHand(() => emoji('artist-palette', 78), [16, 14]),
  newspaper: { ...inArms(things.newspaper, 42, -50, 6), readable: true },
  paper: { ...inHand(things.sheetOfPaper, [25, 12], -6, [-52, -44]), readable: true },
  pepper: inHand(() => emoji('hot-pepper', 74), [8, -22], 0, [-78, -74]),
  phone: inHand(() => emoji('mobile-phone', 66), [6, 20], -8, [-86, -86]),
  pirateFlag: inHand(() => [line('M38 -34V52', C.wood, 7), ...emoji('pirate-flag', 84)], [38, 34], -6, [-66, -58]),
  popcorn: inArms(() => emoji('popcorn', 78), 26, -42, 14),
  raceFlag: inHand(() => emoji('chequered-flag', 92), [0, 26], 0, [-84, -66]),
  receiver: inHand(() => emoji('telephone-receiver', 92), [-6, 8], 50, [-84, -104]),
  rocket: inArms(() => emoji('rocket', 96), 22, -50, 14),
  scales: inArms(() => [at(-92, -26, acorn(), 0, 1.5), at(92, -26, acorn(), 0, 1.5)], 92, -78, 6),
  skateboard: inHand(() => emoji('skateboard', 96), [6, 6], -18, [-58, -46]),
  snack: { ...inArms(acorn, 14, -72, 7), at: { x: 0, y: -72, scale: 1.6 } },
  snowflake: inHand(() => emoji('snowflake', 66), [0, 30], 0, RAISED),
  trident: inHand(things.trident, [0, 26], -12, [-82, -50]),
  trophy: inHand(things.trophy, [0, 22], -8, [-92, -92]),
  umbrella: { ...inHand(() => emoji('umbrella', 250), [8, 86], 4, [-62, -92]), behind: true },
  saxophone: { ...inArms(() => emoji('saxophone', 108), 22, -50, 6), at: { x: -27, y: -56 } },
  writing: { ...inArms(things.writing, 33, -36), readable: true },
  yarn: inHand(() => emoji('yarn', 84), [6, 26]),
} satisfies Record<string, Thing>

export type ThingName = keyof typeof THINGS
