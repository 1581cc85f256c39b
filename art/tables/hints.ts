// Small signs, hands that show what to do, and pictures that stand where another one is missing.
import { C, pale } from '../colours.ts'
import { emoji } from '../lib/emoji.ts'
import { type Picture, type Size, vh, vw } from '../lib/picture.ts'
import { at, box, type Colour, circle, ellipse, line, path, type Shape, within } from '../lib/shapes.ts'
import { rufo } from '../puppet/characters/rufo.ts'
import { puppet } from '../puppet/puppet.ts'
import { oneColour } from '../shapes/oneColour.ts'
import { acorn, spark, star, starPath, tick } from '../shapes/signs.ts'

const cloud = (colour: Colour): Shape[] => [
  box(-46, -6, 92, 38, 19, colour),
  circle(-16, -8, 24, colour),
  circle(14, -2, 20, colour),
]

const plus = (ground: Colour = C.green, size = 18): Shape[] => [
  circle(0, 0, size + 4, C.white),
  circle(0, 0, size, ground),
  line(`M${-size / 2} 0H${size / 2}M0 ${-size / 2}V${size / 2}`, C.white, size / 3.4),
]

const tapping = (): Shape[] => emoji('backhand-index-pointing-up', 96)

/** One half in the light, one in the shade. */
const shadedStar = (radius: number): Shape[] => [
  within(starPath(radius), [star(radius, C.gold), box(0, -radius, radius, radius * 2, 0, C.goldDark)]),
]

const PROFESSIONS = [
  'stethoscope',
  'wrench',
  'fork-and-knife-with-plate',
  'airplane',
  'gear',
  'laptop',
  'delivery-truck',
  'scissors',
  'hammer',
  'test-tube',
  'briefcase',
  'paintbrush',
]

const avatar = (file: string, person: string, ground: Colour): Picture => ({
  file: `img/${file}`,
  shown: [[160, 160]],
  frame: { x: -50, y: -50, width: 100, height: 100 },
  ground,
  draw: () => [at(0, 6, emoji(person, 104))],
})

const COURSE: Size = [130, 130]

