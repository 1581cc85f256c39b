import { AppConfig } from './AppConfig'
import type { UserModel } from './records/UserModel'

/** As analytics wants it. */
export function daysSinceFirstUse(user: UserModel): number | 'undefined' {
  const begin = user.getOnboardingTimestamp()
  return begin ? Math.floor((Date.now() - begin) / AppConfig.MILLISECONDS_IN_DAY) : 'undefined'
}
