import type { MatchMakingResult, WaitingPlayer } from '#/backend/areas/matchMaking'
import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { AppConfig } from '#/core/AppConfig'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { daysSinceFirstUse } from '#/core/daysSinceFirstUse'
import { EVENT_NAMES } from '#/core/eventNames'
import { EventModel } from '#/core/records/EventModel'
import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import { createRandomBot } from '#/match/opponents'
import { makeUserSide } from '#/match/sides'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'

const [EARLIEST, LATEST] = AppConfig.WAITTIME_FOR_MATCHMAKING
const SECOND = 1000
/** Whoever has taken the user and is still silent after so many seconds has gone. */
const TAKERS_PATIENCE = 10
const { EVENT_IDS, TRIGGER_IDS } = EventModel

/** Nobody waits less than five seconds for a bot, or more than seven. */
export const isBotIncoming = (seconds: number, random = Math.random): boolean =>
  seconds >= EARLIEST && random() < ((seconds - EARLIEST) / (LATEST - EARLIEST)) ** 2

/** In seconds, as the progress bar shows it. */
export const estimateWait = (random = Math.random): number =>
  (LATEST - EARLIEST) / 2 + EARLIEST + Math.round(20 * random()) / 10

/** The search under way. It outlives its screen; a new one first ends it, or both would join a match. */
let current: OpponentSearch | undefined

/**
 * Finds somebody to play against: a waiting player, one who takes the user from the queue, or a bot after some seconds.
 * It ends on the match's screen, or in `onFailure`.
 */
export class OpponentSearch {
  private readonly cloud: FirebaseDatabaseService
  private readonly user
  private timer?: ReturnType<typeof setInterval>
  private hasEnded = false
  private isCancelled = false
  private isAsking = false
  private silence = 0

  constructor(
    private readonly store: ApplicationStore,
    private readonly course: UserLanguageModel,
    private readonly onFailure: () => void,
  ) {
    this.user = store.user
    this.cloud = new FirebaseDatabaseService(store.user, store.logger)
  }

  private get connector() {
    return this.cloud.firebaseConnector
  }

  private get id() {
    return this.user.getFirebaseId()
  }

  private get isOver() {
    return this.hasEnded || this.store.user.getId() !== this.user.getId()
  }

  async startMatchMaking(): Promise<void> {
    current?.end()
    current = this
    this.hasEnded = false
    this.startMatchMakingCounter()
    try {
      await this.take(await this.connector.matchMaking(this.user))
    } catch (error) {
      this.fail(error)
    }
  }

  /** Whoever has been taken already comes into the match all the same: the other player waits there. */
  async abortMatchMaking(): Promise<void> {
    this.isCancelled = true
    clearInterval(this.timer)
    const { success } = await this.connector.removeMatchMaking(this.id)
    if (success) this.end()
  }

  private end() {
    this.hasEnded = true
    clearInterval(this.timer)
    this.connector.removeMatchMakingHandler(this.id)
  }

  private fail(error: unknown) {
    this.store.logger.logWarning(error)
    if (this.isOver || this.isCancelled) return
    this.end()
    this.onFailure()
  }

  private async take(answer: MatchMakingResult): Promise<void> {
    const { connector, id, store } = this
    if (answer.type === 'noOpponent') {
      if (this.isOver || this.isCancelled) await connector.removeMatchMaking(id)
      else connector.addMatchMakingHandler(id, (snapshot) => this.matchMakingHandler(snapshot.val()))
      return
    }
    clearInterval(this.timer)
    const pairKey = this.cloud.getEventPairKey() ?? ''
    const matchId = await store.matchService.createDuzuDuver(pairKey, this.user, this.course)
    const told = await connector.matchMakingAddMatchID(answer.key, matchId, this.user.getName(), pairKey)
    if ('error' in told) {
      if (!this.isOver && !this.isCancelled) await this.startMatchMaking()
      return
    }
    this.end()
    await this.noteMatch(answer.opponentName, matchId, pairKey)
    this.goToMatch(pairKey, matchId)
  }

  private startMatchMakingCounter() {
    let seconds = 0
    clearInterval(this.timer)
    this.timer = setInterval(() => {
      if (this.isAsking || !isBotIncoming(seconds++)) return
      this.isAsking = true
      this.startBotMatchFromMatchMaking()
        .catch((error) => this.fail(error))
        .finally(() => {
          this.isAsking = false
        })
    }, SECOND)
  }

  /** Refused while somebody takes the user. It is asked again each second, in case that player has gone. */
  private async startBotMatchFromMatchMaking() {
    const { success } = await this.connector.removeMatchMaking(this.id)
    if (this.isOver || this.isCancelled) return
    if (!success && ++this.silence < TAKERS_PATIENCE) return
    if (!success) await this.connector.removeMatchMakingForce(this.id)
    if (this.isOver || this.isCancelled) return
    this.end()
    await this.startBotMatch()
  }

  private async startBotMatch() {
    const { store, user, course } = this
    const bot = await createRandomBot(store.deviceCountry, store.sponsor)
    const offered = await new LocalDatabaseService(store.logger).getTargetLanguages()
    const courses = offered.filter((offer) => offer.isCommunity())
    const played = courses[Math.floor(Math.random() * courses.length)]
    const [language, title] = played ? [played.getLanguage(), played.getTitle()] : ['English', 'Beginner']
    try {
      const match = await store.matchService.createBotMatch(user, course, bot, language, title)
      store.navigateToMatch(match.matchId, match.eventPairKey)
    } catch {
      // Logged by the service.
      this.onFailure()
    }
  }

  private matchMakingHandler(entry: unknown) {
    const { connected, matchID, opponentName = '', eventPairKey = '' } = (entry ?? {}) as Partial<WaitingPlayer>
    if (!connected || !matchID || this.isOver) return
    this.end()
    this.joinDuzuDuver(matchID, opponentName, eventPairKey).catch((error) => {
      this.store.logger.logWarning(error)
      this.onFailure()
    })
  }

  private async joinDuzuDuver(matchId: string, opponentName: string, pairKey: string) {
    await this.connector.removeMatchMakingForce(this.id)
    const side = makeUserSide(this.store, this.user, this.course)
    await this.cloud.joinDuzuDuver(matchId, this.user.getId(), side)
    await this.noteMatch(opponentName, matchId, pairKey)
    this.goToMatch(pairKey, matchId)
  }

  /** The feed has a way back to the match. */
  private noteMatch(opponentName: string, matchID: string, pairKey: string) {
    const trigger = { id: TRIGGER_IDS.BACK_TO_LIVE_MATCH, value: { matchID } }
    const event = EventModel.createFromObject({
      Timestamp: Date.now(),
      EventId: EVENT_IDS.LIVE_MATCH,
      EventValues: [opponentName],
      EventOptions: [{ mode: '13' }],
      OutsideTriggerValues: [trigger],
      PairKey: pairKey,
    })
    return new LocalDatabaseService(this.store.logger).addEvent(this.user, event)
  }

  private goToMatch(eventPairKey: string, matchId: string) {
    const { store } = this
    void store.logger.logDuzuDuverEvent(AppConfig.MATCH_TYPES.DEFAULT, EVENT_NAMES.LIVE_MATCH_STARTED, {
      daysSinceFirstUse: daysSinceFirstUse(this.user),
    })
    store.navigateToMatch(matchId, eventPairKey)
  }
}
