import { getCredentials, resetCredentials, setCredentials } from '#/platform/credentials'
import type { Password, UserModel } from './records/UserModel'

/** A mail address and a password that an account is about to get. */
export interface MailLogin {
  mail: string
  password: string
}

/** An account's id, mail address and password. */
export type Owner = Pick<UserModel, 'getFirebaseId' | 'getMail' | 'getPassword'>

/** The name in an entry of the secure store. Its password is the list of the account's logins. */
const LOGINS = 'logins'

const entryOf = (firebaseId: string) => `intended.${firebaseId}`

/** The earliest first. */
async function readAll(firebaseId: string): Promise<MailLogin[]> {
  const entry = firebaseId ? await getCredentials(entryOf(firebaseId)) : null
  return entry ? JSON.parse(entry.password) : []
}

const isSame = (one: { mail: string; password: Password }, other: { mail: string; password: Password }) =>
  one.mail === other.mail && one.password === other.password

/**
 * An account changes its address and its password one after the other, and the connection can break off between the
 * two, or before the answer. So both are noted before the first request, and forgotten when the device has stored the
 * finished account. After a retry with other ones, the account may still have the earlier ones.
 */
export const IntendedAccount = {
  async note(firebaseId: string, login: MailLogin): Promise<void> {
    const earlier = (await readAll(firebaseId)).filter((other) => !isSame(other, login))
    await setCredentials(entryOf(firebaseId), LOGINS, JSON.stringify([...earlier, login]))
  },

  /** Forgets one login, which the account can't have got, or all. */
  async forget(firebaseId: string, login?: MailLogin): Promise<void> {
    const others = login ? (await readAll(firebaseId)).filter((other) => !isSame(other, login)) : []
    if (others.length === 0) return resetCredentials(entryOf(firebaseId))
    await setCredentials(entryOf(firebaseId), LOGINS, JSON.stringify(others))
  },

  /** Returns the latest login. */
  read: async (firebaseId: string): Promise<MailLogin | undefined> => (await readAll(firebaseId)).at(-1),

  /** Returns all logins that may open the user's account by now, the likeliest first. */
  async waysIn(user: Owner): Promise<{ mail: string; password: Password }[]> {
    const currentLogin = { mail: user.getMail(), password: user.getPassword() }
    const logins = [currentLogin, ...(await readAll(user.getFirebaseId()))]
    // The address may have changed, and the password not yet.
    const ways = logins.flatMap(({ mail }, last) =>
      logins.slice(0, last + 1).map(({ password }) => ({ mail, password })),
    )
    return ways.filter((way, place) => ways.findIndex((other) => isSame(other, way)) === place)
  },
}
