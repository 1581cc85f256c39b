import { ERROR_IDS } from '#/core/errorIds'
import { getCurrentLocale } from '#/texts/texts'
import { makeResultEvent } from '../resultEvent'
import type { LiveMatch } from './LiveMatch'

/** Updates the result in both players' feeds with the new reaction. A bot answers it. */
async function publishReaction(live: LiveMatch) {
  const { cloud, opponent, view, params } = live
  if (live.isBotMatch) live.bot.answerReaction()
  live.writeEvent()
  const event = makeResultEvent(params.matchID, view.match, view.opponentType, view.userType)
  await cloud.addForeignEvent(opponent.getUserId(), event, [], getCurrentLocale())
}

export async function sendSticker(live: LiveMatch, stickerNumber: number): Promise<void> {
  live.store.logger.logEvent('sticker_sent', { stickerNumber })
  live.ownSide.setSticker(stickerNumber)
  live.update({ emojiBoardVisible: false })
  try {
    await live.cloud.matchSetSticker(live.params.matchID, live.view.userType, stickerNumber)
    await publishReaction(live)
  } catch (error) {
    live.warn(ERROR_IDS.MATCH_SEND_STICKER_01)(error)
  }
}

export async function sendEmoji(live: LiveMatch, emojiName: string): Promise<void> {
  live.store.logger.logEvent('emoji_sent', { emojiName })
  live.ownSide.setEmojiName(emojiName)
  live.update({ emojiBoardVisible: false })
  try {
    await live.cloud.matchSetEmoji(live.params.matchID, live.view.userType, emojiName)
    await publishReaction(live)
  } catch (error) {
    live.warn(ERROR_IDS.MATCH_SEND_EMOJI_01)(error)
  }
}

/** Updates the result in the friend's profile with the latest reactions. Only the screen that settled the match does. */
export function updateFriendsResult({ hasSettled, opponent, view, cloud, user, params, warn }: LiveMatch): void {
  const friendId = opponent.getUserId()
  if (!hasSettled || !view.friendIds.includes(friendId)) return
  const event = makeResultEvent(params.matchID, view.match, view.userType, view.opponentType)
  const tell = cloud.addFriendsEvent(user.getFirebaseId(), friendId, params.matchID, event)
  tell.catch(warn(ERROR_IDS.MATCH_FINISH_MATCH_01))
}
