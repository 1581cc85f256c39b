import { onConnectivityChange } from '#/platform/connectivity'
import { type DeviceState, getCountry, onAppStateChange, onLocaleChange } from '#/platform/device'
import type { ApplicationStore } from '../ApplicationStore'
import { isCurrentUser } from '../isCurrentUser'
import { noteOpened } from '../lastOpened'

export const getDeviceCountry = (): string => (getCountry() ?? 'gb').toLowerCase()

/** What changes around the app: its connection, foreground or background, and the device's country. */
export const connectionOperations = {
  initConnectionHandler(this: ApplicationStore): void {
    this.netinfoUnsubscribe?.()
    this.netinfoUnsubscribe = onConnectivityChange((isConnected) => this.connectionHandler({ isConnected }))
  },

  connectionHandler(this: ApplicationStore, { isConnected }: { isConnected: boolean }): void {
    const isBack = isConnected && !this.isConnected
    this.isConnected = isConnected
    this.services.setDatabaseOnline(isConnected)
    if (isBack) this.catchUp().catch((error) => this.logger.logWarning(error))
  },

  initAppStateChangeHandler(this: ApplicationStore): void {
    this.appStateUnsubscribe?.()
    this.appStateUnsubscribe = onAppStateChange((state) => {
      this.handleAppState(state).catch((error) => this.logger.logWarning(error))
    })
  },

  async handleAppState(this: ApplicationStore, state: DeviceState): Promise<void> {
    if (state !== 'active') {
      this.netinfoUnsubscribe?.()
      this.netinfoUnsubscribe = undefined
      return
    }
    noteOpened()
    this.initConnectionHandler()
    await this.catchUp()
  },

  /** Back in the foreground or online: retries what couldn't be sent or loaded, and renews what is hours old. */
  async catchUp(this: ApplicationStore): Promise<void> {
    this.renewCommons()
    void this.remoteConfigService.renew()
    // A sign-in under way brings its user up to date itself.
    const { user } = this
    if (!user.getId() || this.wantedUser !== user) return
    // Words that were collected in other apps have made a course.
    if (await this.contentLoader.addNewPersonalCourses(user)) this.showCourses(user)
    if (!isCurrentUser(this, user)) return
    await this.syncUser(this.wantedUser)
    if (!isCurrentUser(this, user)) return
    const hasNewContent = await this.contentLoader.loadCoursesAndWords(this.wantedUser, this.loadCatalogue())
    if (!hasNewContent) return
    this.showCourses(user)
    this.triggerRerenderEvent('Ticker', true)
  },

  initDeviceCountryHandler(this: ApplicationStore): void {
    this.localeUnsubscribe?.()
    this.localeUnsubscribe = onLocaleChange(() => this.checkDeviceCountry())
  },

  checkDeviceCountry(this: ApplicationStore): void {
    this.deviceCountry = getDeviceCountry()
  },
}
