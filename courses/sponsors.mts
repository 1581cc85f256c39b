import { readFileSync } from 'node:fs'
import { COURSES, courseKey } from './courses.mts'
import { cover, JERSEY_SIZES, jersey, logo, publisherLogo } from './lib/drawings.mts'
import { storeDrawing } from './lib/output.mts'

const { quorvo, t8feldor }: typeof import('../src/basics/brand.json') = JSON.parse(
  readFileSync(new URL('../src/basics/brand.json', import.meta.url), 'utf8'),
)

const FAR = 9530396000000
const IN_2040 = 2208988800000

type Colours = readonly [string, string]

interface Sponsor {
  id: number
  /** A community has one name, the one on its logo. */
  name: Record<string, string>
  text: Record<string, string>
  picture: string
  colour: string
  /** Names its own jerseys; without it its people wear the plain ones. */
  jerseys?: { word: string; colours: Colours[] }
  more?: object
}

const PLAIN: Colours[] = [
  [quorvo.color, '#ffffff'],
  ['#3f8fd2', '#ffffff'],
  ['#f2b632', '#393e41'],
  ['#8d65c5', '#ffffff'],
  ['#e2574c', '#ffffff'],
  ['#2fa8a0', '#fad900'],
  ['#393e41', '#fad900'],
]

const offer = (courses: typeof COURSES) => courses.map(({ language, title }) => ({ Language: language, Title: title }))

const forEveryone = offer(COURSES.filter(({ category }) => category !== 'business'))

const GLOSSARIES = {
  cleaning: { actionKey: 'zdvGlossary', name: 'GLOSSARY_NAME_ZDV_CLEANING' },
  construction: { actionKey: 'tarnhofGlossary', name: 'GLOSSARY_NAME_TARNHOF' },
  trade: { actionKey: 'salvikGlossary', name: 'GLOSSARY_NAME_SALVIK' },
}

const SPONSORS: Sponsor[] = [
  {
    id: 0,
    name: { default: 'No Sponsor', de: 'Kein Sponsor' },
    text: { default: 'Learn without a sponsor.', de: 'Lerne ohne Sponsor.' },
    picture: 'books',
    colour: quorvo.color,
    more: { Category: 999, ExpirationDate: FAR },
  },
  {
    id: 1,
    name: { default: 'Early Bird Coffee' },
    text: {
      default: 'Ten words with the first cup: good morning!',
      de: 'Zehn Wörter zur ersten Tasse: guten Morgen!',
    },
    picture: 'hot-beverage',
    colour: quorvo.color,
    jerseys: {
      word: 'coffee',
      colours: [
        ['#7a4a2b', '#f3dcc0'],
        ['#f3dcc0', '#7a4a2b'],
        ['#c8813f', '#ffffff'],
        ['#393e41', '#c8813f'],
        ['#f3dcc0', '#5b3a29'],
        ['#b5472f', '#f7e6cf'],
      ],
    },
    more: {
      Frequency: { de: 2, default: 1 },
      Ordering: { DE: 2, AT: 1, CH: 2, default: 3 },
      LanguageTests: ['EnglishTesting', 'DeutschTesting'],
    },
  },
  {
    id: 7,
    name: { default: 'Tailwind Bicycles' },
    text: { default: 'Learn on the way, without a traffic jam.', de: 'Lerne unterwegs, ganz ohne Stau.' },
    picture: 'bicycle',
    colour: quorvo.color,
    jerseys: {
      word: 'tailwind',
      colours: [
        ['#3f8fd2', '#ffffff'],
        ['#ffffff', '#3f8fd2'],
        ['#1f4f7a', '#fad900'],
        ['#fad900', '#1f4f7a'],
        ['#2fa8a0', '#ffffff'],
        ['#e2574c', '#ffffff'],
      ],
    },
    more: {
      Countries: ['gb', 'ie', 'us', 'ca', 'au', 'nl'],
      Ordering: { default: 2 },
      LanguageTests: ['DeutschTesting'],
      SpecialComponents: [GLOSSARIES.trade],
    },
  },
  {
    id: 114,
    name: { default: 'FC Squirrels' },
    text: {
      default: 'Every word is a goal. Play for the Squirrels!',
      de: 'Jedes Wort ein Tor. Spiel für die Squirrels!',
    },
    picture: 'chestnut',
    colour: '#e8692c',
    jerseys: {
      word: 'squirrel',
      colours: [
        ['#d9773a', '#ffffff'],
        ['#ffffff', '#d9773a'],
        ['#5b3a29', '#f2b632'],
        ['#f2b632', '#5b3a29'],
        ['#5b3a29', '#ffe6c7'],
        ['#64a05a', '#ffffff'],
      ],
    },
    more: {
      // Newcomers of all other countries keep the app's green.
      Countries: ['za'],
      Ordering: { default: 1 },
      LanguageTests: ['EnglishTesting', 'DeutschTesting'],
      SpecialComponents: [GLOSSARIES.construction, GLOSSARIES.cleaning],
      Links: [{ text: 'Next matches', url: 'https://squirrels.example/matches' }],
      Reminder: [
        {
          fireInDays: 3,
          title: { default: 'The team needs you', de: 'Das Team braucht dich' },
          content: {
            default: 'Five minutes of training win the match.',
            de: 'Fünf Minuten Training gewinnen das Spiel.',
          },
        },
      ],
    },
  },
  {
    id: 99999,
    name: { default: 'Friends of Languages' },
    text: { default: 'For everybody who likes words.', de: 'Für alle, die Wörter mögen.' },
    picture: 'speech-balloon',
    colour: '#2fa8a0',
    // Offered only where no other sponsor is.
    more: { Active: false, ExpirationDate: FAR },
  },
  {
    id: 100001,
    name: { default: 'Harbour View Hotels' },
    text: { default: 'The languages of our guests.', de: 'Die Sprachen unserer Gäste.' },
    picture: 'bellhop-bell',
    colour: '#1f6f8b',
    jerseys: {
      word: 'hotel',
      colours: [
        ['#1f6f8b', '#ffffff'],
        ['#ffffff', '#1f6f8b'],
        ['#8b1f3f', '#f2d16b'],
        ['#393e41', '#f2d16b'],
        ['#f2d16b', '#8b1f3f'],
        ['#1f6f8b', '#f2d16b'],
      ],
    },
    more: {
      Category: 2,
      BlockingSponsors: true,
      RecommendedCourses: ['EnglishBeginner'],
      LanguageTests: ['DeutschTesting'],
      SpecialComponents: [GLOSSARIES.cleaning, GLOSSARIES.trade],
      PrivacyLink: {
        text: {
          default: 'Harbour View Hotels see how many words you learn, not which ones.',
          de: 'Harbour View Hotels sehen, wie viele Wörter du lernst, aber nicht welche.',
        },
        urls: { default: ['https://hotels.example/privacy'] },
      },
    },
  },
  {
    id: 100002,
    name: { default: 'Linden Clinic' },
    text: { default: 'Words that help.', de: 'Wörter, die helfen.' },
    picture: 'hospital',
    colour: '#b3366b',
    more: {
      Category: 2,
      CoursesV2: [
        { Language: 'Deutsch', Title: 'Health' },
        { Language: 'Deutsch', Title: 'Beginner' },
        { Language: 'English', Title: 'Pictures' },
      ],
      // No test: it would lead past the clinic's own course.
    },
  },
  {
    id: 100005,
    name: { default: 'Open community' },
    text: { default: 'Try the app for companies.', de: 'Probiere die App für Firmen aus.' },
    picture: 'office-building',
    colour: t8feldor.color,
    more: { Category: 2, ExpirationDate: FAR, CoursesV2: offer(COURSES) },
  },
]

