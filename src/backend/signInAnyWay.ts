import { codeOf } from '#/basics/codeOf'
import { ErrorConstants } from '#/core/ErrorConstants'
import { IntendedAccount, type Owner } from '#/core/IntendedAccount'
import type { ProviderCredential } from '#/core/records/UserModel'

const { INVALID_CREDENTIAL, NO_CONNECTION, USER_DISABLED, USER_NOT_FOUND, WRONG_PASSWORD } = ErrorConstants.FIREBASE

/** After these, the account's owner has to say again who they are. Any other failure passes by itself. */
export const REFUSALS: unknown[] = [INVALID_CREDENTIAL, USER_DISABLED, USER_NOT_FOUND, WRONG_PASSWORD].map(
  ({ Code }) => Code,
)

/** Signs the user in with what the account has by now, which a registration that broke off may have changed. */
export async function signInAnyWay<SignedIn>(
  auth: {
    signInWithMail: (mail: string, password: string) => Promise<SignedIn>
    signInWithCredential: (credential: ProviderCredential) => Promise<SignedIn | undefined>
  },
  user: Owner,
): Promise<SignedIn> {
  let refusal: unknown
  for (const { mail, password } of await IntendedAccount.waysIn(user))
    try {
      if (!password || typeof password === 'string') return await auth.signInWithMail(mail, password)
      const signedIn = await auth.signInWithCredential(password)
      if (signedIn) return signedIn
      throw NO_CONNECTION
    } catch (error) {
      if (!REFUSALS.includes(codeOf(error))) throw error
      refusal ??= error
    }
  throw refusal
}
