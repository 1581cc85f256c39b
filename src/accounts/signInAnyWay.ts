import { ErrorConstants } from '#/core/ErrorConstants'
import { IntendedAccount } from '#/core/IntendedAccount'
import type { UserModel } from '#/core/records/UserModel'
import type { AuthService } from './AuthService'
import { hasMark } from './describeFailure'

const { INVALID_CREDENTIAL, USER_DISABLED, USER_NOT_FOUND, WRONG_PASSWORD } = ErrorConstants.FIREBASE

/** Whether the account's owner has to say again who they are. Any other failure passes by itself. */
export const isRefusal = (error: unknown): boolean =>
  hasMark(error, ...[INVALID_CREDENTIAL, USER_DISABLED, USER_NOT_FOUND, WRONG_PASSWORD].map(({ Code }) => Code))

/** Signs the user in with what the account has by now, which a registration that broke off may have changed. */
export async function signInAnyWay(auth: AuthService, user: UserModel): Promise<void> {
  let refusal: unknown
  for (const { mail, password } of await IntendedAccount.waysIn(user))
    try {
      await auth.signInWithMail(mail, password as string)
      return
    } catch (error) {
      if (!isRefusal(error)) throw error
      refusal ??= error
    }
  throw refusal
}
