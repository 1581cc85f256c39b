import type { Pings, StoredMatch } from '#/backend/areas/matches'
import { whileConnected } from '#/backend/database'
import { BOT_ID, GameConstants, type PlayerType } from '#/core/GameConstants'
import { MatchModel } from '#/core/records/MatchModel'
import type { MatchUserModel } from '#/core/records/MatchUserModel'
import type { UserModel } from '#/core/records/UserModel'
import type { MatchService } from './MatchService'
import { playBotToEnd } from './screen/BotPlayer'
import { countsOf, takeHigherCounts } from './sides'

const { MS_TIME_TO_END_MATCH } = GameConstants
const { GUEST_USER, HOME_USER } = GameConstants.PLAYER_TYPE

/** A match of a user of this device, who plays one of its sides. */
export interface OwnMatch {
  service: MatchService
  user: UserModel
  matchId: string
  /** Changed in place. */
  match: MatchModel
  userType: PlayerType
  opponentType: PlayerType
}

interface Stored {
  match: StoredMatch
  ping?: Partial<Pings>
}

/** Takes the higher counts of the own side: the learner may have played on in another window, or on another device. */
async function takeOverOwnCounts({ service, user, matchId, match, userType }: OwnMatch, stored: Stored) {
  const copy = await service.asyncStorageService.getAsyncDuzuduver(user.getId(), matchId)
  for (const record of [copy, stored.match])
    takeHigherCounts(match.getUserByType(userType), MatchModel.createFromObject(record).getUserByType(userType))
}

/** Sends a side that the cloud has lost. */
async function restoreSides({ service, matchId, match }: OwnMatch, cloudMatch: MatchModel) {
  for (const type of [GUEST_USER, HOME_USER]) {
    const side = match.getUserByType(type)
    if (cloudMatch.getUserByType(type).getUserName() || !side.getUserName()) continue
    await whileConnected(service.firebaseDatabaseService.setMatchUser(matchId, side, type))
    if (type === GUEST_USER) cloudMatch.setGuestUser(side)
    else cloudMatch.setHomeUser(side)
  }
}

const isAhead = (ownSide: MatchUserModel, ownSideInCloud: MatchUserModel) =>
  ownSide.getScore() > ownSideInCloud.getScore() ||
  ownSide.getErrors() > ownSideInCloud.getErrors() ||
  ownSide.getSticker() > ownSideInCloud.getSticker() ||
  ownSide.getEmojiName() !== ownSideInCloud.getEmojiName()

/** Sends the cloud what this device has counted, and that these are the final counts. */
async function sendOwnCounts({ service, matchId, match, userType }: OwnMatch, cloudMatch: MatchModel, lastPing = 0) {
  const ownSide = match.getUserByType(userType)
  const hasToldEnd = lastPing > (match.getServerStartTime() ?? 0) + MS_TIME_TO_END_MATCH
  if (hasToldEnd && !isAhead(ownSide, cloudMatch.getUserByType(userType))) return
  const { firebaseDatabaseService: cloud } = service
  await whileConnected(cloud.updateMatchUserProperties(matchId, userType, ...countsOf(ownSide), true))
}

function takeOverOpponent({ match, opponentType }: OwnMatch, cloudMatch: MatchModel) {
  const [opponent, opponentInCloud] = [match.getUserByType(opponentType), cloudMatch.getUserByType(opponentType)]
  takeHigherCounts(opponent, opponentInCloud)
  opponent.setEmojiName(opponentInCloud.getEmojiName())
  if (opponentInCloud.hasCollectedPoints()) opponent.setCollectedPoints(true)
}

/** Plays the rest of a bot's part if the app was closed during the match: the user's device plays the bot. */
function finishBot({ match }: OwnMatch, lastPing = 0) {
  const bot = match.getGuestUser()
  if (bot.getUserId() !== BOT_ID || bot.hasCollectedPoints()) return
  const start = match.getServerStartTime() ?? 0
  playBotToEnd(match, Math.max(start + MS_TIME_TO_END_MATCH - Math.max(lastPing, start), 0) / 1000)
}

/** Syncs the device's match with the cloud's record after the end. Returns the record. */
export async function reconcile(ownMatch: OwnMatch, stored: Stored): Promise<MatchModel> {
  const cloudMatch = MatchModel.createFromObject(stored.match)
  await takeOverOwnCounts(ownMatch, stored)
  await restoreSides(ownMatch, cloudMatch)
  await sendOwnCounts(ownMatch, cloudMatch, stored.ping?.[ownMatch.userType])
  takeOverOpponent(ownMatch, cloudMatch)
  if (ownMatch.service.store._runningMatchId !== ownMatch.matchId) finishBot(ownMatch, stored.ping?.[GUEST_USER])
  return cloudMatch
}
