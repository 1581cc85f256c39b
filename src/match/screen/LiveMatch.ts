import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { TimeoutHelper } from '#/basics/TimeoutHelper'
import { AppConfig } from '#/core/AppConfig'
import type { Snapshot } from '#/core/ApplicationServices'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { beginBusy } from '#/core/busy'
import { daysSinceFirstUse } from '#/core/daysSinceFirstUse'
import { ERROR_IDS } from '#/core/errorIds'
import { EVENT_NAMES } from '#/core/eventNames'
import { GameConstants, type PlayerType } from '#/core/GameConstants'
import { MatchModel } from '#/core/records/MatchModel'
import type { MatchUserModel } from '#/core/records/MatchUserModel'
import type { MilestoneModel } from '#/core/records/MilestoneModel'
import type { SponsorModel } from '#/core/records/SponsorModel'
import type { ScreenParameters } from '#/core/routes'
import { getVolume, onAppStateChange, onLeave } from '#/platform/device'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { catchUp, elapsedOf, hasEnded } from '../matchClock'
import { tellOfNewMatch } from '../newMatch'
import { loadQuestions, type MatchQuestion } from '../questionSet'
import { isCalledOff } from '../settling'
import { countsOf, otherSide, takeHigherCounts, updateOpponent, userTypeOf } from '../sides'
import { BotPlayer, isBotMatch } from './BotPlayer'
import { keepResult, notifyOpponent, readMatch, readSponsorsOf } from './entering'
import { Heartbeats, isPresent } from './Heartbeats'
import { hasEndedFor } from './phases'

const { MATCH_REFRESH_TIMER_MS, MS_TIME_TO_END_FIRST_HALF, MS_TIME_TO_END_MATCH, STATE } = GameConstants
const { GUEST_USER, HOME_USER } = GameConstants.PLAYER_TYPE
/** After so long without an answer, there is no connection. */
const PATIENCE_MS = 10_000
const RETRY_MS = 3500

export interface MatchView {
  /** Changed in place. */
  match: MatchModel
  userType: PlayerType
  opponentType: PlayerType
  now: number
  loading: boolean
  /** What keeps the match from being shown. */
  missing?: 'connection' | 'match'
  popUpType: '' | 'afterStart' | 'noVolume' | 'notFinishedYet' | 'checkDeclined'
  /** Of the half that is played or comes next. */
  matchWords: MatchQuestion[]
  homeSponsor: SponsorModel | null
  guestSponsor: SponsorModel | null
  /** The back-end ids of the user's friends. */
  friendIds: string[]
  showNewStickerPopUp: boolean
  emojiBoardVisible: boolean
  milestoneForPopup?: MilestoneModel
}

/**
 * Plays one match on this device. Both devices write their own side of the match's record and listen to the other one;
 * the common start stands in the record, and from there on each goes by its own clock.
 *
 * Ways out before the start:
 * - `noMoreReady`: the user was ready, but leaves the match or the app.
 * - `callOff`: the user leaves the match.
 * - `checkDeclined`: the match was declined.
 *
 * After the start, `end` settles the match once both sides have played to the end. `close` is called whenever the screen
 * closes.
 */
export class LiveMatch {
  view: MatchView
  readonly user
  readonly cloud: FirebaseDatabaseService
  readonly bot = new BotPlayer(this)
  /** The match was settled while this screen was open. */
  hasSettled = false
  hasAskedForPush = false
  /** The match's screen is open. */
  isOpen = false
  /** The app isn't in the foreground. */
  isAway = false
  private lastPings: Record<PlayerType, number> = { [HOME_USER]: 0, [GUEST_USER]: 0 }
  private endTask = () => {}
  private timer?: ReturnType<typeof setInterval>
  private appStateUnsubscribe?: () => void
  private cloudTimeUnsubscribe?: () => void
  private readonly heartbeats = new Heartbeats(this)
  private isKnownAsReady = false
  /** The cloud's record has arrived since the screen opened: later changes are news. */
  private isUpToDate = false
  private countsUnderWay = 0
  private hasNewConnection = false
  private isStarting = false
  private isEnding = false
  /** Resolves once the cloud knows that the user isn't ready any more. */
  private withdrawal = Promise.resolve()
  private loadedWordsForSecondHalf = false

