import { AppConfig } from '#/core/AppConfig'
import { cancelOnDisconnect, serverTime, write, writeOnDisconnect } from '../database'
import type { FirebaseConnector } from '../FirebaseConnector'
import type { FirebaseDatabaseService } from '../FirebaseDatabaseService'
import { stopListening } from '../listeners'
import { path } from '../path'

const { OFFLINE } = AppConfig.USER_STATUS

/** Users who are being deleted. Whatever still writes their presence would make them a new record. */
const leaving = new Set<string>()

/** What this device has said last. */
let latest: Parameters<FirebaseConnector['setUserOnline']> | undefined

const onlinePath = (firebaseId: string) => path('users', firebaseId, 'user', 'Online')

/** Removes a user for good: the presence timer and the write on disconnect stay silent, unless the removal fails. */
export async function withoutPresence(firebaseId: string, remove: () => Promise<void>): Promise<void> {
  leaving.add(firebaseId)
  try {
    await cancelOnDisconnect(onlinePath(firebaseId))
    await remove()
  } catch (error) {
    leaving.delete(firebaseId)
    throw error
  }
}

/** Whether a user is online, with which device, and doing what. */
export const presence = {
  connector: {
    setUserOnline(this: FirebaseConnector, firebaseId: string, status: number, deviceHash: string): Promise<void> {
      const own = [firebaseId, status, deviceHash] as typeof latest
      latest = own
      return this.attempt('setUserOnline', async () => {
        // Armed first: a connection that breaks in between must not leave the user online for ever.
        const steps = [
          () => writeOnDisconnect(onlinePath(firebaseId), OFFLINE),
          () => write(onlinePath(firebaseId), status),
          () => write(path('users', firebaseId, 'user', 'Device'), deviceHash),
        ]
        // Without a connection a call waits here every minute, and only the last one still counts then.
        for (const step of steps) if (latest === own && !leaving.has(firebaseId)) await step()
      })
    },

    /** After a change of the connection: with the former one, the cloud has seen the user leave. */
    async renewPresence(this: FirebaseConnector): Promise<void> {
      if (latest) await this.setUserOnline(...latest)
    },

    async setUserOffline(this: FirebaseConnector, firebaseId: string): Promise<void> {
      latest = undefined
      const written = this.attempt('setUserOffline', () => write(onlinePath(firebaseId), OFFLINE))
      stopListening(path('matchRequests', firebaseId, 'RequestMatchID'))
      await written
    },

    setUserLastOnline(this: FirebaseConnector, firebaseId: string): Promise<void> {
      return this.attempt('setUserLastOnline', () => write(path('users', firebaseId, 'user', 'LastOnline'), serverTime))
    },
  },

  service: {
    async setUserOnline(
      this: FirebaseDatabaseService,
      firebaseId: string,
      status: number,
      deviceHash = '',
    ): Promise<void> {
      if (firebaseId) await this.firebaseConnector.setUserOnline(firebaseId, status, deviceHash)
    },

    async setUserOffline(this: FirebaseDatabaseService, firebaseId: string): Promise<void> {
      if (firebaseId) await this.firebaseConnector.setUserOffline(firebaseId)
    },
  },
}
