import type { User } from 'firebase/auth'
import { AppConfig } from '#/core/AppConfig'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { IntendedAccount } from '#/core/IntendedAccount'
import type { UserModel } from '#/core/records/UserModel'
import type { AuthService } from './AuthService'
import { takeAccount } from './takeAccount'

/** What the account was about to be registered with. */
function providerOf({ providerData }: User, mail: string) {
  const { APPLE, GOOGLE, MAIL } = AppConfig.PROVIDER
  if (mail.endsWith(`@${AppConfig.GENERATED_MAIL_DOMAIN}`)) return APPLE
  return providerData.some(({ providerId, email }) => providerId === 'google.com' && email === mail) ? GOOGLE : MAIL
}

/** Finishes a registration that broke off, with the address and password noted for it. */
export async function finishRegistration(store: ApplicationStore, auth: AuthService, user: UserModel): Promise<void> {
  const id = user.getFirebaseId()
  const intended = await IntendedAccount.read(id)
  const account = intended && (await auth.getCurrentUser(id))
  if (!intended || !account) return
  const provider = providerOf(account, intended.mail)
  // Nothing was changed yet: the user can register again.
  if (account.email === user.getMail() && provider !== AppConfig.PROVIDER.GOOGLE)
    return IntendedAccount.forget(account.uid)
  const { uid, email } = await auth.registerWithMail(intended.mail, intended.password, account, user)
  await takeAccount(store, user, provider, { uid, email }, intended.password)
}
