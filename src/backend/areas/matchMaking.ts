import { ErrorConstants } from '#/core/ErrorConstants'
import type { UserModel } from '#/core/records/UserModel'
import {
  entriesOf,
  remove,
  type Snapshot,
  serverTime,
  serverTimeOffset,
  transact,
  writeOnDisconnect,
} from '../database'
import type { FirebaseConnector } from '../FirebaseConnector'
import { stopListening } from '../listeners'
import { path } from '../path'

/** A player who waits for an opponent. The player who claims the entry creates the match and writes its id here. */
export interface WaitingPlayer {
  userID: string
  userName: string
  /** True once another player has taken this one. */
  connected: boolean
  timestamp: number
  matchID?: string
  opponentName?: string
  eventPairKey?: string
}

export type MatchMakingResult =
  | { type: 'noOpponent'; key: string }
  | { type: 'opponentFound'; key: string; opponentID: string; opponentName: string; timestamp: number }

const { MATCH_MAKING_ALREADY_CONNECTED, MATCH_MAKING_LEFT } = ErrorConstants.FIREBASE
/** In ms: how long a waiting player can be claimed, and how long an entry stays in the queue. */
const patience = 25_000
const lifetime = 60_000
/** Of several searches at the same moment, one gets through. One that lost so many races has found no opponent. */
const mostTries = 15

const queue = path('matchMakingV2')
const entryOf = (firebaseId: string) => path('matchMakingV2', firebaseId)

/** The queue in which players find a random opponent. */
export const matchMaking = {
  connector: {
    /** Takes a waiting player; when there is none, the user waits, as long as this device is connected. */
    matchMaking(this: FirebaseConnector, user: UserModel): Promise<MatchMakingResult> {
      const id = user.getFirebaseId()
      return this.attempt('matchMaking', async () => {
        // Armed first, as the user may close the app at any time.
        const [offset] = await Promise.all([serverTimeOffset(), writeOnDisconnect(entryOf(id), null)])
        const isRecent = ({ timestamp }: WaitingPlayer) => timestamp >= Date.now() + offset - lifetime
        const own = { userID: id, connected: false, userName: user.getName(), timestamp: serverTime }
        const waits: MatchMakingResult = { type: 'noOpponent', key: id }
        let result: MatchMakingResult = waits
        let tries = 0
        const { committed } = await transact<Record<string, WaitingPlayer>>(queue, (waiting) => {
          if (tries++ === mostTries) return undefined
          const now = Date.now() + offset
          const entries = entriesOf(waiting)
          const left = Object.fromEntries(entries.filter(([, entry]) => isRecent(entry)))
          const [key, opponent] =
            entries.findLast(
              ([, { connected, userID, timestamp }]) => !connected && userID !== id && timestamp > now - patience,
            ) ?? []
          if (key && opponent) {
            const { userID, userName, timestamp } = opponent
            result = { type: 'opponentFound', key, opponentID: userID, opponentName: userName, timestamp }
            return { ...left, [key]: { ...opponent, connected: true } }
          }
          result = waits
          return { [id]: own, ...left }
        })
        if (committed) return result
        // The others change the queue, but hardly ever this entry.
        await transact<WaitingPlayer>(entryOf(id), (entry) => (entry && isRecent(entry) ? entry : own))
        return waits
      })
    },

    /** Tells the player who was taken where to play. */
    matchMakingAddMatchID(
      this: FirebaseConnector,
      queueKey: string,
      matchID: string,
      opponentName: string,
      eventPairKey: string,
    ): Promise<{ success: true } | { error: typeof MATCH_MAKING_LEFT }> {
      return this.attempt('matchMakingAddMatchID', async () => {
        const { value } = await transact<WaitingPlayer>(
          entryOf(queueKey),
          (entry) => entry && { ...entry, matchID, opponentName, eventPairKey },
        )
        return value ? { success: true } : { error: MATCH_MAKING_LEFT }
      })
    },

    /** Leaves the queue, but not once another player has claimed the user: then a match is about to come. */
    removeMatchMaking(
      this: FirebaseConnector,
      firebaseId: string,
    ): Promise<{ success: true; error: object } | { success: false; error: typeof MATCH_MAKING_ALREADY_CONNECTED }> {
      return this.attempt('removeMatchMaking', async () => {
        let isWaiting = false
        await transact<WaitingPlayer>(entryOf(firebaseId), (entry) => {
          isWaiting = entry !== null && !entry.connected
          return isWaiting ? null : entry
        })
        return isWaiting ? { success: true, error: {} } : { success: false, error: MATCH_MAKING_ALREADY_CONNECTED }
      })
    },

    removeMatchMakingForce(this: FirebaseConnector, firebaseId: string): Promise<void> {
      return this.attempt('removeMatchMakingForce', () => remove(entryOf(firebaseId)))
    },

    addMatchMakingHandler(this: FirebaseConnector, firebaseId: string, callback: (snapshot: Snapshot) => void) {
      return this.listen('addMatchMakingHandler', entryOf(firebaseId), callback)
    },

    removeMatchMakingHandler(this: FirebaseConnector, firebaseId: string): void {
      stopListening(entryOf(firebaseId))
    },
  },
}
