import type { User } from 'firebase/auth'
import { REFUSALS, signInAnyWay } from '#/backend/signInAnyWay'
import { ErrorConstants } from '#/core/ErrorConstants'
import type { UserModel } from '#/core/records/UserModel'
import type { AuthService } from './AuthService'
import { hasCodeOrMessage } from './describeFailure'

/** Whether the cloud refuses the account or its credentials. Other failures are temporary. */
export const isLoginRefused = (error: unknown): boolean => hasCodeOrMessage(error, ...REFUSALS)

/** Whether the cloud has no such account, or none any more. */
export const isUnknown = (error: unknown): boolean =>
  hasCodeOrMessage(error, ErrorConstants.FIREBASE.USER_NOT_FOUND.Code)

/** Returns the user's account, after a sign-in if needed. Null when the cloud has none. */
export async function findAccount(auth: AuthService, user: UserModel): Promise<User | null> {
  const id = user.getFirebaseId()
  const account = await auth.getCurrentUser(id)
  if (account) return account
  try {
    await signInAnyWay(auth, user)
  } catch (error) {
    if (isUnknown(error)) return null
    throw error
  }
  return auth.getCurrentUser(id)
}
