import type { ApplicationStore } from '#/core/ApplicationStore'
import { firstLook } from '#/onboarding/firstLook'
import { onConnectivityChange } from '#/platform/connectivity'
import { restartApp } from '#/platform/device'
import { onLoss } from '#/storage/entries'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'

/** Waits for a connection: a page whose files are gone needs one to open. */
const connection = () =>
  new Promise<void>((resolve) => {
    const end = onConnectivityChange((isConnected) => {
      if (!isConnected) return
      end()
      resolve()
    })
  })

/**
 * When the browser throws away all that is stored while the app is open, the app starts as on a new device, where the
 * learner is signed in already: only the app still knows the password of an account that was never registered.
 */
export function restartAfterLoss(store: ApplicationStore): void {
  onLoss(async () => {
    const { user, logger } = store
    try {
      const database = new LocalDatabaseService(logger)
      // Keep the user's id: this window still writes under it, and no other user may get that.
      if (user.getFirebaseId()) {
        await database.activateUser(await database.createNewUser(user, user.getId()))
        await firstLook.skip()
      }
    } catch (error) {
      logger.logWarning(error)
    }
    await connection()
    restartApp()
  })
}
