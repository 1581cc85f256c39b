import { AppConfig } from './AppConfig'
import type { ApplicationServices, Streak, UserServices } from './ApplicationServices'
import { type BranchInput, DefaultBranchInput, type LinkFriend } from './DefaultBranchInput'
import { Logger } from './Logger'
import { type Navigation, navigateToMatchStack } from './navigationRef'
import { Observable } from './Observable'
import { RemoteConfigService } from './RemoteConfigService'
import { SettingsModel } from './records/SettingsModel'
import { SponsorModel } from './records/SponsorModel'
import { UserModel } from './records/UserModel'
import { SharedStorageService } from './SharedStorageService'
import type { StateContainer } from './state/stateContainer'
import { commonsOperations } from './store/commons'
import { connectionOperations, getDeviceCountry } from './store/connections'
import { type InviteMap, invitationOperations } from './store/invitations'
import { linkOperations } from './store/links'
import { notificationOperations } from './store/notifications'
import { userOperations } from './store/user'

/** Names by interface language, or 'default', of each thing that has one. */
export type NameTable = Record<string, Record<string, string>>

export interface CoursesTranslations {
  DisplayNames: NameTable
  Languages: NameTable
  Titles: NameTable
  Topics: NameTable
}

export interface MatchInvites {
  invites: InviteMap
  nowReady: InviteMap
}

type Listener = unknown

/** Each area of the store is a file of its own; their operations call each other through `this`. */
const operations = {
  ...userOperations,
  ...commonsOperations,
  ...connectionOperations,
  ...linkOperations,
  ...invitationOperations,
  ...notificationOperations,
}
type Operations = typeof operations
/** The user's services are there once somebody has become the current user. */
export interface ApplicationStore extends Operations, UserServices {}

/**
 * The current user and sponsor, the state of the device, and the services that live as long as the app. There is one,
 * made when the app loads; it stores nothing itself. Components read it by `useStore`, class screens as `this.store`.
 */
// biome-ignore lint/suspicious/noUnsafeDeclarationMerging: the operations are put in below
export class ApplicationStore extends Observable {
  /** The start screen goes on with the active user by itself only while this is true. */
  isFirstLoad = true
  user = UserModel.createDummyUser()
  /** The user whom the latest call wants to be current. */
  wantedUser = this.user
  sponsor = SponsorModel.createDummySponsor()
  playingTime = 0
  score = 0
  totalSessionCount = 0

  branchHandler?: (parameters: Readonly<Record<string, string>>) => void
  branchHandlerActive = false
  /** Whether a link returns the app to the start sequence; the home screen allows it. */
  doRestartAfterBranchLink = false
  branchParameters: BranchInput = { ...DefaultBranchInput }

  isConnected = true
  deviceCountry = getDeviceCountry()
  navigation?: Navigation
  netinfoUnsubscribe?: () => void
  appStateUnsubscribe?: () => void
  localeUnsubscribe?: () => void
  notificationUnsubscribe?: () => void
  statusInterval?: ReturnType<typeof setInterval>

  colorPrimary = AppConfig.PRIMARY_COLOR
  coursesTranslations: CoursesTranslations = { DisplayNames: {}, Languages: {}, Titles: {}, Topics: {} }
  localesTranslations: NameTable = {}
  /** Entries of the feed that nobody has seen yet. */
  notifications = 0
  rerenderHandler = new Map<string, (value: unknown) => void>()

  inDuzuduver = false
  matchInvites: MatchInvites = { invites: {}, nowReady: {} }
  inMatchInviteHandler = () => {}
  _matchInviteHandler: Listener
  _refreshMatchInvites = () => {}
  _popupOpen = false
  _runningMatchId = ''
  _inMatchCenter = false
  _streaksHandler: Listener
  streaks: Record<string, Streak> = {}
  friends: Record<string, LinkFriend> = {}

  newLanguageAdded = ''
  noWordsDuePopupShown = false
  goToChallenge = false

  readonly logger = new Logger()
  readonly remoteConfigService = new RemoteConfigService()
  readonly contentLoader: ReturnType<ApplicationServices['createContentLoader']>
  readonly commonsLoader: ReturnType<ApplicationServices['createCommonsLoader']>
  readonly downloader: ReturnType<ApplicationServices['createDownloader']>
  commonsLoaderTask?: Promise<void>
  /** Whether the start has to wait for `commonsLoaderTask`. */
  urgentSyncNeeded: Promise<boolean>

  constructor(
    readonly stateContainer: StateContainer,
    readonly services: ApplicationServices,
  ) {
    super()
    this.contentLoader = services.createContentLoader(this.logger)
    this.downloader = services.createDownloader()
    this.commonsLoader = services.createCommonsLoader(this.logger)
    this.urgentSyncNeeded = this.isUrgentSyncNeeded()
    // Some of what the store answers stands in the state container.
    stateContainer.subscribe(() => this.tellReaders())
    this.commonsLoader.setTranslations().catch((error: unknown) => this.logger.logWarning(error))
  }

  // Sponsor and colour

  setSponsor(sponsor: SponsorModel): void {
    this.sponsor = sponsor
    this.logger.setSponsor(sponsor)
    const shared = new SharedStorageService()
    this.share(shared.setSponsorDictionaries(sponsor.getAvailableDictionaries()))
    this.share(shared.setSponsorDict(sponsor.getDict()))
    const color = sponsor.getPrimaryColor()
    if (color) this.setPrimaryColor(color)
  }

  unsetSponsor(): void {
    this.sponsor = SponsorModel.createDummySponsor()
    this.logger.setSponsor(this.sponsor)
    this.setPrimaryColorToDefault()
  }

