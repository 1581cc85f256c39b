import type { UserModel } from '#/core/records/UserModel'
import { read, remove, whileConnected } from '../database'
import type { FirebaseConnector } from '../FirebaseConnector'
import type { FirebaseDatabaseService } from '../FirebaseDatabaseService'
import { path } from '../path'

/** An account that a company has prepared for a user. */
export interface Registration {
  /** The sponsor id of the company's community. */
  companyId?: number
  languageCode?: string
  validated?: number
}

export const registrations = {
  connector: {
    getRegistrationsObject(this: FirebaseConnector, uid: string): Promise<Registration | null> {
      return this.attempt('getRegistrationsObject', () => whileConnected(read(path('registrations', uid))))
    },

    async removeRegistrationsObject(this: FirebaseConnector, uid: string): Promise<void> {
      if (uid) await this.attempt('removeRegistrationsObject', () => remove(path('registrations', uid)))
    },
  },

  service: {
    /** The company of early versions; it is now one of the user's sponsors. */
    async removeCompanyIdFromUser(this: FirebaseDatabaseService, user: UserModel): Promise<void> {
      const firebaseId = user.getFirebaseId()
      if (!firebaseId) return
      await this.firebaseConnector.attempt('removeCompanyIdFromUser', () =>
        remove(path('users', firebaseId, 'user', 'CompanyID')),
      )
    },
  },
}
