import { endPushes } from '#/accounts/endPushes'
import { getStoredTokens } from '#/backend/areas/pushTokens'
import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { bestEffort } from '#/core/bestEffort'
import { onComeToFront } from '#/platform/device'
import { getPushToken, onPushToken } from '#/platform/notifications'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import type { HomeStart } from './useHomeStart'

/**
 * Puts this device's push address into the user's record, where other users look it up, and takes it out of the records of
 * the device's former users.
 */
async function tell({ store: { user, logger } }: HomeStart, token: string) {
  if (!user.getFirebaseId()) return
  await new FirebaseDatabaseService(user, logger).syncDevices(user, token)
  for (const other of await new LocalDatabaseService(logger).getUsers()) {
    if (other.getId() === user.getId()) continue
    // Perhaps there was no connection when they signed out. The device may have a new token after that.
    if ((await getStoredTokens(other.getId())).includes(token))
      void bestEffort(logger, () => endPushes(other, token).then(getPushToken))
  }
}

/** Tells the cloud this device's push address, which the system may change at any time. Returns the unsubscribe function. */
export function tellPushAddress(start: HomeStart): () => void {
  const { logger } = start.store
  const ask = () => void bestEffort(logger, getPushToken)
  const ends = [onPushToken((token) => void bestEffort(logger, () => tell(start, token))), onComeToFront(ask)]
  ask()
  return () => {
    for (const end of ends) end()
  }
}
