import { FirebaseStorageService } from '#/backend/FirebaseStorageService'
import { photoPath } from '#/backend/photoPath'
import { runExclusive } from '#/basics/runExclusive'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { bestEffort } from '#/core/bestEffort'
import { personalTitle } from '#/core/courseTitle'
import { EncryptionHelper } from '#/core/EncryptionHelper'
import type { Logger } from '#/core/Logger'
import { UserModel } from '#/core/records/UserModel'
import { SharedStorageService } from '#/core/SharedStorageService'
import { initTickerEventsHandler } from '#/core/state/actions'
import { move } from '#/platform/files'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { ProfilePictureHelper } from '#/ui/people/ProfilePictureHelper'
import { ownFolders } from './forgetUser'

/** Forgets open matches: with a new id, a home player counts as the guest, and would settle the opponent's side. */
async function forgetOpenMatches(userId: number): Promise<void> {
  const entries = new AsyncStorageService()
  for (const matchId of Object.keys((await entries.getAsyncDuzuduveres(userId)) ?? {}))
    await entries.removeAsyncDuzuduver(userId, matchId)
}

/** If this fails, the user still has the words. */
async function moveFiles(oldAccountId: string, newAccountId: string, logger: Logger): Promise<void> {
  const [from, to] = [personalTitle(oldAccountId, ''), personalTitle(newAccountId, '')]
  for (const folder of await ownFolders(oldAccountId)) await move(folder, folder.replace(from, to))
  const entries = new AsyncStorageService()
  const course = await entries.getCurrentCourse()
  if (course?.title.startsWith(from)) await entries.setCurrentCourse(course.language, course.title.replace(from, to))
  await new SharedStorageService().moveUser(oldAccountId, newAccountId)
  await new LocalDatabaseService(logger).removeOwnCourses(oldAccountId)
}

async function copyPhoto(store: ApplicationStore, oldAccountId: string, newAccountId: string): Promise<void> {
  const photo = await ProfilePictureHelper.getFriendProfilePicture(oldAccountId, store)
  if (photo) await new FirebaseStorageService().uploadImage(photo, photoPath(newAccountId))
}

/**
 * Moves the user's data on this device to a new account. The old one, which they can't sign in to, stays as it is:
 * another device may still use it. The next upload sends all to the cloud.
 */
export async function moveToAccount(store: ApplicationStore, oldAccountId: string, user: UserModel): Promise<void> {
  const { logger } = store
  const [userId, newAccountId] = [user.getId(), user.getFirebaseId()]
  const database = new LocalDatabaseService(logger)
  // Its league knows the former account only.
  user.setQuorvoLeague('')
  user.setQuorvoLeaguePoints(-1)
  // If the password can't be stored, the device keeps the old account.
  await EncryptionHelper.encryptUserCredentialsFromModel(UserModel.getByValue(user))
  // Not during a sync of the old account: it would replace the new one's sync base.
  await runExclusive(`syncUser ${userId}`, async () => {
    await database.beginAccount(userId, newAccountId)
    if (oldAccountId) {
      await database.moveFeed(user, oldAccountId, newAccountId)
      await forgetOpenMatches(userId)
    }
    await database.updateUser(user)
  })
  if (!oldAccountId) return
  await moveFiles(oldAccountId, newAccountId, logger).catch((error) => logger.logWarning(error))
  void bestEffort(logger, () => copyPhoto(store, oldAccountId, newAccountId))
}

/** Switches the screens and their listeners to the new account. */
export async function showNewAccount(store: ApplicationStore, user: UserModel): Promise<void> {
  await store.setUser(user)
  store.setMatchInviteHandler()
  store.addStreaksHandler()
  store.showCourses(user)
  store.stateContainer.dispatch(initTickerEventsHandler(user))
}
