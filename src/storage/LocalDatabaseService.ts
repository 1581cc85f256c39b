import { joinOperations } from '#/basics/joinOperations'
import type { Logger } from '#/core/Logger'
import { activity } from './activity'
import { answerChoice } from './answerChoice'
import { catalogue } from './catalogue'
import { commits } from './commits'
import { courseProgress } from './courseProgress'
import { deviceSync } from './deviceSync'
import { feedEvents } from './feedEvents'
import { finishedRounds } from './finishedRounds'
import { invitations } from './invitations'
import { LocalDatabaseConnector } from './LocalDatabaseConnector'
import { leagues } from './leagues'
import { lessonResults } from './lessonResults'
import { loginRestore } from './loginRestore'
import { ownCourses } from './ownCourses'
import { skills } from './skills'
import { users } from './users'
import { wordImport } from './wordImport'
import { wordSelection } from './wordSelection'

/** Each area is a file of its own; its operations call each other through `this`. */
const operations = joinOperations([
  activity,
  answerChoice,
  catalogue,
  courseProgress,
  feedEvents,
  finishedRounds,
  invitations,
  leagues,
  lessonResults,
  loginRestore,
  ownCourses,
  skills,
  deviceSync,
  users,
  wordImport,
  wordSelection,
  commits,
])

class ServiceFrame {
  readonly databaseConnector: LocalDatabaseConnector

  constructor(readonly logger: Logger) {
    this.databaseConnector = new LocalDatabaseConnector(logger)
  }
}
Object.assign(ServiceFrame.prototype, operations)

/** All that is kept in tables on the device. It holds no state: make one wherever it is needed. */
export class LocalDatabaseService extends (ServiceFrame as new (logger: Logger) => ServiceFrame & typeof operations) {}
