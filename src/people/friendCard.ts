import type { ApplicationStore } from '#/core/ApplicationStore'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'

/** The acting user and their logger. */
export type UserContext = Pick<ApplicationStore, 'user' | 'logger'>

/** What friends keep of this user. */
export async function ownCard({ user, logger }: UserContext) {
  const statistics = await new LocalDatabaseService(logger).getStatistics(user.getId())
  return {
    name: user.getName(),
    character: user.getCharacter(),
    score: statistics.getScore(),
    timePlayed: statistics.getTimePlayed(),
  }
}