  constructor(
    readonly store: ApplicationStore,
    readonly params: ScreenParameters['AsyncRaceMatch'],
    private readonly draw: (view: MatchView) => void,
    /** Called when both sides have played to the end, and again as long as it can't settle the match. */
    private readonly settle: (live: LiveMatch) => Promise<boolean>,
  ) {
    this.user = store.user
    this.cloud = new FirebaseDatabaseService(store.user, store.logger)
    this.view = {
      match: MatchModel.createFromObject(GameConstants.ASYNC_RACE_MATCH),
      userType: HOME_USER,
      opponentType: GUEST_USER,
      now: Date.now(),
      loading: true,
      popUpType: '',
      matchWords: [],
      homeSponsor: null,
      guestSponsor: null,
      friendIds: Object.keys(store.friends),
      showNewStickerPopUp: false,
      emojiBoardVisible: false,
    }
  }

  get ownSide(): MatchUserModel {
    return this.view.match.getUserByType(this.view.userType)
  }

  get opponent(): MatchUserModel {
    return this.view.match.getUserByType(this.view.opponentType)
  }

  /** The match's own time, in ms. */
  get elapsed(): number | undefined {
    return elapsedOf(this.params.matchID, this.ownSide)
  }

  get hasEnded(): boolean {
    return hasEnded(this.params.matchID, this.ownSide)
  }

  get isBotMatch(): boolean {
    return isBotMatch(this.view.match)
  }

  /** The device's time, as if its clock hadn't been set since the start. */
  private now(): number {
    return (this.ownSide.getUserDeviceStartTime() ?? 0) + (this.elapsed ?? 0)
  }

  update(change: Partial<MatchView>): void {
    this.view = { ...this.view, ...change }
    if (this.isOpen) this.draw(this.view)
  }

  /** For a change inside the match. */
  showAndStore(): Promise<void> {
    this.update({})
    return this.saveAsyncMatch()
  }

  warn = (id: string) => (error: unknown) => this.store.logger.logWarning(error, id)

  async open(): Promise<void> {
    const { store, params } = this
    this.isOpen = true
    // In a lobby where neither is ready, nothing is lost.
    const isPlayed = () => this.view.loading || this.ownSide.isReady() || this.opponent.isReady()
    this.endTask = beginBusy(() => !this.ownSide.hasCollectedPoints() && isPlayed())
    tellOfNewMatch()
    store.setRunningMatchId(params.matchID)
    store.setInMatchCenter(false)
    store.setInDuzuduver(true)
    this.noteOnScreen(params.matchID)
    const slow = setTimeout(() => this.update({ missing: 'connection' }), PATIENCE_MS)
    const isFound = await this.initDuzuDuver().catch((error) => {
      this.warn(ERROR_IDS.MATCH_GET_INITIAL_FIREBASE_OBJECT_01)(error)
      return false
    })
    clearTimeout(slow)
    if (!this.isOpen) return
    this.update({ missing: isFound ? undefined : 'match', loading: !isFound })
    if (!isFound) return

    this.preloadWords()
    this.timer = setInterval(() => this.tick(), MATCH_REFRESH_TIMER_MS)
    const stops = [
      onAppStateChange((state) => {
        this.isAway = state !== 'active'
        if (!this.isAway) this.update({})
      }),
      onLeave(() => this.noMoreReady()),
    ]
    this.appStateUnsubscribe = () => {
      for (const stop of stops) stop()
    }
    this.cloudTimeUnsubscribe = this.cloud.followCloudTime((time) => {
      const start = this.view.match.getServerStartTime()
      if (start) catchUp(params.matchID, this.ownSide, time - start)
    })
    this.listen()
    if (this.isBotMatch) this.bot.enterLobby()
    this.cloud
      .getFriends(this.user.getFirebaseId())
      .then((friends) => this.update({ friendIds: Object.keys(friends ?? {}) }))
      .catch(this.warn(ERROR_IDS.MATCH_GAME_ERROR_01))
  }

  close(): void {
    const { store, params, cloud } = this
    this.isOpen = false
    this.endTask()
    this.noteOnScreen('')
    clearInterval(this.timer)
    this.bot.leave()
    this.appStateUnsubscribe?.()
    this.cloudTimeUnsubscribe?.()
    cloud.removeMatchHandler(params.matchID)
    cloud.removeMatchPingHandler(params.matchID)
    store.removeInMatchInviteHandler()
    store.clearRunningMatchId()
    if (this.ownSide.hasCollectedPoints()) keepResult(params.matchID, this.view.match)
    else store.matchService.syncLater(params.matchID, this.view.match)
    store.setInDuzuduver(false)
  }

