import { useStore } from '#/core/useStore'
import { countAsClosed } from '#/core/waitingPopups'
import { acceptFriendRequest, readRequest } from '#/people/friendship'
import { t } from '#/texts/texts'
import { showFailure } from '#/ui/popups/showFailure'
import { TriggerButton, type TriggerProps } from '../buttons/triggerViews'

/** Accepts the request that the event tells of. */
export function AcceptFriendRequestTrigger({ event }: TriggerProps) {
  const store = useStore()
  async function addFriend() {
    try {
      await acceptFriendRequest(store, event)
      const { friendId } = readRequest(event)
      countAsClosed(
        ({ parameters }) => 'popupData' in parameters && readRequest(parameters.popupData).friendId === friendId,
      )
    } catch (error) {
      store.logger.logWarning(error)
      showFailure('FRIEND_COULD_NOT_BE_ADDED', error)
    }
  }
  return <TriggerButton text={t('BUTTON__ACCEPT_FRIEND_REQUEST')} onPress={addFriend} />
}
