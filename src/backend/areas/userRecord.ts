import { bestEffort } from '#/core/bestEffort'
import { ErrorConstants } from '#/core/ErrorConstants'
import { StatisticsModel } from '#/core/records/StatisticsModel'
import { UserModel } from '#/core/records/UserModel'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import type { Upload } from '#/storage/deviceSync'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { courseDatabase } from '#/storage/schema'
import { type UserRecord, uploadNumber } from '#/storage/sync/cloudRecord'
import { read, type Stored, serverTime, update, whileConnected } from '../database'
import type { FirebaseConnector } from '../FirebaseConnector'
import type { FirebaseDatabaseService } from '../FirebaseDatabaseService'
import { path } from '../path'
import { type Changes, changesOf, uploadOf, values } from './recordChanges'
import { wholeList } from './wordChanges'

/** All that the cloud keeps of a user. */
interface WholeRecord extends UserRecord {
  notificationTokens?: Stored<string>
}

/** The login screens compare this text. */
const noUserData = () => new Error(ErrorConstants.FIREBASE.NO_USERDATA_STORED.Message)

/** Where a user was deleted, a device that is still in use leaves a few values: they are no profile. */
const isProfile = (user?: WholeRecord['user'] | null): user is WholeRecord['user'] => Boolean(user?.FirebaseId)

/** Missing, or an empty list. */
const isNothing = (value: unknown) =>
  value === null || value === undefined || (typeof value === 'object' && Object.keys(value).length === 0)

