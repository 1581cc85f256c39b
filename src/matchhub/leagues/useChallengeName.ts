import { useEffect, useRef } from 'react'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { loadChallengeData, TickerActions } from '#/core/state/actions'
import { useStore } from '#/core/useStore'
import { challengeKeyOf, hasJoinedThisMonth, joinChallengeLeague } from '#/match/leagueEntry'
import { t } from '#/texts/texts'
import { useToday } from '#/ui/useToday'
import { nameOfMonth } from './monthNames'

/** Everybody takes part in the month's challenge. After a failure the next visit tries again. */
async function takePart(store: ApplicationStore, challengeKey: string) {
  const { user, isConnected } = store
  if (isConnected && user.getFirebaseId() && !(await hasJoinedThisMonth(store, user)))
    await joinChallengeLeague(store, challengeKey)
}

/** Brings the figures of the month's challenge, in which the learner takes part from now on, and the latest events. */
export async function visitChallenge(store: ApplicationStore): Promise<void> {
  const { user, stateContainer, logger } = store
  const challengeKey = challengeKeyOf(store)
  await takePart(store, challengeKey).catch((error) => logger.logWarning(error))
  if (store.user.getId() !== user.getId()) return
  stateContainer.dispatch(TickerActions.updateEvents(user))
  stateContainer.dispatch(loadChallengeData(user, challengeKey))
}

/** For the screens of the month's challenge. On another day, which may be in another month, its figures come anew. */
export function useChallengeName(): string {
  const store = useStore()
  const today = useToday()
  const visited = useRef(today)
  useEffect(() => {
    if (visited.current !== today) void visitChallenge(store)
    visited.current = today
  }, [store, today])
  return t('TITLE__MONTHLY_CHALLENGE', { month: nameOfMonth(new Date().getMonth()) })
}
