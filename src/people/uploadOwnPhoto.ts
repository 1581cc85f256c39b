import { FirebaseStorageService } from '#/backend/FirebaseStorageService'
import { photoPath } from '#/backend/photoPath'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { deletePhotos } from '#/platform/photos'
import { showFailure } from '#/ui/popups/showFailure'

/** Shows a photo that the learner has taken or chosen to everybody, or tells why it can't be done. */
export async function uploadOwnPhoto(store: ApplicationStore, address: string): Promise<void> {
  const { logger } = store
  try {
    await new FirebaseStorageService().uploadImage(address, photoPath(store.user.getFirebaseId()))
  } catch (error) {
    logger.logWarning(error)
    const reason = store.isConnected ? 'ALERT__OTHER_ERROR_MESSAGE' : 'ALERT__NO_CONNECTION_MESSAGE'
    showFailure(reason, error)
  }
  deletePhotos().catch((error) => logger.logWarning(error))
}
