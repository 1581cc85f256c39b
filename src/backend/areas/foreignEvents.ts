import { BOT_ID } from '#/core/GameConstants'
import { EventModel } from '#/core/records/EventModel'
import { services } from '#/core/services'
import { loadTable } from '#/texts/texts'
import { readSnapshot, remove, type Snapshot, serverTime, serverTimeOffset, write } from '../database'
import type { FirebaseConnector } from '../FirebaseConnector'
import type { FirebaseDatabaseService } from '../FirebaseDatabaseService'
import { stopListening } from '../listeners'
import { path } from '../path'
import type { StoredEvent } from './friends'

const inboxOf = (firebaseId: string) => path('foreignEvents', firebaseId)

/** Each user's inbox of events from others, until the user's feed takes them over. */
export const foreignEvents = {
  connector: {
    addForeignEvent(this: FirebaseConnector, firebaseId: string, event: StoredEvent): Promise<void> {
      return this.attempt('addForeignEvent', () =>
        write(path('foreignEvents', firebaseId, this.getKey(inboxOf(firebaseId))), { timestamp: serverTime, event }),
      )
    },

    removeForeignEvent(this: FirebaseConnector, firebaseId: string, key: string): Promise<void> {
      return this.attempt('removeForeignEvent', () => remove(path('foreignEvents', firebaseId, key)))
    },

    removeForeignEvents(this: FirebaseConnector, firebaseId: string): Promise<void> {
      return this.attempt('removeForeignEvents', () => remove(inboxOf(firebaseId)))
    },

    /** The earliest first. */
    getForeignEvents(this: FirebaseConnector, firebaseId: string): Promise<Snapshot> {
      return this.attempt('getForeignEvents', () => readSnapshot(inboxOf(firebaseId), { orderBy: 'timestamp' }))
    },

    /** Calls with each event that comes in from now on. */
    addForeignEventHandler(this: FirebaseConnector, firebaseId: string, callback: (snapshot: Snapshot) => void) {
      const now = Date.now()
      return this.listen('addForeignEventHandler', inboxOf(firebaseId), callback, {
        kind: 'child',
        // Events bear the cloud's time: a device whose clock is fast would miss those of the next minutes.
        selection: async () => ({ orderBy: 'timestamp', from: now + Math.min(0, await serverTimeOffset()) }),
      })
    },

    /** Calls once the event isn't there any more. */
    whenForeignEventLeaves(this: FirebaseConnector, firebaseId: string, key: string, callback: () => void) {
      const end = this.listen('whenForeignEventLeaves', path('foreignEvents', firebaseId, key), (snapshot) => {
        if (snapshot.exists()) return
        end()
        callback()
      })
      return end
    },

    removeForeignEventHandler(this: FirebaseConnector, firebaseId: string): void {
      stopListening(inboxOf(firebaseId), 'child')
    },
  },

  service: {
    /** Sends pushes in the receiver's language. One that can't be worded or sent is lost. */
    async pushEvent(
      this: FirebaseDatabaseService,
      firebaseId: string,
      event: EventModel,
      tokens: string[] = [],
      locale?: string,
    ): Promise<void> {
      if (tokens.length === 0 || !services.loadEventTexts) return
      try {
        const texts = await services.loadEventTexts()
        if (locale) await loadTable(locale)
        const title = texts.getEventNotificationTitle(event, locale)
        const text = texts.getEventNotificationText(event, locale)
        for (const token of tokens) void this.sendNotification(title, text, token, event, firebaseId)
      } catch (error) {
        this.logger.logWarning(error)
      }
    },

    /** Sends the event to another user, and a push to the devices with these `tokens`. The app pushes by `pushNews`. */
    async addForeignEvent(
      this: FirebaseDatabaseService,
      firebaseId: string,
      event: EventModel,
      tokens?: string[] | null,
      locale?: string | null,
    ): Promise<void> {
      if (firebaseId === BOT_ID) return
      await this.firebaseConnector.addForeignEvent(firebaseId, EventModel.serialize(event))
      void this.pushEvent(firebaseId, event, tokens ?? [], locale ?? undefined)
    },
  },
}
