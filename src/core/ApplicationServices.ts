import type { Downloader } from '#/backend/Downloader'
import type { CommonsLoader } from '#/content/CommonsLoader'
import type { ContentLoader } from '#/content/ContentLoader'
import type { MatchService } from '#/match/MatchService'
import type { AsyncStorageService } from '#/storage/AsyncStorageService'
import type { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import type { ApplicationStore, MatchInvites } from './ApplicationStore'
import type { InviteType } from './GameConstants'
import type { Logger } from './Logger'
import type { EventModel } from './records/EventModel'
import type { MilestoneModel } from './records/MilestoneModel'
import type { UserModel } from './records/UserModel'
import type { StartTasks } from './state/stateContainer'
import type { Friend } from './untrusted'
import type { PopupRoute } from './waitingPopups'

export interface Snapshot {
  val(): unknown
}

export interface Streak {
  daysPlayed: number
  lastTimePlayedDate: number
  opponentName: string
}

/** What the store asks of the cloud. */
export interface CloudService {
  /** Downloads what other devices have sent, tells `onDownloaded` whether any is new, and uploads the device's changes. */
  syncUser(user: UserModel, onDownloaded: (hasRemoteChanges: boolean) => void): Promise<void>
  setUserOnline(firebaseId: string, status: number, deviceHash: string): Promise<unknown>
  addDuzuDuverInviteHandler(firebaseId: string, listener: (snapshot: Snapshot) => void): unknown
  removeDuzuDuverInviteHandler(firebaseId: string): unknown
  removeDuzuDuverInvite(firebaseId: string, type: InviteType, pairKey: string): Promise<unknown>
  addStreaksHandler(
    firebaseId: string,
    listener: (snapshot: Snapshot) => void,
    onFailure: (error: unknown) => void,
  ): unknown
  removeStreaksHandler(firebaseId: string): unknown
  getAllStreaks(firebaseId: string): Promise<Record<string, Streak> | null>
  getFriends(firebaseId: string): Promise<Record<string, Friend> | null>
}

/** Goals that a sponsor or a course sets, and the screens that show a reached one. */
export interface MilestonesService {
  /** Must not overlap: await a check before the next one. */
  checkAndSetReachedMilestones(language: string, title: string): Promise<void>
  /** The reached milestone that this place in the app has to show now: "PopupAfterTraining", "PopupAfterMatch", … */
  getReachedMilestoneByAction(action: string): Promise<MilestoneModel | undefined>
  /** Call it once, when it has been shown. */
  setMilestoneExecuted(milestone: MilestoneModel): Promise<void>
  /** "milestone_unformatable" when a placeholder is unknown. */
  getMilestoneTitle(milestone: MilestoneModel): Promise<string>
  getMilestoneText(milestone: MilestoneModel): Promise<string>
}

/** Services that belong to one user: they are made anew for the next one. */
export interface UserServices {
  matchService: MatchService
  milestonesService: MilestonesService
}

export interface BotProfile {
  /** How strong it plays. */
  level: number
  fitness: number
  gainedPoints: number
  totalPoints: number
  name: string
  trikot: string
  score: number
}

/** Fetches the files of dictionary words into the folder of a personal course. */
export interface DictionaryMedia {
  storeImage(fileId: string, language: string, title: string): Promise<unknown>
  storeAudio(fileId: string, language: string, title: string): Promise<unknown>
}

/** Title and text of the push that tells another user of an event, in the language that user reads. */
export interface EventTexts {
  getEventNotificationTitle(event: EventModel, locale?: string): string
  getEventNotificationText(event: EventModel, locale?: string): string
}

/**
 * All that a folder needs of folders above it; `services.ts` has it. `src/app/` hands it in. What is only needed after
 * the sign-in comes as a promise, so that its code can be loaded then.
 */
export interface ApplicationServices {
  /** Loads the code behind the sign-in. Call it as soon as the user is about to get there. */
  loadMainApp(): Promise<void>
  /** Loads the code of a training's first screens. */
  loadTraining(): Promise<unknown>
  /** Loads the code of a popup. */
  loadPopup?(route: PopupRoute): Promise<unknown>
  createContentLoader(logger: Logger): ContentLoader
  createCommonsLoader(logger: Logger): CommonsLoader
  createDownloader(): Downloader
  createCloudService(user: UserModel, logger: Logger): CloudService
  createLocalDatabaseService(logger: Logger): LocalDatabaseService
  createAsyncStorageService(): AsyncStorageService
  /** Pauses the cloud's database while there is no connection. */
  setDatabaseOnline(isOnline: boolean): void
  createUserServices(store: ApplicationStore): Promise<UserServices>
  showMatchInvites(store: ApplicationStore, invites: MatchInvites): Promise<unknown>
  /** What answers the state container's actions. */
  loadTasks(): Promise<StartTasks>
  isReminderActive(userId: number): Promise<boolean>
  isPushInviteActive(userId: number): Promise<boolean>
  dictionaryMedia?: DictionaryMedia
  loadEventTexts?(): Promise<EventTexts>
}
