import { randomOf } from '#/basics/random'
import type { ApplicationStore } from '#/core/ApplicationStore'
import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import { createRandomBot } from '#/match/opponents'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'

/** The bot plays any of the community's courses. */
export async function pickBotCourse({ logger }: ApplicationStore): Promise<{ language: string; title: string }> {
  const courses = await new LocalDatabaseService(logger).getTargetLanguages()
  const drawn = randomOf(courses.filter((course) => course.isCommunity() && course.isOffered()))
  return drawn ? { language: drawn.getLanguage(), title: drawn.getTitle() } : { language: 'English', title: 'Beginner' }
}

/** Opens a match of the user, who plays `course`, against a new bot, if that is still wanted by then. */
export async function startBotMatch(
  store: ApplicationStore,
  course: UserLanguageModel,
  isWanted: () => boolean,
): Promise<void> {
  const { user } = store
  const bot = await createRandomBot(store.deviceCountry, store.sponsor)
  const { language, title } = await pickBotCourse(store)
  const match = await store.matchService.createBotMatch(user, course, bot, language, title)
  if (isWanted()) store.navigateToMatch(match.matchId, match.eventPairKey)
}
