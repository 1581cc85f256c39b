import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { PromiseHelper } from '#/basics/PromiseHelper'
import { AppConfig } from '#/core/AppConfig'
import type { Snapshot } from '#/core/ApplicationServices'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { daysSinceFirstUse } from '#/core/daysSinceFirstUse'
import { noConnection } from '#/core/ErrorModel'
import { ERROR_IDS } from '#/core/errorIds'
import { EVENT_NAMES } from '#/core/eventNames'
import { BOT_ID, GameConstants, type PlayerType } from '#/core/GameConstants'
import { MatchModel } from '#/core/records/MatchModel'
import type { MatchUserModel } from '#/core/records/MatchUserModel'
import type { SponsorModel } from '#/core/records/SponsorModel'
import type { TargetLanguageModel } from '#/core/records/TargetLanguageModel'
import { UserLanguageModel } from '#/core/records/UserLanguageModel'
import { showMessage } from '#/core/showMessage'
import { elapsedOf } from '#/match/matchClock'
import type { MatchQuestion } from '#/match/questionSet'
import { readSponsorsOf } from '#/match/screen/entering'
import { resultOf } from '#/match/settling'
import { countsOf, updateOpponent } from '#/match/sides'
import { getVolume, onAppStateChange } from '#/platform/device'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { getCurrentLocale } from '#/texts/texts'
import { botMove } from './botMove'
import type { LanguageTestModel } from './LanguageTestModel'
import { loadQuestions } from './questions'

const { MATCH_REFRESH_TIMER_MS, MATCH_V2_BOT_ERROR_THRESHOLD, READY_PHASE_LENGTH } = GameConstants
const { HOME_USER, GUEST_USER } = GameConstants.PLAYER_TYPE
/** A match created later has lost too much time. */
const CREATION_PATIENCE_MS = 10_000
const TICKS_PER_PING = 15
const TICKS_PER_BOT_MOVE = 5

export interface TestView {
  loading: boolean
  /** Changed in place. */
  match: MatchModel
  now: number
  questions: MatchQuestion[]
  /** The catalogue's courses of the tested language. */
  courses: TargetLanguageModel[]
  homeSponsor: SponsorModel | null
  guestSponsor: SponsorModel | null
}

export type Phase = 'loading' | 'getReady' | 'play' | 'result'

const readyMs = READY_PHASE_LENGTH * 1000

/** One placement test, from its creation to its result. The bot plays on this device; the cloud has a copy of the match. */
export class TestMatch {
  view: TestView = {
    loading: true,
    match: MatchModel.createFromObject(GameConstants.ASYNC_RACE_MATCH),
    now: Date.now(),
    questions: [],
    courses: [],
    homeSponsor: null,
    guestSponsor: null,
  }
  private readonly cloud: FirebaseDatabaseService
  private readonly entries = new AsyncStorageService()
  private matchId = ''
  private isOpen = false
  /** The learner has turned to something else, such as a call. */
  private isAway = false
  private stopWatching = () => {}
  private timer?: ReturnType<typeof setInterval>
  private lastPings: Record<PlayerType, number> = { [HOME_USER]: 0, [GUEST_USER]: 0 }
  private ping = 5
  private botFreeze = 0
  private lastMove = Date.now()
  private isSettling = false
  /** From the start to the last answer, in ms. */
  private lengthOfAnswers = Number.POSITIVE_INFINITY

  constructor(
    private readonly store: ApplicationStore,
    private readonly test: LanguageTestModel,
    private readonly draw: (view: TestView) => void,
    /** The time ran out while the user was away: that says nothing about their level. */
    private readonly giveUp: () => void,
  ) {
    this.cloud = new FirebaseDatabaseService(store.user, store.logger)
  }

  get start(): number {
    return this.view.match.getHomeUser().getUserDeviceStartTime() ?? 0
  }

  /** The device's time, regardless of changes to its clock since the start. */
  private now(): number {
    return this.start + (elapsedOf(this.matchId, this.view.match.getHomeUser()) ?? 0)
  }

  /** From the start to the end, in ms. */
  get length(): number {
    return Math.min(readyMs + (this.test.getDuration() ?? 0) * 1000, this.lengthOfAnswers)
  }

  get phase(): Phase {
    const elapsed = this.view.now - this.start
    if (this.view.loading) return 'loading'
    if (elapsed < readyMs) return 'getReady'
    return elapsed < this.length ? 'play' : 'result'
  }

