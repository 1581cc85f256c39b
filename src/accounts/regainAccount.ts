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

/** New accounts that still wait for what the device has, by the former ones. */
const prepared = new Map<string, Awaited<ReturnType<typeof registerAnonymously>>>()

/** A backup brings all to a new phone but the password, and nobody knows one that was generated. */
async function isLockedOut(user: UserModel, auth: AuthService): Promise<boolean> {
  const id = user.getFirebaseId()
  if (!id || canLogIn(user) || user.getPassword() || !(await areCredentialsLost(id))) return false
  return !(await auth.getCurrentUser(id))
}

/**
 * Makes a new account for somebody who can't come back to one that was never registered, and tells whether it did. Needs
 * the cloud.
 */
export async function prepareAccount(store: ApplicationStore, user: UserModel): Promise<boolean> {
  const { logger } = store
  const former = user.getFirebaseId()
  if (prepared.has(former) || !isHere(store, user) || !(await isLockedOut(user, new AuthService(logger)))) return false
  prepared.set(former, await whileConnected(watched(registerAnonymously(logger))))
  return true
}

/**
 * Gives the account that was prepared for somebody all that the device has of them. Their own courses get other titles, so
 * nobody may be learning meanwhile. Gives the user with that account, or nothing where none was prepared.
 */
export async function regainAccount(store: ApplicationStore, user: UserModel): Promise<UserModel | undefined> {
  const former = user.getFirebaseId()
  const account = prepared.get(former)
  if (!account || !isHere(store, user)) return undefined
  const renewed = await new LocalDatabaseService(store.logger).getUser(user.getId())
  renewed.setFirebaseId(account.uid)
  renewed.setMail(account.mail)
  renewed.setPassword(account.password)
  await moveToAccount(store, former, renewed)
  prepared.delete(former)
  return renewed
}
