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
const newAccounts = new Map<string, Awaited<ReturnType<typeof registerAnonymously>>>()

/** Whether the user is signed out and the generated password lost: backups don't restore it. */
async function isLockedOut(user: UserModel, auth: AuthService): Promise<boolean> {
  const id = user.getFirebaseId()
  if (!id || canLogIn(user) || user.getPassword() || !(await areCredentialsLost(id))) return false
  return !(await auth.getCurrentUser(id))
}

/**
 * Whether an anonymous account that is unknown now was registered on another phone, rather than deleted: two phones
 * share one after a transfer. Asking needs a sign-in, hence a temporary account.
 */
export function isRegisteredElsewhere({ logger }: ApplicationStore, user: UserModel): Promise<boolean> {
  const look = async () => {
    const { uid, mail, password } = await registerAnonymously(logger)
    try {
      return (await new FirebaseDatabaseService(new UserModel(), logger).getUserLocale(user.getFirebaseId())) !== null
    } finally {
      // Nothing else deletes it.
      await new AuthService(logger)
        .deleteCurrentUser(AppConfig.PROVIDER.ANONYMOUS, mail, password, uid)
        .catch((error) => logger.logWarning(error))
    }
  }
  return whileConnected(withConnectionCheck(look()))
}

/**
 * Makes a new account if the user can't sign in to an unregistered one, and returns whether it did. Needs the cloud.
 * `isGone`: the cloud no longer has the old account.
 */
export async function prepareAccount(store: ApplicationStore, user: UserModel, isGone = false): Promise<boolean> {
  const { logger } = store
  const oldAccountId = user.getFirebaseId()
  if (newAccounts.has(oldAccountId) || !isCurrentUser(store, user)) return false
  if (!isGone && !(await isLockedOut(user, new AuthService(logger)))) return false
  newAccounts.set(oldAccountId, await whileConnected(withConnectionCheck(registerAnonymously(logger))))
  return true
}

/**
 * Moves the user's data to the account that `prepareAccount` has made, and returns the user with it, or undefined
 * without one. Personal courses get other titles, so no training may run meanwhile.
 */
export async function regainAccount(store: ApplicationStore, user: UserModel): Promise<UserModel | undefined> {
  const oldAccountId = user.getFirebaseId()
  const newAccount = newAccounts.get(oldAccountId)
  if (!newAccount || !isCurrentUser(store, user)) return undefined
  const renewedUser = await new LocalDatabaseService(store.logger).getUser(user.getId())
  renewedUser.setFirebaseId(newAccount.uid)
  renewedUser.setMail(newAccount.mail)
  renewedUser.setPassword(newAccount.password)
  await moveToAccount(store, oldAccountId, renewedUser)
  newAccounts.delete(oldAccountId)
  return renewedUser
}
