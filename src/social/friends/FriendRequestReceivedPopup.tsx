import { isCurrentUser } from '#/core/isCurrentUser'
import type { ScreenProps } from '#/core/routes'
import { useStore } from '#/core/useStore'
import { acceptFriendRequest, readRequest } from '#/people/friendship'
import { t } from '#/texts/texts'
import { showFailure } from '#/ui/popups/showFailure'
import { FriendPopup } from './FriendPopup'

/** Asks the user to accept a friend request. "Not now" leaves it to the feed; a failure leaves the question. */
export function FriendRequestReceivedPopup(screen: ScreenProps<'FriendRequestReceivedPopup'>) {
  const store = useStore()
  const request = screen.route.params.popupData
  const { friendData } = readRequest(request)

  async function accept() {
    const { user, logger } = store
    try {
      await acceptFriendRequest(store, request, true)
    } catch (error) {
      logger.logWarning(error)
      if (isCurrentUser(store, user)) showFailure('FRIEND_COULD_NOT_BE_ADDED', error)
      throw error
    }
  }

  return (
    <FriendPopup
      screen={screen}
      character={friendData.character}
      header={t('POPUP_TITLE__FRIEND_REQUEST')}
      text={t('POPUP_TEXT__FRIEND_REQUEST', { friendName: friendData.name ?? '' })}
      acceptText={t('BUTTON__YES_ACCEPT')}
      accept={accept}
    />
  )
}
