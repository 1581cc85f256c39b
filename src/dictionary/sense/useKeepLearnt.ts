import { useCallback } from 'react'
import { useStore } from '#/core/useStore'
import { keepLearnt } from './personalSenses'

/** For the lists that show the flags of the personal courses which have a word. */
export function useKeepLearnt() {
  const store = useStore()
  return useCallback((codes: string[]) => keepLearnt(store, codes), [store])
}
