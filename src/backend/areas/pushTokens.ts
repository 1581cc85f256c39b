import type { UserModel } from '#/core/records/UserModel'
import { getPushToken } from '#/platform/notifications'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { itemsOf, read, type Stored, transact } from '../database'
import type { FirebaseConnector } from '../FirebaseConnector'
import type { FirebaseDatabaseService } from '../FirebaseDatabaseService'
import { path } from '../path'
import { signOuts } from '../signOuts'

/** The cloud keeps no more of a user: the oldest belong to devices that are long gone. */
const mostTokens = 100

const tokensKey = (id: number) => `@notificationTokens:${id}`

/** Live matches take the user's tokens from here. */
export const storeTokens = (id: number, tokens: string[]) => new AsyncStorageService().setItem(tokensKey(id), tokens)

export const getStoredTokens = async (id: number): Promise<string[]> =>
  ((await new AsyncStorageService().getItem<string[]>(tokensKey(id))) ?? []).slice(-mostTokens)

export const tokensPath = (firebaseId: string) => path('users', firebaseId, 'notificationTokens')

/** The addresses of a user's devices, to which others send pushes. */
export const pushTokens = {
  connector: {
    /** The tokens, and the language in which the receiver reads. */
    getNotificationTokens(
      this: FirebaseConnector,
      firebaseId: string,
    ): Promise<{ tokens: string[] | null; locale: string | null }> {
      return this.attempt('getNotificationTokens', async () => {
        const locale = await read<string>(path('users', firebaseId, 'user', 'Locale'))
        const tokens = await read<Stored<string>>(tokensPath(firebaseId))
        return { tokens: tokens && itemsOf(tokens), locale }
      })
    },

    async saveNewNotificationToken(this: FirebaseConnector, firebaseId: string, token: string): Promise<void> {
      await this.attempt('saveNewNotificationToken', () =>
        transact<Stored<string>>(tokensPath(firebaseId), (stored) =>
          [...new Set([...itemsOf(stored), token])].slice(-mostTokens),
        ),
      )
    },
  },

  service: {
    /** Stores the tokens of all the user's devices here, as one may be new, and adds this device's in the cloud. */
    async syncDevices(this: FirebaseDatabaseService, user: UserModel, ownToken?: string): Promise<void> {
      const { tokens } = await this.firebaseConnector.getNotificationTokens(user.getFirebaseId())
      await this.syncNotificationTokens(user, { notificationTokens: tokens ?? [] }, ownToken)
    },

    /** The same with the tokens of a record that was just read or written. */
    async syncNotificationTokens(
      this: FirebaseDatabaseService,
      user: UserModel,
      record: { notificationTokens?: Stored<string> },
      ownToken?: string,
    ): Promise<void> {
      const tokens = itemsOf(record.notificationTokens)
      const token = ownToken ?? (await getPushToken())
      // After a logout meanwhile, the user gets no more pushes on this device.
      if (this.firebaseConnector.signOutsBefore !== signOuts.count) return
      if (token && !tokens.includes(token)) {
        tokens.push(token)
        await this.firebaseConnector.saveNewNotificationToken(user.getFirebaseId(), token)
      }
      await storeTokens(user.getId(), tokens)
    },
  },
}
