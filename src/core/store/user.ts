import { isMailAddress } from '#/basics/isMailAddress'
import { PromiseHelper } from '#/basics/PromiseHelper'
import { runExclusive } from '#/basics/runExclusive'
import { sha256 } from '#/platform/crypto'
import { getDeviceId } from '#/platform/device'
import { storeWindowValue } from '#/platform/ownWindow'
import { setCurrentLocale } from '#/texts/texts'
import { AppConfig } from '../AppConfig'
import type { ApplicationStore } from '../ApplicationStore'
import { EncryptionHelper } from '../EncryptionHelper'
import { isCurrentUser } from '../isCurrentUser'
import { UserModel } from '../records/UserModel'
import { SharedStorageService } from '../SharedStorageService'
import { loadUserCourses, loadUserSettings, loadUserStatistics, removeTickerEventsHandler } from '../state/actions'
import { withdraw } from '../waitingPopups'

const SYNC_PATIENCE = 15_000
const PRESENCE_INTERVAL = 60_000

const getDeviceHash = async () => sha256(await getDeviceId())

export interface WaitingSync {
  /** Resolves when the device has what other devices have uploaded. */
  whenCurrent: Promise<void>
  whenDone: Promise<void>
}

export const isSameUser = (one: UserModel, other: UserModel) =>
  one.getId() === other.getId() && one.getFirebaseId() === other.getFirebaseId()

/** The current user, and whether others see them online. */
export const userOperations = {
  /** Makes a user current, unless another change of user begins before it is done. */
  async setUser(this: ApplicationStore, user: UserModel): Promise<void> {
    // Not `this.user`: an earlier call may still be under way.
    if (!isSameUser(user, this.wantedUser)) this.contentLoader.setUser(user)
    this.wantedUser = user
    const formerUser = this.user
    if (isSameUser(user, formerUser)) {
      if (!isMailAddress(user.getMail())) user.setMail(formerUser.getMail())
      if (user.getPassword() === null) user.setPassword(formerUser.getPassword())
    }

    await this.storeCredentials(user)
    if (this.wantedUser !== user) return

    this.user = user
    storeWindowValue('learner', { id: user.getId(), account: user.getFirebaseId() })
    const { dispatch } = this.stateContainer
    if (user.getId() !== formerUser.getId()) {
      this.matchInvites = { invites: {}, nowReady: {} }
      this.friends = {}
      this.streaks = {}
      dispatch(removeTickerEventsHandler())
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

  /** With `isAwaited`, the window still belongs to the learner, who has to log in again. */
  clearUser(this: ApplicationStore, isAwaited = false): void {
    clearInterval(this.statusInterval)
    this.statusInterval = undefined
    this.user = UserModel.createDummyUser()
    this.wantedUser = this.user
    if (!isAwaited) storeWindowValue('learner')
    this.stateContainer.dispatch({ type: 'SET_USER_ASYNC', user: this.user })
  },

  /**
   * The one way to change a learner: the change is made to the newest record, stored, shown if the learner is still
   * there, and sent when there is a connection. It fails when the device can't store it.
   */
  async changeUser(this: ApplicationStore, id: number, change: (user: UserModel) => void): Promise<void> {
    const user = await this.services.createLocalDatabaseService(this.logger).changeUser(id, change)
    if (isCurrentUser(this, user)) await this.setUser(user)
    void this.requestSync(user)
  },

  /**
   * Downloads what the user's other devices have changed, then uploads the user's own changes. Call it after storing
   * anything; there is no need to await it. One sync runs at a time, and all calls meanwhile share the next one. Never
   * rejects: what couldn't be sent, or belongs to a former user, goes with a later one.
   */
  async requestSync(this: ApplicationStore, user: UserModel): Promise<void> {
    await this.queueSync(user)?.whenDone
  },

  /** Returns the user's next sync, or undefined if the user can't be synced now. */
  queueSync(this: ApplicationStore, user: UserModel): WaitingSync | undefined {
    const id = user.getId()
    if (!user.getFirebaseId() || !isCurrentUser(this, user)) return
    // Not before onboarding is completed: after a quit, a user whom the cloud doesn't know begins again.
    if (this.wantedUser.getOnboardingCompleted() === false) return
    const waiting = this.waitingSyncs.get(id)
    if (waiting) return waiting
    // Don't create it in `sync`: after a sign-out, a new service would sign in again.
    const cloud = this.services.createCloudService(user, this.logger)
    let endWait = () => {}
    const whenCurrent = new Promise<void>((resolve) => {
      endWait = resolve
    })
    const sync = async () => {
      this.waitingSyncs.delete(id)
      if (!this.isConnected) return
      let shown: Promise<void> | undefined
      await cloud.syncUser(user, (hasRemoteChanges) => {
        if (hasRemoteChanges) shown = this.showRemoteChanges(id)
        // A failure counts below.
        Promise.resolve(shown).then(endWait, endWait)
      })
      await shown
    }
    const whenDone = runExclusive('sync', sync)
      .catch((error) => this.logger.logWarning(error))
      .finally(endWait)
    this.waitingSyncs.set(id, { whenCurrent, whenDone })
    return { whenCurrent, whenDone }
  },

  /** Updates the screens after another device has changed something. */
  async showRemoteChanges(this: ApplicationStore, id: number): Promise<void> {
    const user = await this.services.createLocalDatabaseService(this.logger).getUser(id)
    // Don't sign a former user back in.
    if (!isCurrentUser(this, user)) return
    const locale = this.user.getLocale()
    await this.setUser(user)
    // Its texts may take a while, and nothing waits for them: the screens change once they are there.
    if (user.getLocale() !== locale) void setCurrentLocale(user.getLocale())
    await this.loadPersonalSponsor(user)
    const { dispatch } = this.stateContainer
    this.showCourses(user)
    for (const load of [loadUserStatistics, loadUserSettings]) dispatch(load(user))
    // A new course still has to come onto the device.
    this.loadCourses(user)
  },

  /** Loads missing content in the background, then updates the screens. */
  loadCourses(this: ApplicationStore, user: UserModel): void {
    this.contentLoader
      .loadCoursesAndWords(user, this.loadCatalogue())
      .then((hasNewContent) => hasNewContent && this.showCourses(user))
      .catch((error) => this.logger.logWarning(error))
  },

  /** Shows the courses as they are on the device now, unless another user is current. */
  showCourses(this: ApplicationStore, user: UserModel): void {
    if (isCurrentUser(this, user)) this.stateContainer.dispatch(loadUserCourses(user, true))
  },

  /**
   * Makes the user current, with what another device may have changed. Waits at most 15 seconds for the cloud, and not
   * for the upload; a later answer still counts, unless another user is current by then.
   */
  async syncUser(this: ApplicationStore, user: UserModel): Promise<void> {
    if (this.wantedUser !== user) await this.setUser(user)
    await PromiseHelper.withTimeout(this.queueSync(user)?.whenCurrent, SYNC_PATIENCE)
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
