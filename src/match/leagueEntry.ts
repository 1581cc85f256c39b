import { whileConnected } from '#/backend/database'
import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { AppConfig } from '#/core/AppConfig'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { DateHelper } from '#/core/DateHelper'
import type { UserModel } from '#/core/records/UserModel'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'

/** The month's challenge in which the sponsor's people play. */
export const challengeKeyOf = ({ sponsor }: ApplicationStore): string =>
  sponsor.getChallenge()?.Key || AppConfig.DEFAULT_CHALLENGE_KEY

type Learner = Pick<ApplicationStore, 'user' | 'logger'>
const cloudOf = ({ user, logger }: Learner) => new FirebaseDatabaseService(user, logger)

/** Whether the user has joined a challenge of this month, whichever it was. */
export async function hasJoinedThisMonth(
  { logger }: Pick<ApplicationStore, 'logger'>,
  user: UserModel,
): Promise<boolean> {
  const leagues = await new LocalDatabaseService(logger).getChallengeLeagues(user.getId())
  return leagues.some(({ Accepted }) => DateHelper.isInCurrentMonth(Accepted))
}

/** Joins the league, and remembers that on the device once the cloud has confirmed it. */
export async function joinChallengeLeague(learner: Learner, challengeKey: string, cloud = cloudOf(learner)) {
  const { user, logger } = learner
  const time = Date.now()
  await whileConnected(cloud.joinChallengeLeague(user, time, challengeKey))
  await new LocalDatabaseService(logger).saveChallengeLeagueJoined(user.getId(), time, challengeKey)
}

/** Joins the month's challenge, once a month: every user takes part from the first match or the first look at it on. */
export async function takePartInChallenge(learner: Learner, challengeKey: string, cloud?: FirebaseDatabaseService) {
  const { user } = learner
  if (user.getFirebaseId() && !(await hasJoinedThisMonth(learner, user)))
    await joinChallengeLeague(learner, challengeKey, cloud)
}
