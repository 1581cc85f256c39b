import { getCredentials, resetCredentials, setCredentials } from '#/platform/credentials'
import { AppConfig } from './AppConfig'
import type { Password, UserModel } from './records/UserModel'

interface UserRow {
  FirebaseId?: string | null
  Mail?: string | null
  Password?: Password | null
}

async function read(firebaseId: string | null | undefined): Promise<{ mail: string; password: Password } | null> {
  const entry = firebaseId ? await getCredentials(firebaseId) : null
  return entry && { mail: JSON.parse(entry.username), password: JSON.parse(entry.password) }
}

/**
 * Mail and password lie in the device's secure store only, under the user's id on the back end, where the dictionary
 * extension finds them, too. In memory a user record may carry them.
 */
export const EncryptionHelper = {
  /** Stores mail and password, and empties them in the record: pass a copy. Without an id or either of them, does nothing. */
  async encryptUserCredentialsFromModel(user: UserModel): Promise<void> {
    const firebaseId = user.getFirebaseId()
    const mail = user.getMail()
    const password = user.getPassword()
    if (!firebaseId || !mail || !password) return
    await setCredentials(firebaseId, JSON.stringify(mail), JSON.stringify(password), AppConfig.APP_GROUP)
    user.setMail('')
    user.setPassword('')
  },

  async addCredentialsToUser(user: UserModel): Promise<void> {
    const credentials = await read(user.getFirebaseId())
    if (!credentials) return
    user.setMail(credentials.mail)
    user.setPassword(credentials.password)
  },

  async addCredentialsToUserObject(row: UserRow): Promise<void> {
    const credentials = await read(row.FirebaseId)
    if (!credentials) return
    row.Mail = credentials.mail
    row.Password = credentials.password
  },

  async addCredentialsToUsersObjects(rows: readonly UserRow[]): Promise<void> {
    for (const row of rows) await EncryptionHelper.addCredentialsToUserObject(row)
  },

  resetUserCredentials(firebaseId: string): Promise<void> {
    return resetCredentials(firebaseId)
  },
}
