import type { Logger } from '#/core/Logger'
import { activity } from './activity'
import { answerChoice } from './answerChoice'
import { catalogue } from './catalogue'
import { courseProgress } from './courseProgress'
import { feedEvents } from './feedEvents'
import { LocalDatabaseConnector } from './LocalDatabaseConnector'
import { leagues } from './leagues'
import { loginRestore } from './loginRestore'
import * as loginTables from './loginTables'
import { skills } from './skills'
import type { TableStore } from './TableStore'
import { users } from './users'
import { wordImport } from './wordImport'
import { wordSelection } from './wordSelection'

/** Each area is a file of its own; its operations call each other through `this`. */
const areas = {
  ...activity,
  ...answerChoice,
  ...catalogue,
  ...courseProgress,
  ...feedEvents,
  ...leagues,
  ...loginRestore,
  ...skills,
  ...users,
  ...wordImport,
  ...wordSelection,
}

class ServiceFrame {
  readonly databaseConnector: LocalDatabaseConnector

  constructor(readonly logger: Logger) {
    this.databaseConnector = new LocalDatabaseConnector(logger)
  }

  /** Rejects with the commit's own result when it is not an object. */
  databaseCommit(store: Pick<TableStore, 'commit'>): Promise<void> {
    return new Promise((resolve, reject) => {
      store.commit((result) => (typeof result === 'object' ? resolve() : reject(result)))
    })
  }
}
Object.assign(ServiceFrame.prototype, areas)

/** All that is kept in tables on the device. It holds no state: make one wherever it is needed. */
export class LocalDatabaseService extends (ServiceFrame as new (logger: Logger) => ServiceFrame & typeof areas) {
  static readonly saveUserLoginUserLanguages = loginTables.saveUserLoginUserLanguages
  static readonly saveUserLoginUserLanguagesTopics = loginTables.saveUserLoginUserLanguagesTopics
  static readonly saveUserLoginSettings = loginTables.saveUserLoginSettings
  static readonly saveUserLoginStatistics = loginTables.saveUserLoginStatistics
  static readonly saveUserLeagues = loginTables.saveUserLeagues
  static readonly saveUserClubs = loginTables.saveUserClubs
}
