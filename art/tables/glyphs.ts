// The app's own icons, all in one line weight: the tabs, and the snail that speaks slowly.
import { EM, font, type Glyph } from '../lib/font.ts'

/** Two points where they are shown at 25. */
const WEIGHT = 82

const GLYPHS: Glyph[] = [
  {
    name: 'course-overview',
    code: 0xe900,
    width: 1024,
    lines: `M276 172H748A92 92 0 0 1 840 264V852A92 92 0 0 1 748 944H276A92 92 0 0 1 184 852V264A92 92 0 0 1 276 172Z
      M348 80V250M512 80V250M676 80V250M350 430H674M350 590H674M350 750H540`,
  },
  {
    name: 'dictionary',
    code: 0xe901,
    width: 939,
    lines: `M790 742V84H262A112 112 0 0 0 150 196V828A112 112 0 0 0 262 940H790M790 742H262A99 99 0 0 0 262 940M790 742V940
      M430 84V430L530 340L630 430V84`,
  },
  {
    name: 'bell',
    code: 0xe902,
    width: 939,
    lines: `M469 130V172M469 172A206 206 0 0 0 263 378C263 560 240 640 170 742H768C698 640 675 560 675 378A206 206 0 0 0 469 172Z
      M376 850A98 98 0 0 0 562 850M150 130C96 190 66 262 62 344M789 130C843 190 873 262 877 344`,
  },
  {
    name: 'badge',
    code: 0xe903,
    width: 896,
    lines: `M448 432A256 256 0 1 1 447.900 432ZM286 466L96 84H330L448 320L566 84H800L610 466`,
  },
  {
    name: 'user',
    code: 0xe904,
    width: 1024,
    lines: `M512 96A196 196 0 1 1 511.900 96ZM144 928C144 736 300 622 512 622C724 622 880 736 880 928Z`,
  },
  {
    name: 'slug',
    code: 0xe905,
    width: 1130,
    lines: `M70 888H840A130 130 0 0 0 970 758V500M970 500L868 330M970 500L1066 330
      M450 270A282 282 0 1 1 449.900 270ZM450 690A138 138 0 1 1 588 552A62 62 0 0 1 464 552`,
  },
]

/** What other programs need to know about the font, and where the app finds its codes. */
const selection = {
  IcoMoonType: 'selection',
  height: EM,
  icons: GLYPHS.map(({ name, code, width }) => ({ icon: { width }, properties: { name, code } })),
  metadata: { name: 'icomoon' },
  preferences: { fontPref: { prefix: 'icon-', metadata: { fontFamily: 'icomoon' }, metrics: { emSize: EM } } },
}

/** Browsers draw the lines themselves. */
const look = {
  fill: 'none',
  stroke: 'currentColor',
  strokeWidth: WEIGHT,
  strokeLinecap: 'round',
  strokeLinejoin: 'round',
}
const drawings = GLYPHS.map(({ code, width, lines }) => [
  code,
  { viewBox: `0 0 ${width} ${EM}`, d: lines.replace(/\s+/g, ' '), ...look },
])

export async function files() {
  return {
    'fonts/icomoon.ttf': font('icomoon', WEIGHT, GLYPHS),
    '../src/ui/pictures/appIconDrawings.json': `${JSON.stringify(Object.fromEntries(drawings), null, 2)}\n`,
    'fonts/AppIconFont.json': `${JSON.stringify(selection, null, 2)}\n`,
  }
}