  setPrimaryColorToDefault(): void {
    this.setPrimaryColor(AppConfig.PRIMARY_COLOR)
  }

  private setPrimaryColor(color: string) {
    this.colorPrimary = color
    this.share(new SharedStorageService().setColorPrimary(color))
  }

  /** The dictionary extension takes what it finds; nobody here waits for it. */
  private share(written: Promise<void>) {
    written.catch((error) => this.logger.logWarning(error))
  }

  // The user's switches, as the state container has them

  private get settings(): SettingsModel {
    return this.stateContainer.getState().user.userSettings
  }

  private changeSettings(change: (settings: SettingsModel) => void) {
    const userSettings = SettingsModel.createFromObject(SettingsModel.serialize(this.settings))
    change(userSettings)
    this.stateContainer.dispatch({ type: 'SET_USER_SETTINGS_ASYNC', userSettings })
  }

  get vibration(): boolean {
    return this.settings.getVibration()
  }

  setVibration(value: boolean): void {
    this.changeSettings((settings) => settings.setVibration(value))
  }

  get reminder(): boolean {
    return this.settings.getReminder()
  }

  setReminder(value: boolean): void {
    this.changeSettings((settings) => settings.setReminder(value))
  }

  get autoplayAudio(): boolean {
    return this.settings.getAutoPlayAudio()
  }

  setAutoplayAudio(value: boolean): void {
    this.changeSettings((settings) => settings.setAutoPlayAudio(value))
  }

  get backgroundAudio(): boolean {
    return this.settings.getBackgroundAudio()
  }

  setBackgroundAudio(value: boolean): void {
    this.changeSettings((settings) => settings.setBackgroundAudio(value))
  }

  get silentMode(): boolean {
    return this.settings.getSilentMode()
  }

  setSilentMode(value: boolean): void {
    this.changeSettings((settings) => settings.setSilentMode(value))
  }

  get blankMode(): boolean {
    return this.settings.getBlankMode()
  }

  setBlankMode(value: boolean): void {
    this.changeSettings((settings) => settings.setBlankMode(value))
  }

  get reportContent(): boolean {
    return this.settings.getReportContent()
  }

  setReportContent(value: boolean): void {
    this.changeSettings((settings) => settings.setReportContent(value))
  }

  // Counters

  setPlayingTime(value: number): void {
    this.playingTime = value
  }

  setScore(value: number): void {
    this.score = value
  }

  addScore(points: number): void {
    this.score += points
  }

  setTotalSessionCount(value: number): void {
    this.totalSessionCount = value
  }

  incrementTotalSessionCount(): void {
    this.totalSessionCount++
  }

  // Names

  setCoursesTranslations(tables: CoursesTranslations): void {
    this.coursesTranslations = tables
  }

  getCoursesTranslations(): CoursesTranslations {
    return this.coursesTranslations
  }

  setLanguagesTranslations(names: NameTable): void {
    this.coursesTranslations.Languages = names
  }

  setDisplayNamesTranslations(names: NameTable): void {
    this.coursesTranslations.DisplayNames = names
  }

  setTitlesTranslations(names: NameTable): void {
    this.coursesTranslations.Titles = names
  }

  setLocalesTranslations(names: NameTable): void {
    this.localesTranslations = names
  }

  getLocalesTranslations(): NameTable {
    return this.localesTranslations
  }

  // Screens that others can ask to draw themselves anew, one operation for each name

  addRerenderHandler(name: string, handler: (value: unknown) => void): void {
    this.rerenderHandler.set(name, handler)
  }

  removeRerenderHandler(name: string): void {
    this.rerenderHandler.delete(name)
  }

  triggerRerenderEvent(name: string, value?: unknown): void {
    this.rerenderHandler.get(name)?.(value)
  }

  // The number at the feed's tab

  setNotificationBadgeRenderer(): void {
    this.stateContainer.subscribe(() => this.handleStateContainerChange())
  }

  handleStateContainerChange(): void {
    const { generalNotifications, sponsorNotifications } = this.stateContainer.getState().ticker
    this.notifications = generalNotifications.length + sponsorNotifications.length
  }

  // Live matches

  setInMatchInviteHandler(handler: () => void): void {
    this.inMatchInviteHandler = handler
  }

  removeInMatchInviteHandler(): void {
    this.inMatchInviteHandler = () => {}
  }

  setRefreshMatchInviteFunction(refresh: () => void): void {
    this._refreshMatchInvites = refresh
  }

  callRefreshMatchInviteFunction(): void {
    if (this._popupOpen) this._refreshMatchInvites()
  }

  setPopupOpen(isOpen: boolean): void {
    this._popupOpen = isOpen
  }

  setInMatchCenter(isInMatchCenter: boolean): void {
    this._inMatchCenter = isInMatchCenter
  }

  setRunningMatchId(id: string): void {
    this._runningMatchId = id
  }

  clearRunningMatchId(): void {
    this._runningMatchId = ''
  }

  // Navigation and start

  setNavigationObjectToStore(navigation: Navigation): void {
    this.navigation = navigation
  }

  navigateToMatch(
    matchID: string,
    eventPairKey: string,
    navigatedFrom: string | null = null,
    setNewRankChallenge: unknown = null,
  ): void {
    if (this.navigation)
      navigateToMatchStack(this.navigation, { matchID, eventPairKey, navigatedFrom, setNewRankChallenge })
    else
      this.logger.logWarning(
        new Error('No navigation object present in application store.'),
        'NO_NAVIGATION_OBJECT_IN_STORE',
      )
  }

  initLogger(): void {
    this.logger.loadActiveLogLevel().catch((error) => this.logger.logWarning(error))
  }
}

Object.assign(ApplicationStore.prototype, operations)
