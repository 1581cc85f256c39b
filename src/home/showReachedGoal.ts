import { isCurrentUser } from '#/core/isCurrentUser'
import { popUp } from '#/core/waitingPopups'
import { coursesLoaded } from './coursesLoaded'
import type { HomeStart } from './useHomeStart'

/** Tells of a goal that was reached since the last start. */
export async function showReachedGoal({ store }: Pick<HomeStart, 'store'>) {
  const { stateContainer, user } = store
  await coursesLoaded(stateContainer)
  const { milestonesService } = store
  for (const course of stateContainer.getState().userCourses.userCourses)
    await milestonesService.checkAndSetReachedMilestones(course.getLanguage(), course.getTitle())
  const milestone = await milestonesService.getReachedMilestoneByAction('PopupOnTicker')
  // Another user may have signed in meanwhile.
  if (!milestone || !isCurrentUser(store, user)) return
  popUp({ kind: 'news', key: 'goal', route: 'MilestonePopup', parameters: { milestone } })
}
