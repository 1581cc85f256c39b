import type { ApplicationStore } from './ApplicationStore'
import type { UserLanguageModel } from './records/UserLanguageModel'

/** The course in which the user learns; none until the courses are loaded. */
export const activeCourseOf = ({ stateContainer }: ApplicationStore): UserLanguageModel | undefined =>
  stateContainer.getState().userCourses.activeUserCourse?.userLanguage
