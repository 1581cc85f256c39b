import type { MatchMakingResult, WaitingPlayer } from '#/backend/areas/matchMaking'
import { whileConnected } from '#/backend/database'
import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { PromiseHelper } from '#/basics/PromiseHelper'
import { AppConfig } from '#/core/AppConfig'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { daysSinceFirstUse } from '#/core/daysSinceFirstUse'
import { EVENT_NAMES } from '#/core/eventNames'
import { isCurrentUser } from '#/core/isCurrentUser'
import { EventModel } from '#/core/records/EventModel'
import { MatchModel } from '#/core/records/MatchModel'
import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import { readName } from '#/core/untrusted'
import { onNewMatch } from '#/match/newMatch'
import { isCalledOff } from '#/match/settling'
import { makeUserSide } from '#/match/sides'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { startBotMatch } from './startBotMatch'

const [EARLIEST, LATEST] = AppConfig.WAITTIME_FOR_MATCHMAKING
const SECOND = 1000
/** Seconds until an opponent who claimed the user but is silent counts as gone. */
const CLAIM_PATIENCE = 10
/** The search gives up after being offline for this long. */
const GAP_MS = 5000
const { EVENT_IDS, TRIGGER_IDS } = EventModel

/** Whether a bot comes now: after five to seven seconds. */
export const isBotIncoming = (seconds: number, random = Math.random): boolean =>
  seconds >= EARLIEST && random() < ((seconds - EARLIEST) / (LATEST - EARLIEST)) ** 2

/** In seconds, as the progress bar shows it. */
export const estimateWait = (random = Math.random): number =>
  (LATEST - EARLIEST) / 2 + EARLIEST + Math.round(20 * random()) / 10

/** The search under way. It outlives its screen; a new one first ends it, or both would join a match. */
let current: OpponentSearch | undefined

interface SearchOptions {
  /**
   * The search is over without a match: something went wrong, or, without a `failure`, the user has cancelled it or joins
   * another match.
   */
  onEnd: (failure?: unknown) => void
  /** An opponent is there, and the match is about to begin; or they have gone, and the search goes on. */
  onChange?: (isFound: boolean) => void
  /** The seconds that the user has waited. They count on when a player who was found has gone again. */
  onSecond?: (seconds: number) => void
  /** Whether the feed gets a way back to the match. */
  isNoted?: boolean
}

/**
 * Finds an opponent: a waiting player, one who takes the user from the queue, or a bot after some seconds. It ends on the
 * match's screen, or in `onEnd`.
 *
 * Ways out:
 * - `end`: an opponent or a bot was found, or a new search replaces this one.
 * - `abortMatchMaking`: the user cancels, or closes the screen.
 * - `giveUp`: the user joins another match, is offline for too long, or is no longer current.
 * - `fail`: a request has failed.
 * - `stop`: the last step of all that end without a match.
 */
export class OpponentSearch {
  private readonly cloud: FirebaseDatabaseService
  private readonly user
  private timer?: ReturnType<typeof setInterval>
  private hasEnded = false
  private resolveOver = () => {}
  /** Don't open a match any more: the user joins another one, was told that they are offline, or isn't current. */
  private isGivenUp = false
  private isCancelled = false
  private isStartingBotMatch = false
  private seconds = 0
  private silence = 0

  constructor(
    private readonly store: ApplicationStore,
    private readonly course: UserLanguageModel,
    private readonly options: SearchOptions,
  ) {
    this.user = store.user
    this.cloud = new FirebaseDatabaseService(store.user, store.logger)
  }

  private get id() {
    return this.user.getFirebaseId()
  }

  private get hasUserLeft() {
    return !isCurrentUser(this.store, this.user)
  }

  private get isOver() {
    return this.hasEnded || this.hasUserLeft
  }

  async startMatchMaking(): Promise<void> {
    current?.end()
    current = this
    this.hasEnded = false
    this.options.onChange?.(false)
    this.startMatchMakingCounter()
    this.resolveOver()
    const over = new Promise<void>((resolve) => {
      this.resolveOver = resolve
    })
    const unsubscribe = onNewMatch(() => this.giveUp())
    void over.then(unsubscribe)
    whileConnected(over, GAP_MS).catch((error) => current === this && this.giveUp(error))
    await this.enterQueue()
  }

