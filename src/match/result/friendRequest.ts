import { AppConfig } from '#/core/AppConfig'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { isOffline } from '#/core/ErrorModel'
import { BOT_ID } from '#/core/GameConstants'
import { getActiveRouteName, type Navigation } from '#/core/navigationRef'
import type { MatchUserModel } from '#/core/records/MatchUserModel'
import { sendFriendRequest } from '#/people/friendship'
import { alert } from '#/platform/alerts'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { t } from '#/texts/texts'

/** The match and what may lie over it. */
const MATCH_ROUTES = [
  'MatchV2',
  'OpponentsProfile',
  'NavigateablePopupBottomMatch',
  'NavigateablePopupCenterMatch',
  'SettingsPopupBottomMatch',
]

/**
 * Sends the opponent a friend request. The popups of a match take the place of its result, so the result that comes
 * back reads from the device whether there is a request.
 */
async function addAsFriend(store: ApplicationStore, navigation: Navigation, opponent: MatchUserModel) {
  const { logger } = store
  const [id, name] = [opponent.getUserId(), opponent.getUserName()]
  const entries = new AsyncStorageService()
  const tell = (header: string, infoText: string) => {
    const primaryButtonText = t('ALERT__OK')
    const screen = getActiveRouteName()
    // Over a slow line, the learner may have left the match, and isn't led back.
    if (screen && !MATCH_ROUTES.includes(screen)) return alert(header, infoText, [{ text: primaryButtonText }])
    navigation.navigate('NavigateablePopupCenterMatch', { cancelable: true, header, infoText, primaryButtonText })
  }
  try {
    await entries.setInvitedUser(id, true)
    if (id === BOT_ID) return
    await sendFriendRequest(store, { id, isRandomFriend: true })
  } catch (error) {
    logger.logWarning(error)
    await entries.setInvitedUser(id, false).catch((failure) => logger.logWarning(failure))
    const reason = isOffline(error) ? 'ALERT__NO_CONNECTION_MESSAGE' : 'ALERT__OTHER_ERROR_MESSAGE'
    return tell(t('ALERT__ERROR_TITLE'), t(reason))
  }
  logger.logEvent('sent-friend-request-to-random-player')
  tell(t('GLOBAL__SUCCESS'), t('EVENTTEXT__FRIEND_REQUEST_SENT', { 0: name, forkName: AppConfig.FORK_NAME }))
}

/** Asks before it does so. */
export function showPopupAddFriend(store: ApplicationStore, navigation: Navigation, opponent: MatchUserModel): void {
  navigation.navigate('NavigateablePopupCenterMatch', {
    cancelable: true,
    header: t('ALERT_MATCH__ADD_FRIEND_TITLE'),
    infoText: t('ALERT_MATCH__ADD_FRIEND', { guest: opponent.getUserName() }),
    primaryButtonText: t('GLOBAL__YES'),
    primaryButtonAfterClose: () => void addAsFriend(store, navigation, opponent),
    secondaryButtonText: t('GLOBAL__NO'),
  })
}
