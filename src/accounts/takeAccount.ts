import type { AccountRecord } from '#/backend/areas/accounts'
import { whileConnected } from '#/backend/database'
import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { AppConfig } from '#/core/AppConfig'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { bestEffort } from '#/core/bestEffort'
import { ERROR_IDS } from '#/core/errorIds'
import { EVENT_NAMES } from '#/core/eventNames'
import { IntendedAccount } from '#/core/IntendedAccount'
import { isCurrentUser } from '#/core/isCurrentUser'
import type { Password, UserModel } from '#/core/records/UserModel'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { AuthService } from './AuthService'
import { acceptInvitations } from './acceptInvitations'
import { findAccount } from './findAccount'
import { moveToAccount, showNewAccount } from './moveToAccount'

const { PROVIDER } = AppConfig
const INVITATIONS_PATIENCE_MS = 5000
const DELETION_PATIENCE_MS = 5000
export type Provider = (typeof PROVIDER)['MAIL' | 'GOOGLE' | 'APPLE']

const finishedEvents: Record<Provider, string> = {
  [PROVIDER.MAIL]: EVENT_NAMES.FIRST_REGISTRATION_FINISHED_MAIL,
  [PROVIDER.GOOGLE]: EVENT_NAMES.FIRST_REGISTRATION_FINISHED_GOOGLE,
  [PROVIDER.APPLE]: EVENT_NAMES.FIRST_REGISTRATION_FINISHED_APPLE,
}

/**
 * The account that the user has been learning with, for registration to go on with. Null when there is none: then a new
 * one is made.
 */
export async function getAccountOf(user: UserModel, auth: AuthService) {
  const id = user.getFirebaseId()
  // After an offline start, the user is signed out, or another one is still signed in.
  const canSignIn = id && user.getMail() && typeof user.getPassword() === 'string'
  return canSignIn ? findAccount(auth, user) : auth.getCurrentUser(id)
}

/** If this fails, the user keeps the old account, and can register again with the same address. */
async function moveToNewAccount(store: ApplicationStore, oldAccountId: string, user: UserModel): Promise<void> {
  const { logger } = store
  try {
    await moveToAccount(store, oldAccountId, user)
  } catch (error) {
    logger.logWarning(error, ERROR_IDS.ONBOARDINGREGISTRATION_SYNC_ERROR_01)
    const login = [user.getProvider(), user.getMail(), user.getPassword()] as const
    const deleteNew = () => new AuthService(logger).deleteCurrentUser(...login, user.getFirebaseId())
    await bestEffort(logger, deleteNew, DELETION_PATIENCE_MS)
    throw error
  }
}

/**
 * Makes a registration's account the user's own, on this device and in the cloud. The user gets a new record: what was
 * begun with the old one, such as a sync, must not bring back the former password.
 */
export async function takeAccount(
  store: ApplicationStore,
  user: UserModel,
  provider: Provider,
  { uid, email, isNew }: AccountRecord,
  password: Password,
): Promise<void> {
  const { logger } = store
  const registeredUser = await new LocalDatabaseService(logger).getUser(user.getId())
  registeredUser.setFirebaseId(uid)
  registeredUser.setMail(email ?? '')
  registeredUser.setOnboardingCompleted(true)
  registeredUser.setProvider(provider)
  registeredUser.setPassword(password)
  if (isNew) await moveToNewAccount(store, user.getFirebaseId(), registeredUser)
  try {
    if (!isNew) await new LocalDatabaseService(logger).updateUser(registeredUser)
    // If the app ends before the cloud has the user, the next start sends all.
    await whileConnected(new FirebaseDatabaseService(registeredUser, logger).updateUser(registeredUser))
    await IntendedAccount.forget(uid)
    await bestEffort(logger, () => acceptInvitations(store, registeredUser), INVITATIONS_PATIENCE_MS)
    logger.logEvent(finishedEvents[provider], {})
  } catch (error) {
    logger.logWarning(error, ERROR_IDS.ONBOARDINGREGISTRATION_SYNC_ERROR_01)
    throw error
  } finally {
    if (isCurrentUser(store, user)) {
      if (isNew) await showNewAccount(store, registeredUser)
      else {
        await store.setUser(registeredUser)
        store.setMatchInviteHandler()
      }
    }
  }
}
