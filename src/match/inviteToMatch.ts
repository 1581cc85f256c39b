import type { ApplicationStore } from '#/core/ApplicationStore'
import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import { alert } from '#/platform/alerts'
import { type TextKey, type TextValues, t } from '#/texts/texts'
import { hasConnection } from './matchConditions'
import { limited } from './settling'

const tell = (title: TextKey, message: TextKey, values?: TextValues) =>
  alert(t(title), t(message, values), [{ text: t('ALERT__OK') }])

let isInviting = false

/**
 * Challenges somebody to a match, by default in the active course, and tells the user what has become of it. True when
 * the invitation has been sent. A second tap meanwhile does nothing.
 */
export async function inviteToMatch(
  store: ApplicationStore,
  friendId: string,
  friendName: string,
  course: UserLanguageModel | undefined = store.stateContainer.getState().userCourses.activeUserCourse?.userLanguage,
  isRematch = false,
): Promise<boolean> {
  if (isInviting) return false
  isInviting = true
  const name = friendName
  try {
    if (!(await hasConnection(store))) return false
    if (!course) {
      tell('ALERT__NEED_TO_CHOOSE_LANGUAGE_TITLE', 'ALERT__NEED_TO_CHOOSE_LANGUAGE_MESSAGE')
      return false
    }
    await limited(store.matchService.createMatchAndInviteUser(store.user, course, name, friendId, isRematch))
    tell('ALERT_TRIGGER__SENT_INVITE_TITLE', 'ALERT_TRIGGER__SENT_INVITE_MESSAGE', { name })
    return true
  } catch (error) {
    store.logger.logWarning(error)
    tell('ALERT_MATCH__MATCH_INVITE_ERROR_TITLE', 'ALERT_MATCH__MATCH_INVITE_ERROR_MESSAGE', { name })
    return false
  } finally {
    isInviting = false
  }
}
