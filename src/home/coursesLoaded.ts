import type { StateContainer } from '#/core/state/stateContainer'

/** The home is there before the learner's courses are. */
export const coursesLoaded = (stateContainer: StateContainer): Promise<void> =>
  new Promise((resolve) => {
    const check = () => {
      if (stateContainer.getState().userCourses.loadingCourses) return
      stop()
      resolve()
    }
    const stop = stateContainer.subscribe(check)
    check()
  })
