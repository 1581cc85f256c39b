import { AppConfig } from './AppConfig'
import type { UserModel } from './records/UserModel'

/** For analytics, which takes "undefined" where the number isn't known. */
export function daysSinceFirstUse(user: UserModel): number | 'undefined' {
  const begin = user.getOnboardingTimestamp()
  return begin ? Math.floor((Date.now() - begin) / AppConfig.MILLISECONDS_IN_DAY) : 'undefined'
}