  /** Stores which match `goBackToMatch.ts` reopens after a restart. */
  private noteOnScreen(matchID: string) {
    const noted = new AsyncStorageService().setMatchOnScreen(this.user.getId(), matchID)
    noted.catch(this.warn(ERROR_IDS.MATCH_GAME_ERROR_01))
  }

  /** False when there is no such match. */
  private async initDuzuDuver(): Promise<boolean> {
    const { params, cloud, user } = this
    const match = await readMatch(cloud, user.getId(), params.matchID)
    if (!match || !this.isOpen) return false
    const userType = userTypeOf(match, user)
    this.update({ match, userType, opponentType: otherSide(userType) })
    await this.loadSponsors()

    const { ownSide, opponent } = this
    void this.sendCounts()
    void this.warnOfSilence()
    if (this.checkDeclined(match)) return true
    if (!match.getServerStartTime()) {
      this.callOpponent()
      // The app may have been closed before the cloud heard of it.
      if (ownSide.isReady()) this.userReady()
    }
    if (opponent.getSticker() > 0 || opponent.getEmojiName()) this.writeEvent(false)
    return true
  }

  callOpponent(): void {
    const { match } = this.view
    if (!this.isOpen || match.getServerStartTime() || isCalledOff(match)) return
    notifyOpponent(this).catch(this.warn(ERROR_IDS.MATCH_USER_JOINED_01))
  }

  private async loadSponsors() {
    const { match } = this.view
    const [homeSponsor, guestSponsor] = await readSponsorsOf([match.getHomeUser(), match.getGuestUser()])
    this.update({ homeSponsor, guestSponsor })
  }

  /** Warns of volume 0 on return to a running match, where no lobby gives time to notice it. */
  private async warnOfSilence() {
    const { elapsed = MS_TIME_TO_END_MATCH } = this
    if (elapsed < MS_TIME_TO_END_MATCH && !this.store.silentMode && (await getVolume().catch(() => 1)) === 0)
      this.update({ popUpType: 'noVolume' })
  }

  /**
   * Stores the copy from which the match resumes after a restart, or is settled without the user. All windows of the
   * app share it.
   */
  async saveAsyncMatch(): Promise<void> {
    const { user, params, ownSide, view } = this
    if (ownSide.hasCollectedPoints()) return
    await new AsyncStorageService()
      .changeAsyncDuzuduver(user.getId(), params.matchID, (stored) => {
        takeHigherCounts(ownSide, MatchModel.createFromObject(stored).getUserByType(view.userType))
        return MatchModel.serialize(view.match)
      })
      .catch(this.warn(ERROR_IDS.MATCH_GAME_ERROR_01))
  }

  /** Updates the result in the user's feed with the latest reactions. Does nothing before the own side is settled. */
  writeEvent(isNews = true): void {
    const { match, userType, opponentType } = this.view
    this.store.matchService
      .writeEvent(this.user, this.params.matchID, match, userType, opponentType, isNews)
      .catch(this.warn(ERROR_IDS.MATCH_GAME_ERROR_01))
  }

  private preloadWords() {
    loadQuestions(this.store, this.ownSide)
      .then((matchWords) => this.update({ matchWords }))
      .catch(this.warn(ERROR_IDS.MATCH_PRELOAD_WORDS_01))
  }

  logEvent(name: string, parameters?: Record<string, unknown>): void {
    void this.store.logger.logDuzuDuverEvent(AppConfig.MATCH_TYPES.DEFAULT, name, parameters)
  }

  // What comes from the other device

  private listen() {
    const { cloud, params } = this
    const fail = this.warn(ERROR_IDS.MATCH_USER_SET_HANDLER_01)
    try {
      cloud.addMatchHandler(params.matchID, (snapshot) => void this.handleMatchUpdate(snapshot).catch(fail))
      cloud.addMatchPingHandler(params.matchID, (snapshot) => {
        this.lastPings = (snapshot.val() as typeof this.lastPings | null) ?? this.lastPings
      })
    } catch (error) {
      fail(error)
    }
  }

