import { AppConfig } from '#/core/AppConfig'
import type { EventModel } from '#/core/records/EventModel'
import type { ScreenProps } from '#/core/routes'
import { useStore } from '#/core/useStore'
import { inviteToMatch } from '#/match/inviteToMatch'
import { t } from '#/texts/texts'
import { FriendPopup } from './FriendPopup'

/** Who has accepted: an answer tells it in one of two ways. */
function readAnswer(answer: EventModel) {
  const {
    userName,
    userID,
    userCharacter = AppConfig.DEFAULT_AVATAR,
  } = answer.getOutsideTriggerValues()[0]?.value ?? {}
  const [name = '', id = '', character = AppConfig.DEFAULT_AVATAR] = answer.getEventValues()
  return userID
    ? { name: String(userName), id: String(userID), character: String(userCharacter) }
    : { name: String(name), id: String(id), character: String(character) }
}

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
      accept={async () => {
        const [course] = store.stateContainer.getState().userCourses.userCourses
        if (!(await inviteToMatch(store, id, name, course))) throw new Error('The invitation was not sent')
      }}
    />
  )
}
