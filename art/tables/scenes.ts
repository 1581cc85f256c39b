// Pictures in which several appear, or one with much around.
import { C, pale } from '../colours.ts'
import { emoji } from '../lib/emoji.ts'
import { type Picture, vw } from '../lib/picture.ts'
import { at, box, type Colour, circle, group, type Shape } from '../lib/shapes.ts'
import { cat } from '../puppet/characters/cat.ts'
import { devil } from '../puppet/characters/devil.ts'
import { fox } from '../puppet/characters/fox.ts'
import { panda } from '../puppet/characters/panda.ts'
import { rufo } from '../puppet/characters/rufo.ts'
import { puppet } from '../puppet/puppet.ts'
import { SIGNS } from '../puppet/signs.ts'
import { oneColour } from '../shapes/oneColour.ts'
import { bubble, phone, podium, topics, wordCard } from '../shapes/screens.ts'
import { acorn, note, spark, star } from '../shapes/signs.ts'
import { questionMark, trophy } from '../shapes/things.ts'

const bolt = (x: number, y: number, size: number) => group(SIGNS.bolt(), { x, y, scale: size, pivot: [-96, -172] })

const collage = (): Shape[] => [
  at(-132, 6, phone(topics(['hamburger', 'bus', 'house-with-garden', 'soccer-ball'])), -9, 0.92),
  at(132, 6, phone(wordCard('umbrella')), 9, 0.92),
  at(0, -6, phone(wordCard('dog-face')), 0, 1.1),
  at(-70, 146, puppet(rufo, { mood: 'happy', arms: ['wave', 'hip'], legs: 'step', tail: 'none', tilt: -5 }), 0, 0.78),
  at(-196, -100, [spark(1.6)]),
  at(198, -112, acorn(), 14, 1.1),
]

const question: Shape[] = [box(-34, -88, 68, 62, 12, C.white), at(0, -57, emoji('bicycle', 50))]

const match = (): Shape[] => [
  at(-72, -30, phone(question, pale(C.green, 0.25)), -7),
  at(72, -30, phone(question, '#d7edfd'), 7),
  at(-76, 104, puppet(rufo, { mood: 'grinning', arms: ['fist', 'hip'], tail: 'none', tilt: 4, look: [5, 0] }), 0, 0.72),
  at(76, 104, puppet(cat, { mood: 'sly', arms: ['hip', 'fist'], tail: 'none', tilt: -4, look: [-5, 0] }), 0, 0.72),
  bolt(0, -78, 1.6),
]

const languages = (): Shape[] => [
  ...puppet(rufo, { mood: 'singing', thing: 'globe', tail: 'none' }),
  at(-128, -196, bubble('Hello!', C.blue, C.white, true)),
  at(126, -206, bubble('¡Hola!', C.gold, C.woodDark)),
  at(-136, -124, bubble('Ciao!', C.green, C.white, true)),
  at(140, -136, bubble('Salut!', C.red, C.white)),
  at(128, -66, bubble('Olá!', C.night, C.white)),
  at(-124, -54, bubble('Hej!', C.pink, C.white, true)),
]

const winners = (): Shape[] => [
  ...Array.from({ length: 26 }, (_, i) => {
    const [x, y] = [((i * 89) % 440) - 220, -((i * 53) % 150) - 90]
    const colour = [C.green, C.blue, C.gold, C.pink][i % 4]
    return at(x, y, [i % 3 ? box(-6, -3.5, 12, 7, 2, colour) : circle(0, 0, 5, colour)], i * 37)
  }),
  at(-84, -66, puppet(panda, { mood: 'proud', arms: ['up', 'hip'], tail: 'none' }), 0, 0.5),
  at(84, -48, puppet(fox, { mood: 'wink', arms: ['hip', 'victory'], tail: 'none' }), 0, 0.5),
  at(0, -96, puppet(rufo, { mood: 'cheering', thing: 'bigTrophy', tail: 'none' }), 0, 0.62),
  ...podium(),
]

