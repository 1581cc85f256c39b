import { isMailAddress } from '#/basics/isMailAddress'
import { sha256 } from '#/platform/crypto'
import { getDeviceId } from '#/platform/device'
import { AppConfig } from '../AppConfig'
import type { ApplicationStore } from '../ApplicationStore'
import { EncryptionHelper } from '../EncryptionHelper'
import { ERROR_IDS } from '../errorIds'
import { UserModel } from '../records/UserModel'
import { SharedStorageService } from '../SharedStorageService'
import { withdraw } from '../waitingPopups'

const SYNC_PATIENCE = 15_000
const PRESENCE_INTERVAL = 60_000

const getDeviceHash = async () => sha256(await getDeviceId())

export const isSameUser = (one: UserModel, other: UserModel) =>
  one.getId() === other.getId() && one.getFirebaseId() === other.getFirebaseId()

/** Who uses the app, and whether others see them online. */
export const userOperations = {
  /** Makes a user current, unless another change of user begins before it is done. */
  async setUser(this: ApplicationStore, user: UserModel): Promise<void> {
    // Not the current one: the change to it may have been overtaken.
    if (!isSameUser(user, this.wantedUser)) this.contentLoader.setUser(user)
    this.wantedUser = user
    const former = this.user
    if (isSameUser(user, former)) {
      if (!isMailAddress(user.getMail())) user.setMail(former.getMail())
      if (user.getPassword() === null) user.setPassword(former.getPassword())
    }

    await this.storeCredentials(user)
    if (this.wantedUser !== user) return

    this.user = user
    const { dispatch } = this.stateContainer
    if (user.getId() !== former.getId()) {
      this.matchInvites = { invites: {}, nowReady: {} }
      this.friends = {}
      this.streaks = {}
      dispatch({ type: 'REMOVE_TICKER_EVENT_HANDLER' })
      withdraw(() => true)
    }
    dispatch({ type: 'SET_USER_ASYNC', user })
    const services = await this.services.createUserServices(this)
    if (this.user === user) Object.assign(this, services)
  },

  /** Mail and password go into the secure store, and come from there into a record that was read without them. */
  async storeCredentials(this: ApplicationStore, user: UserModel): Promise<void> {
    try {
      await new SharedStorageService().setUser(user)
    } catch (error) {
      this.logger.logWarning(error)
      // What the secure store still holds may be older.
      if (user.getMail() && user.getPassword()) return
    }
    await EncryptionHelper.addCredentialsToUser(user).catch((error) => this.logger.logWarning(error))
  },

  clearUser(this: ApplicationStore): void {
    clearInterval(this.statusInterval)
    this.statusInterval = undefined
    this.user = UserModel.createDummyUser()
    this.wantedUser = this.user
    this.stateContainer.dispatch({ type: 'SET_USER_ASYNC', user: this.user })
  },

  /**
   * Makes the user current with what another device may have changed meanwhile. Nobody waits longer than 15 seconds
   * for the cloud; an answer that comes later still counts, but not for somebody who has left.
   */
  syncUser(this: ApplicationStore, user: UserModel): Promise<void> {
    if (!user.getFirebaseId()) return this.setUser(user)
    const wantedBefore = this.wantedUser
    const isStillWanted = () => this.wantedUser === wantedBefore || this.wantedUser === user
    return new Promise((resolve) => {
      const take = async (candidate: UserModel) => {
        if (isStillWanted()) await this.setUser(candidate).catch((error) => this.logger.logError(error))
        resolve()
      }
      const late = setTimeout(take, SYNC_PATIENCE, user)
      this.getNewestCopy(user).then((newest) => {
        clearTimeout(late)
        void take(newest)
      })
    })
  },

  async getNewestCopy(this: ApplicationStore, user: UserModel): Promise<UserModel> {
    const copy = UserModel.getByValue(user)
    if (!this.isConnected) return copy
    try {
      const cloud = this.services.createCloudService(user, this.logger)
      const firebaseId = user.getFirebaseId()
      const isLatest = (await cloud.getLatestDeviceId(firebaseId)) === (await getDeviceHash())
      const hasNewCourses =
        isLatest &&
        AppConfig.FORK === AppConfig.FORKS.FELDOR &&
        (await cloud.getUpdateBusinessUserLanguages(firebaseId))
      // The latest one may only have been left open while another one trained.
      if (isLatest && !hasNewCourses && (await cloud.checkUserUpToDate(user.getId(), firebaseId))) return copy
      const newest = await cloud.getUserComplete(firebaseId)
      if (hasNewCourses)
        cloud.setUpdateBusinessUserLanguages(firebaseId).catch((error) => this.logger.logWarning(error))
      return newest
    } catch (error) {
      this.logger.logWarning((error as Error)?.message ?? error, ERROR_IDS.PRESTART_SYNC_USER_01)
      return copy
    }
  },

  /** Tells others every minute what the user is doing. */
  async setStatus(this: ApplicationStore, status: number, done?: () => void): Promise<void> {
    const write = async () => {
      const { user, logger } = this
      try {
        const hash = await getDeviceHash()
        await this.services.createCloudService(user, logger).setUserOnline(user.getFirebaseId(), status, hash)
      } catch (error) {
        logger.logWarning(error)
      }
    }
    clearInterval(this.statusInterval)
    this.statusInterval = setInterval(write, PRESENCE_INTERVAL)
    await write()
    done?.()
  },

  setInDuzuduver(this: ApplicationStore, isInMatch: boolean): void {
    this.inDuzuduver = isInMatch
    void this.setStatus(isInMatch ? AppConfig.USER_STATUS.IN_MATCH : AppConfig.USER_STATUS.ONLINE)
  },
}
