import type { CreatedMatch } from '#/backend/areas/matchInvites'
import { timeOfKey } from '#/backend/pushKey'
import { sendOnlineOnly } from '#/backend/sendOnlineOnly'
import { GameConstants } from '#/core/GameConstants'
import { MatchInviteModel } from '#/core/records/MatchInviteModel'
import { MatchModel } from '#/core/records/MatchModel'
import type { MatchService } from './MatchService'
import { isCalledOff } from './settling'

const { INVITE_TYPES, PLAYER_TYPE } = GameConstants

/** Puts an invitation to the user's match into the friend's inbox, or renews it. */
export async function sendInvite(
  { firebaseDatabaseService: cloud }: MatchService,
  friendId: string,
  matchId: string,
  goOn: () => void,
  isRematch = false,
): Promise<void> {
  const match = MatchModel.createFromObject((await cloud.getMatch(matchId)) ?? {})
  const invite = MatchInviteModel.createFromParams(match, matchId, Date.now(), PLAYER_TYPE.HOME_USER, false, isRematch)
  goOn()
  await cloud.addDuzuDuverInvite(friendId, INVITE_TYPES.INVITES, invite, match.getEventPairKey())
}

/** Within this time, two friends have invited each other without a look at the other's invitation. */
const AT_ONCE_MS = 5 * 60_000

/**
 * Chooses one match when two friends have invited each other: of two that were made at the same time the first, or else
 * the newer one. Their ids tell, so all devices decide alike. Returns the user's own match if it is the chosen one. Invites
 * the friend again if they haven't joined it.
 */
export async function findOwnMatch(
  service: MatchService,
  friendId: string,
  friendsMatchId: string,
): Promise<CreatedMatch | undefined> {
  const { store, user, firebaseDatabaseService: cloud } = service
  const id = user.getFirebaseId()
  const warn = (error: unknown) => store.logger.logWarning(error)
  // The user is waiting: `sendOnlineOnly` gives up on a dead connection.
  const ownMatch = await sendOnlineOnly(user, `own match with ${friendId}`, () => cloud.getLastInvitation(id, friendId))
  if (!ownMatch) return
  const record = await sendOnlineOnly(user, `look at ${ownMatch.matchId}`, () => cloud.getMatch(ownMatch.matchId))
  const match = MatchModel.createFromObject(record ?? {})
  const isOpen = !!record && !match.getServerStartTime() && !isCalledOff(match)
  const guestId = match.getGuestUser().getUserId()
  const isNewer = ownMatch.matchId > friendsMatchId
  const areAtOnce = Math.abs(timeOfKey(ownMatch.matchId) - timeOfKey(friendsMatchId)) < AT_ONCE_MS
  // Otherwise, the friend joined on an earlier day, and isn't there now.
  const hasCome = areAtOnce || isNewer || (record?.guestUser?.lastPing ?? 0) > timeOfKey(friendsMatchId)
  if (isOpen && guestId === friendId && hasCome) return ownMatch
  if (!isOpen || guestId || isNewer === areAtOnce) {
    cloud.setLastInvitation(id, friendId, null).catch(warn)
    return
  }
  const renew = (goOn: () => void) => sendInvite(service, friendId, ownMatch.matchId, goOn)
  sendOnlineOnly(user, `again to ${ownMatch.matchId}`, renew).catch(warn)
  return ownMatch
}
