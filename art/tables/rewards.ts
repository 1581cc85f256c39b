// Animations for what has been done: they play once, and stay or fade at their end.
import { C, pale } from '../colours.ts'
import type { Animation } from '../lib/lottie.ts'
import { type Key, type Move, type Moves, type SpotKey, settle } from '../lib/moves.ts'
import { at, box, type Colour, circle, ellipse, group, line, type Shape } from '../lib/shapes.ts'
import { rufo } from '../puppet/characters/rufo.ts'
import { arm } from '../puppet/limbs.ts'
import { puppet } from '../puppet/puppet.ts'
import { leaf } from '../shapes/awards.ts'
import { bubble } from '../shapes/screens.ts'
import { spark, star, tick } from '../shapes/signs.ts'
import { letter } from '../shapes/things.ts'

const around = (size: number) => ({ x: -size / 2, y: -size / 2, width: size, height: size })

/** Pieces thrown out of the middle, all around unless turns are given: each a group with a name and its moves. */
function burst(
  pieces: Shape[][],
  name: string,
  [start, end]: [number, number],
  [near, far]: [number, number],
  turns = pieces.map((_, i) => (360 / pieces.length) * i),
) {
  const moves: Moves = {}
  const shapes = pieces.map((piece, i) => {
    const reach = i % 2 ? far : far * 0.84
    moves[`${name}${i}`] = {
      pace: 'thrown',
      shift: [
        [start, 0, -near],
        [end, 0, -reach],
      ],
      scale: [
        [start, 0],
        [start + (end - start) * 0.3, 1],
      ],
      opacity: [
        [start + (end - start) * 0.5, 1],
        [end, 0],
      ],
    }
    return group([group(piece, {}, `${name}${i}`)], { turn: turns[i] })
  })
  return { shapes, moves }
}

const pop = (start: number, length: number): Key[] => [[0, 0], ...settle(start, length, 0, 1, 0.16)]

/** Seen hundreds of times: clear at the first glance, and gone. Words stand above and below: the sparks fly aside. */
function success(): Animation {
  const pieces = [C.blue, '', C.pink, C.pink, '', C.blue].map((colour) => [
    colour ? circle(0, 0, 5, colour) : spark(1.05),
  ])
  const thrown = burst(pieces, 'piece', [4, 46], [40, 90], [64, 90, 116, 244, 270, 296])
  const fade: Move = {
    opacity: [
      [0, 1],
      [40, 1],
      [47, 0],
    ],
  }
  return {
    file: 'animations/success.json',
    width: 200,
    height: 200,
    framesPerSecond: 60,
    frames: 48,
    view: around(200),
    shapes: [
      ...thrown.shapes,
      group(
        [
          group(
            [
              circle(0, 0, 46, C.white),
              circle(0, 0, 41, C.green),
              group([at(0, 0, [tick(C.white, 7.4)], 0, 1.75)], {}, 'tick'),
            ],
            {},
            'disc',
          ),
        ],
        {},
        'all',
      ),
    ],
    moves: {
      ...thrown.moves,
      all: fade,
      disc: { scale: settle(0, 24, 0.45, 1, 0.28) },
      tick: { scale: pop(3, 20), turn: settle(3, 24, -24, 0) },
    },
  }
}

/** Rufo jumps up with the course that has just come. */
function loaded(): Animation {
  const FRAMES = 84
  const thrown = burst(
    Array.from({ length: 12 }, (_, i) =>
      i % 3 ? [circle(0, 0, 6.5, [C.green, C.blue, C.pink, C.goldDark][i % 4])] : [spark(1.3)],
    ),
    'piece',
    [16, 66],
    [60, 144],
  )
  return {
    file: 'animations/loaded.json',
    width: 200,
    height: 150,
    framesPerSecond: 60,
    frames: FRAMES,
    view: { x: -188, y: -268, width: 376, height: 282 },
    shapes: [
      at(0, -122, thrown.shapes),
      group(
        [...puppet(rufo, { mood: 'cheering', thing: 'course', arms: ['grip', 'fist'], legs: 'step', tail: 'none' })],
        { y: -70, pivot: [0, -70] },
        'jumper',
      ),
    ],
    moves: {
      ...thrown.moves,
      jumper: {
        scale: settle(0, 34, 0.3, 1, 0.12),
        shift: [
          [0, 0, 60],
          [20, 0, -22],
          [36, 0, 5],
          [46, 0, 0],
        ],
        opacity: [
          [0, 0],
          [5, 1],
        ],
      },
      head: { turn: settle(14, 44, 0, -4, 0.8) },
      hands: {
        shift: [
          [0, 0, 8],
          [22, 0, -7],
          [40, 0, 2],
          [52, 0, 0],
        ],
      },
    },
  }
}

