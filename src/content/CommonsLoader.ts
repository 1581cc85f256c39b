import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { FirebaseStorageService } from '#/backend/FirebaseStorageService'
import { joinOperations } from '#/basics/joinOperations'
import type { Logger } from '#/core/Logger'
import { UserModel } from '#/core/records/UserModel'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { neededSponsor } from './commons/neededSponsor'
import { remoteVersions } from './commons/remoteVersions'
import { seeding } from './commons/seeding'
import { type Step, stepCache } from './commons/stepCache'
import { syncRun } from './commons/syncRun'
import { syncSteps } from './commons/syncSteps'

/** Each area is a file of its own; their operations call each other through `this`. */
const operations = joinOperations([stepCache, neededSponsor, remoteVersions, seeding, syncRun, syncSteps])
type Operations = typeof operations
export interface CommonsLoader extends Operations {}

/** Keeps what all users share on the device: the catalogue, sponsors, names, texts. The application store has one. */
// biome-ignore lint/suspicious/noUnsafeDeclarationMerging: the operations are put in below
export class CommonsLoader {
  /** What was asked for latest, by step. */
  readonly latest = new Map<Step, { begin: number; work: Promise<unknown> }>()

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
