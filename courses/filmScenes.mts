import type { Scene } from './lib/scenes.mts'

const [GRASS, SKY] = ['#a9d98a', '#dff3ff']
const [PARQUET, CREAM, ROSE] = ['#d9b08a', '#fff3d6', '#fde7ef']

/** What the sample film shows: each scene while the sentence of its word is spoken. */
export const SCENES: (Scene & { word: string })[] = [
  {
    word: 'man',
    wall: CREAM,
    floor: PARQUET,
    pieces: [
      { picture: 'window', x: 6.5, foot: 8, height: 6 },
      { picture: 'couch-and-lamp', x: 23, foot: 15.5, height: 12 },
      { picture: 'man', clothes: ['#3f8fd2', '#393e41'], x: 13.5, foot: 17, height: 14, motion: 'nods' },
      { picture: 'newspaper', x: 13.5, foot: 14.6, height: 6.6, motion: 'nods' },
    ],
  },
  {
    word: 'boy',
    wall: SKY,
    floor: GRASS,
    pieces: [
      { picture: 'sun', x: 27, foot: 5.5, height: 4.5 },
      { picture: 'deciduous-tree', x: 5.5, foot: 14.8, height: 12 },
      { picture: 'tulip', x: 23.5, foot: 15.5, height: 4.5 },
      { picture: 'sunflower', x: 27.5, foot: 16, height: 6.5 },
      { picture: 'boy', clothes: ['#e2574c', '#1f4f7a'], x: 13.5, foot: 16.5, height: 10.5, motion: 'hops' },
      { picture: 'soccer-ball', x: 18.8, foot: 16.8, height: 2.8, motion: 'hops' },
    ],
  },
  {
    word: 'girl',
    wall: ROSE,
    floor: PARQUET,
    pieces: [
      { picture: 'balloon', x: 5, foot: 10, height: 7, motion: 'nods' },
      { picture: 'girl', clothes: ['#8d65c5', '#f2b632'], x: 11.5, foot: 17, height: 12, motion: 'hops' },
      { picture: 'birthday-cake', x: 20.5, foot: 16.5, height: 7 },
      { picture: 'keycap-8', x: 20.5, foot: 8, height: 5, motion: 'nods' },
      { picture: 'balloon', x: 27.5, foot: 11, height: 7, motion: 'nods' },
    ],
  },
  {
    word: 'child',
    wall: SKY,
    floor: GRASS,
    pieces: [
      { picture: 'school', x: 22, foot: 15.2, height: 14 },
      { picture: 'child', clothes: ['#2fa8a0', '#393e41'], x: 8, foot: 17, height: 9.5, motion: 'walks' },
      { picture: 'backpack', x: 5.9, foot: 14.9, height: 3.6, motion: 'walks' },
    ],
  },
  {
    word: 'mother',
    wall: SKY,
    floor: '#c9ced6',
    pieces: [
      { picture: 'hospital', x: 22, foot: 15.2, height: 14 },
      { picture: 'ambulance', x: 27, foot: 17.6, height: 5, motion: 'drives' },
      { picture: 'woman-health-worker', x: 9, foot: 17.9, height: 12, motion: 'nods' },
    ],
  },
  {
    word: 'father',
    wall: CREAM,
    floor: PARQUET,
    pieces: [
      { picture: 'window', x: 26, foot: 8, height: 6 },
      { picture: 'man-cook', x: 10, foot: 18, height: 14.5, motion: 'nods' },
      { picture: 'cooking', x: 20, foot: 15.6, height: 7.5, motion: 'hops' },
      { picture: 'pot-of-food', x: 27.5, foot: 17, height: 6.5 },
    ],
  },
  {
    word: 'grandmother',
    wall: ROSE,
    floor: PARQUET,
    pieces: [
      { picture: 'cloud', x: 21, foot: 12.4, height: 15 },
      { picture: 'castle', x: 19, foot: 8.6, height: 5 },
      { picture: 'dragon', x: 24, foot: 8.8, height: 4, motion: 'hops' },
      { picture: 'old-woman', clothes: ['#b3366b', '#5b3a29'], x: 8.5, foot: 17.2, height: 13, motion: 'nods' },
      { picture: 'open-book', x: 8.5, foot: 15, height: 5.5 },
      { picture: 'girl', clothes: ['#f2b632', '#3f8fd2'], x: 22, foot: 17.4, height: 8 },
    ],
  },
  {
    word: 'grandfather',
    wall: SKY,
    floor: GRASS,
    pieces: [
      { picture: 'evergreen-tree', x: 4.5, foot: 14.8, height: 11 },
      { picture: 'deciduous-tree', x: 28, foot: 14.8, height: 9 },
      { picture: 'old-man', clothes: ['#64a05a', '#7a4a2b'], x: 11.5, foot: 17, height: 13.5 },
      { picture: 'dog', x: 20.5, foot: 17.4, height: 7.5, motion: 'hops' },
    ],
  },
  {
    word: 'family',
    wall: SKY,
    floor: GRASS,
    pieces: [
      { picture: 'house-with-garden', x: 10, foot: 15, height: 14 },
      { picture: 'woman', clothes: ['#e2574c', '#393e41'], x: 15.5, foot: 16.4, height: 9.5, motion: 'nods' },
      { picture: 'man', clothes: ['#3f8fd2', '#5b3a29'], x: 11.5, foot: 16.8, height: 10, motion: 'nods' },
      { picture: 'boy', clothes: ['#f2b632', '#1f4f7a'], x: 19, foot: 17, height: 7, motion: 'hops' },
      { picture: 'automobile', x: 28, foot: 17.6, height: 6.5, motion: 'drives' },
    ],
  },
]
