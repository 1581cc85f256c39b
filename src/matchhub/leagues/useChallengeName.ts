import type { ApplicationStore } from '#/core/ApplicationStore'
import { isCurrentUser } from '#/core/isCurrentUser'
import { loadChallengeData, updateEvents } from '#/core/state/actions'
import { useStore } from '#/core/useStore'
import { challengeKeyOf, takePartInChallenge } from '#/match/leagueEntry'
import { t } from '#/texts/texts'
import { useShown } from '#/ui/useShown'
import { nameOfMonth } from './monthNames'

/** Loads the figures of the month's challenge, which the learner joins now, and the latest events. */
async function visitChallenge(store: ApplicationStore): Promise<void> {
  const { user, stateContainer, logger, isConnected } = store
  const challengeKey = challengeKeyOf(store)
  // After a failure the next visit tries again.
  if (isConnected) await takePartInChallenge(store, challengeKey).catch((error) => logger.logWarning(error))
  if (!isCurrentUser(store, user)) return
  stateContainer.dispatch(updateEvents(user))
  stateContainer.dispatch(loadChallengeData(user, challengeKey))
}

/** Loads the challenge's figures whenever the screen is shown. */
export function useChallengeVisits(): void {
  const store = useStore()
  useShown(() => void visitChallenge(store))
}

/** The name of this month's challenge. It may be another month when a screen is shown again. */
export function useChallengeName(): string {
  useShown()
  return t('TITLE__MONTHLY_CHALLENGE', { month: nameOfMonth(new Date().getMonth()) })
}
