// What learners wear: the jerseys of the sponsors of the sample cloud, in the three sizes that it holds.
import { C } from '../colours.ts'
import { emoji } from '../lib/emoji.ts'
import type { Picture, Size } from '../lib/picture.ts'
import { at, type Colour, circle, type Shape } from '../lib/shapes.ts'
import { cup, wheel } from '../shapes/emblems.ts'
import { jersey, type Kit } from '../shapes/jersey.ts'
import { acorn } from '../shapes/signs.ts'

type Row = [ground: Colour, cloth: Colour, trim: Colour, pattern: Kit['pattern']]

const GRASS = '#b4ecaa'
const SKY = '#a9d9fb'
const SUN = '#ffe08a'
const ROSE = '#ffc0c8'
const LILAC = '#cdbdf0'
const SAND = '#f3d9b1'

const patch = (drawing: Shape[]): Shape[] => [at(0, 8, [circle(0, 0, 15, C.white), ...drawing])]

/** Newcomers choose among those of one team, in rows of three. */
const TEAMS: { names: Record<'m' | 'w', string>; sign: Shape[]; kits: Row[] }[] = [
  {
    names: { m: 'trikot-m-', w: 'trikot-w-' },
    sign: patch([at(0, 0, acorn(), 0, 0.58)]),
    kits: [
      [SUN, C.green, C.white, 'plain'],
      [GRASS, C.blue, C.white, 'stripes'],
      [SKY, C.gold, C.night, 'sleeves'],
      [ROSE, '#8d65c5', C.white, 'sash'],
      [SKY, C.red, C.white, 'hoops'],
      [SUN, '#2fa8a0', C.nightDark, 'halves'],
      [GRASS, C.night, C.gold, 'chevron'],
    ],
  },
  {
    names: { m: 'coffee', w: 'coffeef' },
    sign: patch([at(-1, 1, cup(), 0, 0.26)]),
    kits: [
      [SAND, '#7a4a2b', '#f3dcc0', 'plain'],
      [ROSE, '#f7e6cf', '#7a4a2b', 'band'],
      [SKY, '#c8813f', C.white, 'stripes'],
      [SUN, C.night, '#e0a060', 'sleeves'],
      [GRASS, '#f3dcc0', '#7a4a2b', 'hoops'],
      [LILAC, '#b5472f', '#f7e6cf', 'chevron'],
    ],
  },
  {
    names: { m: 'tailwind', w: 'tailwindf' },
    sign: patch([at(3, 0, wheel(), 0, 0.3)]),
    kits: [
      [SUN, C.blue, C.white, 'chevron'],
      [SKY, C.white, C.red, 'dots'],
      [GRASS, '#1f4f7a', C.gold, 'hoops'],
      [LILAC, C.gold, '#1f4f7a', 'middle'],
      [ROSE, '#2fa8a0', C.white, 'sash'],
      [SAND, C.red, C.white, 'sleeves'],
    ],
  },
  {
    names: { m: 'squirrel', w: 'squirrelf' },
    sign: patch([at(0, 0, acorn(), 0, 0.58)]),
    kits: [
      [SKY, '#e4692f', C.white, 'plain'],
      [GRASS, C.white, '#e4692f', 'stripes'],
      [SUN, '#5b3a29', '#e4692f', 'halves'],
      [LILAC, '#e4692f', '#ffe6c7', 'sash'],
      [ROSE, '#5b3a29', '#ffe6c7', 'hoops'],
      [SAND, C.green, C.white, 'chevron'],
    ],
  },
  {
    names: { m: 'hotel', w: 'hotelf' },
    sign: patch([at(0, 0, emoji('bellhop-bell', 23))]),
    kits: [
      [SAND, '#1f6f8b', C.white, 'middle'],
      [SKY, C.white, '#1f6f8b', 'quarters'],
      [SUN, '#8b1f3f', '#f2d16b', 'pinstripes'],
      [ROSE, C.night, '#f2d16b', 'band'],
      [LILAC, '#f2d16b', '#8b1f3f', 'hoops'],
      [GRASS, '#1f6f8b', '#f2d16b', 'sash'],
    ],
  },
]

/** On a disc: lists cut a circle, the choice of jerseys shows the whole square. */
const worn = (ground: Colour, cut: 'm' | 'w', kit: Kit): Shape[] => [circle(0, 0, 54, ground), ...jersey(cut, kit)]
const FRAME = { x: -54, y: -54, width: 108, height: 108 }

const SIZES: [folder: string, size: number][] = [
  ['', 160],
  ['Medium', 80],
  ['Small', 40],
]

/** Four for women where there are seven for men. */
const cutsOf = (kits: Row[], cut: 'm' | 'w') => (cut === 'w' && kits.length === 7 ? kits.slice(0, 4) : kits)

const avatar = (file: string, shown: Size, draw: () => Shape[]): Picture => ({
  file,
  shown: [shown],
  frame: FRAME,
  draw,
})

const loading = (cut: 'm' | 'w'): Shape[] => [
  circle(0, 0, 54, C.paper),
  ...jersey(cut, { cloth: C.grey, trim: C.paperDark, pattern: 'plain', sign: [] }),
]

export const pictures: Picture[] = [
  ...TEAMS.flatMap(({ names, sign, kits }) =>
    (['m', 'w'] as const).flatMap((cut) =>
      cutsOf(kits, cut).flatMap(([ground, cloth, trim, pattern], i) =>
        SIZES.map(([folder, size]) =>
          avatar(
            `../local-cloud/content/files/Images/SponsorTrikots${folder}/${names[cut]}${i + 1}.png`,
            [size, size],
            () => worn(ground, cut, { cloth, trim, pattern, sign }),
          ),
        ),
      ),
    ),
  ),
  avatar('img/avatar-placeholder.png', [160, 160], () => loading('m')),
  avatar('img/avatar-placeholder-w.png', [160, 160], () => loading('w')),
  avatar('img/trikot-m-1.png', [160, 160], () =>
    worn(SUN, 'm', { cloth: C.green, trim: C.white, pattern: 'plain', sign: TEAMS[0].sign }),
  ),
]
