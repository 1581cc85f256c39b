import { AppConfig } from '#/core/AppConfig'
import type { ScreenProps } from '#/core/routes'
import { useStore } from '#/core/useStore'
import { askToBeFriends } from '#/people/askToBeFriends'
import { endFriendship } from '#/people/friendship'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { t } from '#/texts/texts'
import { showFailure } from '#/ui/popups/showFailure'
import { useLoaded } from '#/ui/useLoaded'
import { useFriends } from './useFriends'

/** Whether a user is a friend or was asked already, and the questions before that changes. */
export function useFriendship({ navigation, route }: ScreenProps<'UserDetails'>) {
  const store = useStore()
  const { firebaseId, name = '' } = route.params.user
  // The other one may accept while the profile is open.
  const friends = useFriends()
  const isFriend = friends ? firebaseId in friends : !!route.params.isFriend
  const { value: isInvited = false, retry: readInvitation } = useLoaded(
    () => new AsyncStorageService().getInvitedUser(firebaseId, store.user.getFirebaseId()),
    [firebaseId],
  )

  const askForFriendship = () => askToBeFriends(store, navigation, { id: firebaseId, name }, readInvitation)

  async function unfriend() {
    try {
      await endFriendship(store, firebaseId)
    } catch (error) {
      store.logger.logWarning(error)
      return showFailure(undefined, error)
    }
    readInvitation()
  }
  const askToUnfriend = () =>
    navigation.navigate('NavigateablePopupBottom', {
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

  return { isFriend, isInvited, askForFriendship, askToUnfriend }
}
