import type { TargetLanguageModel } from '#/core/records/TargetLanguageModel'
import { useStore } from '#/core/useStore'
import { type BadgeRankResult, BadgesService } from '#/training/badges/BadgesService'
import { useLoaded } from '#/ui/useLoaded'

/** The user's rank in a course, counted again for each new record of it. */
export function useBadgeRank(course?: TargetLanguageModel): BadgeRankResult | undefined {
  const { user, logger } = useStore()
  const { value } = useLoaded(
    async () =>
      course && new BadgesService(logger).computeBadgeRank(user.getId(), course.getLanguage(), course.getTitle()),
    [course, user],
  )
  return value
}
