import { ErrorConstants } from '#/core/ErrorConstants'
import type { UserModel } from '#/core/records/UserModel'
import { entryLike } from '#/core/untrusted'
import { read, write } from '../database'
import type { FirebaseConnector } from '../FirebaseConnector'
import type { FirebaseDatabaseService } from '../FirebaseDatabaseService'
import { path } from '../path'

/** What other users see of a user. */
export interface PublicInfo {
  score: number
  timePlayed: number
  character: string
  name: string
  starCount: number
}

const noInfo: PublicInfo = { score: 0, timePlayed: 0, character: '', name: '', starCount: 0 }

const field = (firebaseId: string, name: string) => path('users', firebaseId, 'user', name)

/** Single parts of what the cloud has of a user. `cloudSync` keeps all of it current. */
export const userBranches = {
  connector: {
    setAcceptedTerms(this: FirebaseConnector, firebaseId: string, time: number): Promise<void> {
      return this.attempt('setAcceptedTerms', () => write(field(firebaseId, 'AcceptedTerms'), time))
    },

    getPublicInfo(this: FirebaseConnector, firebaseId: string): Promise<PublicInfo | null> {
      return this.attempt('getPublicInfo', async () => {
        const stored = await read<PublicInfo>(path('publicInformation', firebaseId))
        return stored && entryLike(noInfo, stored)
      })
    },
  },

  service: {
    /** Sends a registered user, and waits until the cloud has them. The device has stored the change before. */
    async updateUser(this: FirebaseDatabaseService, user: UserModel): Promise<void> {
      const firebaseId = user.getFirebaseId()
      if (!firebaseId) return
      try {
        await this.firebaseConnector.getUserDetails(firebaseId)
      } catch (error) {
        // Send everything only without a record: it replaces what this device knows nothing of.
        if ((error as Error).message !== ErrorConstants.FIREBASE.NO_USERDATA_STORED.Message) throw error
        return void (await this.sendWholeUser(user.getId()))
      }
      await this.syncUser(user)
    },
  },
}
