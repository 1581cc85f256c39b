import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { joinOperations } from '#/basics/joinOperations'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { answering } from './answering'
import { creating } from './creating'
import { resultEvent } from './resultEvent'
import { syncing } from './syncing'

/** Each area is a file of its own; its operations call each other through `this`. */
const operations = joinOperations([creating, answering, resultEvent, syncing])

class ServiceFrame {
  readonly localDatabaseService: LocalDatabaseService
  readonly firebaseDatabaseService: FirebaseDatabaseService
  readonly asyncStorageService = new AsyncStorageService()
  /** The user of these matches, even after another user has signed in. */
  readonly user

  constructor(readonly store: ApplicationStore) {
    this.user = store.user
    this.localDatabaseService = new LocalDatabaseService(store.logger)
    this.firebaseDatabaseService = new FirebaseDatabaseService(store.user, store.logger)
  }
}
Object.assign(ServiceFrame.prototype, operations)

/**
 * Creates, answers and settles live matches of the user who is current when it is made. Stateless: make one wherever it
 * is needed.
 */
export class MatchService extends (ServiceFrame as new (store: ApplicationStore) => ServiceFrame & typeof operations) {}