export const pictures: Picture[] = [
  {
    file: 'img/category_stars.png',
    shown: [
      [40, 40],
      [25, 20],
    ],
    draw: () => shadedStar(40),
  },
  {
    file: 'img/RankingPoints.png',
    shown: [[40, 40]],
    draw: () => [
      circle(0, 0, 46, C.goldDark),
      circle(0, 0, 37, C.gold),
      line('M-17 8L0 -10L17 8M-17 24L0 6L17 24', C.white, 9),
    ],
  },
  {
    file: 'img/no-connection.png',
    shown: [[78, 60]],
    draw: () => [
      ...cloud(C.paperDark),
      line('M-20 4Q0 -14 20 4M-10 14Q0 6 10 14', C.white, 6),
      circle(0, 23, 4.4, C.white),
      at(38, 24, [circle(0, 0, 18, C.white), circle(0, 0, 14.5, C.red), line('M-5 -5L5 5M5 -5L-5 5', C.white, 4.6)]),
    ],
  },
  { file: 'img/cloud-bg.png', shown: [[26, 26]], fit: 'square', draw: () => cloud(C.paperDark) },
  {
    file: 'img/cloud_ok.png',
    shown: [[26, 26]],
    fit: 'square',
    draw: () => [...cloud(C.green), at(1, 7, [tick(C.white, 9)])],
  },
  {
    file: 'img/hand.png',
    shown: [[vw(15), vw(15)]],
    fit: 'square',
    draw: () => [line('M-30 -46L-40 -56M-12 -54V-68M6 -46L16 -56', C.goldDark, 7), ...tapping()],
  },
  {
    // It moves by itself.
    file: 'img/swipe_dark.png',
    shown: [[vw(15), vw(15)]],
    fit: 'square',
    draw: tapping,
  },
  {
    file: 'img/example_dict.jpg',
    shown: [COURSE, [90, 90]],
    frame: { x: -65, y: -65, width: 130, height: 130 },
    ground: pale(C.green, 0.35),
    draw: () => [
      ellipse(4, 46, 50, 7, pale(C.greenDark, 0.45)),
      at(4, 4, [
        box(-38, -44, 76, 92, 9, C.greenDark),
        box(-30, -44, 70, 92, 9, C.green),
        circle(5, -6, 25, C.white),
        at(5, -5, acorn(), 0, 1.02),
        line('M-12 32H22', C.white, 6),
      ]),
    ],
  },
  {
    file: 'img/dictionary/expl-dict-4.jpg',
    shown: [[vw(100) - 32, (vw(100) - 32) / 1.95]],
    frame: { x: -195, y: -100, width: 390, height: 200 },
    ground: pale(C.green, 0.18),
    draw: () => [
      at(-86, 0, [
        box(-88, -72, 176, 144, 16, C.white),
        at(-52, -36, emoji('dog-face', 46)),
        box(-20, -52, 66, 11, 5.5, C.night),
        box(-20, -33, 44, 8, 4, C.paperDark),
        box(-72, 2, 100, 8, 4, C.paperDark),
        box(-72, 18, 76, 8, 4, C.paperDark),
        box(-72, 40, 50, 16, 8, C.paper),
        at(54, 32, plus(C.green, 20)),
        at(70, 62, tapping(), 0, 0.62),
      ]),
      ...[0, 1, 2, 3].map((i) => circle(2 + i * 17, 20 - [0, 13, 17, 12][i], 4.4, C.green)),
      at(120, 92, puppet(rufo, { mood: 'happy', thing: 'book', tail: 'none', look: [-4, 2] }), 0, 0.78),
      at(64, -64, [spark(1)]),
    ],
  },
  {
    file: 'img/tour/demo1.jpg',
    shown: [[vw(100), vh(40)]],
    frame: { x: -215, y: -172, width: 430, height: 344 },
    // Seen through a community's colour, which it only darkens.
    ground: C.ink,
    draw: () =>
      Array.from({ length: 42 }, (_, i) => {
        const [column, row] = [i % 7, Math.floor(i / 7)]
        const drawing = oneColour(emoji(PROFESSIONS[(i * 5) % PROFESSIONS.length], 42), C.white)
        return at(-204 + column * 68 + (row % 2 ? 34 : 0), -150 + row * 62, drawing, ((i * 7) % 5) * 8 - 16)
      }),
  },
  avatar('avatar-w.png', 'woman-office-worker', '#e9e2f7'),
  avatar('avatar-m.png', 'man-office-worker', '#d7edfd'),
  avatar('avatar_male1.png', 'office-worker', '#d8f6d3'),
  {
    file: 'img/default-feldor.png',
    shown: [[140, 160]],
    frame: { x: -50, y: -57, width: 100, height: 114 },
    ground: C.paper,
    draw: () => [circle(0, -14, 23, C.grey), path('M-42 57C-42 28 -26 16 0 16C26 16 42 28 42 57Z', C.grey)],
  },
  {
    file: 'img/bonus/sticker/addsticker.png',
    shown: [
      [110, 110],
      [vw(21), vw(21)],
      [vw(13), vw(13)],
    ],
    fit: 'square',
    draw: () => [
      path(starPath(118, 12, 0.9), C.paperDark),
      at(0, 108, oneColour(puppet(rufo, { portrait: true }), C.white), 0, 0.86),
      at(78, 74, plus(C.green, 32)),
    ],
  },
  {
    file: 'img/sticker/Group_34.png',
    shown: [
      [60, 62],
      [58, 60],
    ],
    draw: () => [...emoji('grinning-face-with-smiling-eyes', 104), at(38, 38, plus(C.green, 19))],
  },
]
