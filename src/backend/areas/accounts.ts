import type { User } from 'firebase/auth'
import type { FirebaseConnector } from '../FirebaseConnector'
import { signOuts } from '../signOuts'

/** A sign-in with an outside provider, as it is stored in place of a password. */
export interface ProviderCredential {
  providerId: string
  /** The provider's identity token. */
  token: string
  /** The provider's access token. */
  secret?: string
}

/** What callers learn about an account. */
export interface AccountRecord {
  uid: string
  email: string | null
}

export const accounts = {
  connector: {
    async signInWithMail(this: FirebaseConnector, mail: string, password: string): Promise<AccountRecord> {
      const { auth, signInWithEmailAndPassword } = await import('../sdk')
      return recordOf((await signInWithEmailAndPassword(auth, mail, password)).user)
    },

    async signInWithCredential(this: FirebaseConnector, credential: ProviderCredential): Promise<AccountRecord> {
      const { auth, providerCredential, signInWithCredential } = await import('../sdk')
      return recordOf((await signInWithCredential(auth, providerCredential(credential))).user)
    },

    async signOut(this: FirebaseConnector): Promise<void> {
      signOuts.count++
      const { auth, signOut } = await import('../sdk')
      await signOut(auth)
    },
  },
}

const recordOf = ({ uid, email }: User): AccountRecord => ({ uid, email })
