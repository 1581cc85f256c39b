import { accounts } from './areas/accounts'
import { dictionary } from './areas/dictionary'
import { dictionarySync } from './areas/dictionarySync'
import { feed } from './areas/feed'
import { presence } from './areas/presence'
import { pushTokens } from './areas/pushTokens'
import { registrations } from './areas/registrations'
import { reports } from './areas/reports'
import { subtopicProgress } from './areas/subtopicProgress'
import { userBranches } from './areas/userBranches'
import { userRecord } from './areas/userRecord'

/** What `FirebaseConnector` can do. The façade passes all of it on, but for what it does in its own way. */
export const connectorOperations = {
  ...accounts.connector,
  ...dictionary.connector,
  ...feed.connector,
  ...presence.connector,
  ...pushTokens.connector,
  ...registrations.connector,
  ...reports.connector,
  ...subtopicProgress.connector,
  ...userBranches.connector,
  ...userRecord.connector,
}

/** What `FirebaseDatabaseService` does itself: it reads what it needs from the device first. */
export const serviceOperations = {
  ...dictionary.service,
  ...dictionarySync.service,
  ...feed.service,
  ...presence.service,
  ...pushTokens.service,
  ...registrations.service,
  ...subtopicProgress.service,
  ...userBranches.service,
  ...userRecord.service,
}
