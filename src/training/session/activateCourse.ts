import type { ApplicationStore } from '#/core/ApplicationStore'
import { isSameCourse } from '#/core/isSameCourse'
import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import { type ActiveCourse, setActiveUserCourse } from '#/core/state/actions'

const PATIENCE_MS = 5000

export const isOfCourse = ({ userLanguage }: ActiveCourse, wanted: UserLanguageModel): boolean =>
  isSameCourse(userLanguage, wanted)

/** Activates `wanted`. Returns the course that is active then: progress is written for that one. */
export function activateCourse({ stateContainer }: ApplicationStore, wanted?: UserLanguageModel) {
  const find = () => stateContainer.getState().userCourses.activeUserCourse ?? null
  const isThere = (course: ActiveCourse | null) => !!course && (!wanted || isOfCourse(course, wanted))
  return new Promise<ActiveCourse | null>((resolve) => {
    if (isThere(find())) return resolve(find())
    const end = () => {
      unsubscribe()
      clearTimeout(timer)
      resolve(find())
    }
    const unsubscribe = stateContainer.subscribe(() => isThere(find()) && end())
    const timer = setTimeout(end, PATIENCE_MS)
    if (wanted) stateContainer.dispatch(setActiveUserCourse(wanted))
  })
}
