import { useStore } from '#/core/useStore'
import { acceptFriendRequest } from '#/people/friendship'
import { t } from '#/texts/texts'
import { tellFailure } from '#/ui/popups/tellFailure'
import { TriggerButton, type TriggerProps } from '../buttons/triggerViews'

/** Accepts the request that the event tells of. */
export function AcceptFriendRequestTrigger({ event }: TriggerProps) {
  const store = useStore()
  async function addFriend() {
    try {
      await acceptFriendRequest(store, event)
    } catch (error) {
      store.logger.logWarning(error)
      tellFailure('FRIEND_COULD_NOT_BE_ADDED', error)
    }
  }
  return <TriggerButton text={t('BUTTON__ACCEPT_FRIEND_REQUEST')} onPress={addFriend} />
}
