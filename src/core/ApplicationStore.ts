import { joinOperations } from '#/basics/joinOperations'
import type { NameTable } from '#/texts/localized'
import { AppConfig } from './AppConfig'
import type { ApplicationServices, Streak, UserServices } from './ApplicationServices'
import { type BranchInput, DefaultBranchInput } from './DefaultBranchInput'
import { logger } from './Logger'
import type { Navigation } from './navigationRef'
import { Observable } from './Observable'
import { RemoteConfigService } from './RemoteConfigService'
import { SponsorModel } from './records/SponsorModel'
import { UserModel } from './records/UserModel'
import type { StateContainer } from './state/stateContainer'
import { commonsOperations } from './store/commons'
import { connectionOperations, getDeviceCountry } from './store/connections'
import { counterOperations } from './store/counters'
import { type InviteMap, invitationOperations } from './store/invitations'
import { linkOperations } from './store/links'
import { liveMatchOperations } from './store/liveMatch'
import { nameOperations } from './store/names'
import { notificationOperations } from './store/notifications'
import { screenOperations } from './store/screens'
import { settingsOperations } from './store/settings'
import { sponsorOperations } from './store/sponsor'
import { userOperations, type WaitingSync } from './store/user'
import type { Friend } from './untrusted'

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
const operations = joinOperations([
  userOperations,
  sponsorOperations,
  settingsOperations,
  counterOperations,
  nameOperations,
  commonsOperations,
  connectionOperations,
  linkOperations,
  invitationOperations,
  liveMatchOperations,
  notificationOperations,
  screenOperations,
])
type Operations = typeof operations
/** The user's services are undefined until the first `setUser`. */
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
  /** The syncs that haven't begun yet, by the user's id. */
  readonly waitingSyncs = new Map<number, WaitingSync>()
  /** The user who is to be current: `user` follows once the credentials are stored. */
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
  /** A company's link has opened the edition for everybody. */
  hasOtherEditionsLink = false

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
  /** The number of unread entries in the feed. */
  notifications = 0
  rerenderHandler = new Map<string, (value: unknown) => void>()

  inDuzuduver = false
  matchInvites: MatchInvites = { invites: {}, nowReady: {} }
  /** Resolves when the invitations that were there at the start are in `matchInvites`, and a popup waits for its turn. */
  firstInvitesTaken = Promise.resolve()
  inMatchInviteHandler = () => {}
  _matchInviteHandler: Listener
  _refreshMatchInvites = () => {}
  _popupOpen = false
  _runningMatchId = ''
  _inMatchCenter = false
  _streaksHandler: Listener
  streaks: Record<string, Streak> = {}
  friends: Record<string, Friend> = {}

  newLanguageAdded = ''
  noWordsDuePopupShown = false
  goToChallenge = false

  readonly logger = logger
  readonly remoteConfigService = new RemoteConfigService()
  readonly contentLoader: ReturnType<ApplicationServices['createContentLoader']>
  readonly commonsLoader: ReturnType<ApplicationServices['createCommonsLoader']>
  readonly downloader: ReturnType<ApplicationServices['createDownloader']>
  /** While a sync of all that users share runs. */
  commonsLoaderTask?: Promise<void>
  /** Whether the start has to wait for `commonsLoaderTask`. */
  urgentSyncNeeded: Promise<boolean>
  /** The start has waited for the cloud's answer in vain, and none has come since. */
  isCloudSilent = false

  constructor(
    readonly stateContainer: StateContainer,
    readonly services: ApplicationServices,
  ) {
    super()
    this.contentLoader = services.createContentLoader(this.logger)
    this.contentLoader.onNewContent = (user) => this.showCourses(user)
    this.downloader = services.createDownloader()
    this.commonsLoader = services.createCommonsLoader(this.logger)
    this.contentLoader.renewCatalogue = () => this.renewCatalogue()
    this.urgentSyncNeeded = this.isUrgentSyncNeeded()
    // Begin now: a sign-in by a link waits for it, as a new device knows no courses yet.
    this.renewCommons()
    // Some getters of the store read the state container.
    stateContainer.subscribe(() => this.notifySubscribers())
    this.commonsLoader.setTranslations().catch((error: unknown) => this.logger.logWarning(error))
  }

  initLogger(): void {
    this.logger.loadActiveLogLevel().catch((error) => this.logger.logWarning(error))
  }

  // As the user has set them

  get vibration(): boolean {
    return this.stateContainer.getState().user.userSettings.getVibration()
  }

  get reminder(): boolean {
    return this.stateContainer.getState().user.userSettings.getReminder()
  }

  get autoplayAudio(): boolean {
    return this.stateContainer.getState().user.userSettings.getAutoPlayAudio()
  }

  get backgroundAudio(): boolean {
    return this.stateContainer.getState().user.userSettings.getBackgroundAudio()
  }

  get silentMode(): boolean {
    return this.stateContainer.getState().user.userSettings.getSilentMode()
  }

  get blankMode(): boolean {
    return this.stateContainer.getState().user.userSettings.getBlankMode()
  }

  get reportContent(): boolean {
    return this.stateContainer.getState().user.userSettings.getReportContent()
  }
}

Object.assign(ApplicationStore.prototype, operations)
