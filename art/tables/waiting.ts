// Animations for while something is under way. They never hurry the one who waits.
import { C } from '../colours.ts'
import { emoji } from '../lib/emoji.ts'
import type { Animation } from '../lib/lottie.ts'
import { type Key, type Move, type Moves, type SpotKey, settle } from '../lib/moves.ts'
import { at, box, circle, ellipse, group, line, path, type Shape } from '../lib/shapes.ts'
import type { Character } from '../puppet/Character.ts'
import { cat } from '../puppet/characters/cat.ts'
import { fox } from '../puppet/characters/fox.ts'
import { panda } from '../puppet/characters/panda.ts'
import { rhino } from '../puppet/characters/rhino.ts'
import { rufo } from '../puppet/characters/rufo.ts'
import { arm } from '../puppet/limbs.ts'
import { puppet } from '../puppet/puppet.ts'
import { acorn, tick } from '../shapes/signs.ts'
import { questionMark } from '../shapes/things.ts'

/** There from one frame to another, and nowhere before and after. */
const visit = (start: number, end: number): Key[] => [
  ...(start ? [[start, 0] as Key] : []),
  ...settle(start, 13, 0, 1, 0.14),
  [end - 7, 1],
  [end, 0],
]

/** A magnifying glass finds one after another. It plays once, longer than a search usually takes. */
function searchingOpponent(): Animation {
  const found: Character[] = [cat, panda, fox, rhino]
  const STAY = 48
  const places = [
    [-5, -2],
    [6, -6],
    [-4, 4],
    [7, 3],
    [0, 0],
  ]
  const moves: Moves = {
    glass: {
      shift: places.flatMap(([x, y], i): SpotKey[] => [
        [i * STAY, x, y],
        [(i + 1) * STAY - 9, x, y],
      ]),
      turn: places.flatMap(([x], i): Key[] => [
        [i * STAY, x * 0.7],
        [(i + 1) * STAY - 9, x * 0.7],
      ]),
    },
    unknown: { scale: [[found.length * STAY, 0], ...settle(found.length * STAY, 16, 0, 1, 0.14)] },
  }
  found.forEach((_, i) => {
    moves[`found${i}`] = { scale: visit(i * STAY, (i + 1) * STAY) }
  })
  return {
    file: 'animations/searchingOpponent.json',
    width: 120,
    height: 120,
    framesPerSecond: 30,
    frames: found.length * STAY + 24,
    view: { x: -62, y: -62, width: 136, height: 136 },
    shapes: [
      group(
        [
          line('M36 36L58 58', C.wood, 17),
          circle(0, 0, 52, C.night),
          circle(0, 0, 43, C.skyLight),
          ...found.map((who, i) =>
            group([group(puppet(who, { portrait: true, mood: 'happy' }), { y: 41, scale: 0.35 })], {}, `found${i}`),
          ),
          group([at(0, -1, questionMark(), 0, 0.8)], {}, 'unknown'),
        ],
        {},
        'glass',
      ),
    ],
    moves,
  }
}

/** Rufo rings his bell, rests, and rings again. */
function notificationTraining(): Animation {
  const FRAMES = 96
  const ringing = (by: number): Key[] => [
    [0, 0],
    [5, -by],
    [11, by],
    [17, -by * 0.9],
    [23, by * 0.8],
    [29, -by * 0.6],
    [35, by * 0.4],
    [42, -by * 0.15],
    [48, 0],
    [FRAMES, 0],
  ]
  const { sleeve, hand } = arm([-92, -104, 0.6, 'paw'], -1, rufo.skin)
  const arcs = (side: -1 | 1): Shape[] => [
    group([line('M52 -16Q60 0 52 16M68 -25Q80 0 68 25', C.goldDark, 6)], { mirrored: side < 0 }),
  ]
  const sounding: Move = {
    opacity: [
      [0, 0],
      [6, 1],
      [36, 1],
      [48, 0],
      [FRAMES, 0],
    ],
  }
  return {
    file: 'animations/notificationTraining.json',
    width: 160,
    height: 160,
    framesPerSecond: 30,
    frames: FRAMES,
    view: { x: -168, y: -238, width: 252, height: 252 },
    shapes: [
      group([at(-92, -70, [...arcs(-1), ...arcs(1)])], {}, 'sounding'),
      group(
        [...sleeve, group([at(0, 35, emoji('bell', 82))], { x: -92, y: -104 }, 'bell'), ...hand],
        { x: -26, y: -70, pivot: [-26, -70] },
        'arm',
      ),
      ...puppet(rufo, { mood: 'happy', arms: ['none', 'hip'], legs: 'step', tail: 'none' }),
    ],
    moves: {
      sounding,
      bell: { turn: ringing(24) },
      arm: { turn: ringing(-5) },
      head: { turn: ringing(2.5) },
      eyes: {
        stretch: [
          [0, 1],
          [64, 1],
          [67, 0.08],
          [71, 1],
          [FRAMES, 1],
        ],
      },
    },
  }
}