  async handleMatchUpdate(snapshot: Snapshot): Promise<void> {
    const stored = snapshot.val() as object | null
    if (!stored || !this.isOpen) return
    const cloudMatch = MatchModel.createFromObject(stored)
    const { view, ownSide } = this
    const { match, userType, opponentType } = view

    const ownSideInCloud = cloudMatch.getUserByType(userType)
    // The user may have played on another device: go on from the higher counts.
    if (!ownSide.hasCollectedPoints()) takeHigherCounts(ownSide, ownSideInCloud)
    // The record never stays behind what this device has counted.
    const isBehind = ownSide.getScore() > ownSideInCloud.getScore() || ownSide.getErrors() > ownSideInCloud.getErrors()
    // Counts being sent come back in several updates. Each would send them again, without end.
    if (isBehind && this.countsUnderWay === 0) void this.sendCounts()
    // Another window of the user was left, and withdrew the ready state.
    if (this.isKnownAsReady && !ownSideInCloud.isReady() && ownSide.isReady() && !cloudMatch.getServerStartTime())
      this.userReady()
    this.isKnownAsReady = ownSideInCloud.isReady()

    if (!match.getGuestUser().getUserName() && cloudMatch.getGuestUser().getUserName()) {
      match.setGuestUser(cloudMatch.getGuestUser())
      this.loadSponsors().catch(this.warn(ERROR_IDS.MATCH_GAME_ERROR_01))
    }
    if (this.checkDeclined(cloudMatch)) return
    const areReady = cloudMatch.getHomeUser().isReady() && cloudMatch.getGuestUser().isReady()
    if (!ownSide.getUserDeviceStartTime() && areReady) await this.start(cloudMatch.getServerStartTime())

    const opponent = match.getUserByType(opponentType)
    const opponentInCloud = cloudMatch.getUserByType(opponentType)
    const isReaction =
      opponentInCloud.getSticker() > opponent.getSticker() || opponentInCloud.getEmojiName() !== opponent.getEmojiName()
    updateOpponent(opponent, opponentInCloud)
    if (isReaction) this.writeEvent(this.isUpToDate)
    this.isUpToDate = true
    await this.showAndStore()
  }

  /** Both sides begin at the same moment, each by its own clock. */
  private async start(serverStart: number | undefined) {
    if (!serverStart || this.isStarting) return
    this.isStarting = true
    const { ownSide, view, params, cloud } = this
    const offset = await cloud.getServerTimeOffset().catch((error) => {
      this.isStarting = false
      throw error
    })
    view.match.setServerStartTime(serverStart)
    ownSide.setUserDeviceStartTime(serverStart - offset)
    // The user was ready on another device, perhaps, or took it back too late.
    ownSide.setReady(true)
    this.update({ now: this.now() })
    cloud
      .matchSetUserDeviceStartTime(params.matchID, view.userType, serverStart - offset)
      .catch(this.warn(ERROR_IDS.MATCH_GAME_ERROR_01))
    this.logEvent(EVENT_NAMES.LIVE_MATCH_STARTED, { daysSinceFirstUse: daysSinceFirstUse(this.user) })
  }

  /** Returns whether the match was declined, and says so. The copy is stored first, or the match would never end. */
  private checkDeclined(cloudMatch: MatchModel): boolean {
    if (!isCalledOff(cloudMatch) || this.view.match.getServerStartTime()) return false
    this.view.match.setGameState(STATE.DECLINED)
    void this.saveAsyncMatch().then(() => this.update({ popUpType: 'checkDeclined' }))
    return true
  }

  // What this device does

  userReady = (): void => {
    const { view, ownSide, opponent, isBotMatch } = this
    ownSide.setReady(true)
    if (isBotMatch) opponent.setReady(true)
    void this.showAndStore()
    const tryAgain = async () => {
      await TimeoutHelper.timeout(RETRY_MS)
      if (this.isOpen && ownSide.isReady() && !view.match.getServerStartTime()) this.userReady()
    }
    this.sendReady().then(
      (isTold) => (isTold ? undefined : tryAgain()),
      (error) => {
        this.warn(ERROR_IDS.MATCH_USER_READY_01)(error)
        // The connection may have broken, so the opponent doesn't know that the user waits.
        void tryAgain()
      },
    )
  }

