import { useFocusEffect } from '@react-navigation/native'
import { useCallback, useState } from 'react'
import type { TargetLanguageModel } from '#/core/records/TargetLanguageModel'
import { useStore } from '#/core/useStore'
import { type BadgeRankResult, BadgesService } from '#/training/badges/BadgesService'

/** The user's rank in a course, counted again whenever the screen comes to the front. */
export function useBadgeRank(course?: TargetLanguageModel): BadgeRankResult | undefined {
  const { user, logger } = useStore()
  const [rank, setRank] = useState<BadgeRankResult>()
  useFocusEffect(
    useCallback(() => {
      if (!course) return
      let isWanted = true
      new BadgesService(logger).computeBadgeRank(user.getId(), course.getLanguage(), course.getTitle(), 0).then(
        (result) => isWanted && setRank(result),
        (error) => logger.logWarning(error),
      )
      return () => {
        isWanted = false
      }
    }, [course, user, logger]),
  )
  return rank
}
