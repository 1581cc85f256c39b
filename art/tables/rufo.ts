// Rufo by the part he plays: the file, the sizes at which it is shown, and what he does.
import { C } from '../colours.ts'
import { emoji } from '../lib/emoji.ts'
import { type Picture, type Size, vh, vw } from '../lib/picture.ts'
import { at, box, ellipse, type Shape } from '../lib/shapes.ts'
import { rufo } from '../puppet/characters/rufo.ts'
import type { Pose } from '../puppet/Pose.ts'
import { puppet } from '../puppet/puppet.ts'
import { again } from '../shapes/screens.ts'
import { acorn, spark, star } from '../shapes/signs.ts'
import { trophy } from '../shapes/things.ts'

const POPUP: Size = [vw(84), vh(20)]
const FEED: Size = [40, 40]
const LESSON: Size = [vw(40), vw(40)]
const INTRO: Size = [vw(70) - 32, ((vw(70) - 32) * 9) / 16]

const picture = (file: string, shown: Size, draw: () => Shape[], more: Partial<Picture> = {}): Picture => ({
  file: `img/${file}`,
  shown: [shown],
  draw,
  ...more,
})
const rufoDoes = (file: string, shown: Size, pose: Pose, more: Partial<Picture> = {}): Picture =>
  picture(file, shown, () => puppet(rufo, pose), more)

export const pictures: Picture[] = [
  // Matches
  rufoDoes('onboarding/award.png', FEED, { portrait: true, mood: 'cheering', worn: ['crown'] }, { fit: 'circle' }),
  rufoDoes('matchSuccess/matchwon.png', [vw(30), vh(15)], {
    mood: 'cheering',
    arms: ['grip', 'fist'],
    legs: 'jump',
    thing: 'trophy',
    tail: 'none',
    signs: ['sparkles'],
  }),
  rufoDoes('matchSuccess/matchdraw.png', [vw(50), vh(13)], {
    mood: 'thinking',
    mouth: 'smirk',
    thing: 'scales',
    legs: 'together',
    tail: 'none',
  }),
  rufoDoes('matchSuccess/matchloose.png', [vw(50), vh(13)], {
    mood: 'brave',
    legs: 'sit',
    arms: ['belly', 'belly'],
    tilt: 6,
  }),
  picture('rufo_trophy.png', [vw(60), vh(20)], () => [
    at(-118, 0, [
      ellipse(0, -4, 70, 9, C.paper),
      at(0, -78, trophy(), 0, 2),
      at(-66, -150, [spark(1.3)]),
      at(58, -156, [spark(0.9)]),
    ]),
    ...puppet(rufo, { mood: 'starry', mouth: 'smile', arms: ['out', 'heart'], look: [-5, -1], tail: 'high' }),
  ]),
  // Questions and notices
  rufoDoes('sticker/rufo_bell_trophy.png', POPUP, {
    mood: 'happy',
    arms: ['grip', 'hip'],
    thing: 'bell',
    tilt: 5,
    legs: 'step',
    signs: ['ring'],
  }),
  rufoDoes('me/rufo-photo.png', POPUP, { mood: 'wink', thing: 'camera', tilt: -7, signs: ['flash'] }),
  rufoDoes('Rufo_Calendar.png', POPUP, { mood: 'content', thing: 'calendar', arms: ['grip', 'nap'], legs: 'sit' }),
  rufoDoes('popups/RufoTermsConditions.png', POPUP, {
    mouth: 'flat',
    arms: ['grip', 'chin'],
    thing: 'paper',
    worn: ['glasses'],
    look: [-5, 3],
    tilt: -5,
  }),
  rufoDoes('popups/email__rufo.png', POPUP, {
    mood: 'happy',
    arms: ['grip', 'hip'],
    thing: 'letter',
    legs: 'step',
    tilt: 6,
    look: [-3, 0],
  }),
  rufoDoes('sticker/Rufo_question.png', POPUP, {
    mood: 'thinking',
    thing: 'lock',
    tilt: -8,
    look: [-5, 2],
    signs: ['question'],
  }),
  // First steps
  rufoDoes('onboarding/ruforecommendations.png', [vw(60), vh(25)], {
    mood: 'wink',
    arms: ['grip', 'hip'],
    thing: 'course',
    tilt: -5,
    legs: 'step',
  }),
  picture(
    'onboarding/rufostars.png',
    [vw(60), vw(60)],
    () => [
      at(-126, -186, [star(30, C.gold)], -16),
      at(112, -196, [star(36, C.gold)], 12),
      at(-122, -76, [star(19, C.goldDark)], 10),
      at(122, -92, [star(24, C.goldDark)], -10),
      at(-46, -244, [star(21, C.goldDark)], 8),
      ...puppet(rufo, { mood: 'starry', arms: ['up', 'up'], legs: 'jump', tail: 'none', signs: ['shadow'] }),
    ],
    { fit: 'square' },
  ),
  rufoDoes('rufoglasses.png', [vw(40), vw(40)], {
    mood: 'thinking',
    mouth: 'smirk',
    arms: ['grip', 'hip'],
    thing: 'magnifier',
    worn: ['glasses'],
    look: [-4, 2],
    tail: 'none',
  }),
  rufoDoes('onboarding/rufo_writing.png', LESSON, {
    mood: 'busy',
    thing: 'writing',
    legs: 'sit',
    look: [0, 5],
    tilt: 5,
    tail: 'none',
  }),
  // Training
  picture(
    'trainingSuccess/Rufo_chart.png',
    INTRO,
    () => [
      ...[C.sky, C.blue, C.green].map((colour, i) => box(-262 + i * 56, -62 - i * 48, 44, 62 + i * 48, 9, colour)),
      at(-128, -190, acorn(), 8, 1.3),
      ...puppet(rufo, { mood: 'happy', arms: ['point', 'hip'], look: [-5, -1], legs: 'step' }),
    ],
    { fit: 16 / 9 },
  ),
  picture(
    'trainingSuccess/Rufo_repetition.png',
    INTRO,
    () => [
      at(-186, -112, [...again(78, C.green), at(0, 4, acorn(), 0, 2.5)]),
      ...puppet(rufo, { mood: 'happy', arms: ['out', 'hip'], look: [-5, 0] }),
    ],
    { fit: 16 / 9 },
  ),
  picture(
    'trainingSuccess/rufo_watching.png',
    LESSON,
    () => [
      ...puppet(rufo, { mood: 'surprised', tail: 'up', thing: 'popcorn', legs: 'sit', look: [-3, -2] }),
      at(-96, -186, emoji('clapper-board', 72), -10),
    ],
    { fit: 'square' },
  ),
  rufoDoes(
    'trainingSuccess/rufo_ghettoblaster.png',
    LESSON,
    {
      mood: 'proud',
      thing: 'boombox',
      worn: ['headphones'],
      tilt: -8,
      signs: ['notes'],
      tail: 'none',
    },
    { fit: 'square' },
  ),
  rufoDoes(
    'trainingSuccess/Rufo_article.png',
    LESSON,
    { thing: 'newspaper', legs: 'sit', look: [0, 5], worn: ['glasses'] },
    { fit: 'square' },
  ),
]
