import { randomOf } from '#/basics/random'
import type { BotProfile } from '#/core/ApplicationServices'
import type { ApplicationStore } from '#/core/ApplicationStore'
import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import { createRandomBot } from '#/match/opponents'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'

/**
 * Opens a match of the user, who plays `course`, against a bot, who plays any of the community's courses. Whoever has
 * changed their mind by then isn't taken there.
 */
export async function startBotMatch(
  store: ApplicationStore,
  course: UserLanguageModel,
  opponent?: BotProfile,
  isWanted = () => true,
): Promise<void> {
  const bot = opponent ?? (await createRandomBot(store.deviceCountry, store.sponsor))
  const offered = await new LocalDatabaseService(store.logger).getTargetLanguages()
  const courses = offered.filter((offer) => offer.isCommunity())
  const played = randomOf(courses)
  const [language, title] = played ? [played.getLanguage(), played.getTitle()] : ['English', 'Beginner']
  const match = await store.matchService.createBotMatch(store.user, course, bot, language, title)
  if (isWanted()) store.navigateToMatch(match.matchId, match.eventPairKey)
}
