import { useCallback, useEffect, useRef, useState } from 'react'
import { ERROR_IDS } from '#/core/errorIds'
import type { ScreenProps } from '#/core/routes'
import { useStore } from '#/core/useStore'
import { onComeToFront } from '#/platform/device'

export type HomeNavigation = ScreenProps['navigation']

/**
 * What an overview shows, loaded anew whenever the screen or the app comes back, as words become due meanwhile, and for
 * another record of the course, which brings what another device has learnt. What comes next is looked for after that;
 * `next` has the answer, or undefined when it can't be told.
 */
export function useOverview<List, Next>(
  navigation: HomeNavigation,
  course: unknown,
  load: () => Promise<List>,
  findNext: (list: List) => Promise<Next>,
) {
  const { logger } = useStore()
  const [list, setList] = useState<List>()
  const [isLoading, setIsLoading] = useState(true)
  const next = useRef<Promise<Next | undefined>>(Promise.resolve(undefined))
  const latest = useRef({ load, findNext, number: 0 })
  Object.assign(latest.current, { load, findNext })

  const refresh = useCallback(() => {
    const number = ++latest.current.number
    const loaded = latest.current.load()
    next.current = loaded.then(latest.current.findNext).catch((error) => {
      logger.logWarning(error, ERROR_IDS.TOPICSOVERVIEW_LOAD_TOPICS_01)
      return undefined
    })
    loaded
      .then(
        (fresh) => number === latest.current.number && setList(() => fresh),
        () => {},
      )
      .finally(() => number === latest.current.number && setIsLoading(false))
  }, [logger])

  // biome-ignore lint/correctness/useExhaustiveDependencies: another record has another list
  useEffect(refresh, [course, refresh])
  useEffect(() => {
    const stops = [navigation.addListener('focus', refresh), onComeToFront(refresh)]
    return () => {
      latest.current.number = -1
      for (const stop of stops) stop()
    }
  }, [navigation, refresh])

  return { list, isLoading, next }
}
