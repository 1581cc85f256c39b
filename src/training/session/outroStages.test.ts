import { type OutroParameters, STAGE, type Stage, stagesOf, stepAfter } from './outroStages'

const { TRAINING_REMINDER, LEAGUE_PROMOTION, BADGE_UNLOCKED, SUBTOPIC_UNLOCKED } = STAGE
const flags = ['showTrainingReminder', 'showLeaguePromotion', 'showBadgeUnlocked', 'showSubtopicUnlocked']

/** All that a learner sees who always goes on. */
function walk(stages: Stage[], noLastScreen: boolean) {
  const shown = Object.fromEntries(flags.map((flag, index) => [flag, stages.includes((index + 1) as Stage)]))
  const outro = { ...shown, noLastScreen } as unknown as OutroParameters
  const road: (Stage | 'result' | 'end')[] = [stagesOf(outro)[0]]
  for (let last = road[0]; typeof last === 'number'; road.push(last)) last = stepAfter(outro, last)
  return road
}

test.each([
  [[TRAINING_REMINDER], false, [TRAINING_REMINDER, 'result']],
  [
    [TRAINING_REMINDER, LEAGUE_PROMOTION, BADGE_UNLOCKED],
    false,
    [TRAINING_REMINDER, LEAGUE_PROMOTION, BADGE_UNLOCKED, 'end'],
  ],
  [[LEAGUE_PROMOTION, BADGE_UNLOCKED], true, [LEAGUE_PROMOTION, 'result']],
  [[SUBTOPIC_UNLOCKED], true, [SUBTOPIC_UNLOCKED, 'result']],
  [[TRAINING_REMINDER, SUBTOPIC_UNLOCKED], true, [TRAINING_REMINDER, SUBTOPIC_UNLOCKED, 'result']],
])('an outro with the stages %j and `noLastScreen` %s leads through %j', (stages, noLastScreen, road) => {
  expect(walk(stages, noLastScreen)).toEqual(road)
})
