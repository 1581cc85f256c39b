import { runExclusive } from '#/basics/runExclusive'
import { EncryptionHelper } from '#/core/EncryptionHelper'
import { type Password, UserModel } from '#/core/records/UserModel'
import type { LocalDatabaseService } from './LocalDatabaseService'
import type { UserRecord } from './sync/cloudRecord'

/** Brings what the back end keeps of a user onto this device. */
export const loginRestore = {
  /**
   * Stores the user. Data that the record lacks stays on the device, and waits for the next upload. Rejects when
   * something could not be written; the device then takes the record once more.
   *
   * Callers activate the user themselves: the user may have logged out before the back end answers. `expectedMark`
   * is as for `mergeRecord`: returns null when the record is outdated.
   */
  saveUserLogin(
    this: LocalDatabaseService,
    record: UserRecord,
    mail: string,
    password: Password,
    expectedMark?: number | null,
  ): Promise<UserModel | null> {
    const restore = async () => {
      const cloudUser = UserModel.createFromObject({ ...record.user, Mail: mail, Password: password, Active: false })
      const storedUser = await this.getUserByFirebaseId(record.user.FirebaseId)
      if (storedUser) await EncryptionHelper.encryptUserCredentialsFromModel(cloudUser)
      const user = storedUser ?? (await this.createNewUser(cloudUser))
      const hasRemoteChanges = await this.mergeRecord(user, record, expectedMark)
      return hasRemoteChanges === 'outdated' ? null : this.getUser(user.getId())
    }
    // One after the other: two logins at once would each store the same new user.
    return runExclusive('saveUserLogin', restore)
  },
}
