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
import type { AuthService } from './AuthService'
import { acceptInvitations } from './acceptInvitations'
import { findAccount } from './findAccount'
import { moveToAccount, showNewAccount } from './moveToAccount'

const { PROVIDER } = AppConfig
const INVITATIONS_PATIENCE_MS = 5000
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

/** On the device and in the cloud. */
async function storeUser(store: ApplicationStore, user: UserModel, oldAccountId: string, isNew = false): Promise<void> {
  const { logger } = store
  // If the app ends before the cloud has the user, the next start sends all.
  if (isNew) await moveToAccount(store, oldAccountId, user)
  else await new LocalDatabaseService(logger).updateUser(user)
  await whileConnected(new FirebaseDatabaseService(user, logger).updateUser(user))
}

/**
 * Makes the account that a registration has led to the user's own, on this device and in the cloud. The user gets a new
 * record: what was begun with the old one, such as a sync, must not bring back the former password.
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
  try {
    await storeUser(store, registeredUser, user.getFirebaseId(), isNew)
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
