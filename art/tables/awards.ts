// Twelve ranks, and what the best three get.
import { C } from '../colours.ts'
import { type Picture, vh, vw } from '../lib/picture.ts'
import { at, type Colour, circle, group, path, type Shape } from '../lib/shapes.ts'
import { text } from '../lib/text.ts'
import { GROWTH, type PlateName, plate, ribbonEnds, wreath } from '../shapes/awards.ts'
import { BRONZE, crown, GOLD, type Metal, SILVER, trophy } from '../shapes/things.ts'

/** Three ranks each. Metal, outline and tree tell from afar how high one is. */
const CLASSES: { metal: Metal; outline: PlateName; field: Colour; shade: Colour; ribbon: [Colour, Colour] }[] = [
  { metal: BRONZE, outline: 'disc', field: '#fff1dc', shade: '#ffe3bd', ribbon: [C.red, C.redDark] },
  { metal: SILVER, outline: 'hexagon', field: C.skyLight, shade: '#bfe3fb', ribbon: [C.blue, C.blueDark] },
  { metal: GOLD, outline: 'shield', field: '#fff6cf', shade: '#ffeaa3', ribbon: ['#8d65c5', '#6d47a8'] },
  { metal: GOLD, outline: 'sun', field: C.night, shade: C.nightDark, ribbon: [C.red, C.redDark] },
]

function badge(rank: number): Shape[] {
  const kind = Math.floor(rank / 3)
  const step = rank % 3
  const { metal, outline, field, shade, ribbon } = CLASSES[kind]
  return [
    ...(step > 0 ? [at(0, 30, ribbonEnds(46, ...ribbon))] : []),
    ...(step > 1 ? (kind === 3 ? wreath(60, 6, C.gold, C.goldDark) : wreath(52, 6, C.leaf, C.leafDark)) : []),
    ...plate(outline, metal, field, shade),
    group(GROWTH[kind](), { y: 2 }),
    ...(kind === 3 ? [at(0, -60, crown(), 0, 0.92)] : []),
  ]
}

const PLACES = [
  ['gold', GOLD, '#a8590a'],
  ['silver', SILVER, '#5f6b85'],
  ['bronze', BRONZE, '#7a3f16'],
] as const

/** On a ribbon around the neck of the one who has it. */
const medal = (place: number, metal: Metal, ink: Colour): Shape[] => [
  path('M-34 -62H-8L14 -14L-10 -8Z', C.blue),
  path('M34 -62H8L-14 -14L10 -8Z', C.blueDark),
  circle(0, 18, 44, metal.dark),
  circle(0, 18, 36, metal.light),
  at(0, 18, [text(String(place), 40, ink)]),
]

const cup = (place: number, metal: Metal, ink: Colour): Shape[] => trophy(metal, [text(String(place), 22, ink)])

export const pictures: Picture[] = [
  ...Array.from(
    { length: 12 },
    (_, rank): Picture => ({
      file: `img/badges/new/badge${rank + 1}.png`,
      shown: [
        [vw(48), vw(48)],
        [vw(25), vh(12)],
        [72, 72],
      ],
      fit: 'square',
      margin: rank % 3 ? 0.02 : 0.08,
      colours: 192,
      draw: () => badge(rank),
    }),
  ),
  ...PLACES.flatMap(([name, metal, ink], i): Picture[] => [
    { file: `img/badges/${name}medal.png`, shown: [[50, 50]], fit: 'square', draw: () => medal(i + 1, metal, ink) },
    {
      file: `img/challengeLeague/${name}trophy.png`,
      shown: [[60, 60]],
      fit: 'square',
      draw: () => cup(i + 1, metal, ink),
    },
  ]),
]