  private async enterQueue() {
    try {
      await this.take(await this.cloud.matchMaking(this.user))
    } catch (error) {
      this.fail(error)
    }
  }

  /**
   * Cancels the search. If an opponent has claimed the user, the match still opens, as they wait there. If they have
   * gone, the search ends seconds later.
   */
  async abortMatchMaking(): Promise<void> {
    this.isCancelled = true
    if (this.hasEnded) return
    clearInterval(this.timer)
    this.timer = setInterval(() => {
      this.cloud.removeMatchMakingForce(this.id).catch((error) => this.store.logger.logWarning(error))
      this.stop()
    }, CLAIM_PATIENCE * SECOND)
    const { success } = await this.cloud.removeMatchMaking(this.id)
    if (success) this.stop()
  }

  private end() {
    // The listener may belong to a later search by now.
    if (this.hasEnded) return
    this.hasEnded = true
    clearInterval(this.timer)
    this.cloud.removeMatchMakingHandler(this.id)
  }

  /** Ends the search without a match, and calls `onEnd` once. */
  private stop(failure?: unknown) {
    this.end()
    this.resolveOver()
    if (current !== this) return
    current = undefined
    const isUserWaiting = !this.isCancelled && !this.hasUserLeft
    this.options.onEnd(isUserWaiting ? failure : undefined)
  }

  /** If an opponent has claimed the user meanwhile, their own search goes on some seconds later. */
  private giveUp(failure?: unknown) {
    this.isGivenUp = true
    // No opponent shall find the user in the queue, not even after a reconnect.
    this.cloud.removeMatchMakingForce(this.id).catch((error) => this.store.logger.logWarning(error))
    this.stop(failure)
  }

  private fail(error: unknown) {
    this.store.logger.logWarning(error)
    if (!this.hasEnded) this.stop(error)
  }

  private async take(answer: MatchMakingResult): Promise<void> {
    const { cloud, id, store } = this
    if (answer.type === 'noOpponent') {
      const isUnwanted = this.isOver || this.isCancelled
      // A new search of the same user waits in the same place.
      const isReplaced = current !== this && current?.id === id
      const hasLeftQueue = isUnwanted && (isReplaced || (await cloud.removeMatchMaking(id)).success)
      if (hasLeftQueue || this.isOver) return this.stop()
      return void cloud.addMatchMakingHandler(id, (snapshot) => this.matchMakingHandler(snapshot.val()))
    }
    if (this.isOver) return
    clearInterval(this.timer)
    this.options.onChange?.(true)
    const pairKey = this.cloud.getEventPairKey() ?? ''
    const matchId = await store.matchService.createDuzuDuver(pairKey, this.user, this.course)
    const told = await cloud.matchMakingAddMatchID(answer.key, matchId, this.user.getName(), pairKey)
    if ('error' in told) return this.searchOn()
    if (!(await this.isJoined(matchId)) || this.isGivenUp) {
      // A late opponent would wait there alone.
      cloud.setMatchDeclined(matchId).catch((error) => store.logger.logWarning(error))
      return this.searchOn()
    }
    this.end()
    await this.goToMatch(answer.opponentName, matchId, pairKey)
  }

  /** Whether the opponent joins, or has gone. */
  private async isJoined(matchId: string): Promise<boolean> {
    const { cloud } = this
    const joined = new Promise<boolean>((resolve) =>
      cloud.addMatchHandler(matchId, (snapshot) => snapshot.val()?.guestUser && resolve(true)),
    )
    const isThere = await PromiseHelper.withTimeout(joined, CLAIM_PATIENCE * SECOND)
    cloud.removeMatchHandler(matchId)
    return !!isThere
  }

  private async searchOn(): Promise<void> {
    const isWanted = current === this && !this.isCancelled && !this.hasUserLeft
    if (isWanted) await this.startMatchMaking()
    else this.stop()
  }

