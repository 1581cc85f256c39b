import type { News } from '../local-cloud/content/News.ts'
import { store } from './lib/output.mts'
import { png } from './lib/pictures.mts'
import { drawScene, type Scene } from './lib/scenes.mts'

interface Item extends Scene {
  en: string
  de: string
}

const [GRASS, SKY, STREET] = ['#a9d98a', '#dff3ff', '#c9ced6']
const [WOOD, CREAM, ROSE, MINT] = ['#d9b08a', '#fff3d6', '#fde7ef', '#e3f5ea']

/** What the owners of communities tell their members, by sponsor: the latest first. */
const ITEMS: Record<number, Item[]> = {
  1: [
    {
      en: 'Language breakfast: every Saturday at ten, everybody speaks the language that they learn. The first cup is free.',
      de: 'Sprachfrühstück: Jeden Samstag um zehn sprechen alle die Sprache, die sie lernen. Die erste Tasse ist gratis.',
      wall: CREAM,
      floor: WOOD,
      pieces: [
        { picture: 'window', x: 5, foot: 8, height: 6 },
        { picture: 'woman', clothes: ['#e2574c', '#393e41'], x: 9, foot: 17, height: 12.5 },
        { picture: 'man', clothes: ['#2fa8a0', '#5b3a29'], x: 24, foot: 17, height: 13 },
        { picture: 'speech-balloon', x: 14, foot: 7, height: 5 },
        { picture: 'croissant', x: 14.2, foot: 16.4, height: 4.5 },
        { picture: 'hot-beverage', x: 18.8, foot: 16.4, height: 5 },
      ],
    },
    {
      en: 'New on our menu: iced coffee with honey. Do you know what honey is called in your new language?',
      de: 'Neu auf unserer Karte: Eiskaffee mit Honig. Weißt du, wie Honig in deiner neuen Sprache heißt?',
      wall: ROSE,
      floor: WOOD,
      pieces: [
        { picture: 'honey-pot', x: 9, foot: 16, height: 9 },
        { picture: 'bubble-tea', x: 17.5, foot: 16.4, height: 12 },
        { picture: 'honeybee', x: 25, foot: 8, height: 4 },
      ],
    },
  ],
  7: [
    {
      en: 'Our Sunday tour goes along the river: 20 kilometres, three breaks, and all signs in two languages.',
      de: 'Unsere Sonntagstour führt am Fluss entlang: 20 Kilometer, drei Pausen und alle Schilder in zwei Sprachen.',
      wall: SKY,
      floor: GRASS,
      pieces: [
        { picture: 'sun', x: 26, foot: 6, height: 5 },
        { picture: 'evergreen-tree', x: 4, foot: 14.8, height: 9 },
        { picture: 'deciduous-tree', x: 28, foot: 14.8, height: 8 },
        { picture: 'woman-biking', x: 11, foot: 17, height: 10 },
        { picture: 'man-biking', x: 21, foot: 17, height: 10 },
      ],
    },
    {
      en: 'Brakes, lights, chain: we check your bicycle while you repeat your words. Just come by.',
      de: 'Bremsen, Licht, Kette: Wir prüfen dein Fahrrad, während du deine Wörter wiederholst. Komm einfach vorbei.',
      wall: MINT,
      floor: STREET,
      pieces: [
        { picture: 'bicycle', x: 13, foot: 17.4, height: 12 },
        { picture: 'man-mechanic', x: 25, foot: 18, height: 12 },
        { picture: 'wrench', x: 5, foot: 7.5, height: 5 },
      ],
    },
  ],
  114: [
    {
      en: 'We have won: 3 to 1! Thank you all for your songs, in every language.',
      de: 'Wir haben gewonnen: 3 zu 1! Danke für eure Lieder, in allen Sprachen.',
      wall: SKY,
      floor: GRASS,
      pieces: [
        { picture: 'party-popper', x: 4.5, foot: 10, height: 6 },
        { picture: 'girl', clothes: ['#d9773a', '#ffffff'], x: 10, foot: 17, height: 11 },
        { picture: 'trophy', x: 16, foot: 12, height: 8 },
        { picture: 'man', clothes: ['#d9773a', '#ffffff'], x: 22, foot: 17, height: 12.5 },
        { picture: 'soccer-ball', x: 27.5, foot: 17, height: 3 },
      ],
    },
    {
      en: 'Come and play: training for beginners every Wednesday at five. Bring your shoes, we have the balls.',
      de: 'Spiel mit: Training für Anfänger jeden Mittwoch um fünf. Bring deine Schuhe mit, Bälle haben wir.',
      wall: SKY,
      floor: GRASS,
      pieces: [
        { picture: 'goal-net', x: 25, foot: 15.5, height: 10 },
        { picture: 'boy', clothes: ['#d9773a', '#ffffff'], x: 9, foot: 17, height: 10.5 },
        { picture: 'soccer-ball', x: 15, foot: 17, height: 3 },
      ],
    },
  ],
  99999: [
    {
      en: 'Our book exchange is open: take a book in the language that you learn, and leave one in yours.',
      de: 'Unser Büchertausch ist eröffnet: Nimm ein Buch in der Sprache, die du lernst, und lass eins in deiner da.',
      wall: CREAM,
      floor: WOOD,
      pieces: [
        { picture: 'books', x: 8, foot: 16, height: 9 },
        { picture: 'woman', clothes: ['#2fa8a0', '#393e41'], x: 18, foot: 17, height: 13 },
        { picture: 'open-book', x: 18, foot: 14.8, height: 5.5 },
      ],
    },
    {
      en: 'Every Thursday we talk for an hour, and nobody laughs at a mistake. Beginners are welcome.',
      de: 'Jeden Donnerstag reden wir eine Stunde lang, und niemand lacht über Fehler. Anfänger sind willkommen.',
      wall: MINT,
      floor: WOOD,
      pieces: [
        { picture: 'old-man', clothes: ['#3f8fd2', '#5b3a29'], x: 8, foot: 17, height: 12.5 },
        { picture: 'speech-balloon', x: 13.5, foot: 7, height: 5 },
        { picture: 'girl', clothes: ['#f2b632', '#393e41'], x: 19, foot: 17, height: 11 },
        { picture: 'woman', clothes: ['#8d65c5', '#393e41'], x: 25.5, foot: 17, height: 12 },
      ],
    },
  ],
  100001: [
    {
      en: 'Word of the week at the reception: the key. Guests smile when they hear it in their own language.',
      de: 'Wort der Woche am Empfang: der Schlüssel. Gäste lächeln, wenn sie es in ihrer eigenen Sprache hören.',
      wall: CREAM,
      floor: WOOD,
      pieces: [
        { picture: 'woman', clothes: ['#1f6f8b', '#393e41'], x: 9, foot: 17, height: 13 },
        { picture: 'key', x: 17, foot: 14, height: 7 },
        { picture: 'bellhop-bell', x: 25, foot: 15.5, height: 6 },
      ],
    },
    {
      en: 'New in the canteen: a table for everybody who learns a language, Tuesdays at noon.',
      de: 'Neu in der Kantine: ein Tisch für alle, die eine Sprache lernen, dienstags um zwölf.',
      wall: ROSE,
      floor: WOOD,
      pieces: [
        { picture: 'man-cook', x: 8, foot: 18, height: 13 },
        { picture: 'spaghetti', x: 18, foot: 16, height: 7 },
        { picture: 'green-salad', x: 26, foot: 16, height: 7 },
      ],
    },
  ],
  100002: [
    {
      en: 'Five minutes before the shift are enough: repeat the words that are due, and your patients will notice.',
      de: 'Fünf Minuten vor der Schicht genügen: Wiederhole die fälligen Wörter, und deine Patienten merken es.',
      wall: SKY,
      floor: STREET,
      pieces: [
        { picture: 'hospital', x: 23, foot: 15.2, height: 14 },
        { picture: 'woman-health-worker', x: 9, foot: 18, height: 12 },
      ],
    },
    {
      en: 'Our colleagues speak 23 languages. A list in the staff room tells who helps with which.',
      de: 'Unsere Kolleginnen und Kollegen sprechen 23 Sprachen. Eine Liste im Personalraum sagt, wer bei welcher hilft.',
      wall: MINT,
      floor: WOOD,
      pieces: [
        { picture: 'man-health-worker', x: 8, foot: 18, height: 12 },
        { picture: 'globe-showing-europe-africa', x: 17, foot: 13, height: 7 },
        { picture: 'clipboard', x: 26, foot: 15, height: 8 },
      ],
    },
  ],
  100005: [
    {
      en: 'Welcome! Here you see what the app is like for the people of a company: courses, matches and news of your own.',
      de: 'Willkommen! Hier siehst du, wie die App für die Menschen einer Firma ist: eigene Kurse, Matches und Neuigkeiten.',
      wall: SKY,
      floor: STREET,
      pieces: [
        { picture: 'office-building', x: 24, foot: 15.2, height: 13 },
        { picture: 'woman', clothes: ['#2b6cb0', '#393e41'], x: 8, foot: 17, height: 12.5 },
        { picture: 'waving-hand', x: 13.5, foot: 9, height: 4.5 },
      ],
    },
    {
      en: 'Learning is easier together. Play a match with somebody of your team today!',
      de: 'Zusammen lernt es sich leichter. Spiel heute ein Match mit jemandem aus deinem Team!',
      wall: CREAM,
      floor: WOOD,
      pieces: [
        { picture: 'man', clothes: ['#2b6cb0', '#393e41'], x: 8, foot: 17, height: 12.5 },
        { picture: 'woman', clothes: ['#e2574c', '#393e41'], x: 16, foot: 17, height: 12 },
        { picture: 'old-man', clothes: ['#64a05a', '#5b3a29'], x: 24, foot: 17, height: 12.5 },
      ],
    },
  ],
}

/** The cloud sends them to each user who joins the community. */
export const NEWS: Record<string, News[]> = Object.fromEntries(
  Object.entries(ITEMS).map(([sponsor, items]) => [
    sponsor,
    items.map(({ en, de, ...scene }, index) => ({
      id: `-QvNews${sponsor.padStart(8, '0')}000${index}`,
      text: { default: en, de },
      image: store(`Images/News/news-${sponsor}-${index + 1}.png`, png(drawScene(scene, 0, 0), 800, 450, '0 0 32 18')),
    })),
  ]),
)