/** Nuts that hop one after another. */
function busy(): Animation {
  const FRAMES = 72
  const COUNT = 5
  const moves: Moves = {}
  const shapes = Array.from({ length: COUNT }, (_, i) => {
    const start = 2 + i * 7
    moves[`nut${i}`] = {
      shift: [
        [0, 0, 0],
        [start, 0, 0],
        [start + 5, 0, 3],
        [start + 14, 0, -46],
        [start + 23, 0, 3],
        [start + 28, 0, 0],
        [FRAMES, 0, 0],
      ],
      turn: [
        [0, 0],
        [start + 5, 0],
        [start + 23, i % 2 ? 8 : -8],
        [start + 34, 0],
        [FRAMES, 0],
      ],
      stretch: [
        [0, 1],
        [start, 1],
        [start + 5, 0.84],
        [start + 12, 1.08],
        [start + 18, 1.04],
        [start + 23, 0.86],
        [start + 29, 1.03],
        [start + 33, 1],
        [FRAMES, 1],
      ],
    }
    moves[`shadow${i}`] = {
      scale: [
        [0, 1],
        [start + 5, 1],
        [start + 14, 0.6],
        [start + 23, 1],
        [FRAMES, 1],
      ],
    }
    const x = (i - (COUNT - 1) / 2) * 52
    return [
      group([ellipse(0, 0, 17, 4, C.paperDark)], { x, y: 4 }, `shadow${i}`),
      group([at(0, -26, acorn(), 0, 1.3)], { x }, `nut${i}`),
    ]
  }).flat()
  return {
    file: 'animations/busy.json',
    width: 400,
    height: 200,
    framesPerSecond: 30,
    frames: FRAMES,
    view: { x: -200, y: -122, width: 400, height: 200 },
    shapes,
    moves,
  }
}

/** Rufo writes one question after another on a sheet, and takes the next. */
function test(): Animation {
  const FRAMES = 150
  const ROWS = [-28, -7, 14]
  const TURN = 126
  const moves: Moves = {
    sheet: {
      shift: [
        [0, 0, 0],
        [TURN, 0, 0],
        [TURN + 12, 0, -96],
        [TURN + 13, 0, 40],
        [FRAMES, 0, 0],
      ],
      opacity: [
        [0, 1],
        [TURN + 2, 1],
        [TURN + 11, 0],
        [TURN + 14, 0],
        [FRAMES, 1],
      ],
    },
  }
  const writes: SpotKey[] = [[0, -18, ROWS[0]]]
  const rows = ROWS.flatMap((y, i): Shape[] => {
    const start = 6 + i * 36
    const length = [44, 36, 40][i]
    moves[`line${i}`] = {
      stretch: [
        [0, 0],
        [start, 0],
        [start + 18, 1],
        [FRAMES - 14, 1],
        [FRAMES - 13, 0],
        [FRAMES, 0],
      ],
    }
    moves[`tick${i}`] = {
      scale: [[0, 0], [start + 20, 0], ...settle(start + 20, 10, 0, 1, 0.2), [FRAMES - 14, 1], [FRAMES - 13, 0]],
    }
    writes.push([start, -18, y], [start + 6, -18 + length * 0.3, y - 3], [start + 12, -18 + length * 0.7, y + 2])
    writes.push([start + 18, -18 + length, y], [start + 27, -18 + length + 2, y + 8])
    return [
      box(-40, y - 7, 14, 14, 4, C.paper),
      group([at(-33, y, [tick(C.green, 8)], 0, 0.55)], { x: -33, y, pivot: [-33, y] }, `tick${i}`),
      // Lines grow in height only, so this one lies on its side.
      group([group([box(-3.5, 0, 7, length, 3.5, i ? C.paperDark : C.night)], {}, `line${i}`)], {
        x: -18,
        y,
        turn: -90,
      }),
    ]
  })
  writes.push([TURN, 40, 40], [FRAMES, -18, ROWS[0]])
  moves.pencil = { shift: writes }
  return {
    file: 'animations/test.json',
    width: 200,
    height: 200,
    framesPerSecond: 30,
    frames: FRAMES,
    view: { x: -117, y: -228, width: 234, height: 234 },
    shapes: [
      ...puppet(rufo, {
        mood: 'busy',
        arms: [[-50, -30, 0.8, 'none'], 'none'],
        legs: 'sit',
        look: [2, 5],
        tail: 'none',
      }),
      at(0, -30, [
        box(-54, -48, 108, 82, 9, C.wood),
        group([box(-48, -42, 96, 70, 5, C.white), ...rows], {}, 'sheet'),
        circle(-54, 2, 12, rufo.skin.paw),
        group(
          [
            path('M0 0L4 -12L13 -5Z', C.nut),
            line('M12 -13L34 -38', C.gold, 11),
            line('M34 -38L37 -41.500', C.pink, 11),
            circle(24, -18, 12, rufo.skin.paw),
          ],
          {},
          'pencil',
        ),
      ]),
    ],
    moves: {
      ...moves,
      eyes: {
        stretch: [
          [0, 1],
          [70, 1],
          [73, 0.08],
          [77, 1],
          [FRAMES, 1],
        ],
      },
      head: {
        turn: [
          [0, -2],
          [60, 3],
          [110, -1],
          [FRAMES, -2],
        ],
      },
    },
  }
}

export const animations: Animation[] = [searchingOpponent(), notificationTraining(), busy(), test()]
