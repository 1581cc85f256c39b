import { EventModel } from '#/core/records/EventModel'
import type { UserModel } from '#/core/records/UserModel'
import { DOWNLOADED_EVENTS } from '#/storage/feedEvents'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { entriesOf, read, type Stored } from '../database'
import type { FirebaseConnector } from '../FirebaseConnector'
import type { FirebaseDatabaseService } from '../FirebaseDatabaseService'
import { isKey, path } from '../path'

type StoredEvent = ReturnType<typeof EventModel.serializeForFirebase>
const contentOf = (event: EventModel) => JSON.stringify(EventModel.serializeForFirebase(event))

/** The cloud's copy of a user's feed, for the user's next device. */
export const feed = {
  connector: {
    getLatestEvents(this: FirebaseConnector, user: UserModel): Promise<Stored<StoredEvent> | null> {
      return this.attempt('getLatestEvents', () =>
        read(path('events', user.getFirebaseId()), { orderBy: 'Timestamp', last: DOWNLOADED_EVENTS }),
      )
    },
  },

  service: {
    /** A new key for an event of the user. */
    getEventKey(this: FirebaseDatabaseService, user: UserModel): string {
      return this.firebaseConnector.getKey(path('userEvents', user.getFirebaseId()))
    },

    /** A new key for an event of which two users keep a copy. */
    getEventPairKey(this: FirebaseDatabaseService): string {
      return this.firebaseConnector.getKey(path('pairKeys'))
    },

    /**
     * Uploads new and changed events, and removes the copies of those that the device has dropped. Tells whether there
     * was anything to upload.
     */
    async saveEvents(this: FirebaseDatabaseService, user: UserModel): Promise<boolean> {
      const firebaseId = user.getFirebaseId()
      if (!firebaseId) return false
      const local = new LocalDatabaseService(this.logger)
      const events = await local.getUnsynchedEvents(user)
      const dropped = await local.getEventsToDelete(user)
      if (events.length + dropped.length === 0) return false

      for (const event of events) {
        // An event of another user may have brought anything along.
        if (isKey(event.getFirebaseId())) continue
        event.setFirebaseId(this.getEventKey(user))
        await local.updateEventFirebaseId(user, event)
      }
      const copyOf = (key: string) => path('events', firebaseId, key)
      const removal = this.firebaseConnector.multiPathUpdate(
        Object.fromEntries(dropped.filter((row) => isKey(row.FirebaseId)).map((row) => [copyOf(row.FirebaseId), null])),
      )
      // Its failure counts below, or not at all when the upload fails first.
      removal.catch(() => {})
      await this.firebaseConnector.multiPathUpdate(
        Object.fromEntries(
          events.map((event) => [copyOf(event.getFirebaseId()), EventModel.serializeForFirebase(event)]),
        ),
      )

      // An event that changed during its upload has to be uploaded again.
      const unsynced = new Map((await local.getUnsynchedEvents(user)).map((event) => [event.getFirebaseId(), event]))
      const uploaded = events.filter((event) => {
        const eventNow = unsynced.get(event.getFirebaseId())
        return eventNow && contentOf(eventNow) === contentOf(event)
      })
      await local.updateEventsSynced(
        user,
        uploaded.map((event) => event.getFirebaseId()),
      )

      await removal
      // Events dropped meanwhile wait for the next time, and the rest with them: removing twice does no harm.
      if ((await local.getEventsToDelete(user)).length === dropped.length) await local.clearEventsToDeleteTable(user)
      return events.length > 0
    },

    async downSyncEvents(this: FirebaseDatabaseService, user: UserModel): Promise<void> {
      if (!user.getFirebaseId()) return
      const stored = await this.firebaseConnector.getLatestEvents(user)
      const events = entriesOf(stored).map(([FirebaseId, event]) =>
        EventModel.createFromObject({ ...event, FirebaseId, Synchronized: true }),
      )
      await new LocalDatabaseService(this.logger).syncEvents(user, events)
    },
  },
}
