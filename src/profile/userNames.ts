import { AppConfig } from '#/core/AppConfig'
import { alert } from '#/platform/alerts'
import { type TextKey, t } from '#/texts/texts'
import BlockedUserNames from './blockedUserNames.json'

const MIN_LENGTH = 3
export const MAX_LENGTH = 10

/** A company's new people may have longer ones. */
export const MAX_LENGTH_AT_WORK = 15

/** Returns what a field for a name keeps of a typed text. No letter is cut in two. */
export const cleanUserName = (text: string, maxLength?: number): string =>
  text
    .replace(AppConfig.USERNAME_REGEX, '')
    .slice(0, maxLength)
    .replace(/[\ud800-\udbff]$/, '')

/** Only whole names are blocked: many innocent ones hold such a word. */
export const isBlockedUserName = (name: string): boolean => BlockedUserNames.words.includes(name.toLowerCase())

/**
 * Whether others may see this name. If not, an alert says why. The `earlier` name may stay, even if it is longer than
 * new ones may be.
 */
export function checkUserName(name: string, { earlier = '', maxLength = MAX_LENGTH } = {}): boolean {
  const refuse = (title: TextKey, message: TextKey) => {
    alert(t(title), t(message))
    return false
  }
  if (name.length > maxLength && name !== earlier)
    return refuse('ALERT_CREATE_PLAYER__BAD_NAME_TITLE', 'ALERT_CREATE_PLAYER__NAME_TOO_LONG')
  if (name.length < MIN_LENGTH) return refuse('ALERT_CREATE_PLAYER__NAME_TITLE', 'ALERT_CREATE_PLAYER__NAME_MESSAGE')
  if (isBlockedUserName(name))
    return refuse('ALERT_CREATE_PLAYER__BAD_NAME_TITLE', 'ALERT_CREATE_PLAYER__BAD_NAME_MESSAGE')
  return true
}
