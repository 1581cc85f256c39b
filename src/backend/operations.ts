import { joinOperations } from '#/basics/joinOperations'
import { accounts } from './areas/accounts'
import { challengeLeagues } from './areas/challengeLeagues'
import { challenges } from './areas/challenges'
import { cloudSync } from './areas/cloudSync'
import { clubs } from './areas/clubs'
import { commonData } from './areas/commonData'
import { dictionary } from './areas/dictionary'
import { dictionarySync } from './areas/dictionarySync'
import { feed } from './areas/feed'
import { foreignEvents } from './areas/foreignEvents'
import { friends } from './areas/friends'
import { globalLeagues } from './areas/globalLeagues'
import { matches } from './areas/matches'
import { matchInvites } from './areas/matchInvites'
import { matchMaking } from './areas/matchMaking'
import { playedMatches } from './areas/playedMatches'
import { presence } from './areas/presence'
import { profileCopies } from './areas/profileCopies'
import { pushes } from './areas/pushes'
import { pushTokens } from './areas/pushTokens'
import { registrations } from './areas/registrations'
import { reports } from './areas/reports'
import { userBranches } from './areas/userBranches'
import { userRecord } from './areas/userRecord'
import { words } from './areas/words'
import { attempts } from './attempts'

/** What `FirebaseConnector` can do. `FirebaseDatabaseService` has all of it, too, but does some in its own way. */
export const connectorOperations = joinOperations([
  attempts.connector,
  accounts.connector,
  challengeLeagues.connector,
  challenges.connector,
  clubs.connector,
  commonData.connector,
  dictionary.connector,
  feed.connector,
  foreignEvents.connector,
  friends.connector,
  globalLeagues.connector,
  matches.connector,
  matchInvites.connector,
  matchMaking.connector,
  playedMatches.connector,
  presence.connector,
  pushTokens.connector,
  registrations.connector,
  reports.connector,
  userBranches.connector,
  userRecord.connector,
  words.connector,
])

/** What `FirebaseDatabaseService` does itself: it reads what it needs from the device first. */
export const serviceOperations = joinOperations([
  attempts.service,
  challengeLeagues.service,
  clubs.service,
  commonData.service,
  dictionary.service,
  dictionarySync.service,
  feed.service,
  foreignEvents.service,
  friends.service,
  globalLeagues.service,
  matches.service,
  playedMatches.service,
  presence.service,
  profileCopies.service,
  pushes.service,
  pushTokens.service,
  registrations.service,
  userBranches.service,
  userRecord.service,
  cloudSync.service,
  words.service,
])
