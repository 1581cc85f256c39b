import { BRIEFLY, connection, whileConnected } from '#/backend/database'
import type { BotProfile } from '#/core/ApplicationServices'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { notePlace } from '#/core/navigationRef'
import type { UserLanguageModel } from '#/core/records/UserLanguageModel'

/** What a match remembers of the screen that it was opened from. */
type Origin = [navigatedFrom?: string, setNewRankChallenge?: () => void]

/**
 * What a tap on a bot does: a match opens in which the user plays `course`, and the bot any other one. It fails when there
 * is no connection, and whoever has gone on meanwhile stays there.
 */
export async function openBotMatch(
  store: ApplicationStore,
  course: UserLanguageModel,
  bot: BotProfile,
  played: { language: string; title: string },
  ...origin: Origin
): Promise<void> {
  const isStillThere = notePlace()
  await connection()
  const making = store.matchService.createBotMatch(store.user, course, bot, played.language, played.title)
  const { matchId, eventPairKey } = await whileConnected(making, BRIEFLY)
  if (isStillThere()) store.navigateToMatch(matchId, eventPairKey, ...origin)
}
