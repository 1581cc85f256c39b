import { readFileSync } from 'node:fs'
import { COURSES, courseKey } from './courses.mts'
import type { Texts } from './lib/groups.mts'

const texts: Record<'points' | 'knownWords' | 'matches', { title: Texts; text: Texts }> = JSON.parse(
  readFileSync(new URL('tables/milestones.json', import.meta.url), 'utf8'),
)

/** The app shows no milestone without a button. */
const MATCH_BUTTON = { type: 'duzuduver', text: { default: 'Play a match', de: 'Ein Match spielen' }, value: '' }

interface Goal {
  milestoneId: number
  groupId?: number
  course?: { language: string; title: string }
  sponsorId?: number
  milestone: { type: string; target: { amount: number; phase?: number } }
  action: 'Ticker' | 'PopupAfterTraining' | 'PopupAfterMatch'
}

const show = (kind: keyof typeof texts, goal: Goal) => ({
  ...goal,
  data: { ...texts[kind], image: '', trigger: [MATCH_BUTTON], videoPath: '' },
})

/** By course key or sponsor id. */
export const MILESTONES = {
  ...Object.fromEntries(
    COURSES.map(({ language, title }, index) => [
      courseKey({ language, title }),
      goalsOf({ language, title }, (index + 1) * 100),
    ]),
  ),
  114: [
    show('matches', {
      milestoneId: 1,
      sponsorId: 114,
      milestone: { type: 'DuzuDuveresPlayedTotal', target: { amount: 5 } },
      action: 'PopupAfterMatch',
    }),
  ],
}

/** The higher points of a course share one message in the feed. */
function goalsOf(course: { language: string; title: string }, group: number) {
  const points = (amount: number) => ({ type: 'PointsCourse', target: { amount } })
  return [
    show('points', { milestoneId: group + 1, course, milestone: points(50), action: 'PopupAfterTraining' }),
    show('points', { milestoneId: group + 2, groupId: group, course, milestone: points(250), action: 'Ticker' }),
    show('points', { milestoneId: group + 3, groupId: group, course, milestone: points(1000), action: 'Ticker' }),
    show('knownWords', {
      milestoneId: group + 4,
      course,
      milestone: { type: 'VocabularyPhase', target: { amount: 20, phase: 5 } },
      action: 'PopupAfterTraining',
    }),
  ]
}
