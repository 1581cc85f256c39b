import { AppConfig } from '#/core/AppConfig'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { ErrorConstants } from '#/core/ErrorConstants'
import { IntendedAccount } from '#/core/IntendedAccount'
import type { UserModel } from '#/core/records/UserModel'
import type { AuthService } from './AuthService'
import { hasMark } from './describeFailure'
import { takeAccount } from './takeAccount'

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

/** Gives the signed-in account the address and password that it was about to get, and the user the account. */
export async function finishRegistration(store: ApplicationStore, auth: AuthService, user: UserModel): Promise<void> {
  const intended = await IntendedAccount.read(user.getFirebaseId())
  const account = intended && (await auth.getCurrentUser())
  if (!intended || account?.uid !== user.getFirebaseId()) return
  // Nothing had been changed yet: whoever wants to registers again.
  if (account.email === user.getMail()) return IntendedAccount.forget(account.uid)
  const { uid, email } = await auth.registerWithMail(intended.mail, intended.password, account, user)
  await takeAccount(store, user, AppConfig.PROVIDER.MAIL, { uid, email }, intended.password)
}
