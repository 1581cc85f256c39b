// Rufo by the part he plays. A line: file, sizes at which it is shown, and what he does.
import { type Picture, type Size, vh, vw } from '../lib/picture.ts'
import { rufo } from '../puppet/characters/rufo.ts'
import type { Pose } from '../puppet/Pose.ts'
import { puppet } from '../puppet/puppet.ts'

const POPUP: Size = [vw(84), vh(20)]
const FEED: Size = [40, 40]
const LESSON: Size = [vw(40), vw(40)]

const rufoDoes = (file: string, shown: readonly Size[], pose: Pose, more: Partial<Picture> = {}): Picture => ({
  file: `img/${file}`,
  shown,
  draw: () => puppet(rufo, pose),
  ...more,
})

export const pictures: Picture[] = [
  rufoDoes('matchSuccess/matchwon.png', [[vw(30), vh(15)]], {
    mood: 'cheering',
    arms: ['grip', 'fist'],
    legs: 'jump',
    thing: 'trophy',
    lean: -4,
    signs: ['confetti'],
  }),
  rufoDoes('matchSuccess/matchloose.png', [[vw(60), vh(13)]], { mood: 'brave', arms: ['belly', 'belly'], tilt: 6 }),
  rufoDoes('sticker/rufo_bell_trophy.png', [POPUP], {
    mood: 'happy',
    arms: ['grip', 'hip'],
    thing: 'bell',
    tilt: 5,
    legs: 'step',
    signs: ['ring'],
  }),
  rufoDoes('me/rufo-photo.png', [POPUP], { mood: 'wink', thing: 'camera', tilt: -7, signs: ['flash'] }),
  rufoDoes('Rufo_Calendar.png', [POPUP], { mood: 'content', arms: ['nap', 'nap'], thing: 'calendar', legs: 'sit' }),
  rufoDoes('popups/RufoTermsConditions.png', [POPUP], {
    mouth: 'flat',
    arms: ['grip', 'eye'],
    thing: 'paper',
    worn: ['glasses'],
    look: [-6, 4],
    tilt: -5,
  }),
  rufoDoes('popups/email__rufo.png', [POPUP], {
    mood: 'happy',
    arms: ['grip', 'hip'],
    thing: 'letter',
    hold: { x: -76, y: -52, turn: -10 },
    legs: 'step',
    tilt: 6,
    look: [-3, 0],
  }),
  rufoDoes('sticker/Rufo_question.png', [POPUP], {
    mood: 'thinking',
    arms: ['grip', 'scratch'],
    thing: 'lock',
    tilt: -8,
    look: [-5, 3],
    signs: ['question'],
  }),
  rufoDoes('onboarding/rufo_writing.png', [LESSON], {
    mouth: 'busy',
    thing: 'writing',
    legs: 'sit',
    look: [0, 5],
    tilt: 5,
  }),
  rufoDoes(
    'trainingSuccess/Rufo_article.png',
    [LESSON],
    { mood: 'neutral', thing: 'book', legs: 'sit', look: [0, 6] },
    { fit: 'square' },
  ),
  rufoDoes(
    'trainingSuccess/rufo_watching.png',
    [LESSON],
    { mood: 'surprised', tail: 'up', arms: ['grip', 'mouth'], thing: 'popcorn', legs: 'sit', look: [-3, -2] },
    { fit: 'square' },
  ),
  rufoDoes(
    'trainingSuccess/rufo_ghettoblaster.png',
    [LESSON],
    { mood: 'proud', thing: 'boombox', worn: ['headphones'], tilt: -8, signs: ['notes'] },
    { fit: 'square' },
  ),
  rufoDoes('onboarding/award.png', [FEED], { mood: 'cheering' }, { fit: 'circle' }),
]