/** The sponsor records and the file names of their jerseys, by sponsor id. */
export function makeSponsors() {
  const sponsors: Record<string, object> = {}
  const jerseys: Record<string, { m: string[]; w: string[] }> = {}
  const plain = {
    m: PLAIN.map((colours, index) => storeJersey(`trikot-m-${index + 1}.png`, 'm', index, colours)),
    w: PLAIN.slice(0, 4).map((colours, index) => storeJersey(`trikot-w-${index + 1}.png`, 'w', index, colours)),
  }
  /** Those of companies without their own. With two more of the same sign, there are two full rows to choose from. */
  const atWork = { ...plain, w: [...plain.w, 'squirrelf1.png', 'squirrelf5.png'] }
  for (const { id, name, text, picture, colour, jerseys: own, more } of SPONSORS) {
    sponsors[id] = {
      SponsorID: id,
      Version: 1,
      Active: true,
      Category: 1,
      Name: name,
      DescText: text,
      Color: '#ffffff',
      PrimaryColor: colour,
      ExpirationDate: IN_2040,
      ...(id !== 0 && { CoursesV2: forEveryone }),
      Dict: 'active',
      ImgPath: storeDrawing(`Images/Sponsors/sponsor-${id}.png`, () => logo(picture, colour)),
      ...more,
    }
    jerseys[id] = own
      ? {
          m: own.colours.map((pair, index) => storeJersey(`${own.word}${index + 1}.png`, 'm', index, pair)),
          w: own.colours.map((pair, index) => storeJersey(`${own.word}f${index + 1}.png`, 'w', index + 1, pair)),
        }
      : id > 100_000
        ? atWork
        : plain
  }
  return { sponsors, jerseys }
}

function storeJersey(name: string, gender: 'm' | 'w', index: number, colours: Colours): string {
  for (const [size, pixels] of Object.entries(JERSEY_SIZES))
    storeDrawing(`Images/SponsorTrikots${size}/${name}`, () => jersey(gender, index, colours, pixels))
  return name
}

export const coursePicture = ({ language, title, picture, colour }: (typeof COURSES)[number]) =>
  storeDrawing(`Images/Languages/${courseKey({ language, title })}-1.png`, () => cover(picture, colour))

export const logoOfPublisher = ({ language, title, publisher }: (typeof COURSES)[number]) =>
  publisher &&
  storeDrawing(`Images/PublisherLogos/${courseKey({ language, title })}-1.jpeg`, () => publisherLogo(publisher))
