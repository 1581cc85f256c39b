import { AppConfig } from '#/core/AppConfig'
import type { UserModel } from '#/core/records/UserModel'

/** Whether the user has a login, and so can come back to the account. */
export const canLogIn = (user: UserModel): boolean =>
  Boolean(user.getFirebaseId()) && user.getProvider() !== AppConfig.PROVIDER.ANONYMOUS