  private startMatchMakingCounter() {
    const { onSecond } = this.options
    if (!onSecond) this.seconds = 0
    this.silence = 0
    clearInterval(this.timer)
    this.timer = setInterval(() => {
      if (this.hasUserLeft) return this.giveUp()
      const isDue = isBotIncoming(this.seconds++)
      onSecond?.(this.seconds)
      if (this.isStartingBotMatch || !isDue) return
      this.isStartingBotMatch = true
      this.startBotMatchFromMatchMaking()
        .catch((error) => this.fail(error))
        .finally(() => {
          this.isStartingBotMatch = false
        })
    }, SECOND)
  }

  /** Refused while an opponent claims the user. Retried each second, in case they have gone. */
  private async startBotMatchFromMatchMaking() {
    const { success } = await this.cloud.removeMatchMaking(this.id)
    if (this.isOver || this.isCancelled) return
    if (!success && ++this.silence < CLAIM_PATIENCE) return
    if (!success) await this.cloud.removeMatchMakingForce(this.id)
    if (this.isOver || this.isCancelled) return
    this.end()
    // A failure has been logged by the service.
    await startBotMatch(this.store, this.course, () => !this.isCancelled && this.mayEnter()).then(
      () => (this.isCancelled ? this.stop() : this.resolveOver()),
      (error) => this.stop(error),
    )
  }

  private matchMakingHandler(entry: unknown) {
    if (this.isOver) return
    if (!entry) {
      // A short loss of connection removed the user from the queue. Or else the user is leaving it just now.
      if (this.isStartingBotMatch || this.isCancelled) return
      this.cloud.removeMatchMakingHandler(this.id)
      return void this.enterQueue()
    }
    const { connected, matchID, opponentName = '', eventPairKey = '' } = entry as WaitingPlayer
    if (!connected) return
    this.options.onChange?.(true)
    if (!matchID) return
    this.end()
    this.joinDuzuDuver(matchID, opponentName, eventPairKey).catch((error) => {
      this.store.logger.logWarning(error)
      this.stop(error)
    })
  }

  private async joinDuzuDuver(matchId: string, opponentName: string, pairKey: string) {
    await this.cloud.removeMatchMakingForce(this.id)
    const side = makeUserSide(this.store, this.user, this.course)
    const match = await this.cloud.joinDuzuDuver(matchId, this.user.getId(), side)
    // It took so long that the other player has given up.
    if (isCalledOff(MatchModel.createFromObject(match))) return this.searchOn()
    await this.goToMatch(opponentName, matchId, pairKey)
  }

  private noteMatch(opponentName: string, matchID: string, pairKey: string) {
    const trigger = { id: TRIGGER_IDS.BACK_TO_LIVE_MATCH, value: { matchID } }
    const event = EventModel.createFromObject({
      Timestamp: Date.now(),
      EventId: EVENT_IDS.LIVE_MATCH,
      EventValues: [readName(opponentName)],
      EventOptions: [{ mode: EventModel.MODES.MATCH.READY }],
      OutsideTriggerValues: [trigger],
      PairKey: pairKey,
    })
    return new LocalDatabaseService(this.store.logger).addEvent(this.user, event)
  }

  /** Whether the found match may open. From then on, neither another match nor a lost connection ends the search. */
  private mayEnter(): boolean {
    this.resolveOver()
    return !this.isGivenUp && !this.hasUserLeft
  }

  private async goToMatch(opponentName: string, matchId: string, pairKey: string) {
    const { store, options } = this
    // Don't let the opponent wait for the user.
    if (!this.mayEnter()) return void (await this.cloud.setMatchDeclined(matchId))
    // The user has cancelled too late, and searches again: enter only this match.
    if (current !== this) current?.abortMatchMaking().catch((error) => store.logger.logWarning(error))
    // The opponent waits: enter the match even if the feed can't be written.
    if (options.isNoted)
      await this.noteMatch(opponentName, matchId, pairKey).catch((error) => store.logger.logWarning(error))
    void store.logger.logDuzuDuverEvent(AppConfig.MATCH_TYPES.DEFAULT, EVENT_NAMES.LIVE_MATCH_STARTED, {
      daysSinceFirstUse: daysSinceFirstUse(this.user),
    })
    store.navigateToMatch(matchId, pairKey)
  }
}
