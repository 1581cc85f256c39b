import type { UserModel } from '#/core/records/UserModel'
import { AsyncStorageService } from '#/storage/AsyncStorageService'

const entries = new AsyncStorageService()
const entryOf = (user: UserModel) => `deletion.${user.getFirebaseId()}`

/**
 * Marks a user whom the cloud may have deleted already, until the device has, too. The app can end in between, and new
 * progress would be stored nowhere: the deletion goes on in place of the user's next start.
 */
export const DeletionNote = {
  write: (user: UserModel) => entries.setItem(entryOf(user), true),
  forget: (user: UserModel) => entries.setItem(entryOf(user), false),
  exists: async (user: UserModel) => Boolean(await entries.getItem(entryOf(user))),
}
