import { whileConnected } from '#/backend/database'
import { watched } from '#/backend/pulse'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { isHere } from '#/core/isHere'
import type { UserModel } from '#/core/records/UserModel'
import { areCredentialsLost } from '#/platform/credentials'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { AuthService } from './AuthService'
import { canLogIn } from './canLogIn'
import { moveToAccount } from './moveToAccount'
import { registerAnonymously } from './registerAnonymously'

/** A backup brings all to a new phone but the password, and nobody knows one that was generated. */
async function isLockedOut(user: UserModel, auth: AuthService): Promise<boolean> {
  const id = user.getFirebaseId()
  if (!id || canLogIn(user) || user.getPassword() || !(await areCredentialsLost(id))) return false
  return !(await auth.getCurrentUser(id))
}

/**
 * Gives somebody who can't come back to an account that was never registered a new one, with all that the device has. Needs
 * the cloud. Own courses get other titles: `whenFree` waits until nobody learns them. Gives the user with that account, or
 * nothing where there is no need.
 */
export async function regainAccount(
  store: ApplicationStore,
  user: UserModel,
  whenFree = async () => {},
): Promise<UserModel | undefined> {
  const { logger } = store
  if (!isHere(store, user) || !(await isLockedOut(user, new AuthService(logger)))) return undefined
  const { uid, mail, password } = await whileConnected(watched(registerAnonymously(logger)))
  await whenFree()
  if (!isHere(store, user)) return undefined
  const renewed = await new LocalDatabaseService(logger).getUser(user.getId())
  renewed.setFirebaseId(uid)
  renewed.setMail(mail)
  renewed.setPassword(password)
  await moveToAccount(store, user.getFirebaseId(), renewed)
  return renewed
}
