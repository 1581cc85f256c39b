import { useCallback } from 'react'
import { useSelector } from 'react-redux'
import type { AppState } from '#/core/state/stateContainer'
import { useStore } from '#/core/useStore'
import { filterLearnt } from './personalSenses'

/** For the lists that show the flags of the personal courses which have a word. It is another one for other courses. */
export function useFilterLearnt() {
  const store = useStore()
  const courses = useSelector((state: AppState) => state.userCourses.userCourses)
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new function has effects run again, for other courses
  return useCallback((codes: string[]) => filterLearnt(store, codes), [store, courses])
}
