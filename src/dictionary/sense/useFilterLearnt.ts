import { useCallback } from 'react'
import { useSelector } from 'react-redux'
import type { AppState } from '#/core/state/stateContainer'
import { useStore } from '#/core/useStore'
import { filterLearnt } from './personalSenses'

/** Returns `filterLearnt` for the user: a new function whenever their courses change, so that lists update their flags. */
export function useFilterLearnt() {
  const store = useStore()
  const courses = useSelector((state: AppState) => state.userCourses.userCourses)
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new function has effects run again, for other courses
  return useCallback((codes: string[]) => filterLearnt(store, codes), [store, courses])
}
