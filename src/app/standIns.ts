import type { BotProfile, UserServices } from '#/core/ApplicationServices'

/** In place of services whose folders aren't there yet. Each fails when it is asked for what it can't do. */
const missing = (what: string) => (): Promise<never> => Promise.reject(new Error(`The app has no ${what} yet`))

export const createUserServices = async (): Promise<UserServices> => ({
  matchService: { createMatchAndInviteUser: missing('live matches') },
  trainingService: {},
  milestonesService: {},
})

export const showMatchInvites = missing('live matches')
export const createRandomBot: () => Promise<BotProfile> = missing('live matches')

const later = async () => {}

/** Finds every course complete and every common entry up to date. */
export const createContentLoader = () => ({
  hasError: false,
  setUser() {},
  clearCache: later,
  loadMilestones: later,
  resetProgressAllWords() {},
  loadCoursesAndWords: async () => false,
  loadCoursesInitially: later,
  addNewPersonalCourses: later,
  syncTopicsAndSubtopics: later,
  addProgressAllWordsWatcher: (tell: (share: number) => void) => tell(1),
  removeProgressAllWordsWatcher() {},
  addErrorWatcher: (tell: (hasError: boolean) => void) => tell(false),
  removeErrorWatcher() {},
})

export const createCommonsLoader = () => ({
  sponsorsTask: null,
  getRemoteEntry: later,
  initializeCommons: later,
  isUrgentSyncNeeded: async () => false,
  syncCommons: async () => true,
  syncSponsors: later,
  setTranslations: later,
})
