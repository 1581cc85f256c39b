import { whileConnected } from '#/backend/database'
import type { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { isOffline } from '#/core/ErrorModel'
import { ERROR_IDS } from '#/core/errorIds'
import type { PlayerType } from '#/core/GameConstants'
import type { MatchModel } from '#/core/records/MatchModel'
import type { UserModel } from '#/core/records/UserModel'
import { loadChallengeData } from '#/core/state/actions'
import { challengeKeyOf, takePartInChallenge } from './leagueEntry'
import { makeResultEvent } from './resultEvent'

interface SettledMatch {
  store: ApplicationStore
  cloud: FirebaseDatabaseService
  user: UserModel
  matchId: string
  match: MatchModel
  userType: PlayerType
  opponentType: PlayerType
}

/**
 * Uploads the result of a settled match. Each step runs even when others fail, and may be repeated. False when it needs
 * a retry: the connection broke, or the cloud doesn't know yet that the side is settled.
 */
export async function publishResult(settled: SettledMatch): Promise<boolean> {
  const { store, cloud, user, matchId, match, userType, opponentType } = settled
  const id = user.getFirebaseId()
  const [ownSide, opponent] = [match.getUserByType(userType), match.getUserByType(opponentType)]
  const challengeKey = challengeKeyOf(store)
  const score = `${match.getHomeUser().getScore()}:${match.getGuestUser().getScore()}`
  const now = Date.now()
  const playedAt = match.getServerStartTime() ?? now

  let isDone = true
  const attempt = async (errorId: string, step: () => Promise<unknown>, isNeeded = false): Promise<void> => {
    try {
      await whileConnected(step())
    } catch (error) {
      store.logger.logWarning(error, errorId)
      if (isNeeded || isOffline(error)) isDone = false
    }
  }
  const { MATCH_SERVICE_COLLECT_POINTS_01: first, MATCH_SERVICE_COLLECT_POINTS_02: second } = ERROR_IDS
  const tellResult = () => cloud.matchSetPointsCollectedAndResult(matchId, userType, ownSide.getResult())
  await attempt(first, tellResult, true)
  await attempt(first, () => cloud.addStreak(id, opponent.getUserId(), opponent.getUserName(), playedAt))
  await attempt(second, () =>
    cloud.saveUserMatch(
      id,
      matchId,
      opponent.getUserId(),
      opponent.getUserName(),
      opponent.getUserCharacter(),
      ownSide.getResult(),
      userType,
      score,
      playedAt,
    ),
  )
  await attempt(second, async () => {
    if (!(await cloud.isFriend(id, opponent.getUserId()))) return
    const event = makeResultEvent(matchId, match, userType, opponentType)
    await cloud.addFriendsEvent(id, opponent.getUserId(), matchId, event)
  })
  await attempt(second, () => store.requestSync(user))
  await attempt(second, () => cloud.updateUserClubs(user, match, userType, matchId, challengeKey, now))
  await attempt(second, async () => {
    await takePartInChallenge({ user, logger: store.logger }, challengeKey, cloud)
    await cloud.addToChallengeLeague(id, match, userType, matchId, challengeKey, now)
    store.stateContainer.dispatch(loadChallengeData(user, challengeKey))
  })
  return isDone
}
