import { isPersonalCourse } from '#/core/courseTitle'
import type { Logger } from '#/core/Logger'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'

export interface BadgeRankResult {
  /** From 1 up to the number of `rankingValues`. */
  currRank: number
  /** Where the ranks begin, from the course's total points down to 0. */
  rankingValues: number[]
  gainedPoints: number
  totalPoints: number
  /** The latest round has lifted the learner into a higher rank, but not the top one. */
  badgeUnlocked: boolean
}

const RANKS = 12
/** How many thresholds may be halves of the one before. */
const MOST_HALVED = RANKS - 3

const stepsDownTo50 = (count: number) => Array.from({ length: Math.max(0, count) }, (_, index) => (count - index) * 50)

/** Even steps for a small course; a large one begins with halves. */
export function rankThresholds(total: number): number[] {
  if (total < 20) return [total, 0]
  if (total < 50) return [total, 20, 0]
  if (total < 500) return [total, ...stepsDownTo50(Math.floor(total / 50) - 1), 20, 0]
  const halved: number[] = []
  for (let last = total; halved.length < MOST_HALVED; halved.push(last)) {
    const half = last / 2
    const unit = half > 1000 ? 500 : 50
    last = Math.floor(half / unit) * unit
    if (last < (MOST_HALVED - halved.length) * 50) break
  }
  return [total, ...halved, ...stepsDownTo50(MOST_HALVED - halved.length), 20, 0]
}

function rankOf(points: number, thresholds: readonly number[]): number | undefined {
  const position = thresholds.findIndex((upper, index) => upper > points && points >= thresholds[index + 1])
  return position < 0 ? undefined : thresholds.length - 1 - position
}

/** The points within a rank, and how many it has. */
export function pointsInRank({ currRank, rankingValues, gainedPoints }: BadgeRankResult) {
  const count = rankingValues.length
  if (currRank >= count) return { points: 50, length: 50 }
  const lower = rankingValues[count - currRank]
  return { points: gainedPoints - lower, length: rankingValues[count - currRank - 1] - lower }
}

/** The learner's rank in each course. */
export class BadgesService {
  private readonly database: LocalDatabaseService

  constructor(private readonly logger: Logger) {
    this.database = new LocalDatabaseService(logger)
  }

  /** `justGained` is what the latest round has brought in the course. */
  async computeBadgeRank(userId: number, language: string, title: string, justGained = 0): Promise<BadgeRankResult> {
    const skills = await this.database.getSkills(userId, language, title)
    const [gainedPoints, totalPoints] = [skills.getGainedPoints(), skills.getTotalPoints()]
    const isComplete = gainedPoints === totalPoints
    if (isComplete && !isPersonalCourse(title))
      this.logger.logEvent('course_completed', { course: `${language} ${title}` })
    const rankingValues = rankThresholds(totalPoints)
    const top = rankingValues.length
    const currRank = isComplete ? top : (rankOf(gainedPoints, rankingValues) ?? 1)
    const earlierRank = rankOf(gainedPoints - justGained, rankingValues) ?? currRank
    const badgeUnlocked = earlierRank < currRank && currRank < top
    return { currRank, rankingValues, gainedPoints, totalPoints, badgeUnlocked }
  }
}
