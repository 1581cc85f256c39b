import { TimeoutHelper } from '#/basics/TimeoutHelper'
import { AppConfig } from '#/core/AppConfig'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { BOT_ID } from '#/core/GameConstants'
import { type Navigation, notePlace } from '#/core/navigationRef'
import { alert } from '#/platform/alerts'
import { t } from '#/texts/texts'
import { reasonOf } from '#/ui/popups/showFailure'
import { type Person, sendFriendRequest } from './friendship'

const POPUP_LEAVES_MS = 600

/**
 * Asks the user whether to send a friend request, sends it, and shows the result. `readInvitation` is called when the
 * device has noted the request, and again when it was sent or has failed.
 */
export function askToBeFriends(
  store: ApplicationStore,
  navigation: Navigation,
  person: Person & { name: string },
  readInvitation = () => {},
): void {
  const { id, name, isRandomFriend } = person
  const isStillThere = notePlace()
  const tell = (header: string, infoText: string) => {
    readInvitation()
    const primaryButtonText = t('ALERT__OK')
    // On a slow connection, the user may have gone on, perhaps into the next match: don't lead back.
    if (isStillThere())
      navigation.navigate('NavigateablePopupCenter', { cancelable: true, header, infoText, primaryButtonText })
    else alert(header, infoText, [{ text: primaryButtonText }])
  }

  async function send() {
    // What lies beneath the question has to be in front again.
    const popupGone = TimeoutHelper.timeout(POPUP_LEAVES_MS)
    try {
      await sendFriendRequest(store, person, readInvitation)
    } catch (error) {
      store.logger.logWarning(error)
      await popupGone
      return tell(t('ALERT__ERROR_TITLE'), t(reasonOf(error)))
    }
    // Bots never answer. After a match, the mark at the opponent says enough.
    if (isRandomFriend && id === BOT_ID) return
    if (isRandomFriend) store.logger.logEvent('sent-friend-request-to-random-player')
    await popupGone
    tell(t('GLOBAL__SUCCESS'), t('EVENTTEXT__FRIEND_REQUEST_SENT', { 0: name, forkName: AppConfig.FORK_NAME }))
  }

  navigation.navigate('NavigateablePopupCenter', {
    cancelable: true,
    header: t('ALERT_MATCH__ADD_FRIEND_TITLE'),
    infoText: t('ALERT_MATCH__ADD_FRIEND', { guest: name }),
    primaryButtonText: t('GLOBAL__YES'),
    primaryButtonAfterClose: () => void send(),
    secondaryButtonText: t('GLOBAL__NO'),
  })
}
