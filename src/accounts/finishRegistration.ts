import { AppConfig } from '#/core/AppConfig'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { IntendedAccount } from '#/core/IntendedAccount'
import type { UserModel } from '#/core/records/UserModel'
import type { AuthService } from './AuthService'
import { takeAccount } from './takeAccount'

/** Gives the signed-in account the address and password that it was about to get, and the user the account. */
export async function finishRegistration(store: ApplicationStore, auth: AuthService, user: UserModel): Promise<void> {
  const id = user.getFirebaseId()
  const intended = await IntendedAccount.read(id)
  const account = intended && (await auth.getCurrentUser(id))
  if (!intended || !account) return
  // Nothing had been changed yet: whoever wants to registers again.
  if (account.email === user.getMail()) return IntendedAccount.forget(account.uid)
  const { uid, email } = await auth.registerWithMail(intended.mail, intended.password, account, user)
  await takeAccount(store, user, AppConfig.PROVIDER.MAIL, { uid, email }, intended.password)
}