/** Rufo's first words. */
function welcome(): Animation {
  const FRAMES = 150
  const words: [word: string, ground: Colour, ink: Colour, x: number, y: number, right: boolean][] = [
    ['Hello!', C.blue, C.white, -118, -252, true],
    ['¡Hola!', C.gold, C.woodDark, 118, -238, false],
    ['Salut!', C.green, C.white, -142, -178, true],
    ['Ciao!', C.pink, C.white, 146, -166, false],
  ]
  const moves: Moves = {}
  const bubbles = words.map(([word, ground, ink, x, y, right], i) => {
    const start = 48 + i * 15
    moves[`word${i}`] = {
      scale: pop(start, 18),
      turn: [[start, right ? 12 : -12], ...settle(start, 22, right ? 12 : -12, 0)],
    }
    return group(bubble(word, ground, ink, right), { x, y }, `word${i}`)
  })
  const { sleeve, hand } = arm([-90, -114, 0.5, 'open'], -1, rufo.skin)
  return {
    file: 'animations/welcome.json',
    width: 400,
    height: 400,
    framesPerSecond: 30,
    frames: FRAMES,
    view: { x: -215, y: -322, width: 430, height: 430 },
    shapes: [
      group([circle(0, -104, 178, pale(C.green, 0.18))], { y: -104, pivot: [0, -104] }, 'ground'),
      group([ellipse(4, 8, 74, 9, pale(C.greenDark, 0.32))], {}, 'shadow'),
      group(
        [
          group(
            [
              group([...sleeve, ...hand], { x: -26, y: -70, pivot: [-26, -70] }, 'arm'),
              ...puppet(rufo, { mood: 'happy', arms: ['none', 'hip'] }),
            ],
            {},
            'knees',
          ),
        ],
        {},
        'drop',
      ),
      ...bubbles,
    ],
    moves: {
      ...moves,
      ground: { scale: settle(0, 20, 0, 1, 0.06) },
      shadow: {
        scale: [
          [8, 0],
          [24, 1],
          [32, 1],
        ],
      },
      // He drops in, goes into his knees, and straightens up.
      drop: {
        pace: 'falling',
        shift: [
          [0, 0, -420],
          [10, 0, -420],
          [24, 0, 0],
        ],
      },
      knees: {
        stretch: [
          [0, 1.06],
          [23, 1.06],
          [28, 0.86],
          [35, 1.05],
          [41, 0.985],
          [46, 1],
        ],
      },
      arm: {
        turn: [
          [0, -30],
          [30, -30],
          [40, 14],
          [49, -12],
          [58, 14],
          [67, -12],
          [76, 14],
          [86, -6],
          [96, 0],
          [112, 0],
          [120, 14],
          [128, -10],
          [136, 10],
          [146, 0],
        ],
      },
      head: {
        turn: [
          [0, 0],
          [36, 0],
          [48, -5],
          [80, -5],
          [100, 4],
          [112, 4],
          [126, -4],
          [146, 0],
        ],
      },
      tail: {
        turn: [
          [0, 0],
          [24, -8],
          [34, 7],
          [44, -2],
          [80, 4],
          [116, -2],
          [FRAMES, 0],
        ],
      },
      eyes: {
        stretch: [
          [0, 1],
          [88, 1],
          [91, 0.08],
          [95, 1],
          [99, 0.08],
          [103, 1],
        ],
      },
    },
  }
}

/** A letter sets off, on black; it has a second. */
function invitation(): Animation {
  const lines = [-18, 0, 18].map((y, i) =>
    group([group([box(-3, 0, 6, [34, 52, 40][i], 3, C.sky)], {}, `wind${i}`)], { x: -44, y, turn: 90 }),
  )
  const wind: Move = {
    stretch: [
      [0, 0],
      [18, 0],
      [28, 1],
      [44, 0],
    ],
  }
  return {
    file: 'animations/invitation.json',
    width: 130,
    height: 130,
    framesPerSecond: 60,
    frames: 58,
    view: { x: -76, y: -76, width: 152, height: 152 },
    shapes: [
      group(
        [
          ...lines,
          ...letter(),
          group(
            [circle(0, 0, 21, C.white), circle(0, 0, 17, C.green), at(0, 0, [tick(C.white, 8)], 0, 0.74)],
            { x: 36, y: 26 },
            'sent',
          ),
        ],
        {},
        'letter',
      ),
    ],
    moves: {
      wind0: wind,
      wind1: wind,
      wind2: wind,
      letter: {
        scale: settle(0, 18, 0.3, 1.16, 0.12),
        shift: [
          [0, -14, 0],
          [14, -20, 0],
          [30, 12, 0],
          [42, -2, 0],
          [50, 0, 0],
        ],
        turn: [
          [0, 0],
          [14, 7],
          [28, -9],
          [40, 2],
          [48, 0],
        ],
      },
      sent: { scale: pop(32, 22) },
    },
  }
}

