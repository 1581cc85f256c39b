import { codeOf } from '#/basics/codeOf'
import { bestEffort } from '#/core/bestEffort'
import { personalTitle } from '#/core/courseTitle'
import type { Logger } from '#/core/Logger'
import type { UserModel } from '#/core/records/UserModel'
import { SharedStorageService } from '#/core/SharedStorageService'
import { ReminderService } from '#/notifications/ReminderService'
import { list, remove } from '#/platform/files'
import { deletePhotos } from '#/platform/photos'
import { deleteRecordings } from '#/platform/recording'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { ProfilePictureHelper } from '#/ui/people/ProfilePictureHelper'
import { endPushes } from './endPushes'

const NO_USER = 2200
const CLOUD_PATIENCE_MS = 3000

/** The pictures and sounds of the user's own words lie in a folder for each language and course. */
export async function ownFolders(firebaseId: string): Promise<string[]> {
  const folders: string[] = []
  for (const language of await list('/'))
    for (const course of await list(`/${language}`))
      if (course.startsWith(personalTitle(firebaseId, ''))) folders.push(`/${language}/${course}`)
  return folders
}

/** Removes a user from the device, but keeps the account. */
export async function forgetUser(user: UserModel, logger: Logger): Promise<void> {
  await bestEffort(logger, () => endPushes(user), CLOUD_PATIENCE_MS)
  await forgetDeletedUser(user, logger)
  // The next learner's start replaces these reminders. Without a learner, they would come every week.
  if ((await new LocalDatabaseService(logger).getUsers()).length === 0)
    await new ReminderService().clearSponsorReminders()
}

/** Removes a user whose account is gone from the device. Another window may have done so already. */
export async function forgetDeletedUser(user: UserModel, logger: Logger): Promise<void> {
  const id = user.getFirebaseId()
  if (id) {
    await new SharedStorageService().removeUser(id)
    await ProfilePictureHelper.removePhoto(id)
    for (const folder of await ownFolders(id)) await remove(folder)
  }
  await deleteRecordings()
  await deletePhotos()
  try {
    // Last, so that a retry can finish the work.
    await new LocalDatabaseService(logger).deleteUser(user.getId())
  } catch (error) {
    if (codeOf(error) !== NO_USER) throw error
  }
}
