import { withConnectionCheck } from '#/backend/connectionCheck'
import { whileConnected } from '#/backend/database'
import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { AppConfig } from '#/core/AppConfig'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { isCurrentUser } from '#/core/isCurrentUser'
import { UserModel } from '#/core/records/UserModel'
import { areCredentialsLost } from '#/platform/credentials'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { AuthService } from './AuthService'
import { canLogIn } from './canLogIn'
import { moveToAccount } from './moveToAccount'
import { registerAnonymously } from './registerAnonymously'

/** New accounts that still wait for what the device has, by the former ones. */
const prepared = new Map<string, Awaited<ReturnType<typeof registerAnonymously>>>()

/** A backup brings all to a new phone but the password, and nobody knows one that was generated. */
async function isLockedOut(user: UserModel, auth: AuthService): Promise<boolean> {
  const id = user.getFirebaseId()
  if (!id || canLogIn(user) || user.getPassword() || !(await areCredentialsLost(id))) return false
  return !(await auth.getCurrentUser(id))
}

/**
 * For an account that was never registered here, and is unknown now. Two phones share it after a transfer: one may have
 * deleted it, or registered. Only who is signed in may ask, so somebody is for that moment.
 */
export function isRegisteredElsewhere({ logger }: ApplicationStore, user: UserModel): Promise<boolean> {
  const look = async () => {
    const { uid, mail, password } = await registerAnonymously(logger)
    try {
      return (await new FirebaseDatabaseService(new UserModel(), logger).getUserLocale(user.getFirebaseId())) !== null
    } finally {
      // Nobody else would delete it.
      await new AuthService(logger)
        .deleteCurrentUser(AppConfig.PROVIDER.ANONYMOUS, mail, password, uid)
        .catch((error) => logger.logWarning(error))
    }
  }
  return whileConnected(withConnectionCheck(look()))
}

/**
 * Makes a new account for somebody who can't come back to one that was never registered, and tells whether it did. Needs
 * the cloud. `isGone`: the cloud has none any more.
 */
export async function prepareAccount(store: ApplicationStore, user: UserModel, isGone = false): Promise<boolean> {
  const { logger } = store
  const former = user.getFirebaseId()
  if (prepared.has(former) || !isCurrentUser(store, user)) return false
  if (!isGone && !(await isLockedOut(user, new AuthService(logger)))) return false
  prepared.set(former, await whileConnected(withConnectionCheck(registerAnonymously(logger))))
  return true
}

/**
 * Gives the account that was prepared for somebody all that the device has of them. Their own courses get other titles, so
 * nobody may be learning meanwhile. Gives the user with that account, or nothing where none was prepared.
 */
export async function regainAccount(store: ApplicationStore, user: UserModel): Promise<UserModel | undefined> {
  const former = user.getFirebaseId()
  const account = prepared.get(former)
  if (!account || !isCurrentUser(store, user)) return undefined
  const renewed = await new LocalDatabaseService(store.logger).getUser(user.getId())
  renewed.setFirebaseId(account.uid)
  renewed.setMail(account.mail)
  renewed.setPassword(account.password)
  await moveToAccount(store, former, renewed)
  prepared.delete(former)
  return renewed
}
