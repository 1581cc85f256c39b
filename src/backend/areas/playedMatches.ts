import { AppConfig } from '#/core/AppConfig'
import type { Streak } from '#/core/ApplicationServices'
import type { PlayerType } from '#/core/GameConstants'
import { entryLike, readEach } from '#/core/untrusted'
import { read, readMap, type Snapshot, transact, write } from '../database'
import type { FirebaseConnector } from '../FirebaseConnector'
import type { FirebaseDatabaseService } from '../FirebaseDatabaseService'
import { stopListening } from '../listeners'
import { path } from '../path'

/** A finished match in its player's history. */
export interface PlayedMatch {
  /** The bot's id is "0". */
  opponent: { userID: string; userName: string; userCharacter: string }
  /** The player's own, one of `GameConstants.RESULTS`. */
  result: number
  userType?: PlayerType
  /** Home and guest, joined by ":". */
  score: string
  time: number
}

const { STREAK_LENGTH } = AppConfig
const shownMatches = 20
const noOpponent: PlayedMatch['opponent'] = { userID: '', userName: '', userCharacter: '' }

/** What is left of live matches: the days in a row on which two users played, and the latest results. */
export const playedMatches = {
  connector: {
    /** `playedAt` is the same for both players, however late the device of one of them settles the match. */
    async addStreak(
      this: FirebaseConnector,
      firebaseId: string,
      opponentId: string,
      opponentName: string,
      playedAt = Date.now(),
    ): Promise<void> {
      if (!firebaseId || !opponentId) return
      await this.attempt('addStreak', () =>
        transact<Streak>(path('duzuDuverStreaks', firebaseId, opponentId), (streak) => {
          const pause = playedAt - (streak?.lastTimePlayedDate || 0)
          const days = pause > 2 * STREAK_LENGTH ? 0 : streak?.daysPlayed || 0
          // The next day begins one day after the match that counted last.
          if (days > 0 && pause <= STREAK_LENGTH) return streak
          return { daysPlayed: days + 1, lastTimePlayedDate: playedAt, opponentName }
        }),
      )
    },

    /** By the opponent's id. */
    getAllStreaks(this: FirebaseConnector, firebaseId: string): Promise<Record<string, Streak> | null> {
      return this.attempt('getAllStreaks', () => readMap(path('duzuDuverStreaks', firebaseId)))
    },

    addStreaksHandler(
      this: FirebaseConnector,
      firebaseId: string,
      callback: (snapshot: Snapshot) => void,
      onError: (error: unknown) => void,
    ) {
      return this.listen('addStreaksHandler', path('duzuDuverStreaks', firebaseId), callback, { onError })
    },

    removeStreaksHandler(this: FirebaseConnector, firebaseId: string): void {
      stopListening(path('duzuDuverStreaks', firebaseId))
    },

    async saveUserMatch(
      this: FirebaseConnector,
      firebaseId: string,
      matchId: string,
      match: PlayedMatch,
    ): Promise<void> {
      if (!firebaseId || !matchId) return
      await this.attempt('saveUserMatch', () => write(path('userMatches', firebaseId, matchId), match))
    },

    /** The latest ones, by match id. */
    getUserMatches(this: FirebaseConnector, firebaseId: string): Promise<Record<string, PlayedMatch> | null> {
      return this.attempt('getUserMatches', async () => {
        const selection = { orderBy: 'time', last: shownMatches }
        return readEach(await read(path('userMatches', firebaseId), selection), (stored) => {
          const match = stored as PlayedMatch
          return { ...match, opponent: entryLike(noOpponent, match.opponent) }
        })
      })
    },
  },

  service: {
    saveUserMatch(
      this: FirebaseDatabaseService,
      firebaseId: string,
      matchId: string,
      opponentId: string,
      opponentName: string,
      opponentCharacter: string,
      result: number,
      userType: PlayerType,
      score: string,
      time = Date.now(),
    ): Promise<void> {
      const opponent = { userID: opponentId, userName: opponentName, userCharacter: opponentCharacter }
      return this.firebaseConnector.saveUserMatch(firebaseId, matchId, {
        opponent,
        result,
        userType,
        score,
        time,
      })
    },
  },
}
