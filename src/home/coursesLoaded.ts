import type { StateContainer } from '#/core/state/stateContainer'

/** Resolves once the learner's courses are loaded. */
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
