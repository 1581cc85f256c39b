import { readFileSync } from 'node:fs'
import { COURSES, type Course, courseKey } from './courses.mts'
import { describeFilm } from './films.mts'
import type { Texts } from './lib/groups.mts'
import { forAll } from './lib/languages.mts'
import { store } from './lib/output.mts'
import { draw, png } from './lib/pictures.mts'
import { displayNames } from './names.mts'

type Kind = 'points' | 'knownWords' | 'matches' | 'film' | 'welcome' | 'newWords'

const texts: Record<Kind, { title: Texts; text: Texts }> & Record<'playMatch' | 'train', Texts> = JSON.parse(
  readFileSync(new URL('tables/milestones.json', import.meta.url), 'utf8'),
)

const MATCH_BUTTON = { type: 'duzuduver', text: forAll(texts.playMatch), value: '' }
const TRAINING_BUTTON = { type: 'training', text: forAll(texts.train), value: '' }

/** The app shows no popup without a button. The screen after a training has its own, which goes on. */
const BUTTONS: Record<Goal['action'], object[]> = {
  Ticker: [TRAINING_BUTTON],
  PopupOnTicker: [TRAINING_BUTTON],
  PopupAfterMatch: [MATCH_BUTTON],
  PopupAfterTraining: [],
}

interface Goal {
  milestoneId: number
  groupId?: number
  course?: Pick<Course, 'language' | 'title'>
  sponsorId?: number
  milestone: { type: string; target: { amount: number; phase?: number } }
  action: 'Ticker' | 'PopupAfterTraining' | 'PopupAfterMatch' | 'PopupOnTicker'
}

export interface Achievements {
  /** The phases of the known words, by course key. */
  phases: Record<string, number[]>
  sponsor: number
  matches: number
}

const [TROPHY, SEEDLING, TREE] = ['trophy', 'seedling', 'deciduous-tree'].map(
  (name) => `/${store(`Images/Milestones/${name}.png`, png(draw(name), 480))}`,
)

const show = (kind: Kind, goal: Goal, data: { image?: string; videoPath?: object } = {}) => ({
  ...goal,
  data: {
    title: forAll(texts[kind].title),
    text: withCourse(forAll(texts[kind].text), goal),
    image: '',
    trigger: BUTTONS[goal.action],
    videoPath: '',
    ...data,
  },
})

/** A milestone may come after a training in another course: its text names its own. */
function withCourse(text: Texts, { course }: Goal): Texts {
  const names = course ? displayNames[courseKey(course)] : {}
  return Object.fromEntries(
    Object.entries(text).map(([code, each]) => [
      code,
      each.replace(/\$\{course\}/, () => names[code] ?? names.default),
    ]),
  )
}

/** By course key or sponsor id. */
export const MILESTONES = {
  ...Object.fromEntries(COURSES.map((course, index) => [courseKey(course), goalsOf(course, (index + 1) * 100)])),
  114: [
    show('matches', {
      milestoneId: 1,
      sponsorId: 114,
      milestone: { type: 'DuzuDuveresPlayedTotal', target: { amount: 5 } },
      action: 'PopupAfterMatch',
    }),
  ],
}

/** The goals of a user who has learnt for a while, all told long ago. */
export function reachedBy({ phases, sponsor, matches }: Achievements) {
  const amountOf = (type: string, known: number[], phase = 0) => {
    if (type === 'DuzuDuveresPlayedTotal') return matches
    if (type === 'VocabularyPhase') return known.filter((each) => each >= phase).length
    return known.reduce((points, each) => points + each - 1, 0)
  }
  return [...Object.keys(phases), String(sponsor)]
    .flatMap((key) => (MILESTONES as Record<string, Goal[]>)[key] ?? [])
    .filter(({ course, milestone: { type, target } }) => {
      const known = course ? phases[courseKey(course)] : []
      return amountOf(type, known, target.phase) >= target.amount
    })
    .map(({ milestoneId }) => ({ id: milestoneId, executed: true }))
}

/** The higher points of a course share one message in the feed. */
function goalsOf({ language, title, code }: Course, group: number) {
  const course = { language, title }
  const points = (amount: number) => ({ type: 'PointsCourse', target: { amount } })
  const knownWords = (milestoneId: number, amount: number) => {
    const milestone = { type: 'VocabularyPhase', target: { amount, phase: 5 } }
    return show('knownWords', { milestoneId, course, milestone, action: 'PopupAfterTraining' }, { image: TREE })
  }
  return [
    show(
      'points',
      { milestoneId: group + 1, course, milestone: points(50), action: 'PopupAfterTraining' },
      { image: TROPHY },
    ),
    show('points', { milestoneId: group + 2, groupId: group, course, milestone: points(250), action: 'Ticker' }),
    show('points', { milestoneId: group + 3, groupId: group, course, milestone: points(1000), action: 'Ticker' }),
    // Both tell the way to new words again, when learners have had days of repetitions only.
    knownWords(group + 4, 20),
    knownWords(group + 8, 30),
    show('welcome', { milestoneId: group + 5, course, milestone: points(10), action: 'PopupOnTicker' }),
    // Only repeated words get this far. From the first repetition on, due words keep new ones away.
    show(
      'newWords',
      {
        milestoneId: group + 7,
        course,
        milestone: { type: 'VocabularyPhase', target: { amount: 1, phase: 4 } },
        action: 'PopupAfterTraining',
      },
      { image: SEEDLING },
    ),
    // The courses for beginners have the words of the film.
    ...(title === 'Beginner'
      ? [
          show(
            'film',
            { milestoneId: group + 6, course, milestone: points(100), action: 'PopupAfterTraining' },
            { videoPath: describeFilm(code).path },
          ),
        ]
      : []),
  ]
}