  /** Rejects without a connection, or without questions. */
  async open(): Promise<void> {
    const { store, test } = this
    this.isOpen = true
    this.stopWatching = onAppStateChange((state) => {
      // On return, check before a result is shown.
      if (!this.endIfMissed()) this.isAway = state !== 'active'
    })
    const [language, title] = [test.getLanguage() ?? '', test.getTitle() ?? '']
    // Not awaited: each question shows the pictures and sounds that have come by then.
    store.downloader
      .downloadTestingContent(language, title, `${title}-`)
      .catch((error) => store.logger.logWarning(error))
    const catalogue = await new LocalDatabaseService(store.logger).getTargetLanguages()
    const courses = catalogue.filter((course) => course.getLanguage() === language)
    const questions = await this.preloadWords()
    if (!this.isOpen) return
    // Time runs from the match's creation, so all else is there before it.
    const created = await PromiseHelper.withTimeout(this.createTestMatch(language, title), CREATION_PATIENCE_MS)
    if (!created) throw noConnection()
    if (!this.isOpen) return
    this.matchId = created.matchId
    this.update({ match: created.match, courses, questions })
    this.logStart()
    this.timer = setInterval(() => this.tick(), MATCH_REFRESH_TIMER_MS)
    this.listen()
    await this.loadSponsors()
    this.update({ loading: false, now: this.now() })
  }

  /** Keeps what was played so far. */
  close(): void {
    this.isOpen = false
    this.stopWatching()
    clearInterval(this.timer)
    if (!this.matchId) return
    this.cloud.removeMatchHandler(this.matchId)
    this.cloud.removeMatchPingHandler(this.matchId)
  }

  private update(change: Partial<TestView>) {
    this.view = { ...this.view, ...change }
    if (this.isOpen) this.draw(this.view)
  }

  private warn = (id?: string) => (error: unknown) => this.store.logger.logWarning(error, id)

  private async createTestMatch(language: string, title: string) {
    const { store, cloud } = this
    if (!store.isConnected) throw noConnection()
    const course = UserLanguageModel.createFromParams(1, language, title, 0, 0)
    const { matchId } = await store.matchService.createTestMatch(store.user, course, language, title)
    const stored = await cloud.getMatch(matchId)
    if (!stored) throw new Error('The test is not in the cloud')
    return { matchId, match: MatchModel.createFromObject(stored) }
  }

  private async preloadWords() {
    try {
      const questions = await loadQuestions(this.test, getCurrentLocale())
      if (questions.length > 0) return questions
      throw new Error(`There are no words for the test ${this.test.getKey()}`)
    } catch (error) {
      this.warn(ERROR_IDS.MATCH_PRELOAD_WORDS_01)(error)
      throw error
    }
  }

  /** After a failure, the players have no logos. */
  private async loadSponsors() {
    const { match } = this.view
    try {
      const [homeSponsor, guestSponsor] = await readSponsorsOf([match.getHomeUser(), match.getGuestUser()])
      this.update({ homeSponsor, guestSponsor })
    } catch (error) {
      this.warn()(error)
    }
  }

  private logEvent(name: string, parameters: Record<string, unknown>) {
    void this.store.logger.logDuzuDuverEvent(AppConfig.MATCH_TYPES.DEFAULT, name, parameters)
  }

  private logStart() {
    this.logEvent(EVENT_NAMES.LIVE_MATCH_STARTED, { daysSinceFirstUse: daysSinceFirstUse(this.store.user) })
    if (this.store.silentMode) return
    const warnOfSilence = (volume: number) => {
      if (volume > 0 || !this.isOpen) return
      const values = { forkName: AppConfig.FORK_NAME }
      showMessage(
        'ALERT_TRAINING_MATCH__ERROR_NO_VOLUME_TITLE',
        'ALERT_TRAINING_MATCH__ERROR_NO_VOLUME_MESSAGE',
        values,
      )
    }
    getVolume().then(warnOfSilence, this.warn())
  }

  // What happens in the match

  /** Ends the test if the time ran out while the user was away. Returns whether it did. */
  private endIfMissed(): boolean {
    if (!this.isAway || this.phase === 'result' || this.now() - this.start <= this.length) return false
    this.close()
    this.giveUp()
    return true
  }

  tick(): void {
    if (this.endIfMissed()) return
    const { view, matchId, store } = this
    const { match } = view
    const [learner, bot] = [match.getHomeUser(), match.getGuestUser()]
    const serverEnd = (match.getServerStartTime() ?? 0) + this.length
    this.sendPings(learner, serverEnd)
    if (this.start) {
      const elapsed = this.now() - this.start
      if (bot.getUserId() === BOT_ID && !bot.hasCollectedPoints()) {
        this.playBot(bot, elapsed)
        if (elapsed > this.length) this.settleBot(bot, learner)
      }
      const hasBotEnded = bot.hasCollectedPoints() || this.lastPings[GUEST_USER] > serverEnd
      if (hasBotEnded && this.start + this.length < view.now) {
        clearInterval(this.timer)
        void store.matchService.setLastPing(matchId, HOME_USER)
        void this.settle()
      }
    }
    this.update({ now: this.now() })
  }

  private sendPings(learner: MatchUserModel, serverEnd: number) {
    if (learner.hasCollectedPoints() && this.lastPings[HOME_USER] >= serverEnd) return
    if (this.ping < TICKS_PER_PING) {
      this.ping++
      return
    }
    this.ping = 0
    const { matchService } = this.store
    void matchService.setLastPing(this.matchId, HOME_USER)
    if (this.view.match.getGuestUser().getUserId() === BOT_ID) void matchService.setLastPing(this.matchId, GUEST_USER)
  }

