import { createTasks } from '#/core/state/rootTask'
import { services } from './services'

/** What answers the state container's actions. Reminders and the feed add theirs here. */
export const startTasks = createTasks({
  createLocalDatabaseService: services.createLocalDatabaseService,
  createAsyncStorageService: services.createAsyncStorageService,
  isReminderActive: async () => false,
  isPushInviteActive: async () => false,
  watchers: [],
})
