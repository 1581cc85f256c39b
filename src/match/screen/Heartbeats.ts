import type { Pings, StoredMatch } from '#/backend/areas/matches'
import { GameConstants, type PlayerType } from '#/core/GameConstants'
import type { LiveMatch } from './LiveMatch'

const { MS_TIME_TO_END_MATCH, PLAYER_TYPE } = GameConstants
const TICKS_BETWEEN_PINGS = 15
const TICKS_BETWEEN_LAST_PINGS = 3
/** Browsers slow down the clock of a window that is covered, perhaps by the other player's. */
const PRESENCE_MS = 20_000

/** Whether the player of a side is in the match. `now` is the cloud's time. */
export function isPresent(stored: { match: StoredMatch; ping?: Partial<Pings> }, side: PlayerType, now: number) {
  const lastPing = Math.max(stored.ping?.[side] ?? 0, stored.match[side]?.lastPing ?? 0)
  return Math.abs(now - lastPing) < PRESENCE_MS
}

/** Sends heartbeats to the other device. One that is sent after the end says: this side is done. */
export class Heartbeats {
  /** The first one comes a little sooner. */
  private ticks = 5
  /** The next one waits for it, so that nothing piles up without a connection. */
  private isOnItsWay = false
  /** Time of the latest one sent in the foreground. */
  private lastSeen = Date.now()

  constructor(private readonly live: LiveMatch) {}

  /** `lastPing` is the latest one that the cloud knows. */
  tick(lastPing: number): void {
    const { view, ownSide, hasEnded, store } = this.live
    const hasToldEnd = lastPing > (view.match.getServerStartTime() ?? 0) + MS_TIME_TO_END_MATCH
    if (ownSide.hasCollectedPoints() && hasToldEnd) return
    // The other device settles the match only when it knows of the end, and it may look no more than once.
    const isAwaited = hasEnded && !hasToldEnd
    if (this.ticks++ < (isAwaited ? TICKS_BETWEEN_LAST_PINGS : TICKS_BETWEEN_PINGS)) return
    if (this.isOnItsWay || !store.isConnected) return
    this.ticks = 0
    this.isOnItsWay = true
    void this.send().finally(() => {
      this.isOnItsWay = false
    })
  }

  private async send() {
    const { store, params, view, cloud, isBotMatch, isAway, hasEnded, elapsed = 0 } = this.live
    const start = view.match.getServerStartTime()
    const isBack = !isAway && Date.now() - this.lastSeen > PRESENCE_MS
    if (!isAway) this.lastSeen = Date.now()
    if (hasEnded) {
      // The learner may have played on in another window.
      await this.live.saveAsyncMatch()
      await this.live.sendCounts(view.userType, true)
    } else {
      // A fixed time: a ping delivered late, after the end, must not look as if it had been sent then.
      const time = start ? start + elapsed : Date.now() + (await cloud.getServerTimeOffset())
      await store.matchService.setLastPing(params.matchID, view.userType, time)
      // An opponent who has left the lobby meanwhile took the user for gone: the match is still on.
      if (isBack) this.live.callOpponent()
    }
    if (isBotMatch) await store.matchService.setLastPing(params.matchID, PLAYER_TYPE.GUEST_USER)
  }
}
