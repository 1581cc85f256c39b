import type { Pings, StoredMatch } from '#/backend/areas/matches'
import { TimeoutHelper } from '#/basics/TimeoutHelper'
import { ERROR_IDS } from '#/core/errorIds'
import { BOT_ID, GameConstants, type PlayerType } from '#/core/GameConstants'
import { EventModel, makeEvent } from '#/core/records/EventModel'
import { MatchModel } from '#/core/records/MatchModel'
import type { MatchUserModel } from '#/core/records/MatchUserModel'
import type { UserModel } from '#/core/records/UserModel'
import type { MatchService } from './MatchService'
import { elapsedOf, hasEnded } from './matchClock'
import { publishResult } from './publishing'
import { playBotToEnd } from './screen/BotPlayer'
import { hasEndedFor } from './screen/phases'
import { isCalledOff, limited, pointsOf, resultOf, streakAfterMatch } from './settling'
import { countsOf, otherSide, ownSideOf, takeHigherCounts } from './sides'

const { MS_TIME_TO_END_MATCH, RESULTS } = GameConstants
const { GUEST_USER, HOME_USER } = GameConstants.PLAYER_TYPE
const { LIVE_MATCH } = EventModel.EVENT_IDS
const RETRY_PAUSE_MS = 3500
const MOST_RETRIES = 5

/** For the whole app: the home screen and the match screen may want to settle the same match. */
let isBusy = false

/**
 * A side that the cloud has lost comes back from this device. The own one gets what the device has counted, and the
 * other player learns that this is all.
 */
async function repairRecord(
  { firebaseDatabaseService: cloud }: MatchService,
  matchId: string,
  match: MatchModel,
  { match: record, ping }: { match: StoredMatch; ping?: Partial<Pings> },
  userType: PlayerType,
): Promise<MatchModel> {
  const told = MatchModel.createFromObject(record)
  for (const type of [GUEST_USER, HOME_USER]) {
    const side = match.getUserByType(type)
    if (told.getUserByType(type).getUserName() || !side.getUserName()) continue
    await limited(cloud.setMatchUser(matchId, side, type))
    if (type === GUEST_USER) told.setGuestUser(side)
    else told.setHomeUser(side)
  }
  const [own, behind] = [match.getUserByType(userType), told.getUserByType(userType)]
  const isAhead =
    own.getScore() > behind.getScore() ||
    own.getErrors() > behind.getErrors() ||
    own.getSticker() > behind.getSticker() ||
    own.getEmojiName() !== behind.getEmojiName()
  const hasToldEnd = (ping?.[userType] ?? 0) > (match.getServerStartTime() ?? 0) + MS_TIME_TO_END_MATCH
  if (isAhead || !hasToldEnd) await limited(cloud.updateMatchUserProperties(matchId, userType, ...countsOf(own), true))
  return told
}

/** The match may have begun when the app had just been closed, with its player ready. Then the other one waits. */
async function findStart(
  { firebaseDatabaseService: cloud }: MatchService,
  matchId: string,
  match: MatchModel,
  own: MatchUserModel,
) {
  if (own.getUserDeviceStartTime() || !own.isReady()) return
  const start = (await limited(cloud.getMatch(matchId)))?.serverStartTime
  if (!start) return
  match.setServerStartTime(start)
  own.setUserDeviceStartTime(start - (await cloud.getServerTimeOffset()))
}

function takeOverOpponent(match: MatchModel, told: MatchModel, opponentType: PlayerType) {
  const [known, opponent] = [match.getUserByType(opponentType), told.getUserByType(opponentType)]
  takeHigherCounts(known, opponent)
  known.setEmojiName(opponent.getEmojiName())
  if (opponent.hasCollectedPoints()) known.setCollectedPoints(true)
}

/** A bot is played by the user's device. Where the app was ended during the match, its part is made up for. */
function finishBot(match: MatchModel, pings: Partial<Pings> | undefined) {
  const bot = match.getGuestUser()
  if (bot.getUserId() !== BOT_ID || bot.hasCollectedPoints()) return
  const start = match.getServerStartTime() ?? 0
  const lastMove = Math.max(pings?.[GUEST_USER] ?? 0, start)
  playBotToEnd(match, Math.max(start + MS_TIME_TO_END_MATCH - lastMove, 0) / 1000)
}

