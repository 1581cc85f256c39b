import { createTasks } from '#/core/state/rootTask'

/** What answers the state container's actions. Each folder adds its own here. */
export const startTasks = createTasks([])
