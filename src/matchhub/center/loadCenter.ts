import { BRIEFLY, whileConnected } from '#/backend/database'
import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { isPersonalCourse } from '#/core/courseTitle'
import { GameConstants } from '#/core/GameConstants'
import { MatchModel } from '#/core/records/MatchModel'
import type { MatchUserModel } from '#/core/records/MatchUserModel'
import type { TargetLanguageModel } from '#/core/records/TargetLanguageModel'
import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import { otherSide } from '#/match/sides'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { type MatchCenterParameters, stageOf } from './stages'

/** Ten for each word. */
const FEWEST_POINTS = 180

export interface CenterContent {
  /** Those in which there is enough to ask. */
  courses: UserLanguageModel[]
  catalogue: TargetLanguageModel[]
  /** The match that the centre was opened for, and the other player in it. */
  match?: MatchModel
  opponent?: MatchUserModel
}

async function findMatch({ user, logger }: ApplicationStore, parameters: MatchCenterParameters) {
  const { matchID = '', userType = GameConstants.PLAYER_TYPE.GUEST_USER } = parameters
  const cloud = new FirebaseDatabaseService(user, logger)
  const record = await whileConnected(cloud.getMatch(matchID), BRIEFLY)
  if (!record) throw new Error(`There is no match ${matchID}`)
  const match = MatchModel.createFromObject(record)
  const isToBeJoined = stageOf(parameters) === 'joinMatch'
  return { match, opponent: isToBeJoined ? match.getHomeUser() : match.getUserByType(otherSide(userType)) }
}

export async function loadCenter(store: ApplicationStore, parameters: MatchCenterParameters): Promise<CenterContent> {
  const database = new LocalDatabaseService(store.logger)
  const catalogue = await database.getTargetLanguages()
  const userCourses = await database.addFitnessAndSkills(
    store.user.getId(),
    await database.getUserLanguages(store.user),
  )
  const courses = userCourses.filter(
    (course) => !isPersonalCourse(course.getTitle()) && course.getSkills().getTotalPoints() >= FEWEST_POINTS,
  )
  const isAboutMatch = ['joinMatch', 'startMatch'].includes(stageOf(parameters))
  const found = isAboutMatch && courses.length > 0 ? await findMatch(store, parameters) : undefined
  return { courses, catalogue, ...found }
}
