import type { SyncVersions } from '#/backend/areas/commonData'
import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { FirebaseStorageService } from '#/backend/FirebaseStorageService'
import { joinOperations } from '#/basics/joinOperations'
import type { Logger } from '#/core/Logger'
import { UserModel } from '#/core/records/UserModel'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { remoteVersions } from './commons/remoteVersions'
import { seeding } from './commons/seeding'
import { syncRun } from './commons/syncRun'
import { syncSteps } from './commons/syncSteps'

/** Each area is a file of its own; their operations call each other through `this`. */
const operations = joinOperations([remoteVersions, seeding, syncRun, syncSteps])
type Operations = typeof operations
export interface CommonsLoader extends Operations {}

/** Work that begins once: who comes later waits for the same. */
type Task = Promise<void> | null

/** Keeps what all users share on the device: the catalogue, sponsors, names, texts. The application store has one. */
// biome-ignore lint/suspicious/noUnsafeDeclarationMerging: the operations are put in below
export class CommonsLoader {
  /** Once read it stays, so that all steps of a run compare with the same versions. */
  syncVersions: SyncVersions | null = null
  syncVersionsTask: Promise<SyncVersions | null> | null = null

  // Never emptied. A screen that needs something fresh puts a new task in.
  targetLanguagesTask: Task = null
  targetLanguagesTopicsTask: Task = null
  translationsTask: Task = null
  sponsorsTask: Task = null
  localesTranslationsTask: Task = null
  coursesTranslationsDisplayNamesTask: Task = null
  languageTranslationsTask: Task = null
  titleTranslationsTask: Task = null
  notificationsTask: Task = null

  readonly firebaseStorageService = new FirebaseStorageService()
  readonly firebaseDatabaseService: FirebaseDatabaseService
  readonly localDatabaseService: LocalDatabaseService
  readonly asyncStorageService = new AsyncStorageService()

  constructor(readonly logger: Logger) {
    this.firebaseDatabaseService = new FirebaseDatabaseService(new UserModel(), logger)
    this.localDatabaseService = new LocalDatabaseService(logger)
  }
}

Object.assign(CommonsLoader.prototype, operations)