const whoWon = (): Shape[] => [
  at(-84, -66, oneColour(puppet(panda, { arms: ['hip', 'hip'], tail: 'none' }), C.paperDark), 0, 0.5),
  at(84, -48, oneColour(puppet(cat, { arms: ['hip', 'hip'], tail: 'none' }), C.paperDark), 0, 0.5),
  at(0, -96, oneColour(puppet(devil, { arms: ['up', 'up'], tail: 'none' }), C.grey), 0, 0.6),
  at(-84, -134, questionMark(C.white), 0, 0.6),
  at(84, -116, questionMark(C.white), 0, 0.6),
  at(0, -178, questionMark(C.white), 0, 0.75),
  ...podium(),
]

const PODIUM_SIZE = [vw(100) - 64, ((vw(100) - 64) * 9) / 16] as const

/** Beside an invitation among the notices of a phone. The cloud delivers them. */
const invitation = (name: string, ground: Colour, drawing: () => Shape[]): Picture => ({
  file: `../local-cloud/content/files/Images/Invitations/${name}.jpg`,
  shown: [[96, 96]],
  fit: 'square',
  margin: 0.08,
  ground,
  draw: drawing,
})

export const pictures: Picture[] = [
  invitation('can_you_beat', '#dcd3f5', () => puppet(devil, { portrait: true, mood: 'wicked' })),
  invitation('wants_to_play', pale(C.green, 0.35), () =>
    puppet(rufo, { mood: 'grinning', thing: 'gamepad', tail: 'none' }),
  ),
  invitation('is_waiting', '#d7edfd', () => puppet(panda, { mood: 'bored', thing: 'hourglass' })),
  { file: 'img/onboarding/start-learn.png', shown: [[vw(100), vw(70)]], draw: collage, colours: 64 },
  { file: 'img/onboarding/start-match.png', shown: [[vw(65), vw(70)]], draw: match, colours: 64 },
  { file: 'img/onboarding/start-languages.png', shown: [[vw(70), vw(70)]], draw: languages, colours: 64 },
  { file: 'img/challengeLeague/challengeOverview.png', shown: [PODIUM_SIZE], fit: 16 / 9, draw: winners },
  { file: 'img/challengeLeague/hallOfFame.png', shown: [[vw(60) - 32, 0.6 * (vw(60) - 32)]], draw: whoWon },
  {
    file: 'img/challengeLeague/duzuduveroverview.png',
    shown: [
      [120, 100],
      [80, 60],
    ],
    draw: () => [
      at(-74, 0, puppet(rufo, { portrait: true, mood: 'grinning', tilt: 5 })),
      at(92, 8, puppet(devil, { portrait: true, mood: 'wicked', tilt: -5 })),
      bolt(6, -196, 1.5),
      at(6, -30, trophy(), 0, 1.2),
    ],
  },
  {
    file: 'img/challengeLeague/bestGames.png',
    shown: [[120, 80]],
    draw: () => [
      at(-70, 0, puppet(cat, { portrait: true, mood: 'cheering', tilt: -6 })),
      at(70, 0, puppet(rufo, { portrait: true, mood: 'cheering', tilt: 6 })),
      at(-72, -38, [star(32, C.gold)], -12),
      at(0, -30, [star(44, C.gold)]),
      at(72, -38, [star(32, C.gold)], 12),
    ],
  },
  {
    file: 'img/rufo_default_audio_thumbnail.png',
    shown: [[vw(100), (vw(100) * 9) / 16]],
    frame: { x: -220, y: -250, width: 440, height: 247.5 },
    ground: pale(C.green, 0.35),
    draw: () => [
      ...[-196, -168, -140, 140, 168, 196].map((x, i) => {
        const height = [50, 96, 70, 84, 110, 46][i]
        return box(x - 8, -126 - height / 2, 16, height, 8, C.green)
      }),
      ...puppet(rufo, { mood: 'content', worn: ['headphones'], tail: 'none', arms: ['cheek', 'cheek'] }),
      at(-112, -206, note(C.greenDark), -8, 1.2),
      at(112, -214, note(C.greenDark), 8, 1),
    ],
  },
]
