import { useRef, useState } from 'react'
import { ERROR_IDS } from '#/core/errorIds'
import type { ScreenProps } from '#/core/routes'
import { useStore } from '#/core/useStore'
import { useShown } from '#/ui/useShown'

export type HomeNavigation = ScreenProps['navigation']

/**
 * Loads what an overview shows: each time the learner sees it, as words become due meanwhile, and for a new record of the
 * course, which brings progress from another device. Then it looks for the next step: `next` resolves to that, or to
 * undefined if there is none or something failed.
 */
export function useOverview<List, Next>(
  course: unknown,
  load: () => Promise<List>,
  findNext: (list: List) => Promise<Next>,
) {
  const { logger } = useStore()
  const [list, setList] = useState<List>()
  const [isLoading, setIsLoading] = useState(true)
  const next = useRef<Promise<Next | undefined>>(Promise.resolve(undefined))

  useShown(() => {
    let isLatest = true
    const loaded = load()
    next.current = loaded.then(findNext).catch((error) => {
      logger.logWarning(error, ERROR_IDS.TOPICSOVERVIEW_LOAD_TOPICS_01)
      return undefined
    })
    loaded
      .then(
        (fresh) => isLatest && setList(() => fresh),
        () => {},
      )
      .finally(() => isLatest && setIsLoading(false))
    return () => {
      isLatest = false
    }
  }, [course])

  return { list, isLoading, next }
}
