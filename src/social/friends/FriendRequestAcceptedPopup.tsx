import type { ScreenProps } from '#/core/routes'
import { useStore } from '#/core/useStore'
import { inviteNewFriend } from '#/match/inviteToMatch'
import { readAnswer } from '#/people/friendship'
import { t } from '#/texts/texts'
import { FriendPopup } from './FriendPopup'

/** Tells of a new friend, and offers to invite them to a match. */
export function FriendRequestAcceptedPopup(screen: ScreenProps<'FriendRequestAcceptedPopup'>) {
  const store = useStore()
  const { name, id, character } = readAnswer(screen.route.params.popupData)
  return (
    <FriendPopup
      screen={screen}
      character={character}
      header={t('ALERT_TICKER__ADDED_NEW_FRIEND_TITLE')}
      text={t('ALERT_TICKER__ADDED_NEW_FRIEND_MESSAGE', { name })}
      acceptText={t('ALERT_BUTTON__YES_INVITE_NOW')}
      accept={() => inviteNewFriend(store, id, name)}
    />
  )
}
