import { AppConfig } from '#/core/AppConfig'
import type { Streak } from '#/core/ApplicationServices'

/** Friends who play on a day keep their streak through the next one. */
export const isStreakAlive = (streak: Streak | undefined): streak is Streak =>
  !!streak && Date.now() - streak.lastTimePlayedDate < 2 * AppConfig.STREAK_LENGTH
