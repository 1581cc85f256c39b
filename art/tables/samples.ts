// Logos and covers of the sample cloud: its sponsors, courses and publishers.
import { readFileSync } from 'node:fs'
import { C } from '../colours.ts'
import { emoji } from '../lib/emoji.ts'
import { flag } from '../lib/flag.ts'
import { type Picture, vw } from '../lib/picture.ts'
import { at, box, type Colour, ellipse, group, line, path, type Shape, within } from '../lib/shapes.ts'
import { text } from '../lib/text.ts'
import { crest, cup, harbour, houses, talk, wheel } from '../shapes/emblems.ts'
import { EDITIONS } from '../shapes/logo.ts'
import { star } from '../shapes/signs.ts'

const IMAGES = '../local-cloud/content/files/Images'

/** The sign alone: in a header, letters beside it would be too small to read. */
export const sponsorLogo = (id: number, draw: () => Shape[]): Picture => ({
  file: `${IMAGES}/Sponsors/sponsor-${id}.png`,
  shown: [
    [vw(50), vw(25)],
    [54, 40],
  ],
  fit: 54 / 40,
  margin: 0.08,
  draw,
})

const FLAGSTAFF = 'M0 0V64'
/** What is taught, on a small flag. */
const pennant = (code: string): Shape[] => [
  line(FLAGSTAFF, C.woodDark, 4),
  within('M0 -2H42Q46 -2 46 2V28Q46 32 42 32H0Z', [group(flag(code), { scale: 48 / 512, x: -1, y: -9 })]),
]

const cover = (course: string, ground: Colour, shade: Colour, draw: () => Shape[]): Picture => ({
  file: `${IMAGES}/Languages/${course}-1.png`,
  shown: [
    [130, 130],
    [90, 90],
  ],
  frame: { x: -65, y: -65, width: 130, height: 130 },
  ground,
  draw: () => [ellipse(0, 42, 54, 8, shade), ...draw()],
})

const photo = (picture: string, ground: Colour): Shape[] => [
  box(-24, -28, 48, 58, 5, C.white),
  box(-20, -24, 40, 40, 3, ground),
  at(0, -4, emoji(picture, 32)),
]

export const pictures: Picture[] = [
  sponsorLogo(1, cup),
  sponsorLogo(7, wheel),
  sponsorLogo(114, crest),
  sponsorLogo(99999, talk),
  sponsorLogo(100001, harbour),
  sponsorLogo(100005, houses),

  cover('DeutschBeginner', '#ffd873', '#f0bf4a', () => [
    at(12, -50, pennant('de'), 6),
    at(-8, 8, emoji('pretzel', 86), -6),
  ]),
  cover('EnglishBeginner', '#9fd8f7', '#7fc3e8', () => [at(14, -52, pennant('gb'), 6), at(-8, 6, emoji('teapot', 88))]),
  cover('EnglishPictures', '#fbb9c6', '#ef9fb0', () => [
    at(8, -56, pennant('gb'), 6),
    at(-28, 6, photo('fox', '#d8f6d3'), -12),
    at(28, 8, photo('bus', '#fff1c9'), 12),
    at(0, 12, photo('umbrella', '#d5efff')),
  ]),
  {
    file: `${IMAGES}/PublisherLogos/EnglishBeginner-1.jpeg`,
    shown: [[200, 133]],
    fit: 1.5,
    margin: 0.06,
    draw: () => [
      at(0, -30, emoji('owl', 74)),
      path('M0 8C-14 -2 -36 -2 -48 2V16C-36 12 -14 12 0 22C14 12 36 12 48 16V2C36 -2 14 -2 0 8Z', C.night),
      at(0, 42, [text('OWL BOOKS', 15, C.night)]),
      at(-70, 42, [star(5, C.gold)]),
      at(70, 42, [star(5, C.gold)]),
    ],
  },
]

/** Sponsors without a colour of their own have that of their edition, as "No Sponsor" and "Open community" do. */
export async function files() {
  const lists = ['../local-cloud/content/files/Commons/communities.json', '../src/content/seeds/SeedSponsors.json']
  const recoloured = lists.map((file) => {
    const text = readFileSync(new URL(`../${file}`, import.meta.url), 'utf8')
    const former = JSON.parse(text)
    const sponsor = /("SponsorID": (\d+),.*?"PrimaryColor": ")(#\w+)/gs
    const recolour = (all: string, start: string, id: string, colour: string) => {
      const [plain, edition] = Number(id) < 100_000 ? [0, EDITIONS.quorvo] : [100_005, EDITIONS.t8feldor]
      return colour === former[plain]?.PrimaryColor ? start + edition : all
    }
    return [file, text.replace(sponsor, recolour)]
  })
  return Object.fromEntries(recoloured)
}
