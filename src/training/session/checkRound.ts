import { AppConfig } from '#/core/AppConfig'
import type { MilestoneModel } from '#/core/records/MilestoneModel'
import { ReminderService } from '#/notifications/ReminderService'
import { canNotifyWhenClosed } from '#/platform/notifications'
import { t } from '#/texts/texts'
import { BadgesService } from '../badges/BadgesService'
import { LeagueHelper } from '../badges/LeagueHelper'
import { MOST_OFFERS } from '../reminderOffer'
import { SubtopicsHelper } from '../topics/SubtopicsHelper'
import { noOutcome, type Outcome, stagesOf } from './outroStages'
import { courseOf, type EndedRound, type Session } from './Session'

type Part = Promise<Partial<Outcome>>

async function checkForLeaguePromotion({ store, database }: Readonly<Session>, points: number): Part {
  const score = (await database.getStatistics(store.user.getId())).getScore()
  const isPromoted = AppConfig.LEAGUE_POINTS.some((bound) => score - points < bound && bound <= score)
  return {
    showLeaguePromotion: isPromoted,
    leagueToPromote: isPromoted ? LeagueHelper.getLeagueStringByScore(score) : t('LEAGUE_NAME__SIXTH'),
  }
}

async function checkForBadgeUnlocked(session: Readonly<Session>, gainedPoints: number): Part {
  const { userId, language, title } = courseOf(session)
  const service = new BadgesService(session.store.logger)
  const { currRank, badgeUnlocked } = await service.computeBadgeRank(userId, language, title, gainedPoints)
  return { badgeRank: currRank, showBadgeUnlocked: badgeUnlocked }
}

/** Whether the session was opened with counted words, and has trained no others yet. */
export const isWithinSelection = ({ totalNumberSelectedWords, wordsCountSession }: Readonly<Session>): boolean =>
  totalNumberSelectedWords >= wordsCountSession

async function checkForSubtopicUnlocked(session: Readonly<Session>): Part {
  const { userId, key } = courseOf(session)
  const subtopics = await session.database.addSubtopicProgress(userId, key, session.allSubtopics)
  SubtopicsHelper.checkPreRequisites(subtopics)
  const locked = SubtopicsHelper.getAllLockedSubtopics(subtopics)
  const subtopic = subtopics.find(({ id }) => session.lockedSubtopics.includes(id) && !locked.includes(id))
  return { subtopic, showSubtopicUnlocked: !!subtopic && !isWithinSelection(session) }
}

/** The prompt never follows two rounds in a row, nor does it join two celebrations. */
async function checkForTrainingReminder({ entries, store, outcome }: Readonly<Session>, celebrations: number): Part {
  if (!canNotifyWhenClosed) return {}
  const userId = store.user.getId()
  const shown = await entries.getReminderOutroScreensShown(userId)
  if (outcome.showTrainingReminder || shown >= MOST_OFFERS || celebrations > 1) return {}
  if (await new ReminderService().isReminderActive(userId)) return {}
  await entries.setReminderOutroScreensShown(userId, shown + 1).catch((error) => store.logger.logWarning(error))
  return { showTrainingReminder: true }
}

/** Finds out what there is to celebrate. A check that fails leaves its part out. */
export async function checkRound(
  session: Readonly<Session>,
  { points = 0, gainedPoints = 0 }: EndedRound,
  milestone?: MilestoneModel,
): Promise<Outcome> {
  const orNothing = (part: Part) => part.catch((error) => void session.store.logger.logWarning(error))
  const found = {
    ...noOutcome,
    ...(await orNothing(checkForLeaguePromotion(session, points))),
    ...(await orNothing(checkForBadgeUnlocked(session, gainedPoints))),
    ...(await orNothing(checkForSubtopicUnlocked(session))),
  }
  const celebrations = stagesOf(found).length + (milestone ? 1 : 0)
  return { ...found, ...(await orNothing(checkForTrainingReminder(session, celebrations))) }
}

/** A reached milestone that has to be shown now. */
export async function checkForMilestone(session: Readonly<Session>): Promise<MilestoneModel | undefined> {
  const { milestonesService, logger } = session.store
  const { language, title } = courseOf(session)
  try {
    await milestonesService.checkAndSetReachedMilestones(language, title)
    return await milestonesService.getReachedMilestoneByAction('PopupAfterTraining')
  } catch (error) {
    logger.logWarning(error)
  }
}
