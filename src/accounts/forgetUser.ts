import { codeOf } from '#/basics/codeOf'
import type { Logger } from '#/core/Logger'
import type { UserModel } from '#/core/records/UserModel'
import { SharedStorageService } from '#/core/SharedStorageService'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { ProfilePictureHelper } from '#/ui/people/ProfilePictureHelper'

const NO_USER = 2200

/** Removes somebody from the device. What other windows have removed already is as good. */
export async function forgetUser(user: UserModel, logger: Logger): Promise<void> {
  const id = user.getFirebaseId()
  if (id) {
    await new SharedStorageService().removeUser(id)
    await ProfilePictureHelper.removePhoto(id)
  }
  try {
    // Last, so that a second try can finish the work.
    await new LocalDatabaseService(logger).deleteUser(user.getId())
  } catch (error) {
    if (codeOf(error) !== NO_USER) throw error
  }
}
