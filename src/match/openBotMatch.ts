import { BRIEFLY, waitForConnection, whileConnected } from '#/backend/database'
import type { BotProfile } from '#/core/ApplicationServices'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { notePlace } from '#/core/navigationRef'
import type { UserLanguageModel } from '#/core/records/UserLanguageModel'

/** What a match remembers of the screen that it was opened from. */
type Origin = [navigatedFrom?: string, setNewRankChallenge?: () => void]

/**
 * Opens a match against a bot: the user plays `course`, the bot `played`. Fails without a connection. Doesn't open it
 * when the user has gone to another screen meanwhile.
 */
export async function openBotMatch(
  store: ApplicationStore,
  course: UserLanguageModel,
  bot: BotProfile,
  played: { language: string; title: string },
  ...origin: Origin
): Promise<void> {
  const isStillThere = notePlace()
  await waitForConnection()
  const making = store.matchService.createBotMatch(store.user, course, bot, played.language, played.title)
  const { matchId, eventPairKey } = await whileConnected(making, BRIEFLY)
  if (isStillThere()) store.navigateToMatch(matchId, eventPairKey, ...origin)
}
