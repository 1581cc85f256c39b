import { GameConstants, type InviteType } from '#/core/GameConstants'
import { MatchInviteModel } from '#/core/records/MatchInviteModel'
import { read, remove, type Snapshot, serverTime, transact, write } from '../database'
import type { FirebaseConnector } from '../FirebaseConnector'
import { stopListening } from '../listeners'
import { path } from '../path'

const { INVITES, NOW_READY } = GameConstants.INVITE_TYPES

const inboxOf = (firebaseId: string) => path('duzuDuverInvites', firebaseId)
const listOf = (type: InviteType) => (type === NOW_READY ? 'nowReady' : 'invites')

/** The match to which the user has last invited this friend. */
const lastOf = (firebaseId: string, friendId: string) => path('users', firebaseId, 'lastInvitations', friendId)

export interface CreatedMatch {
  matchId: string
  eventPairKey: string
}

/** A list holds at most one invitation for each match. */
const placeOf = (firebaseId: string, type: InviteType, pairKey: string) =>
  path('duzuDuverInvites', firebaseId, listOf(type), pairKey)

/** Each user's inbox of invitations to live matches, and of matches that can be played now. */
export const matchInvites = {
  connector: {
    /** Its time is the cloud's, as the receivers put them in order by it. */
    async addDuzuDuverInvite(
      this: FirebaseConnector,
      firebaseId: string,
      type: InviteType,
      invite: MatchInviteModel,
      pairKey: string,
    ): Promise<void> {
      if (!firebaseId) return
      await this.attempt('addDuzuDuverInvite', () =>
        write(placeOf(firebaseId, type, pairKey), { ...MatchInviteModel.serialize(invite), inviteTime: serverTime }),
      )
    },

    /**
     * Stores the new form of an invitation in "invites", whichever list it came from. One that was renewed meanwhile
     * stays as it is: its sender waits again.
     */
    async updateDuzuDuverInvite(
      this: FirebaseConnector,
      firebaseId: string,
      invite: MatchInviteModel,
      pairKey: string,
    ): Promise<void> {
      if (!firebaseId) return
      await this.attempt('updateDuzuDuverInvite', () =>
        transact<{ inviteTime: number }>(placeOf(firebaseId, INVITES, pairKey), (present) =>
          present && present.inviteTime > invite.getInviteTime() ? undefined : MatchInviteModel.serialize(invite),
        ),
      )
    },

    removeDuzuDuverInvite(
      this: FirebaseConnector,
      firebaseId: string,
      type: InviteType,
      pairKey: string,
    ): Promise<void> {
      return this.attempt('removeDuzuDuverInvite', () => remove(placeOf(firebaseId, type, pairKey)))
    },

    removeDuzuDuverInviteByType(this: FirebaseConnector, firebaseId: string, type: InviteType): Promise<void> {
      return this.attempt('removeDuzuDuverInviteByType', () =>
        remove(path('duzuDuverInvites', firebaseId, listOf(type))),
      )
    },

    /** With null, the user isn't waiting for an answer any more, which may come to each of the user's devices. */
    setLastInvitation(
      this: FirebaseConnector,
      firebaseId: string,
      friendId: string,
      match: CreatedMatch | null,
    ): Promise<void> {
      return this.attempt('setLastInvitation', () => write(lastOf(firebaseId, friendId), match))
    },

    getLastInvitation(this: FirebaseConnector, firebaseId: string, friendId: string): Promise<CreatedMatch | null> {
      return this.attempt('getLastInvitation', () => read(lastOf(firebaseId, friendId)))
    },

    addDuzuDuverInviteHandler(this: FirebaseConnector, firebaseId: string, callback: (snapshot: Snapshot) => void) {
      return this.listen('addDuzuDuverInviteHandler', inboxOf(firebaseId), callback)
    },

    removeDuzuDuverInviteHandler(this: FirebaseConnector, firebaseId: string): void {
      stopListening(inboxOf(firebaseId))
    },
  },
}
