import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { FirebaseStorageService, type Progress } from '#/backend/FirebaseStorageService'
import { joinOperations } from '#/basics/joinOperations'
import type { Logger } from '#/core/Logger'
import { UserModel } from '#/core/records/UserModel'
import { SharedStorageService } from '#/core/SharedStorageService'
import { remove } from '#/platform/files'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { challengeQuiz } from './courses/challengeQuiz'
import { courseFiles } from './courses/courseFiles'
import { courseStructure } from './courses/courseStructure'
import { firstLoad } from './courses/firstLoad'
import { milestones } from './courses/milestones'
import { personalCourses } from './courses/personalCourses'
import { progress } from './courses/progress'
import { userCourses } from './courses/userCourses'
import { verification } from './courses/verification'
import { versionUpdates } from './courses/versionUpdates'

/** Each area is a file of its own; their operations call each other through `this`. */
const operations = joinOperations([
  challengeQuiz,
  courseFiles,
  courseStructure,
  firstLoad,
  milestones,
  personalCourses,
  progress,
  userCourses,
  verification,
  versionUpdates,
])
type Operations = typeof operations
export interface ContentLoader extends Operations {}

/** Brings the user's courses onto the device and keeps them up to date. The application store has the only one. */
// biome-ignore lint/suspicious/noUnsafeDeclarationMerging: the operations are put in below
export class ContentLoader {
  /** Whether the loading of the user's courses has failed, until it begins again. */
  hasError = false
  /** The error of the last loading that failed. */
  failure: unknown
  /** Whether the last loading brought words of the personal dictionary. */
  hasLoadedContent = false
  /** The number of courses whose words `progressAllWords` counts. */
  userLanguagesNumber = 1
  /** From 0 to 1, which means that the user can learn. Further courses, pictures and sounds may follow. */
  progressAllWords = 0
  progressAllWordsLastUpdate = 0
  /** From 0 to 1, by language and title. */
  progressPerCourse: Record<string, Record<string, number>> = {}
  progressPerCourseWatcher: Record<string, Record<string, Progress | undefined>> = {}
  progressAllWordsWatcher: Progress | null = null
  setError: ((hasError: boolean) => void) | null = null
  /** Called when new words or topics are there, for a new course long before its pictures. Set by the application store. */
  onNewContent: (user: UserModel) => void = () => {}
  /** Asks the cloud for the newest catalogue, and tells whether it has answered. Set by the application store. */
  renewCatalogue: () => Promise<boolean> = async () => false
  /**
   * Ended ones stay here, so that a broken course isn't downloaded again whenever the app comes to the foreground. Missing
   * files are retried after `retryAt`, which is soon after a bad connection, or once a full device has more than
   * `neededSpace` free.
   */
  runningAssetDownloads: Record<string, { whenDone: Promise<void>; retryAt: number; neededSpace: number }> = {}
  private readonly sharedWork = new Map<string, Promise<unknown>>()

  user = UserModel.createDummyUser()
  firebaseDatabaseService: FirebaseDatabaseService
  readonly firebaseStorageService = new FirebaseStorageService()
  readonly localDatabaseService: LocalDatabaseService
  readonly asyncStorageService = new AsyncStorageService()
  readonly sharedStorageService = new SharedStorageService()

  constructor(readonly logger: Logger) {
    this.localDatabaseService = new LocalDatabaseService(logger)
    this.firebaseDatabaseService = new FirebaseDatabaseService(this.user, logger)
  }

  setUser(user: UserModel): void {
    this.user = user
    this.firebaseDatabaseService = new FirebaseDatabaseService(user, this.logger)
  }

  /** Removes the files of interrupted downloads. */
  async clearCache(): Promise<void> {
    await Promise.allSettled([remove('cache:/courses'), remove('cache:/courseImages')])
  }

  /** Runs `work` once for all callers that ask for it at the same time. */
  _share<Result>(name: string, work: () => Promise<Result>): Promise<Result> {
    let running = this.sharedWork.get(name) as Promise<Result> | undefined
    if (!running) {
      running = work().finally(() => this.sharedWork.delete(name))
      this.sharedWork.set(name, running)
    }
    return running
  }
}

Object.assign(ContentLoader.prototype, operations)
