import { whileConnected } from '#/backend/database'
import { TimeoutHelper } from '#/basics/TimeoutHelper'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { isOffline } from '#/core/ErrorModel'
import { ERROR_IDS } from '#/core/errorIds'
import { GameConstants, type PlayerType } from '#/core/GameConstants'
import { isCurrentUser } from '#/core/isCurrentUser'
import { EventModel, makeEvent } from '#/core/records/EventModel'
import { MatchModel } from '#/core/records/MatchModel'
import type { UserModel } from '#/core/records/UserModel'
import { getDeviceId } from '#/platform/device'
import type { MatchService } from './MatchService'
import { elapsedOf, hasEnded } from './matchClock'
import { publishResult } from './publishing'
import { type OwnMatch, reconcile } from './reconciling'
import { hasEndedFor } from './screen/phases'
import { isCalledOff, pointsOf, resultOf, streakAfterMatch } from './settling'
import { otherSide, userTypeOf } from './sides'

const { MS_TIME_TO_END_MATCH, RESULTS } = GameConstants
const { LIVE_MATCH } = EventModel.EVENT_IDS
const RETRY_PAUSE_MS = 3500
/** Timers that are set for more than 24 days fire at once. */
const LONGEST_PAUSE_MS = 86_400_000
const MOST_RETRIES = 5

/** Stores that are settling a match: the home and match screens may want to settle the same one. */
const busy = new WeakSet<ApplicationStore>()

/**
 * If the match began just as the user left the lobby or closed the app, takes over its start, as the opponent waits. Returns
 * false if the match can't begin any more unless opened again.
 */
async function findStart({ service, user, matchId, match, userType }: OwnMatch): Promise<boolean> {
  const { store, firebaseDatabaseService: cloud, asyncStorageService: entries } = service
  const ownSide = match.getUserByType(userType)
  if (ownSide.getUserDeviceStartTime()) return true
  const record = await whileConnected(cloud.getMatch(matchId))
  const start = record?.serverStartTime
  if (!start) {
    const isOnScreen = store._runningMatchId === matchId || (await entries.getMatchOnScreen(user.getId())) === matchId
    return isOnScreen || !!record?.[userType]?.ready
  }
  match.setServerStartTime(start)
  ownSide.setUserDeviceStartTime(start - (await cloud.getServerTimeOffset()))
  return true
}

async function noteCallOff({ localDatabaseService }: MatchService, user: UserModel, match: MatchModel) {
  const event = makeEvent({
    eventId: LIVE_MATCH,
    eventOptions: [{ mode: EventModel.MODES.MATCH.CALLED_OFF }],
    pairKey: match.getEventPairKey(),
  })
  await localDatabaseService.insertOrUpdateDuzuDuverEvent(user, event)
}

/**
 * Settles the own side once the other one has played to the end, too. Another screen, or another device of the user, may
 * have been quicker. True when this device is to publish the result.
 */
async function settle(
  { service, user, matchId, match, userType, opponentType }: OwnMatch,
  cloudMatch: MatchModel,
  lastPing = 0,
): Promise<boolean> {
  const ownSide = match.getUserByType(userType)
  const stored = await service.asyncStorageService.getAsyncDuzuduver(user.getId(), matchId)
  const storedOwnSide = MatchModel.createFromObject(stored).getUserByType(userType)
  const takeOver = (result: number) => {
    ownSide.setCollectedPoints(true)
    ownSide.setResult(result)
    ownSide.setPointsToCollect(pointsOf(ownSide, result))
  }
  const settledSide = [storedOwnSide, cloudMatch.getUserByType(userType)].find((side) => side.hasCollectedPoints())
  if (!ownSide.hasCollectedPoints() && settledSide) takeOver(settledSide.getResult())
  // Only the device that has collected the points stores that, and publishes the result.
  if (ownSide.hasCollectedPoints()) return storedOwnSide.hasCollectedPoints()
  if (!hasEndedFor(match, opponentType, lastPing)) return false
  if (await claimPoints({ service, matchId, userType })) {
    await service.collectPoints(matchId, match, userType, opponentType, user)
    return true
  }
  takeOver(resultOf(ownSide, match.getUserByType(opponentType)))
  return false
}

