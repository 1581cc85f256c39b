import type { ApplicationStore } from '#/core/ApplicationStore'
import { activeCourseOf } from '#/core/activeCourse'
import { isOffline } from '#/core/ErrorModel'
import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import { showMessage } from '#/core/showMessage'
import { findPlayable, requireConnection } from './matchConditions'

/** Returns whether the invitation was sent. If not, tells the user why. */
export async function sendInvitation(
  store: ApplicationStore,
  course: UserLanguageModel,
  name: string,
  friendId: string,
  isRematch = false,
): Promise<boolean> {
  try {
    return await store.matchService.createMatchAndInviteUser(store.user, course, name, friendId, isRematch)
  } catch (error) {
    // Logged by the service.
    if (isOffline(error)) showMessage('ALERT__NEED_CONNECTION_TITLE', 'ALERT__NO_CONNECTION_MESSAGE')
    else showMessage('ALERT_MATCH__MATCH_INVITE_ERROR_TITLE', 'ALERT_MATCH__MATCH_INVITE_ERROR_MESSAGE', { name })
    return false
  }
}

let isInviting = false

/**
 * Invites another user to a match, by default in the active course, and shows the outcome. Returns whether the invitation
 * was sent. A second tap meanwhile does nothing.
 */
export async function inviteToMatch(
  store: ApplicationStore,
  friendId: string,
  name: string,
  course: UserLanguageModel | undefined = activeCourseOf(store),
  isRematch = false,
): Promise<boolean> {
  if (isInviting) return false
  isInviting = true
  try {
    if (!(await requireConnection(store))) return false
    if (!course) {
      showMessage('ALERT__NEED_TO_CHOOSE_LANGUAGE_TITLE', 'ALERT__NEED_TO_CHOOSE_LANGUAGE_MESSAGE')
      return false
    }
    if (!(await sendInvitation(store, course, name, friendId, isRematch))) return false
    showMessage('ALERT_TRIGGER__SENT_INVITE_TITLE', 'ALERT_TRIGGER__SENT_INVITE_MESSAGE', { name })
    return true
  } finally {
    isInviting = false
  }
}

/** For a popup that leaves no choice of the course, and stays open when this fails. */
export async function inviteNewFriend(store: ApplicationStore, friendId: string, name: string): Promise<void> {
  const course = await findPlayable(store)
  if (!(await inviteToMatch(store, friendId, name, course))) throw new Error('The invitation was not sent')
}
