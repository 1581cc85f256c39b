import { type DictionaryItem, type PersonalWord, personalListOf, personalWords } from '#/backend/areas/dictionary'
import { isRefusal } from '#/backend/attempts'
import type { Stored } from '#/backend/database'
import { isSignedIn } from '#/backend/isSignedIn'
import { signInSilently } from '#/backend/signInSilently'
import type { Password, UserModel } from '#/core/records/UserModel'

/** The personal dictionary in the cloud. It is written in the session of the app, if there is one. */
export class FirebaseConnector {
  private readonly firebaseId: string
  private readonly mail: string
  private readonly password: Password

  constructor(user: UserModel) {
    this.firebaseId = user.getFirebaseId()
    this.mail = user.getMail()
    this.password = user.getPassword()
  }

  addToDictionary(
    firebaseId: string,
    language: string,
    title: string,
    identifier: string,
    word: Partial<PersonalWord>,
  ): Promise<void> {
    const list = personalListOf(firebaseId, language, title)
    return this.attempt(async () => {
      const number = await personalWords.reserveNumber(list)
      await personalWords.put(list, identifier, word, number)
    })
  }

  async removeFromDictionary(firebaseId: string, language: string, title: string, identifier: string): Promise<true> {
    await this.restoreSession()
    const list = personalListOf(firebaseId, language, title)
    const key = await personalWords.findKey(list, identifier)
    await this.attempt(() => personalWords.markDeleted(list, key))
    return true
  }

  async getDictionaryItemsSince(
    firebaseId: string,
    language: string,
    title: string,
    since: number,
  ): Promise<Stored<DictionaryItem> | null> {
    await this.restoreSession()
    return personalWords.changedSince(personalListOf(firebaseId, language, title), since)
  }

  /** When the cloud refuses a write, signs in and repeats it once. */
  private async attempt(write: () => Promise<void>): Promise<void> {
    await this.restoreSession()
    try {
      await write()
    } catch (error) {
      await this.errorHandler(error)
      await write()
    }
  }

  async errorHandler(error: unknown): Promise<void> {
    if (!isRefusal(error)) throw error
    await this.signInWithMail(this.mail, this.password)
  }

  private async restoreSession() {
    if (!(await isSignedIn(this.firebaseId))) await this.signInWithMail(this.mail, this.password)
  }

  /** Accounts of Google and Apple have no password: they need the app's session. */
  async signInWithMail(mail: string, password: Password): Promise<void> {
    if (!mail || typeof password !== 'string' || !password) throw new Error('There is no password to sign in with')
    const { auth, signInWithEmailAndPassword } = await import('#/backend/sdk')
    await signInSilently([mail, password], () => signInWithEmailAndPassword(auth, mail, password))
  }
}
