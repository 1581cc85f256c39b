import type { UserModel } from '#/core/records/UserModel'
import { AsyncStorageService } from '#/storage/AsyncStorageService'

const entries = new AsyncStorageService()
const entryOf = (user: UserModel) => `deletion.${user.getFirebaseId()}`

/**
 * Noted from the moment when the cloud may forget somebody until the device has, too. The app can end in between, and
 * whatever they learnt then would be stored nowhere: the deletion goes on in place of their next start.
 */
export const DeletionNote = {
  write: (user: UserModel) => entries.setItem(entryOf(user), true),
  forget: (user: UserModel) => entries.setItem(entryOf(user), false),
  exists: async (user: UserModel) => Boolean(await entries.getItem(entryOf(user))),
}
