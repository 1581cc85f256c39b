import { EventModel } from '#/core/records/EventModel'
import { type Friend, readEach, readFriend } from '#/core/untrusted'
import { read, type Snapshot, serverTime, write } from '../database'
import type { FirebaseConnector } from '../FirebaseConnector'
import type { FirebaseDatabaseService } from '../FirebaseDatabaseService'
import { stopListening } from '../listeners'
import { path } from '../path'

export type StoredEvent = ReturnType<typeof EventModel.serialize>

/** A friendship is an entry in both users' lists, and what each keeps of the matches they played. */
export const friends = {
  connector: {
    getFriends(this: FirebaseConnector, firebaseId: string): Promise<Record<string, Friend> | null> {
      return this.attempt('getFriends', async () => readEach(await read(path('friends', firebaseId)), readFriend))
    },

    /** Reads one entry: the list may be long. */
    async isFriend(this: FirebaseConnector, firebaseId: string, otherId: string): Promise<boolean> {
      const place = path('friends', firebaseId, otherId)
      return this.attempt('isFriend', async () => (await read(place)) !== null)
    },

    /** Writes both entries and the news for the friend at once, or nothing. */
    async addFriend(
      this: FirebaseConnector,
      firebaseId: string,
      friendId: string,
      friend: Friend,
      own: Friend,
      news: StoredEvent,
    ): Promise<void> {
      await this.multiPathUpdate({
        [path('friends', firebaseId, friendId)]: friend,
        [path('friends', friendId, firebaseId)]: own,
        [path('foreignEvents', friendId, this.getKey(path('foreignEvents', friendId)))]: {
          timestamp: serverTime,
          event: news,
        },
      })
    },

    addFriendsHandler(this: FirebaseConnector, firebaseId: string, callback: (snapshot: Snapshot) => void) {
      return this.listen('addFriendsHandler', path('friends', firebaseId), callback)
    },

    removeFriendsHandler(this: FirebaseConnector, firebaseId: string): void {
      stopListening(path('friends', firebaseId))
    },

    addFriendsEvent(
      this: FirebaseConnector,
      firebaseId: string,
      friendId: string,
      matchId: string,
      event: StoredEvent,
    ): Promise<void> {
      return this.attempt('addFriendsEvent', () =>
        write(path('friendsEvents', firebaseId, friendId, matchId), { timestamp: serverTime, event }),
      )
    },

    /** Calls with the latest `count` events. */
    addFriendCommonEventsHandler(
      this: FirebaseConnector,
      firebaseId: string,
      friendId: string,
      callback: (snapshot: Snapshot) => void,
      count: number,
    ) {
      return this.listen('addFriendCommonEventsHandler', path('friendsEvents', firebaseId, friendId), callback, {
        selection: { orderBy: 'timestamp', last: count },
      })
    },

    removeFriendCommonEventsHandler(this: FirebaseConnector, firebaseId: string, friendId: string): void {
      stopListening(path('friendsEvents', firebaseId, friendId))
    },
  },

  service: {
    async unfriend(this: FirebaseDatabaseService, firebaseId: string, friendId: string): Promise<void> {
      if (!firebaseId || !friendId) return
      await this.firebaseConnector.multiPathUpdate({
        [path('friends', firebaseId, friendId)]: null,
        [path('friends', friendId, firebaseId)]: null,
      })
    },

    /** The result of a match with the friend, for the friend's profile. Each match has one entry there. */
    addFriendsEvent(
      this: FirebaseDatabaseService,
      firebaseId: string,
      friendId: string,
      matchId: string,
      event: EventModel,
    ): Promise<void> {
      return this.firebaseConnector.addFriendsEvent(firebaseId, friendId, matchId, EventModel.serialize(event))
    },
  },
}
