import type { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { PromiseHelper } from '#/basics/PromiseHelper'
import { BOT_ID, GameConstants } from '#/core/GameConstants'
import { MatchInviteModel } from '#/core/records/MatchInviteModel'
import { MatchModel } from '#/core/records/MatchModel'
import type { MatchUserModel } from '#/core/records/MatchUserModel'
import { SponsorModel } from '#/core/records/SponsorModel'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { getCurrentLocale } from '#/texts/texts'
import { pushTo } from '../pushTo'
import type { LiveMatch } from './LiveMatch'

/** Timeout for the cloud's record where the device's copy would do. */
const PATIENCE_MS = 5000

/** Results of settled matches, for the way back from the opponent’s profile. It works without a connection, too. */
const results = new Map<string, MatchModel>()

export function keepResult(matchID: string, match: MatchModel): void {
  results.set(matchID, match)
}

/**
 * Returns the device's copy, which has the latest counts, or the record while the copy has no guest. Undefined when the
 * match is gone.
 */
export async function readMatch(
  cloud: FirebaseDatabaseService,
  userId: number,
  matchID: string,
): Promise<MatchModel | undefined> {
  const result = results.get(matchID)
  if (result) return result
  const copy = MatchModel.createFromObject(await new AsyncStorageService().getAsyncDuzuduver(userId, matchID))
  const hasHome = !!copy.getHomeUser().getUserName()
  if (hasHome && copy.getGuestUser().getUserName()) return copy
  const reading = cloud.getMatch(matchID)
  const record = hasHome ? await PromiseHelper.withTimeout(reading, PATIENCE_MS).catch(() => undefined) : await reading
  if (record === undefined) return copy
  return record ? MatchModel.createFromObject(record) : undefined
}

/** By the sides' sponsor ids; null for one that this device doesn't know. */
export async function readSponsorsOf(sides: MatchUserModel[]): Promise<(SponsorModel | null)[]> {
  const records = await new AsyncStorageService().getSponsors()
  return sides.map((side) => {
    const record = records?.[side.getSponsorId()]
    return record ? SponsorModel.createFromObject(record, getCurrentLocale()) : null
  })
}

/** Notifies the opponent, who may be elsewhere, that the user waits in the match. */
export async function notifyOpponent({ cloud, ownSide, opponent, view, params }: LiveMatch): Promise<void> {
  const opponentId = opponent.getUserId()
  if (!opponentId) return
  const invite = MatchInviteModel.createFromParams(view.match, params.matchID, Date.now(), view.userType)
  const { NOW_READY } = GameConstants.INVITE_TYPES
  await cloud.addDuzuDuverInvite(opponentId, NOW_READY, invite, view.match.getEventPairKey())
  if (opponentId === BOT_ID) return
  const name = ownSide.getUserName()
  await pushTo(cloud, opponentId, 'NOTIFICATION__NOW_READY_TITLE', 'NOTIFICATION__NOW_READY_DESC', { name })
}