/** The league's steps rise beneath Rufo, and he stands on the highest. */
function promotion(): Animation {
  const FRAMES = 120
  const thrown = burst(
    Array.from(
      { length: 14 },
      (_, i) =>
        [
          [star(10, C.gold)],
          [box(-5, -8, 10, 16, 3, C.blue)],
          [circle(0, 0, 6, C.pink)],
          [box(-5, -8, 10, 16, 3, C.green)],
        ][i % 4],
    ),
    'piece',
    [44, 96],
    [50, 148],
  )
  const steps = [
    { x: -112, height: 40, colour: C.sky },
    { x: 0, height: 106, colour: C.green },
    { x: 112, height: 72, colour: C.blue },
  ]
  const moves: Moves = {}
  const columns = steps.map(({ x, height, colour }, i) => {
    const start = [4, 14, 9][i]
    moves[`step${i}`] = { stretch: [[0, 0.08], ...settle(start, 34, 0.08, 1, 0.1)] }
    return group([box(-50, -height, 100, height, 8, colour)], { x }, `step${i}`)
  })
  const rise = settle(14, 34, 0.08, 1, 0.1)
  const up = (share: number) => -steps[1].height * share
  return {
    file: 'animations/promotion.json',
    width: 382,
    height: 300,
    framesPerSecond: 60,
    frames: FRAMES,
    view: { x: -216, y: -334, width: 432, height: 339 },
    shapes: [
      at(0, -196, thrown.shapes),
      ...columns,
      group(
        [group([line('M-22 12L0 -12L22 12M-22 36L0 12L22 36', C.white, 11)], { y: -62, scale: 0.86 }, 'arrows')],
        {},
      ),
      group(
        [group(puppet(rufo, { mood: 'starry', arms: ['up', 'up'], legs: 'stand', tail: 'none' }), { scale: 0.8 })],
        {},
        'winner',
      ),
    ],
    moves: {
      ...thrown.moves,
      ...moves,
      arrows: {
        scale: pop(40, 22),
        shift: [
          [40, 0, 16],
          [62, 0, 0],
        ],
      },
      winner: {
        // A little hop at the top.
        shift: [
          [0, 0, up(0.08)],
          ...rise.map(([frame, share]): SpotKey => [frame, 0, up(share)]),
          [54, 0, up(1)],
          [64, 0, up(1) - 26],
          [74, 0, up(1)],
        ],
        stretch: [
          [0, 1],
          [14, 0.94],
          [30, 1.03],
          [48, 1],
          [54, 0.93],
          [64, 1.05],
          [75, 0.92],
          [83, 1.02],
          [90, 1],
        ],
      },
      head: {
        turn: [
          [0, 0],
          [54, 0],
          [70, -4],
          [92, 4],
          [112, 0],
        ],
      },
    },
  }
}

/** Leaves and confetti that sink at both sides of what is to be read. They appear and fade on their way. */
function decoration(): Animation {
  const FRAMES = 420
  const [WIDTH, HEIGHT] = [390, 700]
  const moves: Moves = {}
  const shapes = Array.from({ length: 12 }, (_, i): Shape[] => {
    const colour = [C.green, C.gold, C.blue, C.pink][i % 4]
    const piece =
      i % 5 === 0 ? at(0, 8, leaf(), 0, 0.62) : i % 3 ? box(-4, -6.5, 8, 13, 2.5, colour) : circle(0, 0, 4.6, colour)
    const inwards = 12 + ((i * 0.7549) % 1) * 32
    // How far it has come when the film begins; after its end it comes again from above.
    const from = (i * 0.5698) % 1
    const again = Math.round(FRAMES * (1 - from))
    const fall = (name: string, start: number, [first, last]: [number, number]) => {
      const frameAt = (way: number) => start + (way - first) * FRAMES
      const shown = (way: number) => Math.min(1, way / 0.15, (1 - way) / 0.3)
      const ways = [first, ...[0.15, 0.7].filter((way) => way > first && way < last), last]
      moves[name] = {
        pace: 'even',
        shift: [first, last].map((way): SpotKey => [frameAt(way), 0, HEIGHT * way]),
        opacity: [...(start ? [[start - 1, 0] as Key] : []), ...ways.map((way): Key => [frameAt(way), shown(way)])],
      }
      return group([group([piece], {}, `sway${i}`)], { x: i % 2 ? WIDTH - inwards : inwards }, name)
    }
    moves[`sway${i}`] = {
      turn: [
        [0, i * 40],
        [FRAMES / 2, i * 40 + (i % 2 ? 150 : -150)],
        [FRAMES, i * 40],
      ],
    }
    return [fall(`first${i}`, 0, [from, 1]), fall(`then${i}`, again, [0, from])]
  }).flat()
  return {
    file: 'animations/decoration.json',
    width: WIDTH,
    height: HEIGHT,
    framesPerSecond: 30,
    frames: FRAMES,
    view: { x: 0, y: 0, width: WIDTH, height: HEIGHT },
    shapes,
    moves,
  }
}

export const animations: Animation[] = [success(), loaded(), welcome(), invitation(), promotion(), decoration()]
