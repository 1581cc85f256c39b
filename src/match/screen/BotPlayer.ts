import { ERROR_IDS } from '#/core/errorIds'
import { BOT_ID, GameConstants } from '#/core/GameConstants'
import type { MatchModel } from '#/core/records/MatchModel'
import type { MatchUserModel } from '#/core/records/MatchUserModel'
import { loadEmojis } from '../emojis'
import { getLevelByScore } from '../opponents'
import { resultOf } from '../settling'
import type { LiveMatch } from './LiveMatch'

const { HALF_LENGTH, HALF_TIME_LENGTH, MATCH_REFRESH_TIMER_MS, MATCH_V2_BOT_ERROR_THRESHOLD } = GameConstants
const { MS_TIME_TO_END_FIRST_HALF, MS_TIME_TO_END_HALF_TIME, MS_TIME_TO_END_MATCH, READY_PHASE_LENGTH } = GameConstants
const { GUEST_USER } = GameConstants.PLAYER_TYPE

/** Ticks that it thinks before a move. */
const THINKING = 5

export const isBotMatch = (match: MatchModel): boolean => match.getGuestUser().getUserId() === BOT_ID

/** How one question ends for the bot; some it just leaves. */
function botMove(bot: MatchUserModel): 'score' | 'error' | undefined {
  if (Math.random() * getLevelByScore(bot.getUserScore()) > 0.3) return 'score'
  return Math.random() < MATCH_V2_BOT_ERROR_THRESHOLD ? 'error' : undefined
}

/** The seconds of play, without the break, in those that are left of the match. */
function botPlayTime(secondsLeft: number): number {
  if (secondsLeft > HALF_LENGTH + HALF_TIME_LENGTH) return secondsLeft - HALF_TIME_LENGTH
  return Math.min(secondsLeft, HALF_LENGTH)
}

/** Plays what the bot would still have played, all at once. */
export function playBotToEnd(match: MatchModel, secondsLeft: number): void {
  const bot = match.getGuestUser()
  for (let time = botPlayTime(secondsLeft) * 1000; time > 0; time -= MATCH_REFRESH_TIMER_MS * 5) {
    const move = botMove(bot)
    if (move === 'score') bot.addScore()
    if (move === 'error') bot.addError()
  }
  bot.setCollectedPoints(true)
}

/** The generated opponent, which has no device: the user's own plays it and writes its side. */
export class BotPlayer {
  private thoughts = 0
  private readonly timers: ReturnType<typeof setTimeout>[] = []

  constructor(private readonly live: LiveMatch) {}

  private get bot(): MatchUserModel {
    return this.live.view.match.getGuestUser()
  }

  /** Gets ready within 5 seconds. */
  enterLobby(): void {
    if (this.bot.isReady()) return
    const getReady = () => {
      this.bot.setReady(true)
      this.live.cloud
        .matchSetUserReady(this.live.params.matchID, GUEST_USER, true)
        .catch(this.live.warn(ERROR_IDS.MATCH_USER_READY_01))
    }
    this.timers.push(setTimeout(getReady, Math.random() * 5000))
  }

  leave(): void {
    this.timers.forEach(clearTimeout)
  }

  /** `elapsed` is the match's own time, in ms. */
  tick(elapsed: number): void {
    if (this.bot.hasCollectedPoints()) return
    if (elapsed > MS_TIME_TO_END_MATCH) {
      this.end()
      return
    }
    const isFirstHalf = elapsed > READY_PHASE_LENGTH * 1000 && elapsed < MS_TIME_TO_END_FIRST_HALF
    if (!(isFirstHalf || elapsed > MS_TIME_TO_END_HALF_TIME) || this.thoughts <= THINKING) {
      this.thoughts++
      return
    }
    this.thoughts = 0
    const move = botMove(this.bot)
    if (move === 'score') void this.live.addScore(GUEST_USER)
    if (move === 'error') void this.live.addError(GUEST_USER)
  }

  private end() {
    const { live, bot } = this
    const { matchID } = live.params
    const fail = live.warn(ERROR_IDS.MATCH_USER_WRITE_PING_02)
    bot.setCollectedPoints(true)
    bot.setResult(resultOf(bot, live.ownSide))
    live.showAndStore()
    live.cloud.matchSetPointsCollectedAndResult(matchID, GUEST_USER, bot.getResult()).catch(fail)
    live.cloud.writeNewMatchPing(matchID, GUEST_USER).catch(fail)
  }

  /** Plays the bot's part to the end, before the user leaves a running match. */
  async finishEarly(): Promise<void> {
    const { live, bot } = this
    const timeLeft = MS_TIME_TO_END_MATCH - (live.elapsed ?? MS_TIME_TO_END_MATCH)
    if (timeLeft <= 0 || bot.hasCollectedPoints()) return
    playBotToEnd(live.view.match, timeLeft / 1000)
    await live.saveAsyncMatch()
    void live.sendCounts(GUEST_USER)
  }

  /** Sends a random face or sports emoji after a moment. */
  answerReaction(): void {
    const { live } = this
    const answer = async () => {
      const { categories } = await loadEmojis()
      const place = Math.round(Math.random() * 5)
      const emojiName = Math.random() < 0.5 ? categories.people[7 + place] : categories.activities[62 + place]
      this.bot.setEmojiName(emojiName)
      live.update({})
      live.writeEvent()
      await live.cloud.matchSetEmoji(live.params.matchID, GUEST_USER, emojiName)
    }
    const start = () => void answer().catch(live.warn(ERROR_IDS.MATCH_SEND_EMOJI_01))
    this.timers.push(setTimeout(start, 1500 + Math.random() * 4000))
  }
}
