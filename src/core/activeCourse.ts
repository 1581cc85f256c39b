import type { ApplicationServices } from './ApplicationServices'
import type { ApplicationStore } from './ApplicationStore'
import type { UserLanguageModel } from './records/UserLanguageModel'

/** The course in which the user learns; none until the courses are loaded. */
export const activeCourseOf = ({ stateContainer }: ApplicationStore): UserLanguageModel | undefined =>
  stateContainer.getState().userCourses.activeUserCourse?.userLanguage

/** Returns the course in which the user learnt last, or else the first one. Works before the courses are loaded. */
export async function findCurrentCourse(
  { createAsyncStorageService }: ApplicationServices,
  courses: readonly UserLanguageModel[],
): Promise<UserLanguageModel | undefined> {
  const remembered = await createAsyncStorageService().getCurrentCourse()
  const isRemembered = (course: UserLanguageModel) =>
    course.getLanguage() === remembered?.language && course.getTitle() === remembered?.title
  return courses.find(isRemembered) ?? courses[0]
}
