// Seen more often than anything else: Rufo nibbles, quietly. Nothing jumps, and the end is the beginning.
import type { Animation } from '../lib/lottie.ts'
import type { Key } from '../lib/moves.ts'
import { rufo } from '../puppet/characters/rufo.ts'
import { puppet } from '../puppet/puppet.ts'

const FRAMES = 90
const bite = (from: number, by: number): Key[] => [4, 8, 12, 16, 20, 24].map((at, i) => [from + at, i % 2 ? 1 : by])

export const animations: Animation[] = [
  {
    file: 'animations/loading.json',
    width: 150,
    height: 100,
    framesPerSecond: 30,
    frames: FRAMES,
    view: { x: -137, y: -230, width: 354, height: 236 },
    shapes: puppet(rufo, { mood: 'content', eyes: 'open', thing: 'snack', legs: 'sit', look: [0, 2] }),
    moves: {
      tail: {
        turn: [
          [0, 0],
          [30, 4],
          [66, -2],
          [FRAMES, 0],
        ],
      },
      head: {
        turn: [
          [0, 0],
          [28, -3],
          [58, 3],
          [FRAMES, 0],
        ],
      },
      mouth: { stretch: [[0, 1], ...bite(4, 0.5), ...bite(46, 0.5), [FRAMES, 1]] },
      hands: {
        shift: [
          [0, 0, 0],
          [10, 0, -3],
          [20, 0, 0],
          [30, 0, -3],
          [42, 0, 2],
          [54, 0, -3],
          [64, 0, 0],
          [74, 0, -3],
          [FRAMES, 0, 0],
        ],
      },
      eyes: {
        stretch: [
          [0, 1],
          [34, 1],
          [37, 0.08],
          [41, 1],
          [FRAMES, 1],
        ],
      },
      earLeft: {
        turn: [
          [0, 0],
          [60, 0],
          [64, -9],
          [69, 3],
          [73, 0],
          [FRAMES, 0],
        ],
      },
    },
  },
]
