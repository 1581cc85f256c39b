import { getCredentials, resetCredentials, setCredentials } from '#/platform/credentials'
import type { Password, UserModel } from './records/UserModel'

/** A mail address and a password that an account is about to get. */
export interface MailLogin {
  mail: string
  password: string
}

const entryOf = (firebaseId: string) => `intended.${firebaseId}`

/**
 * An account changes its address and its password one after the other, and the connection can break off between the
 * two. So both are noted before the first request, and forgotten when the device has stored the finished account.
 */
export const IntendedAccount = {
  note: (firebaseId: string, { mail, password }: MailLogin): Promise<void> =>
    setCredentials(entryOf(firebaseId), mail, password),

  forget: (firebaseId: string): Promise<void> => resetCredentials(entryOf(firebaseId)),

  async read(firebaseId: string): Promise<MailLogin | null> {
    const entry = firebaseId ? await getCredentials(entryOf(firebaseId)) : null
    return entry && { mail: entry.username, password: entry.password }
  },

  /** All that may open the user's account by now, the likeliest first. */
  async waysIn(user: UserModel): Promise<{ mail: string; password: Password }[]> {
    const [mail, password] = [user.getMail(), user.getPassword()]
    const known = { mail, password }
    const intended = await IntendedAccount.read(user.getFirebaseId())
    return intended ? [known, { mail: intended.mail, password }, intended] : [known]
  },
}
