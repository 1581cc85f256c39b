import { readFileSync } from 'node:fs'
import type { News } from '../local-cloud/content/News.ts'
import type { Texts } from './lib/groups.mts'
import { forAll } from './lib/languages.mts'
import { store } from './lib/output.mts'
import { png } from './lib/pictures.mts'
import { drawScene, type Scene } from './lib/scenes.mts'

interface Item extends Scene {
  /** Names it in the table of messages. */
  text: string
}

const { news: texts }: { news: Record<string, Texts> } = JSON.parse(
  readFileSync(new URL('tables/messages.json', import.meta.url), 'utf8'),
)

const [GRASS, SKY, STREET] = ['#a9d98a', '#dff3ff', '#c9ced6']
const [WOOD, CREAM, ROSE, MINT] = ['#d9b08a', '#fff3d6', '#fde7ef', '#e3f5ea']

/** What the owners of communities tell their members, by sponsor: the latest first. */
const ITEMS: Record<number, Item[]> = {
  1: [
    {
      text: 'breakfast',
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
      text: 'honey',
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
      text: 'tour',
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
      text: 'bicycleCheck',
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
      text: 'victory',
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
      text: 'footballTraining',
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
      text: 'bookExchange',
      wall: CREAM,
      floor: WOOD,
      pieces: [
        { picture: 'books', x: 8, foot: 16, height: 9 },
        { picture: 'woman', clothes: ['#2fa8a0', '#393e41'], x: 18, foot: 17, height: 13 },
        { picture: 'open-book', x: 18, foot: 14.8, height: 5.5 },
      ],
    },
    {
      text: 'conversation',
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
      text: 'wordOfTheWeek',
      wall: CREAM,
      floor: WOOD,
      pieces: [
        { picture: 'woman', clothes: ['#1f6f8b', '#393e41'], x: 9, foot: 17, height: 13 },
        { picture: 'key', x: 17, foot: 14, height: 7 },
        { picture: 'bellhop-bell', x: 25, foot: 15.5, height: 6 },
      ],
    },
    {
      text: 'languageTable',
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
      text: 'beforeTheShift',
      wall: SKY,
      floor: STREET,
      pieces: [
        { picture: 'hospital', x: 23, foot: 15.2, height: 14 },
        { picture: 'woman-health-worker', x: 9, foot: 18, height: 12 },
      ],
    },
    {
      text: 'colleagues',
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
      text: 'welcome',
      wall: SKY,
      floor: STREET,
      pieces: [
        { picture: 'office-building', x: 24, foot: 15.2, height: 13 },
        { picture: 'woman', clothes: ['#2b6cb0', '#393e41'], x: 8, foot: 17, height: 12.5 },
        { picture: 'waving-hand', x: 13.5, foot: 9, height: 4.5 },
      ],
    },
    {
      text: 'together',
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
    items.map(({ text, ...scene }, index) => ({
      id: `-QvNews${sponsor.padStart(8, '0')}000${index}`,
      text: forAll(texts[text]),
      image: store(`Images/News/news-${sponsor}-${index + 1}.png`, png(drawScene(scene, 0, 0), 800, 450, '0 0 32 18')),
    })),
  ]),
)
