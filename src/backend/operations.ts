import { accounts } from './areas/accounts'
import { commonData } from './areas/commonData'
import { dictionary } from './areas/dictionary'
import { dictionarySync } from './areas/dictionarySync'
import { feed } from './areas/feed'
import { foreignEvents } from './areas/foreignEvents'
import { friends } from './areas/friends'
import { matches } from './areas/matches'
import { matchInvites } from './areas/matchInvites'
import { matchMaking } from './areas/matchMaking'
import { playedMatches } from './areas/playedMatches'
import { presence } from './areas/presence'
import { pushes } from './areas/pushes'
import { pushTokens } from './areas/pushTokens'
import { registrations } from './areas/registrations'
import { reports } from './areas/reports'
import { subtopicProgress } from './areas/subtopicProgress'
import { userBranches } from './areas/userBranches'
import { userRecord } from './areas/userRecord'
import { words } from './areas/words'

/** What `FirebaseConnector` can do. The façade passes all of it on, but for what it does in its own way. */
export const connectorOperations = {
  ...accounts.connector,
  ...commonData.connector,
  ...dictionary.connector,
  ...feed.connector,
  ...foreignEvents.connector,
  ...friends.connector,
  ...matches.connector,
  ...matchInvites.connector,
  ...matchMaking.connector,
  ...playedMatches.connector,
  ...presence.connector,
  ...pushTokens.connector,
  ...registrations.connector,
  ...reports.connector,
  ...subtopicProgress.connector,
  ...userBranches.connector,
  ...userRecord.connector,
  ...words.connector,
}

/** What `FirebaseDatabaseService` does itself: it reads what it needs from the device first. */
export const serviceOperations = {
  ...commonData.service,
  ...dictionary.service,
  ...dictionarySync.service,
  ...feed.service,
  ...foreignEvents.service,
  ...friends.service,
  ...matches.service,
  ...playedMatches.service,
  ...presence.service,
  ...pushes.service,
  ...pushTokens.service,
  ...registrations.service,
  ...subtopicProgress.service,
  ...userBranches.service,
  ...userRecord.service,
  ...words.service,
}
