import { AppConfig } from '#/core/AppConfig'
import { ReminderService } from '#/notifications/ReminderService'
import { canNotifyWhenClosed } from '#/platform/notifications'
import { t } from '#/texts/texts'
import { BadgesService } from '../badges/BadgesService'
import { LeagueHelper } from '../badges/LeagueHelper'
import { MOST_OFFERS } from '../reminderOffer'
import { SubtopicsHelper } from '../topics/SubtopicsHelper'
import { courseOf, type Session } from './Session'

/** What the round has added to the learner's score. */
function pointsOf({ lesson, correctAnswers, exerciseRound }: Session): number {
  if (lesson) return lesson.exercise ? (exerciseRound?.scoreImprovement ?? 0) : 0
  return correctAnswers
}

/** What the round has added to the learner's points in the course. */
const courseGainOf = (session: Session) => (session.lesson ? pointsOf(session) : session.gainedPoints)

/** A promotion is only shown beside something else to celebrate: alone, it opens no screen. */
async function checkForLeaguePromotion(session: Session) {
  const points = pointsOf(session)
  const score = (await session.database.getStatistics(session.store.user.getId())).getScore()
  const isPromoted = AppConfig.LEAGUE_POINTS.some((bound) => score - points < bound && bound <= score)
  session.outcome.showLeaguePromotion = isPromoted
  session.outcome.leagueToPromote = isPromoted ? LeagueHelper.getLeagueStringByScore(score) : t('LEAGUE_NAME__SIXTH')
}

async function checkForBadgeUnlocked(session: Session) {
  const { store, lesson, outcome } = session
  const { userId, language, title } = courseOf(session)
  const service = new BadgesService(store.logger)
  const { currRank, badgeUnlocked } = await service.computeBadgeRank(userId, language, title, courseGainOf(session))
  outcome.badgeRank = currRank
  outcome.showBadgeUnlocked = badgeUnlocked && (!lesson || !!lesson.exercise)
  outcome.showResultScreen = !outcome.showBadgeUnlocked
}

/** Whether the session was opened with counted words, and has trained no others yet. */
export const isWithinSelection = ({ totalNumberSelectedWords, wordsCountSession }: Session): boolean =>
  totalNumberSelectedWords >= wordsCountSession

async function checkForSubtopicUnlocked(session: Session) {
  const { userId, key } = courseOf(session)
  const { database, allSubtopics, lockedSubtopics, outcome } = session
  const subtopics = await database.addSubtopicProgress(userId, key, allSubtopics)
  SubtopicsHelper.checkPreRequisites(subtopics)
  const locked = SubtopicsHelper.getAllLockedSubtopics(subtopics)
  const unlocked = subtopics.find(({ id }) => lockedSubtopics.includes(id) && !locked.includes(id))
  if (!unlocked) return
  session.lockedSubtopics = locked
  outcome.unlockedSubtopic = unlocked
  outcome.showSubtopicUnlocked = !isWithinSelection(session)
  outcome.showResultScreen = isWithinSelection(session)
}

/** The prompt never follows two rounds in a row. */
async function checkForTrainingReminder({ entries, store, outcome }: Session) {
  const userId = store.user.getId()
  const wasShown = outcome.showTrainingReminder
  outcome.showTrainingReminder = false
  if (!canNotifyWhenClosed) return
  const shown = await entries.getReminderOutroScreensShown(userId)
  const others = [
    outcome.showBadgeUnlocked,
    outcome.showLeaguePromotion,
    outcome.showSubtopicUnlocked,
    !!outcome.milestone,
  ]
  if (wasShown || shown >= MOST_OFFERS || others.filter(Boolean).length > 1) return
  if (await new ReminderService().isReminderActive(userId)) return
  outcome.showTrainingReminder = true
  outcome.showResultScreen = false
  await entries.setReminderOutroScreensShown(userId, shown + 1)
}

const checks = [checkForLeaguePromotion, checkForBadgeUnlocked, checkForSubtopicUnlocked, checkForTrainingReminder]

/** Finds out what there is to celebrate. A check that fails leaves its part out. */
export async function checkRound(session: Session): Promise<void> {
  for (const check of checks) await check(session).catch((error) => session.store.logger.logWarning(error))
}

/** A reached milestone that has to be shown now. */
export async function checkForMilestone(session: Session): Promise<void> {
  const { milestonesService, logger } = session.store
  const { language, title } = courseOf(session)
  try {
    await milestonesService.checkAndSetReachedMilestones(language, title)
    session.outcome.milestone = await milestonesService.getReachedMilestoneByAction('PopupAfterTraining')
  } catch (error) {
    logger.logWarning(error)
  }
}