  /** Sends `ready`, which may start the match. False if the opponent was ready, but has closed the app since. */
  private async sendReady(): Promise<boolean> {
    const { view, ownSide, opponent, cloud, params, isBotMatch } = this
    if (!isBotMatch && opponent.isReady() && !(await this.isOpponentHere())) return false
    // The learner may have left meanwhile.
    if (!ownSide.isReady()) return false
    await cloud.matchSetUserReady(params.matchID, view.userType, true)
    if (isBotMatch) await cloud.matchSetUserReady(params.matchID, GUEST_USER, true)
    return true
  }

  private async isOpponentHere(): Promise<boolean> {
    const { cloud, params, view } = this
    const stored = await cloud.getMatchWithPing(params.matchID)
    const now = Date.now() + (await cloud.getServerTimeOffset())
    if (stored?.match && isPresent(stored, view.opponentType, now)) return true
    // If the device's clock was changed since the last connection, any opponent seems to have gone.
    if (this.hasNewConnection) return false
    this.hasNewConnection = true
    await cloud.renewConnection()
    return this.isOpponentHere()
  }

  /** Unsets `ready`: no match shall start without the user. */
  noMoreReady(): void {
    const { view, ownSide, cloud, params } = this
    if (!ownSide.isReady() || view.match.getServerStartTime()) return
    ownSide.setReady(false)
    void this.showAndStore()
    this.withdrawal = cloud
      .matchSetUserReady(params.matchID, view.userType, false)
      .catch(this.warn(ERROR_IDS.MATCH_USER_READY_01))
  }

  /** Declines the match if the opponent is in the lobby. Otherwise they can still call the user back. */
  async callOff(): Promise<void> {
    const { store, view, user, cloud, params, isBotMatch } = this
    if (isBotMatch || view.loading || view.match.getServerStartTime() || isCalledOff(view.match)) return
    if ((await this.isOpponentHere()) && (await cloud.setMatchDeclined(params.matchID)))
      return new AsyncStorageService().removeAsyncDuzuduver(user.getId(), params.matchID)
    await this.withdrawal
    // The other player may have been ready in this very moment, and waits for the end of this side.
    await store.matchService.syncMatch(params.matchID, view.match)
  }

  addScore = (side?: PlayerType): Promise<void> => this.count((player) => player.addScore(), side)

  addError = (side?: PlayerType): Promise<void> => this.count((player) => player.addError(), side)

  private async count(add: (player: MatchUserModel) => void, side = this.view.userType) {
    if (this.hasEnded) return
    add(this.view.match.getUserByType(side))
    await this.showAndStore()
    await this.sendCounts(side)
  }

  /** A failure is retried with the next update of the match. */
  async sendCounts(side = this.view.userType, hasEnded = false): Promise<void> {
    const counts = countsOf(this.view.match.getUserByType(side))
    this.countsUnderWay++
    await this.cloud
      .updateMatchUserProperties(this.params.matchID, side, ...counts, hasEnded)
      .catch(this.warn(ERROR_IDS.MATCH_USER_SET_SCORE_01))
    this.countsUnderWay--
  }

  private tick() {
    this.heartbeats.tick(this.lastPings[this.view.userType])
    const { view, isBotMatch } = this
    const { elapsed } = this
    if (elapsed === undefined) return
    if (isBotMatch) this.bot.tick(elapsed)
    if (elapsed > MS_TIME_TO_END_FIRST_HALF && elapsed < MS_TIME_TO_END_MATCH && !this.loadedWordsForSecondHalf) {
      this.loadedWordsForSecondHalf = true
      this.preloadWords()
      this.logEvent(EVENT_NAMES.LIVE_MATCH_HALFTIME)
    }
    const hasOpponentEnded = hasEndedFor(view.match, view.opponentType, this.lastPings[view.opponentType])
    if (hasOpponentEnded && elapsed > MS_TIME_TO_END_MATCH) void this.end()
    this.update({ now: this.now() })
  }

  private async end() {
    if (this.isEnding) return
    this.isEnding = true
    if (this.ownSide.hasCollectedPoints() || (await this.settle(this))) return clearInterval(this.timer)
    await TimeoutHelper.timeout(RETRY_MS)
    this.isEnding = false
  }
}
