import { SendinBlueService } from '#/backend/SendinBlueService'
import { TimeoutHelper } from '#/basics/TimeoutHelper'
import { AppConfig } from '#/core/AppConfig'
import { daysSinceFirstUse } from '#/core/daysSinceFirstUse'
import { ERROR_IDS } from '#/core/errorIds'
import { EVENT_NAMES } from '#/core/eventNames'
import { isCurrentUser } from '#/core/isCurrentUser'
import { getActiveRouteName } from '#/core/navigationRef'
import { loadUserStatistics } from '#/core/state/actions'
import { NotificationService } from '#/notifications/NotificationService'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { pointsOf } from '../settling'
import type { LiveMatch } from './LiveMatch'
import { stickerFriendsOf } from './stickerSets'

/** For the result to be counted and celebrated before a popup covers it, in ms. */
const CELEBRATION = 4000

/** The sponsored challenge from which the match was opened counts its points, too. */
async function countForChallenge({ store, user, ownSide, cloud, params }: LiveMatch) {
  const { activeChallengeId, userChallenges } = store.stateContainer.getState().challengeV2
  const points = pointsOf(ownSide, ownSide.getResult())
  const country = String(userChallenges[activeChallengeId]?.country ?? '')
  await cloud.saveMatchIdForChallenge(user.getFirebaseId(), activeChallengeId, params.matchID)
  await new LocalDatabaseService(store.logger).saveChallengePoints(user.getId(), activeChallengeId, points)
  await cloud.saveUserChallengePoints(user.getFirebaseId(), activeChallengeId, country, points)
}

/**
 * Waits until the result was celebrated, and returns whether a popup would be seen over it. If not, the next match
 * announces what is new.
 */
async function celebrate(live: LiveMatch): Promise<boolean> {
  await TimeoutHelper.timeout(CELEBRATION)
  // While it loads, a rematch is on its way.
  return live.isOpen && !live.view.loading && getActiveRouteName() === 'MatchV2'
}

async function announceStickers(live: LiveMatch) {
  if (!(await celebrate(live))) return
  const count = stickerFriendsOf(live.view.friendIds.length)
  const isNew = await new AsyncStorageService().getShowStickerPopUpAfterMatch(live.user.getFirebaseId(), count)
  if (isNew) live.update({ showNewStickerPopUp: true })
}

async function showMilestone(live: LiveMatch) {
  const { milestonesService } = live.store
  await milestonesService.checkAndSetReachedMilestones(live.ownSide.getLanguage(), live.ownSide.getTitle())
  if (!(await celebrate(live))) return
  live.update({ milestoneForPopup: await milestonesService.getReachedMilestoneByAction('PopupAfterMatch') })
}

/** What analytics are told. */
async function logCompletion(live: LiveMatch) {
  const { store, user, ownSide } = live
  const statistics = await new LocalDatabaseService(store.logger).getStatistics(user.getId())
  live.logEvent(EVENT_NAMES.LIVE_MATCH_COMPLETED, {
    usersTotalPoints: statistics.getScore(),
    learned_vocabulary: ownSide.getScore() + ownSide.getErrors(),
    daysSinceFirstUse: daysSinceFirstUse(user),
  })
  await new AsyncStorageService().setNotFirstDuzuDuver(AppConfig.MATCH_TYPES.DEFAULT, true)
}

/**
 * Settles the own side, and then does what follows a match, each step by itself. False when the match could not be
 * settled: without a connection it waits for the next try, or for the next start of the app.
 */
export async function settleMatch(live: LiveMatch): Promise<boolean> {
  const { store, user, params } = live
  const warn = live.warn('MATCH_TOO_MANY_RETRIES')
  try {
    live.update({ match: await store.matchService.syncMatch(params.matchID, live.view.match) })
  } catch (error) {
    warn(error)
  }
  if (!live.ownSide.hasCollectedPoints()) return false
  // Skip the rest after a change of user.
  if (!isCurrentUser(store, user)) return true

  live.hasSettled = true
  store.stateContainer.dispatch(loadUserStatistics(user))
  if (params.navigatedFrom === 'ChallengesTab') countForChallenge(live).catch(warn)
  announceStickers(live).catch(warn)
  showMilestone(live).catch(warn)
  if (user.getAcceptedOptInInfo() && AppConfig.ENABLE_SENDINBLUE)
    new SendinBlueService(store).updateLastMatchPlayed().catch(warn)
  new NotificationService(store).scheduleNotifications('afterMatch').catch(warn)
  logCompletion(live).catch(live.warn(ERROR_IDS.MATCH_FINISH_MATCH_01))
  return true
}
