import { watchChallenges } from '#/challenges/challengeTasks'
import { createTasks } from '#/core/state/rootTask'
import { watchMonthlyChallenge } from '#/matchhub/monthlyChallenge'
import { watchTicker } from '#/social/feed/tickerTasks'

/** What answers the state container's actions. Each folder adds its own here. */
export const startTasks = createTasks([watchTicker, watchChallenges, watchMonthlyChallenge])
