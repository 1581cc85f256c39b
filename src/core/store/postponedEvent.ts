import { EventModel, makeEvent } from '../records/EventModel'
import { MatchInviteModel } from '../records/MatchInviteModel'

const { EVENT_IDS, TRIGGER_IDS } = EventModel

/** An invitation to a match that was put off can still be accepted in the feed. */
export function makePostponedEvent(invite: MatchInviteModel): EventModel {
  const match = invite.getMatch()
  const inviter = match.getUserByType(invite.getInviterUserType())
  return makeEvent({
    eventId: EVENT_IDS.LIVE_MATCH,
    eventValues: [inviter.getUserName(), inviter.getUserId(), inviter.getUserCharacter()],
    eventOptions: [{ mode: EventModel.MODES.MATCH.INVITATION }],
    outsideTriggerValues: [
      { id: TRIGGER_IDS.ACCEPT_MATCH_INVITATION, value: { matchInvite: MatchInviteModel.serialize(invite) } },
    ],
    pairKey: match.getEventPairKey(),
  })
}
