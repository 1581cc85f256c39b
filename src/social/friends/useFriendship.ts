import { useState } from 'react'
import { AppConfig } from '#/core/AppConfig'
import type { ScreenProps } from '#/core/routes'
import { useStore } from '#/core/useStore'
import { endFriendship, sendFriendRequest } from '#/people/friendship'
import { alert } from '#/platform/alerts'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { t } from '#/texts/texts'
import { tellFailure } from '#/ui/popups/tellFailure'
import { useLoaded } from '#/ui/useLoaded'

const POPUP_LEAVES_MS = 600

/** The popups of a match's drawer are its own. */
const popupsOf = (route: string) =>
  route === 'OpponentsProfile'
    ? ({ center: 'NavigateablePopupCenterMatch', bottom: 'NavigateablePopupBottomMatch' } as const)
    : ({ center: 'NavigateablePopupCenter', bottom: 'NavigateablePopupBottom' } as const)

/** Whether somebody is a friend or was asked already, and the questions before that changes. */
export function useFriendship({ navigation, route }: ScreenProps<'UserDetails'>) {
  const store = useStore()
  const { firebaseId, name = '' } = route.params.user
  const popups = popupsOf(route.name)
  const [isFriend, setIsFriend] = useState(!!route.params.isFriend)
  const { value: isInvited = false, retry: readInvitation } = useLoaded(
    () => new AsyncStorageService().getInvitedUser(firebaseId),
    [firebaseId],
  )

  /** Says so when something couldn't be done. */
  async function attempt(work: () => Promise<void>): Promise<boolean> {
    try {
      await work()
      return true
    } catch (error) {
      store.logger.logWarning(error)
      tellFailure(undefined, error)
      return false
    }
  }

  async function sendRequest() {
    if (!(await attempt(() => sendFriendRequest(store, { id: firebaseId })))) return
    readInvitation()
    const header = t('GLOBAL__SUCCESS')
    const infoText = t('EVENTTEXT__FRIEND_REQUEST_SENT', { 0: name, forkName: AppConfig.FORK_NAME })
    const primaryButtonText = t('ALERT__OK')
    // Over a slow line, the learner may have gone on, and isn't led back.
    if (!navigation.isFocused()) return alert(header, infoText, [{ text: primaryButtonText }])
    navigation.navigate(popups.center, { cancelable: false, header, infoText, primaryButtonText })
  }
  const askToBeFriends = () =>
    navigation.navigate(popups.center, {
      cancelable: true,
      header: t('ALERT_MATCH__ADD_FRIEND_TITLE'),
      infoText: t('ALERT_MATCH__ADD_FRIEND', { guest: name }),
      primaryButtonText: t('GLOBAL__YES'),
      // The next popup takes this one's route, which has to have gone.
      primaryButtonAfterClose: () => setTimeout(sendRequest, POPUP_LEAVES_MS),
      secondaryButtonText: t('GLOBAL__NO'),
    })

  async function unfriend() {
    if (!(await attempt(() => endFriendship(store, firebaseId)))) return
    readInvitation()
    setIsFriend(false)
  }
  const askToUnfriend = () =>
    navigation.navigate(popups.bottom, {
      cancelable: true,
      picturePath: AppConfig.MASCOT_MAP.unfriend,
      header: t('POPUP_TITLE_REMOVE_FRIEND'),
      infoText: t('POPUP_TEXT_REMOVE_FRIEND', { friendName: name }),
      primaryColoredButton: 2,
      primaryButtonText: t('POPUP_BUTTON_REMOVE_FRIEND_CANCEL'),
      secondaryButtonText: t('POPUP_BUTTON_REMOVE_FRIEND_CONFIRM'),
      secondaryButtonStyle: 'flat',
      secondaryButtonAfterClose: unfriend,
    })

  return { isFriend, isInvited, askToBeFriends, askToUnfriend }
}
