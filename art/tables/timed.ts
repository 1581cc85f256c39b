// Two animations that are timed frame by frame: screens start them at certain moments.
import { drawn, placed, write } from '../lib/layers.ts'
import { box, circle, path, type Shape } from '../lib/shapes.ts'

const ORANGE = '#FF6F00'
const AMBER = '#FFB538'

const MIDDLE = [400, 400] as const
const TURNS = [0, 60, 120, 180, 240, 300]

/** Rockets: rays fly out of the middle, and where they end small ones go off. */
const fireworks = (): string =>
  write({
    version: '4.12.0',
    framesPerSecond: 29.97,
    frames: 78,
    size: 800,
    layers: [
      placed('all', 800, {
        position: MIDDLE,
        scale: [
          [0, [52, 52], 'thrown'],
          [31, [100, 100]],
        ],
      }),
    ],
    compositions: {
      all: [
        placed('rays', 800, { position: MIDDLE }),
        placed('rays', 800, { position: MIDDLE, turn: [30], from: 1 }),
        placed('sparks', 400, { position: MIDDLE, turn: [45], scale: [134, 134] }),
        ...(
          [
            [120, 120, 34],
            [-100, 120, 34],
            [-120, -100, 33],
            [80, -120, 32],
            [0, 0, 31],
          ] as const
        ).map(([x, y, from]) => placed('sparks', 400, { position: [400 + x, 400 + y], turn: [45], from })),
      ],
      rays: TURNS.map((turn) => placed('ray', 800, { position: MIDDLE, turn: [turn], from: turn % 120 ? 1 : 0 })),
      ray: [
        drawn([circle(0, 0, 5, AMBER)], {
          position: [
            [0, MIDDLE, 'thrown'],
            [30, [400, 110]],
          ],
          scale: [
            [0, [100, 100]],
            [6, [100, 640]],
            [30, [100, 100]],
          ],
          to: 30,
        }),
        placed('sparks', 400, {
          position: [400, 110],
          turn: [
            [30, [0]],
            [60, [20]],
          ],
          from: 30,
        }),
      ],
      sparks: TURNS.map((turn) =>
        placed('spark', 400, { position: [200, 200], turn: [turn], from: turn === 60 || turn === 240 ? 1 : 0 }),
      ),
      spark: [
        drawn([circle(0, 0, 5, ORANGE)], {
          position: [
            [0, [200, 200], 'thrown'],
            [30, [200, 100]],
          ],
          // It stretches and draws back while it shrinks.
          scale: [
            [0, [100, 100]],
            [10, [67, 300]],
            [30, [0, 0]],
          ],
          to: 30,
        }),
      ],
    },
  })

const CLOUD: Shape[] = [
  box(32, 116, 192, 88, 44, '#cccccc'),
  circle(102, 108, 54, '#cccccc'),
  circle(160, 124, 42, '#cccccc'),
]
const ARROW = path('M-20 -45H20V-2H50L0 45L-50 -2H-20Z', '#000000')

/** An arrow, cut out of a cloud, falls through it. */
const cloudDownload = (): string =>
  write({
    version: '5.1.8',
    framesPerSecond: 30,
    frames: 60,
    size: 256,
    layers: [
      drawn(
        [ARROW],
        {
          position: [
            [0, [128, 3], 'thrown'],
            [30, [128, 138], 'falling'],
            [60, [128, 253]],
          ],
          to: 60,
        },
        { td: 1 },
      ),
      drawn(CLOUD, { to: 60 }, { tt: 2 }),
    ],
  })

export const files = async () => ({
  'animations/fireworks.json': fireworks(),
  'animations/cloudDownload.json': cloudDownload(),
})
