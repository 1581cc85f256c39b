import { AppConfig } from './AppConfig'
import type { ApplicationServices, Streak, UserServices } from './ApplicationServices'
import { type BranchInput, DefaultBranchInput, type LinkFriend } from './DefaultBranchInput'
import { Logger } from './Logger'
import { type Navigation, navigateToMatchStack } from './navigationRef'
import { RemoteConfigService } from './RemoteConfigService'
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
 * What every screen receives: the current user and sponsor, the state of the device, and the services that live as
 * long as the app. There is one, made when the app loads; it stores nothing itself.
 */
// biome-ignore lint/suspicious/noUnsafeDeclarationMerging: the operations are put in below
export class ApplicationStore {
  /** The start screen goes on with the active user by itself only while this is true. */
  isFirstLoad = true
  user = UserModel.createDummyUser()
  /** The user whom the latest call wants to be current. */
  wantedUser = this.user
  sponsor = SponsorModel.createDummySponsor()
  playingTime = 0
  score = 0
  totalSessionCount = 0

  // As the user has set them; the home screen copies them here.
  vibration = false
  reminder = false
  autoplayAudio = true
  backgroundAudio = false
  silentMode = false
  blankMode = false
  reportContent = false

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
    this.contentLoader = services.createContentLoader(this.logger)
    this.downloader = services.createDownloader()
    this.commonsLoader = services.createCommonsLoader(this.logger)
    this.urgentSyncNeeded = this.isUrgentSyncNeeded()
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

  // Settings and counters

  setVibration(value: boolean): void {
    this.vibration = value
  }

  setReminder(value: boolean): void {
    this.reminder = value
  }

  setAutoplayAudio(value: boolean): void {
    this.autoplayAudio = value
  }

  setBackgroundAudio(value: boolean): void {
    this.backgroundAudio = value
  }

  setSilentMode(value: boolean): void {
    this.silentMode = value
  }

  setBlankMode(value: boolean): void {
    this.blankMode = value
  }

  setReportContent(value: boolean): void {
    this.reportContent = value
  }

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
