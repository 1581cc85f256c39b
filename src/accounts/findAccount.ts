import type { User } from 'firebase/auth'
import { ErrorConstants } from '#/core/ErrorConstants'
import { IntendedAccount } from '#/core/IntendedAccount'
import type { UserModel } from '#/core/records/UserModel'
import type { AuthService } from './AuthService'
import { hasMark } from './describeFailure'

const { INVALID_CREDENTIAL, NO_CONNECTION, USER_DISABLED, USER_NOT_FOUND, WRONG_PASSWORD } = ErrorConstants.FIREBASE

/** Whether the account's owner has to say again who they are. Any other failure passes by itself. */
export const isRefusal = (error: unknown): boolean =>
  hasMark(error, ...[INVALID_CREDENTIAL, USER_DISABLED, USER_NOT_FOUND, WRONG_PASSWORD].map(({ Code }) => Code))

/** There is no such account, or none any more. */
export const isUnknown = (error: unknown): boolean => hasMark(error, USER_NOT_FOUND.Code)

/** Signs the user in with what the account has by now, which a registration that broke off may have changed. */
export async function signInAnyWay<SignedIn>(
  auth: {
    signInWithMail: (...given: Parameters<AuthService['signInWithMail']>) => Promise<SignedIn>
    signInWithCredential: (...given: Parameters<AuthService['signInWithCredential']>) => Promise<SignedIn | undefined>
  },
  user: UserModel,
): Promise<SignedIn> {
  let refusal: unknown
  for (const { mail, password } of await IntendedAccount.waysIn(user))
    try {
      if (!password || typeof password === 'string') return await auth.signInWithMail(mail, password)
      const signedIn = await auth.signInWithCredential(password)
      if (signedIn) return signedIn
      throw NO_CONNECTION
    } catch (error) {
      if (!isRefusal(error)) throw error
      refusal ??= error
    }
  throw refusal
}

/** The user's account, signed in, whoever was before. Null when the cloud has none any more. */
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