/** True when the match has to be looked at again. */
async function sync(service: MatchService, user: UserModel, matchId: string, match: MatchModel): Promise<boolean> {
  const { store, firebaseDatabaseService: cloud, localDatabaseService, asyncStorageService: entries } = service
  const forget = async () => {
    await entries.removeAsyncDuzuduver(user.getId(), matchId)
    return false
  }
  if (!store.isConnected) return true
  if (isCalledOff(match)) {
    const options = [{ mode: '20' }]
    const pairKey = match.getEventPairKey()
    const event = makeEvent({ eventId: LIVE_MATCH, eventOptions: options, pairKey })
    await localDatabaseService.insertOrUpdateDuzuDuverEvent(user, event)
    return forget()
  }

  const userType = ownSideOf(match, user)
  const opponentType = otherSide(userType)
  const own = match.getUserByType(userType)
  if (store._runningMatchId !== matchId) await findStart(service, matchId, match, own)
  if (!hasEnded(matchId, own)) return true
  const stored = await limited(cloud.getMatchWithPing(matchId))
  if (!stored?.match) return forget()
  // The learner may have played on in another window, or on another device.
  for (const known of [await entries.getAsyncDuzuduver(user.getId(), matchId), stored.match])
    takeHigherCounts(own, MatchModel.createFromObject(known).getUserByType(userType))
  const told = await repairRecord(service, matchId, match, stored, userType)
  takeOverOpponent(match, told, opponentType)
  if (store._runningMatchId !== matchId) finishBot(match, stored.ping)

  // Another screen, or another device of the user, may have been quicker.
  const copy = MatchModel.createFromObject(await entries.getAsyncDuzuduver(user.getId(), matchId))
  const copiedSide = copy.getUserByType(userType)
  const settled = [copiedSide, told.getUserByType(userType)].find((side) => side.hasCollectedPoints())
  let isToBePublished = copiedSide.hasCollectedPoints()
  if (settled && !own.hasCollectedPoints()) {
    own.setCollectedPoints(true)
    own.setResult(settled.getResult())
    own.setPointsToCollect(pointsOf(own, settled.getResult()))
  } else if (!own.hasCollectedPoints() && hasEndedFor(match, opponentType, stored.ping?.[opponentType] ?? 0)) {
    await service.collectPoints(matchId, match, userType, opponentType, user)
    isToBePublished = true
  }

  if (!own.hasCollectedPoints()) {
    await entries.saveAsyncDuzuduver(user.getId(), matchId, MatchModel.serialize(match))
    return true
  }
  if (!isToBePublished) return forget()
  // Nobody waits for it. Until it is done, the copy stays on the device, and a later start goes on with it.
  publishResult({ store, cloud, user, matchId, match, userType, opponentType })
    .then(async (isDone) => {
      if (isDone) await forget()
      else service.syncLater(matchId, match)
    })
    .catch((error) => store.logger.logWarning(error, ERROR_IDS.MATCH_SERVICE_COLLECT_POINTS_02))
  return false
}

/** By user and match. */
const nextLooks = new Map<string, ReturnType<typeof setTimeout>>()

/** What happens to matches after their end. Each device settles its own side. */
export const syncing = {
  /** Goes through the matches that this device hasn't settled yet. */
  async syncMatches(this: MatchService): Promise<void> {
    const records = await this.asyncStorageService.getAsyncDuzuduveres(this.store.user.getId())
    for (const [matchId, record] of Object.entries(records ?? {}))
      await this.syncMatch(matchId, MatchModel.createFromObject(record)).catch((error) =>
        this.store.logger.logWarning(error, 'MATCH_TOO_MANY_RETRIES'),
      )
  },

  /**
   * A match that is no longer on the screen is settled as soon as it is over: the other player may wait for that. With
   * nobody on the other side, it is looked at ever more rarely.
   */
  syncLater(this: MatchService, matchId: string, match: MatchModel): void {
    const { store, asyncStorageService: entries } = this
    const { user } = store
    const userType = ownSideOf(match, user)
    const elapsed = elapsedOf(matchId, match.getUserByType(userType))
    if (elapsed === undefined) return
    const sinceEnd = elapsed - MS_TIME_TO_END_MATCH
    const look = async () => {
      if (store.user.getId() !== user.getId()) return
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
      setTimeout(() => void look().catch(lookAgain), pause),
    )
  },

  /** Settles the match if both sides have played to the end. `match` is changed in place. */
  async syncMatch(this: MatchService, matchId: string, match: MatchModel, retry = 0): Promise<MatchModel> {
    const { store } = this
    if (isBusy) {
      if (retry >= MOST_RETRIES) throw new Error('Too many retries')
      await TimeoutHelper.timeout(RETRY_PAUSE_MS)
      return this.syncMatch(matchId, match, retry + 1)
    }
    const { user } = store
    isBusy = true
    let isWaiting = true
    try {
      isWaiting = await sync(this, user, matchId, match)
    } finally {
      isBusy = false
      clearTimeout(nextLooks.get(`${user.getId()} ${matchId}`))
      if (isWaiting) this.syncLater(matchId, match)
    }
    const userType = ownSideOf(match, user)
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
    const [own, opponent] = [match.getUserByType(userType), match.getUserByType(opponentType)]
    const result = resultOf(own, opponent)
    const points = pointsOf(own, result)
    await localDatabaseService.finishMatch(user, matchId, points, 2 * GameConstants.HALF_LENGTH)
    own.setResult(result)
    own.setPointsToCollect(points)
    own.setCollectedPoints(true)

    const warn = (error: unknown) => store.logger.logWarning(error, ERROR_IDS.MATCH_SERVICE_COLLECT_POINTS_01)
    await entries.saveAsyncDuzuduver(user.getId(), matchId, MatchModel.serialize(match)).catch(warn)
    if (store.user.getId() === user.getId()) store.addScore(points)
    await entries.setPreventReview(user.getFirebaseId(), result !== RESULTS.WON).catch(warn)
    store.logger.logEvent('match_streak_event', {
      streakLength: streakAfterMatch(store, opponent.getUserId(), Date.now()),
      areFriends: Object.hasOwn(store.friends, opponent.getUserId()),
    })
    return match
  },

  async setScore(this: MatchService, matchId: string, userType: PlayerType, score: number): Promise<void> {
    await this.firebaseDatabaseService
      .matchSetScore(matchId, userType, score)
      .catch((error) => this.store.logger.logWarning(error, ERROR_IDS.MATCH_SERVICE_SET_SCORE_01))
  },

  async setErrors(this: MatchService, matchId: string, userType: PlayerType, errors: number): Promise<void> {
    await this.firebaseDatabaseService
      .matchSetErrors(matchId, userType, errors)
      .catch((error) => this.store.logger.logWarning(error, ERROR_IDS.MATCH_SERVICE_SET_ERRORS_01))
  },

  /** A sign of life. */
  async setLastPing(this: MatchService, matchId: string, userType: PlayerType, time?: number): Promise<void> {
    await this.firebaseDatabaseService
      .writeNewMatchPing(matchId, userType, time)
      .catch((error) => this.store.logger.logWarning(error, ERROR_IDS.MATCH_SERVICE_SET_LAST_PING_01))
  },
}
