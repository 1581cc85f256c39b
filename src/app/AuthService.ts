import type { AccountRecord, ProviderCredential } from '#/backend/areas/accounts'
import { FirebaseConnector } from '#/backend/FirebaseConnector'
import type { Logger } from '#/core/Logger'
import { UserModel } from '#/core/records/UserModel'

/** The app's one road to accounts. Made where it is needed. */
export class AuthService {
  readonly firebaseConnector: FirebaseConnector

  constructor(readonly logger: Logger) {
    this.firebaseConnector = new FirebaseConnector(new UserModel(), logger)
  }

  signInWithMail(mail: string, password: string): Promise<AccountRecord> {
    return this.firebaseConnector.signInWithMail(mail, password)
  }

  /** Gives nothing, and raises nothing, when the sign-in fails for another reason than an outdated credential. */
  async signInWithCredential(credential: ProviderCredential): Promise<AccountRecord | undefined> {
    try {
      return await this.firebaseConnector.signInWithCredential(credential)
    } catch (error) {
      if ((error as { code?: unknown } | null)?.code === 'auth/invalid-credential') throw error
    }
  }

  signOut(): Promise<void> {
    return this.firebaseConnector.signOut()
  }
}