/** Claims the points for this device: another one of the user may have the same match open. Returns whether it got them. */
async function claimPoints({ service, matchId, userType }: Pick<OwnMatch, 'service' | 'matchId' | 'userType'>) {
  const { firebaseDatabaseService: cloud, store } = service
  try {
    return await whileConnected(cloud.claimPoints(matchId, userType, await getDeviceId()))
  } catch (error) {
    if (isOffline(error)) throw error
    // Points that may count twice are better than none.
    store.logger.logWarning(error, ERROR_IDS.MATCH_SERVICE_COLLECT_POINTS_01)
    return true
  }
}

/** Uploads the result in the background. The copy stays on the device until that has succeeded, for later retries. */
function publish({ service, ...settled }: OwnMatch, forget: () => Promise<unknown>) {
  const { store, firebaseDatabaseService: cloud } = service
  publishResult({ store, cloud, ...settled })
    .then(async (isDone) => {
      if (isDone) await forget()
      else service.syncLater(settled.matchId, settled.match)
    })
    .catch((error) => store.logger.logWarning(error, ERROR_IDS.MATCH_SERVICE_COLLECT_POINTS_02))
}

/** Returns whether the match has to be synced again later. */
async function sync(service: MatchService, user: UserModel, matchId: string, match: MatchModel): Promise<boolean> {
  const { store, firebaseDatabaseService: cloud, asyncStorageService: entries } = service
  const forget = async () => {
    await entries.removeAsyncDuzuduver(user.getId(), matchId)
    return false
  }
  if (!store.isConnected) return true
  if (isCalledOff(match)) {
    await noteCallOff(service, user, match)
    return forget()
  }
  const userType = userTypeOf(match, user)
  const ownMatch: OwnMatch = { service, user, matchId, match, userType, opponentType: otherSide(userType) }
  const ownSide = match.getUserByType(userType)
  if (!(await findStart(ownMatch))) return forget()
  if (!hasEnded(matchId, ownSide)) return true
  const stored = await whileConnected(cloud.getMatchWithPing(matchId))
  if (!stored?.match) return forget()

  const cloudMatch = await reconcile(ownMatch, stored)
  const isToBePublished = await settle(ownMatch, cloudMatch, stored.ping?.[ownMatch.opponentType])
  if (!ownSide.hasCollectedPoints()) {
    await entries.saveAsyncDuzuduver(user.getId(), matchId, MatchModel.serialize(match))
    return true
  }
  if (!isToBePublished) return forget()
  publish(ownMatch, forget)
  return false
}

/** Timers of the next syncs, by user and match. */
const nextLooks = new Map<string, ReturnType<typeof setTimeout>>()