/** The whole record of a user: written when onboarding ends, read to bring the user onto a device. */
export const userRecord = {
  connector: {
    /**
     * Writes all that the device has of the user. What it lacks stays in the cloud: the device may be damaged, or not the
     * user's first. `acceptedTerms` is the time at which the user accepted the terms, if known. Returns the new
     * `lastUpload`. If the record's isn't the expected one, writes nothing and returns null.
     */
    saveUserInitial(
      this: FirebaseConnector,
      firebaseId: string,
      record: Changes,
      upload: Pick<Upload, 'keys'>,
      acceptedTerms = 0,
      expectedLastUpload?: number | null,
    ): Promise<number | null> {
      const save = async () => {
        const lastUpload = uploadNumber(await read(path('users', firebaseId, 'lastUpload')))
        if (expectedLastUpload !== undefined && expectedLastUpload !== lastUpload) return null
        const score = path('statistics', 'Score')
        const keepsTotals = !record[score] && Boolean(await read(path('users', firebaseId, 'statistics', 'Score')))
        const known = Object.entries(record).filter(
          ([place, value]) => !isNothing(value) && !(keepsTotals && place.startsWith('statistics/')),
        )
        await update(path('users', firebaseId), {
          ...Object.fromEntries(known),
          [path('user', 'AcceptedTerms')]: acceptedTerms || serverTime,
          ...uploadOf(upload, lastUpload),
        })
        return (lastUpload ?? 0) + 1
      }
      return this.attempt('saveUserInitial', () => whileConnected(save()))
    },

    getUserComplete(this: FirebaseConnector, firebaseId: string): Promise<WholeRecord> {
      return this.attempt('getUserComplete', async () => {
        const record = await whileConnected(read<WholeRecord>(path('users', firebaseId)))
        if (!isProfile(record?.user)) throw noUserData()
        return record as WholeRecord
      })
    },

    getUserDetails(this: FirebaseConnector, firebaseId: string): Promise<WholeRecord['user']> {
      return this.attempt('getUserDetails', async () => {
        const user = await whileConnected(read<WholeRecord['user']>(path('users', firebaseId, 'user')))
        if (!isProfile(user)) throw noUserData()
        return user
      })
    },

    /** The first one tells the edition that the account belongs to. */
    getUserSponsors(this: FirebaseConnector, firebaseId: string): Promise<{ SponsorID: number }[] | null> {
      return this.attempt('getUserSponsors', () => whileConnected(read(path('users', firebaseId, 'sponsor'))))
    },

    getUserLocale(this: FirebaseConnector, firebaseId: string): Promise<string | null> {
      return this.attempt('getUserLocale', () => read(path('users', firebaseId, 'user', 'Locale')))
    },

    getUserScore(this: FirebaseConnector, firebaseId: string): Promise<number | null> {
      return this.attempt('getUserScore', () => read(path('users', firebaseId, 'statistics', 'Score')))
    },
  },

  service: {
    /** Stores the user on the device, then sends the whole record. For the end of onboarding. */
    async saveUserInitial(this: FirebaseDatabaseService, user: UserModel, acceptedTerms = 0): Promise<void> {
      await new LocalDatabaseService(this.logger).updateUser(user)
      await this.sendWholeUser(user.getId(), { acceptedTerms })
    },

    /** Sends all that the device has of the user. Returns false if the record's `lastUpload` isn't the expected one. */
    async sendWholeUser(
      this: FirebaseDatabaseService,
      id: number,
      { acceptedTerms, expectedLastUpload }: { acceptedTerms?: number; expectedLastUpload?: number | null } = {},
    ): Promise<boolean> {
      const local = new LocalDatabaseService(this.logger)
      const user = await local.getUser(id)
      await this.sendOwnWords(user)
      const upload = await local.beginUpload(user, true)
      if (!upload) throw new Error('The user was deleted from this device meanwhile')
      const words = Object.values(upload.data.courses ?? {}).map(async ({ Language, Title }) =>
        wholeList({
          language: Language,
          title: Title,
          rows: await local.getWordsToSend(id, courseDatabase(Language, Title)),
        }),
      )
      const noTotals = StatisticsModel.serialize(StatisticsModel.createDefaultStatistics())
      const whole = {
        cloudData: {},
        data: {
          ...upload.data,
          // Clubs note their members themselves.
          clubs: {},
          // The form of these two rows in the cloud: with an id, and with totals that are 0.
          settings: upload.data.settings && { ID: 1, ...upload.data.settings },
          statistics: { ...noTotals, ...upload.data.statistics },
        },
        profile: { ...UserModel.serializeWithoutId(user), Mail: null, Password: null },
      }
      const record = {
        ...changesOf(whole, values),
        ...Object.assign({}, ...(await Promise.all(words))),
        // Those of other devices, too: a former account of the user may have brought them.
        ...values(['subtopicProgress'], {}, Object.fromEntries(await local.getLessonResults(id))),
      }
      const lastUpload = await this.firebaseConnector.saveUserInitial(
        user.getFirebaseId(),
        record,
        upload,
        acceptedTerms,
        expectedLastUpload,
      )
      if (lastUpload === null) return false
      await local.endUpload(user, upload, lastUpload)
      void bestEffort(this.logger, () => this.syncNotificationTokens(user, {}))
      return true
    },

    /** Brings the user onto this device, with the credentials of this service's own user. */
    async getUserComplete(this: FirebaseDatabaseService, firebaseId: string): Promise<UserModel> {
      const local = new LocalDatabaseService(this.logger)
      let record: WholeRecord
      let user: UserModel | null
      do {
        const storedUser = await local.getUserByFirebaseId(firebaseId)
        const expectedMark = storedUser && (await local.getSyncBase(storedUser)).Mark
        record = await this.firebaseConnector.getUserComplete(firebaseId)
        if (storedUser && !(await local.getUserByFirebaseId(firebaseId)))
          throw new Error('The user was deleted from this device meanwhile')
        user = await local.saveUserLogin(record, this.user.getMail(), this.user.getPassword(), expectedMark)
        // Read the record again after an upload meanwhile: the old one would undo that.
      } while (!user)

      await new AsyncStorageService().mergeSubtopicProgress(user.getId(), { ...record.subtopicProgress } as Record<
        string,
        number
      >)

      const syncEvents = async () => {
        await this.saveEvents(user)
        await this.downSyncEvents(user)
      }
      // Not awaited, as the user may be waiting for the login.
      void bestEffort(this.logger, () => this.syncNotificationTokens(user, record))
      await whileConnected(syncEvents())
      return user
    },
  },
}
