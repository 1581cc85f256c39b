// What the app, its editions and its partners are known by.
import { C } from '../colours.ts'
import { type Picture, type Size, vh, vw } from '../lib/picture.ts'
import { at, box, type Colour, line, path, type Shape, within } from '../lib/shapes.ts'
import { text } from '../lib/text.ts'
import { rufo } from '../puppet/characters/rufo.ts'
import type { Pose } from '../puppet/Pose.ts'
import { puppet } from '../puppet/puppet.ts'
import { EDITIONS, lockup, mark, name } from '../shapes/logo.ts'
import { sponsorLogo } from './samples.ts'

/** As the shops and phones want it: 1,024 pixels. */
const ICON: Size = [1024 / 3, 1024 / 3]
const FEED: Size = [40, 40]

const face = (pose: Pose) => () => puppet(rufo, { portrait: true, mood: 'happy', ...pose })

const edition = (folder: keyof typeof EDITIONS, pose: Pose): Picture[] => [
  {
    file: `editions/${folder}/icon.png`,
    shown: [ICON, [120, 120], [60, 60]],
    frame: { x: -83, y: -245, width: 166, height: 166 },
    ground: EDITIONS[folder],
    colours: 256,
    draw: face(pose),
  },
  {
    // Android cuts a circle, a square or a drop out of its middle, and moves it over the ground.
    file: `editions/${folder}/icon-foreground.png`,
    shown: [ICON, [108, 108]],
    fit: 'circle',
    margin: 0.3,
    draw: face(pose),
  },
  {
    // Android shows a circle of it.
    file: `editions/${folder}/splash.png`,
    shown: [[220, 220]],
    fit: 'circle',
    margin: 0.09,
    draw: face(pose),
  },
]

const SIDE = 25
/** Triangles that fill a square. */
const tiles = (colours: readonly Colour[]): Shape[] =>
  Array.from({ length: 32 }, (_, i) => {
    const [column, row] = [Math.floor(i / 2) % 4, Math.floor(i / 8)]
    const [x, y] = [column * SIDE - 50, row * SIDE - 50]
    const half =
      (column + row) % 2
        ? [`M${x} ${y}h25v25Z`, `M${x} ${y}v25h25Z`]
        : [`M${x} ${y}h25l-25 25Z`, `M${x + 25} ${y}v25h-25Z`]
    return path(half[i % 2], colours[(i * 7 + row * 3) % colours.length])
  })
const ROUNDED = 'M-50 -28Q-50 -50 -28 -50H28Q50 -50 50 -28V28Q50 50 28 50H-28Q-50 50 -50 28Z'

export const pictures: Picture[] = [
  ...edition('quorvo', {}),
  ...edition('t8feldor', { worn: ['glasses'] }),
  {
    file: 'img/logo-quorvo.png',
    shown: [[vw(22), vw(22)], FEED],
    fit: 'circle',
    draw: () => mark(EDITIONS.quorvo),
  },
  {
    file: 'img/logo-feldor.png',
    shown: [[vw(30), vw(30)], FEED],
    fit: 'circle',
    draw: () => mark(EDITIONS.t8feldor),
  },
  { file: 'img/onboarding/login.png', shown: [[vw(80), vh(13)]], margin: 0.1, draw: () => lockup(EDITIONS.quorvo) },
  // That of "No Sponsor".
  sponsorLogo(0, () => mark(EDITIONS.quorvo)),
  { file: 'img/onboarding/start-logo.png', shown: [[vh(8), vh(8)]], draw: () => mark(EDITIONS.quorvo) },
  {
    file: 'img/logo-publisher.png',
    shown: [[vh(31), vh(31)]],
    fit: 'square',
    draw: () => [at(0, -46, mark(EDITIONS.quorvo)), at(0, 60, name('Quorvo', C.nightDark), 0, 0.62)],
  },
  {
    file: 'img/qv_t8_logo.png',
    shown: [[vh(12), vh(12)]],
    draw: () => [
      within(ROUNDED, [box(-50, -50, 100, 100, 0, '#8d65c5'), ...tiles(['#8d65c5', '#7a52b3', '#9d78d1'])]),
      text('T8', 40, C.white),
    ],
  },
  {
    file: 'img/dictionary/with-content-from-KBP.png',
    shown: [[vw(50), vw(25)]],
    draw: () => [
      at(-50, 8, [
        path('M0 -18C-10 -25 -24 -25 -32 -22V16C-24 13 -10 13 0 21Z', C.red),
        path('M0 -18C10 -25 24 -25 32 -22V16C24 13 10 13 0 21Z', C.redDark),
        line('M-23 -12Q-15 -13 -8 -9M-23 -2Q-15 -3 -8 1', C.white, 4),
      ]),
      at(32, 7, [text('KBP', 32, C.nightDark)]),
    ],
  },
]