/** What happens to matches after their end. Each device settles its own side. */
export const syncing = {
  /** Goes through the matches that this device hasn't settled yet. */
  async syncMatches(this: MatchService): Promise<void> {
    const records = await this.asyncStorageService.getAsyncDuzuduveres(this.user.getId())
    for (const [matchId, record] of Object.entries(records ?? {}))
      await this.syncMatch(matchId, MatchModel.createFromObject(record)).catch((error) =>
        this.store.logger.logWarning(error, 'MATCH_TOO_MANY_RETRIES'),
      )
  },

  /**
   * Settles a match that is no longer on the screen as soon as it is over: the opponent may wait for that. While they
   * are missing, retries become ever rarer.
   */
  syncLater(this: MatchService, matchId: string, match: MatchModel): void {
    const { store, user, asyncStorageService: entries } = this
    const userType = userTypeOf(match, user)
    const elapsed = elapsedOf(matchId, match.getUserByType(userType))
    if (elapsed === undefined) return
    const sinceEnd = elapsed - MS_TIME_TO_END_MATCH
    const look = async () => {
      if (!isCurrentUser(store, user)) return
      const stored = (await entries.getAsyncDuzuduveres(user.getId()))?.[matchId]
      if (!stored) return
      const copy = MatchModel.createFromObject(stored)
      // The match's own screen settles it.
      const isWatched = store._runningMatchId === matchId && !copy.getUserByType(userType).hasCollectedPoints()
      if (!isWatched) await this.syncMatch(matchId, copy)
    }
    const lookAgain = (error: unknown) => {
      store.logger.logWarning(error)
      this.syncLater(matchId, match)
    }
    const pause = sinceEnd < 0 ? 1000 - sinceEnd : Math.max(sinceEnd / 4, RETRY_PAUSE_MS)
    const key = `${user.getId()} ${matchId}`
    clearTimeout(nextLooks.get(key))
    nextLooks.set(
      key,
      setTimeout(() => void look().catch(lookAgain), Math.min(pause, LONGEST_PAUSE_MS)),
    )
  },

  /**
   * Settles the match if both sides have played to the end. `match` is changed in place. A former user's match waits
   * until they are back.
   */
  async syncMatch(this: MatchService, matchId: string, match: MatchModel, retry = 0): Promise<MatchModel> {
    const { store, user } = this
    if (!isCurrentUser(store, user)) return match
    if (busy.has(store)) {
      if (retry >= MOST_RETRIES) throw new Error('Too many retries')
      await TimeoutHelper.timeout(RETRY_PAUSE_MS)
      return this.syncMatch(matchId, match, retry + 1)
    }
    busy.add(store)
    let isWaiting = true
    try {
      isWaiting = await sync(this, user, matchId, match)
    } finally {
      busy.delete(store)
      clearTimeout(nextLooks.get(`${user.getId()} ${matchId}`))
      if (isWaiting) this.syncLater(matchId, match)
    }
    const userType = userTypeOf(match, user)
    this.writeEvent(user, matchId, match, userType, otherSide(userType)).catch((error) =>
      store.logger.logWarning(error),
    )
    return match
  },

  /** Books the points on this device. It fails only when they could not be booked; then the side isn't settled. */
  async collectPoints(
    this: MatchService,
    matchId: string,
    match: MatchModel,
    userType: PlayerType,
    opponentType: PlayerType,
    user: UserModel,
  ): Promise<MatchModel> {
    const { store, localDatabaseService, asyncStorageService: entries } = this
    const [ownSide, opponent] = [match.getUserByType(userType), match.getUserByType(opponentType)]
    const result = resultOf(ownSide, opponent)
    const points = pointsOf(ownSide, result)
    await localDatabaseService.finishMatch(user, matchId, points, 2 * GameConstants.HALF_LENGTH)
    ownSide.setResult(result)
    ownSide.setPointsToCollect(points)
    ownSide.setCollectedPoints(true)

    const warn = (error: unknown) => store.logger.logWarning(error, ERROR_IDS.MATCH_SERVICE_COLLECT_POINTS_01)
    await entries.saveAsyncDuzuduver(user.getId(), matchId, MatchModel.serialize(match)).catch(warn)
    if (isCurrentUser(store, user)) store.addScore(points)
    await entries.setPreventReview(user.getFirebaseId(), result !== RESULTS.WON).catch(warn)
    store.logger.logEvent('match_streak_event', {
      streakLength: streakAfterMatch(store, opponent.getUserId(), match.getServerStartTime() ?? Date.now()),
      areFriends: Object.hasOwn(store.friends, opponent.getUserId()),
    })
    return match
  },

  /** Sends a heartbeat. */
  async setLastPing(this: MatchService, matchId: string, userType: PlayerType, time?: number): Promise<void> {
    await this.firebaseDatabaseService
      .writeNewMatchPing(matchId, userType, time)
      .catch((error) => this.store.logger.logWarning(error, ERROR_IDS.MATCH_SERVICE_SET_LAST_PING_01))
  },
}
