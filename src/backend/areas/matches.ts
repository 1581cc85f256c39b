import { runExclusive } from '#/basics/runExclusive'
import { ErrorConstants } from '#/core/ErrorConstants'
import { ErrorModel } from '#/core/ErrorModel'
import { BOT_ID, GameConstants, type PlayerType } from '#/core/GameConstants'
import { MatchUserModel } from '#/core/records/MatchUserModel'
import { sha256 } from '#/platform/crypto'
import {
  followCloudTime,
  read,
  reconnect,
  type Snapshot,
  serverTime,
  serverTimeOffset,
  transact,
  update,
  write,
} from '../database'
import type { FirebaseConnector } from '../FirebaseConnector'
import type { FirebaseDatabaseService } from '../FirebaseDatabaseService'
import { stopListening } from '../listeners'
import { path } from '../path'
import { getStoredTokens } from './pushTokens'

/**
 * `lastPing` is when its player came in, or last wrote a count. `bookedBy` is the mark of the player's device that
 * counts the points.
 */
type Side = ReturnType<typeof MatchUserModel.serialize> & { lastPing?: number; bookedBy?: string }

/** A live match as the cloud holds it. Times are the cloud's. */
export interface StoredMatch {
  homeUser?: Side
  /** Absent until a guest joins. */
  guestUser?: Side
  eventPairKey?: string
  version?: number
  /** When both sides were ready. */
  serverStartTime?: number
  gameState?: number
  /** When a rematch was last offered. */
  rematch?: number
}

/** When each side last gave a sign of life, in the cloud's time. */
export type Pings = Record<PlayerType, number>

const { MATCH_VERSION, STATE } = GameConstants
const { GUEST_USER, HOME_USER } = GameConstants.PLAYER_TYPE
const { GAME_ALREADY_JOINED, GAME_LEFT } = ErrorConstants.FIREBASE
/** Of two players who offer each other a rematch in this time, only the first one invites. */
const rematchPause = 5000

/** The mutex for all that happens in the lobby. */
const LOBBY = 'lobby'
/** Whether the match can still begin. */
const isOpen = (match: StoredMatch) => !match.serverStartTime && match.gameState !== STATE.DECLINED

const matchOf = (matchId: string) => path('duzuDuveres', matchId, 'match')
const pingsOf = (matchId: string) => path('duzuDuveres', matchId, 'ping')
const inSide = (matchId: string, userType: PlayerType, field: string) =>
  path('duzuDuveres', matchId, 'match', userType, field)

/** Changes one side in a transaction, as both devices write the match. A missing side isn't created. */
function changeSide(
  connector: FirebaseConnector,
  name: string,
  matchId: string,
  userType: PlayerType,
  changesOf: (side: Side) => object,
): Promise<void> {
  return connector.attempt(name, async () => {
    const place = path('duzuDuveres', matchId, 'match', userType)
    await transact<Side>(place, (side) => side && { ...side, ...changesOf(side) })
  })
}

/** Writes one value of a match; without a match or side there is nothing to write. */
async function setValue(
  connector: FirebaseConnector,
  name: string,
  matchId: string,
  userType: PlayerType,
  field: string,
  value: unknown,
): Promise<void> {
  if (matchId && userType) await connector.attempt(name, () => write(inSide(matchId, userType, field), value))
}

async function takeNewConnection(connector: FirebaseConnector): Promise<void> {
  await reconnect()
  // Not awaited, as the next one may cut it off. Its failure has been logged.
  connector.renewPresence().catch(() => {})
}

async function create(
  connector: FirebaseConnector,
  name: string,
  pings: object,
  match: object,
): Promise<{ key: string }> {
  return connector.attempt(name, async () => {
    const key = connector.getKey(path('duzuDuveres'))
    await write(path('duzuDuveres', key), { ping: pings, match: { ...match, version: MATCH_VERSION } })
    return { key }
  })
}