  private playBot(bot: MatchUserModel, elapsed: number) {
    if (elapsed <= readyMs || elapsed >= this.length || this.botFreeze <= TICKS_PER_BOT_MOVE) {
      this.botFreeze++
      return
    }
    this.botFreeze = 0
    const lead = bot.getScore() - this.view.match.getHomeUser().getScore()
    if (botMove(bot.getUserScore(), lead, Date.now() - this.lastMove)) this.addScore(GUEST_USER)
    else if (Math.random() < MATCH_V2_BOT_ERROR_THRESHOLD) this.addError(GUEST_USER)
  }

  private settleBot(bot: MatchUserModel, learner: MatchUserModel) {
    const { cloud, matchId } = this
    const result = resultOf(bot, learner)
    bot.setCollectedPoints(true)
    bot.setResult(result)
    // The learner's side is settled later, from this copy.
    void this.saveAsyncMatch()
    Promise.all([
      cloud.matchSetPointsCollectedAndResult(matchId, GUEST_USER, result),
      cloud.writeNewMatchPing(matchId, GUEST_USER),
    ]).catch(this.warn(ERROR_IDS.MATCH_USER_WRITE_PING_02))
  }

  /** Not awaited: this device knows the result. */
  private async settle() {
    const { store } = this
    if (this.view.match.getHomeUser().hasCollectedPoints() || this.isSettling) return
    this.isSettling = true
    try {
      this.update({ match: await store.matchService.syncMatch(this.matchId, this.view.match) })
    } catch (error) {
      this.isSettling = false
      this.warn('MATCH_TOO_MANY_RETRIES')(error)
    }
    const learner = this.view.match.getHomeUser()
    const right = learner.getScore()
    const asked = right + learner.getErrors()
    this.logEvent(EVENT_NAMES.LIVE_MATCH_COMPLETED, {
      learned_vocabulary: asked,
      daysSinceFirstUse: daysSinceFirstUse(store.user),
    })
    store.logger.logEvent(EVENT_NAMES.ONBOARDING_V4_SELECT_COURSE_BY_TEST_COMPLETED, {
      noQuestions: asked,
      noQuestionsRight: right,
    })
    await this.entries.setNotFirstDuzuDuver(AppConfig.MATCH_TYPES.DEFAULT, true).catch(this.warn())
  }

  /** By default, for the learner. */
  addScore = (side: PlayerType = HOME_USER): void => {
    this.view.match.getUserByType(side).addScore()
    this.recordMove(side)
  }

  addError = (side: PlayerType = HOME_USER): void => {
    this.view.match.getUserByType(side).addError()
    this.recordMove(side)
  }

  /** Ends the test before its time is up: there is nothing left to ask. */
  end = (): void => {
    const now = this.now()
    this.lengthOfAnswers = now - this.start
    this.update({ now })
  }

  private recordMove(side: PlayerType) {
    this.tellCounts(side)
    this.lastMove = Date.now()
    this.update({})
    void this.saveAsyncMatch()
  }

  private tellCounts(side: PlayerType) {
    this.cloud
      .updateMatchUserProperties(this.matchId, side, ...countsOf(this.view.match.getUserByType(side)))
      .catch(this.warn(ERROR_IDS.MATCH_USER_SET_SCORE_01))
  }

  /** Stores the match until the learner's side is settled. */
  private async saveAsyncMatch() {
    const { match } = this.view
    if (match.getHomeUser().hasCollectedPoints()) return
    await this.entries
      .saveAsyncDuzuduver(this.store.user.getId(), this.matchId, MatchModel.serialize(match))
      .catch(this.warn())
  }

  // What the cloud tells

  private listen() {
    const { cloud } = this
    try {
      cloud.addMatchHandler(this.matchId, (snapshot) => this.handleMatchUpdate(snapshot))
      cloud.addMatchPingHandler(this.matchId, (snapshot) => {
        this.lastPings = (snapshot.val() as typeof this.lastPings | null) ?? this.lastPings
      })
    } catch (error) {
      this.warn(ERROR_IDS.MATCH_USER_SET_HANDLER_01)(error)
    }
  }

  /** The learner and the bot are counted here; the cloud's copy only has to catch up. */
  handleMatchUpdate(snapshot: Snapshot): void {
    const stored = snapshot.val() as object | null
    if (!stored || !this.isOpen) return
    const { view } = this
    const remote = MatchModel.createFromObject(stored)
    const [learner, remoteLearner] = [view.match.getHomeUser(), remote.getHomeUser()]
    if (learner.getScore() > remoteLearner.getScore() || learner.getErrors() > remoteLearner.getErrors())
      this.tellCounts(HOME_USER)
    const remoteBot = remote.getGuestUser()
    if (!view.match.getGuestUser().getUserName() && remoteBot.getUserName()) view.match.setGuestUser(remoteBot)
    updateOpponent(view.match.getGuestUser(), remoteBot)
    this.update({})
    void this.saveAsyncMatch()
  }
}
