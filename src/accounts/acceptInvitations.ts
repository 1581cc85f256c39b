import { whileConnected } from '#/backend/database'
import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { EventModel, makeEvent } from '#/core/records/EventModel'
import { MatchModel } from '#/core/records/MatchModel'
import type { UserModel } from '#/core/records/UserModel'
import { becomeFriends } from '#/people/friendship'
import type { InvitationRow } from '#/storage/invitations'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'

const { EVENT_IDS, TRIGGER_IDS } = EventModel

type Services = { cloud: FirebaseDatabaseService; local: LocalDatabaseService }

async function acceptFriend(user: UserModel, { Identifier, Data }: InvitationRow, { cloud, local }: Services) {
  const { friendData = {}, friendUserId = Identifier, matchInvite } = Data
  const pairKey = String(Data.eventPairKey)
  if (!(await becomeFriends({ user, logger: cloud.logger }, Identifier, friendData, { pairKey }))) return
  const { name = '', character = '' } = friendData
  const event = makeEvent({
    eventId: EVENT_IDS.FRIEND_REQUEST_RECEIVED,
    eventValues: [name, friendUserId, character],
    eventOptions: [{ mode: EventModel.MODES.FRIEND_REQUEST.ACCEPTED }, { matchInvite }],
    pairKey,
  })
  await local.addEvent(user, event)
}

async function acceptMatch(user: UserModel, { Identifier, Data }: InvitationRow, { cloud, local }: Services) {
  const match = await cloud.getMatch(Identifier)
  if (!match) return
  const event = makeEvent({
    eventId: EVENT_IDS.LIVE_MATCH,
    eventValues: [MatchModel.createFromObject(match).getHomeUser().getUserName()],
    eventOptions: [{ mode: EventModel.MODES.MATCH.INVITED }],
    outsideTriggerValues: [{ id: TRIGGER_IDS.JOIN_MATCH_AFTER_INVITE, value: { matchID: Identifier } }],
    pairKey: String(Data.eventPairKey),
  })
  await local.addEvent(user, event)
}

const accept: Record<string, typeof acceptFriend | undefined> = { FRIEND: acceptFriend, MATCH: acceptMatch }

/**
 * Accepts the invitations to friendships and matches that came before there was an account. A failed one is deleted,
 * too: a retry would send the pushes of all again.
 */
export async function acceptInvitations({ logger }: ApplicationStore, user: UserModel): Promise<void> {
  const local = new LocalDatabaseService(logger)
  const services = { local, cloud: new FirebaseDatabaseService(user, logger) }
  for (const invitation of await local.getInvitations(user)) {
    const accepted = accept[invitation.Type]?.(user, invitation, services)
    if (accepted) await whileConnected(accepted).catch((error) => logger.logWarning(error))
  }
  await local.clearInvitations(user)
}