/** The record through which the devices of two players meet. */
export const matches = {
  connector: {
    createDuzuDuver(this: FirebaseConnector, homeSide: Side, eventPairKey: string): Promise<{ key: string }> {
      const pings = { [HOME_USER]: 0, [GUEST_USER]: 0 }
      return create(this, 'createDuzuDuver', pings, { homeUser: homeSide, eventPairKey })
    },

    /** A match that has begun already. */
    createTestMatch(
      this: FirebaseConnector,
      homeSide: Side,
      guestSide: Side,
      eventPairKey: string,
    ): Promise<{ key: string }> {
      const pings = { [HOME_USER]: serverTime, [GUEST_USER]: serverTime }
      const match = { homeUser: homeSide, guestUser: guestSide, eventPairKey, serverStartTime: serverTime }
      return create(this, 'createTestMatch', pings, match)
    },

    /**
     * Takes the guest's side if it is free. The player who holds it may come back; a match with a bot is open to all.
     * `goOn` throws once the user has given up.
     */
    joinDuzuDuver(
      this: FirebaseConnector,
      matchId: string,
      guestSide: Side,
      goOn: () => void = () => {},
    ): Promise<StoredMatch> {
      return this.attempt('joinDuzuDuver', async () => {
        const match = await read<StoredMatch>(matchOf(matchId))
        if (!match || match.gameState === STATE.CLOSED) throw ErrorModel.createFromErrorJson(GAME_LEFT)
        // The home user can't be the guest, too: the place is for the other player.
        if (match.homeUser?.userID === guestSide.userID) return match
        if (!match.guestUser) {
          // A guest who comes too late writes nothing.
          const place = path('duzuDuveres', matchId, 'match', GUEST_USER)
          goOn()
          const { value } = await transact<Side>(place, (present) => (present ? undefined : guestSide))
          match.guestUser = value ?? undefined
        }
        const guestId = match.guestUser?.userID
        if (guestId !== BOT_ID && guestId !== guestSide.userID)
          throw ErrorModel.createFromErrorJson(GAME_ALREADY_JOINED)
        return match
      })
    },

    async changeDuzuDuverUserCourse(
      this: FirebaseConnector,
      matchId: string,
      userType: PlayerType,
      language: string,
      title: string,
    ): Promise<void> {
      if (!matchId || !userType || !language || !title) return
      await changeSide(this, 'changeDuzuDuverUserCourse', matchId, userType, () => ({ language, title }))
    },

    getMatch(this: FirebaseConnector, matchId: string): Promise<StoredMatch | null> {
      return this.attempt('getMatch', () => read(matchOf(matchId)))
    },

    getMatchWithPing(this: FirebaseConnector, matchId: string): Promise<{ match: StoredMatch; ping: Pings } | null> {
      return this.attempt('getMatchWithPing', () => read(path('duzuDuveres', matchId)))
    },

    addMatchHandler(this: FirebaseConnector, matchId: string, callback: (snapshot: Snapshot) => void) {
      return this.listen('addMatchHandler', matchOf(matchId), callback)
    },

    removeMatchHandler(this: FirebaseConnector, matchId: string): void {
      stopListening(matchOf(matchId))
    },

    addMatchPingHandler(this: FirebaseConnector, matchId: string, callback: (snapshot: Snapshot) => void) {
      return this.listen('addMatchPingHandler', pingsOf(matchId), callback)
    },

    removeMatchPingHandler(this: FirebaseConnector, matchId: string): void {
      stopListening(pingsOf(matchId))
    },

    getServerTimeOffset(this: FirebaseConnector): Promise<number> {
      return serverTimeOffset()
    },

    /** Also measures the time offset anew: the device's clock may have been set since the former connection. */
    renewConnection(this: FirebaseConnector): Promise<void> {
      return runExclusive(LOBBY, () => takeNewConnection(this))
    },

    followCloudTime(this: FirebaseConnector, onTime: (time: number) => void): () => void {
      return followCloudTime(onTime)
    },

    /** The match begins, once, when the second side is ready. */
    matchSetUserReady(this: FirebaseConnector, matchId: string, userType: PlayerType, ready: boolean): Promise<void> {
      const other = userType === HOME_USER ? GUEST_USER : HOME_USER
      // Each call begins with a new connection, which would break off the transaction of the one before.
      return runExclusive(LOBBY, () =>
        this.attempt('matchSetUserReady', async () => {
          await takeNewConnection(this)
          await transact<StoredMatch>(matchOf(matchId), (match) => {
            // Every answer changes a running match: on a slow connection, this would be retried until its end.
            if (match && !isOpen(match)) return undefined
            const side = match?.[userType]
            if (!side) return match
            const begins = ready && match[other]?.ready
            return { ...match, [userType]: { ...side, ready }, ...(begins && { serverStartTime: serverTime }) }
          })
        }),
      )
    },

    /**
     * True for the first of the player's devices that asks: it books the points, also when it was closed before it could.
     */
    async claimPoints(
      this: FirebaseConnector,
      matchId: string,
      userType: PlayerType,
      deviceId: string,
    ): Promise<boolean> {
      // Others can read the match, and must not recognise a device by it.
      const ownMark = sha256(`${deviceId} ${matchId}`)
      let bookedBy = ownMark
      await changeSide(this, 'claimPoints', matchId, userType, (side) => {
        bookedBy = side.bookedBy ?? ownMark
        return { bookedBy }
      })
      return bookedBy === ownMark
    },

    matchSetPointsCollectedAndResult(
      this: FirebaseConnector,
      matchId: string,
      userType: PlayerType,
      result: number,
    ): Promise<void> {
      const changes = { collectedPoints: true, result }
      return changeSide(this, 'matchSetPointsCollectedAndResult', matchId, userType, () => changes)
    },

    matchSetSticker(this: FirebaseConnector, matchId: string, userType: PlayerType, sticker: number): Promise<void> {
      return setValue(this, 'matchSetSticker', matchId, userType, 'sticker', sticker)
    },

    matchSetEmoji(this: FirebaseConnector, matchId: string, userType: PlayerType, emojiName: string): Promise<void> {
      return setValue(this, 'matchSetEmoji', matchId, userType, 'emojiName', emojiName)
    },

    /**
     * Raises a side's counts in the cloud to those of this window. Higher ones stay: another window may have counted more,
     * or a lost connection has held up this call. Once the side `hasEnded`, the last ping follows its counts: by that, the
     * other device takes them for final.
     */
    async updateMatchUserProperties(
      this: FirebaseConnector,
      matchId: string,
      userType: PlayerType,
      score: number,
      errors: number,
      sticker: number,
      emojiName: string,
      hasEnded = false,
    ): Promise<void> {
      if (!matchId || !userType) return
      await this.attempt('updateMatchUserProperties', async () => {
        const place = path('duzuDuveres', matchId, 'match', userType)
        // A device that listens to the match has the side in memory. A transaction would send all of it with every point.
        const side = await read<Side>(place)
        if (!side) return
        const raise = async (field: 'score' | 'errors' | 'sticker', count: number) => {
          if (count <= (side[field] ?? 0)) return undefined
          // An earlier call's count may still be on its way, though this device sees it already. At the end, wait for it.
          const change = (present: number | null) => (count > (present ?? 0) ? count : hasEnded ? present : undefined)
          return (await transact<number>(inSide(matchId, userType, field), change)).committed
        }
        const raised = await Promise.all([raise('score', score), raise('errors', errors), raise('sticker', sticker)])
        // A write calls this device's own listener at once, which sends again what the record still lacks. So write nothing
        // while the counts are on their way: a phone would do nothing else.
        // Without a count to tell, the player has just come in, and counts as present. After the end, only the ping counts.
        const showsPresence = !hasEnded && (raised.includes(true) || !raised.includes(false))
        const changes = {
          ...(showsPresence && { lastPing: serverTime }),
          ...(emojiName && emojiName !== side.emojiName && { emojiName }),
        }
        if (Object.keys(changes).length > 0) await update(place, changes)
      })
      if (hasEnded) await this.writeNewMatchPing(matchId, userType)
    },

    /** `time` is the match's start on the clock of the side's own device. */
    matchSetUserDeviceStartTime(
      this: FirebaseConnector,
      matchId: string,
      userType: PlayerType,
      time: number,
    ): Promise<void> {
      return setValue(this, 'matchSetUserDeviceStartTime', matchId, userType, 'userDeviceStartTime', time)
    },

    /** By default, `time` is the cloud's when it hears of it. */
    async writeNewMatchPing(
      this: FirebaseConnector,
      matchId: string,
      userType: PlayerType,
      time: number | typeof serverTime = serverTime,
    ): Promise<void> {
      if (!matchId || !userType) return
      await this.attempt('writeNewMatchPing', () => write(path('duzuDuveres', matchId, 'ping', userType), time))
    },

    async setMatchUser(this: FirebaseConnector, matchId: string, side: Side, userType: PlayerType): Promise<void> {
      if (!matchId || !userType || !side) return
      await this.attempt('setMatchUser', () => write(path('duzuDuveres', matchId, 'match', userType), side))
    },

    /** True for the first of the players who wants a rematch, who then invites the other. */
    rematchAvailable(this: FirebaseConnector, matchId: string): Promise<boolean> {
      return this.attempt('rematchAvailable', async () => {
        const now = Date.now() + (await serverTimeOffset())
        let isFirst = false
        await transact<number>(path('duzuDuveres', matchId, 'match', 'rematch'), (offered) => {
          isFirst = !offered || offered <= now - rematchPause
          return isFirst ? serverTime : offered
        })
        return isFirst
      })
    },

    /**
     * Declines a match. Returns false for one that has begun, or that others play. The player leaves the lobby in the same
     * moment, so that it can't begin after all.
     */
    async setMatchDeclined(this: FirebaseConnector, matchId: string, ownId: string): Promise<boolean> {
      if (!matchId) return false
      const decline = async () => {
        const match = await read<StoredMatch>(matchOf(matchId))
        if (!match || match.serverStartTime) return false
        const ownType = [HOME_USER, GUEST_USER].find((type) => match[type]?.userID === ownId)
        if (!ownType) {
          if (match.guestUser) return false
          await write(path('duzuDuveres', matchId, 'match', 'gameState'), STATE.DECLINED)
          return true
        }
        const { value } = await transact<StoredMatch>(matchOf(matchId), (matchNow) =>
          matchNow && isOpen(matchNow)
            ? { ...matchNow, [ownType]: { ...matchNow[ownType], ready: false }, gameState: STATE.DECLINED }
            : matchNow,
        )
        return !!value && !value.serverStartTime
      }
      return runExclusive(LOBBY, () => this.attempt('setMatchDeclined', decline))
    },
  },

  service: {
    setMatchDeclined(this: FirebaseDatabaseService, matchId: string): Promise<boolean> {
      return this.firebaseConnector.setMatchDeclined(matchId, this.user.getFirebaseId())
    },

    async createDuzuDuver(
      this: FirebaseDatabaseService,
      id: number,
      homeSide: MatchUserModel,
      eventPairKey: string,
    ): Promise<{ key: string }> {
      homeSide.setNotificationTokens(await getStoredTokens(id))
      return this.firebaseConnector.createDuzuDuver(MatchUserModel.serialize(homeSide), eventPairKey)
    },

    createTestMatch(
      this: FirebaseDatabaseService,
      _id: number,
      homeSide: MatchUserModel,
      guestSide: MatchUserModel,
      eventPairKey: string,
    ): Promise<{ key: string }> {
      const [home, guest] = [homeSide, guestSide].map(MatchUserModel.serialize)
      return this.firebaseConnector.createTestMatch(home, guest, eventPairKey)
    },

    async joinDuzuDuver(
      this: FirebaseDatabaseService,
      matchId: string,
      id: number,
      guestSide: MatchUserModel,
      goOn?: () => void,
    ): Promise<StoredMatch> {
      guestSide.setNotificationTokens(await getStoredTokens(id))
      return this.firebaseConnector.joinDuzuDuver(matchId, MatchUserModel.serialize(guestSide), goOn)
    },

    async setMatchUser(
      this: FirebaseDatabaseService,
      matchId: string,
      side: MatchUserModel | null,
      userType: PlayerType,
    ): Promise<void> {
      if (side) await this.firebaseConnector.setMatchUser(matchId, MatchUserModel.serialize(side), userType)
    },
  },
}
