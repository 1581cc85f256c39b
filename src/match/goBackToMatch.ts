import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { PromiseHelper } from '#/basics/PromiseHelper'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { GameConstants, type PlayerType } from '#/core/GameConstants'
import { isCurrentUser } from '#/core/isCurrentUser'
import { isAtHome } from '#/core/navigationRef'
import { MatchModel } from '#/core/records/MatchModel'
import { allAnswered } from '#/core/waitingPopups'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { elapsedOf, hasEnded } from './matchClock'
import { onNewMatch } from './newMatch'
import { isPresent } from './screen/Heartbeats'
import { isCalledOff } from './settling'
import { otherSide, userTypeOf } from './sides'

const PATIENCE_MS = 3000

/** Whether the other player waits in the lobby, or has begun just now. */
async function isAwaited({ user, logger }: ApplicationStore, matchId: string, opponent: PlayerType): Promise<boolean> {
  const cloud = new FirebaseDatabaseService(user, logger)
  const stored = await PromiseHelper.withTimeout(cloud.getMatchWithPing(matchId), PATIENCE_MS)
  if (!stored?.match || isCalledOff(MatchModel.createFromObject(stored.match))) return false
  const now = Date.now() + (await cloud.getServerTimeOffset())
  const start = stored.match.serverStartTime
  return start ? now - start < GameConstants.MS_TIME_TO_END_MATCH : isPresent(stored, opponent, now)
}

const whenNewMatch = () =>
  new Promise<void>((resolve) => {
    const end = onNewMatch(() => {
      end()
      resolve()
    })
  })

/** Leads back into the match that was on the screen when the app was closed, as long as it runs or is about to begin. */
export async function goBackToMatch(store: ApplicationStore): Promise<void> {
  const { user } = store
  const entries = new AsyncStorageService()
  const matchId = await entries.getMatchOnScreen(user.getId())
  const copy = matchId && (await entries.getAsyncDuzuduver(user.getId(), matchId))
  if (!copy || Object.keys(copy).length === 0) return
  // New terms come first, and the match may be over by the time they are read.
  await allAnswered()
  const match = MatchModel.createFromObject(copy)
  const userType = userTypeOf(match, user)
  const ownSide = match.getUserByType(userType)
  const hasBegun = elapsedOf(matchId, ownSide) !== undefined
  const isOn = hasBegun ? !hasEnded(matchId, ownSide) : await isAwaited(store, matchId, otherSide(userType))
  // Don't interrupt a user who has opened another screen.
  if (!isAtHome() || !isCurrentUser(store, user)) return
  // The next start needn't wait for the same answer.
  if (!isOn) return entries.setMatchOnScreen(user.getId(), '')
  const whenOpen = whenNewMatch()
  store.navigateToMatch(matchId, match.getEventPairKey())
  await PromiseHelper.withTimeout(whenOpen, PATIENCE_MS)
}
