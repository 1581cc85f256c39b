import { randomOf } from '#/basics/random'
import { AppConfig } from '#/core/AppConfig'
import { isPersonalCourse } from '#/core/courseTitle'
import { DataFunctions } from '#/core/DataFunctions'
import { ERROR_IDS } from '#/core/errorIds'
import { SkillsModel } from '#/core/records/SkillsModel'
import type { SubtopicModel } from '#/core/records/SubtopicModel'
import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import type { UserModel } from '#/core/records/UserModel'
import type { WordModel } from '#/core/records/WordModel'
import type { LocalDatabaseService } from './LocalDatabaseService'
import { courseDatabase, type ProgressRow, progressDatabase } from './schema'
import type { TableStore } from './TableStore'

const { SESSION_LENGTH, TABLE_NAME_USER_PROGRESS } = AppConfig

/** The words and the learner's progress of one of the user's courses, chosen at random. */
async function openRandomCourse(service: LocalDatabaseService, user: UserModel): Promise<[TableStore, TableStore]> {
  const courses = await service.getUserLanguages(user)
  if (courses.length === 0) throw new Error('The user has no course to take a word from')
  const course = randomOf(courses)
  const key = courseDatabase(course.getLanguage(), course.getTitle())
  return Promise.all([
    service.databaseConnector.openDatabase(key),
    service.databaseConnector.openDatabase(progressDatabase(user.getId(), key)),
  ])
}

/** Texts in brackets are explanations. */
const firstText = (words: readonly WordModel[]) =>
  words.map((word) => word.getWord()).find((text) => !text.startsWith('(')) ?? ''

/** Figures and words that the learner's progress gives for overviews and reminders. */
export const skills = {
  async getNumberAllWords(
    this: LocalDatabaseService,
    userId: number,
    language: string,
    title: string,
  ): Promise<number> {
    const items = (await this.getTargetLanguage(language, title)).getItems()
    if (items !== 0) return items
    const topics = await this.getTopicProgress(userId, language, title)
    return [...topics.values()].reduce((sum, topic) => sum + topic.getWordIds().length, 0)
  },

  async getWordsProgress(
    this: LocalDatabaseService,
    userId: number,
    language: string,
    title: string,
    words: readonly WordModel[],
  ): Promise<number> {
    try {
      const rows = await this.databaseConnector.lookAtTable<ProgressRow>(
        progressDatabase(userId, courseDatabase(language, title)),
        TABLE_NAME_USER_PROGRESS,
      )
      const phases = new Map(rows.map(({ WordID, Phase }) => [Number(WordID), Phase]))
      return words.reduce((sum, word) => sum + (phases.get(word.getId()) ?? 0), 0)
    } catch (error) {
      this.logger.logWarning(error, ERROR_IDS.LOCALDATABASESERVICE_GET_SKILLS_01)
      return 0
    }
  },

  async getSkills(this: LocalDatabaseService, userId: number, language: string, title: string): Promise<SkillsModel> {
    const course = courseDatabase(language, title)
    const parts = isPersonalCourse(title) ? [] : await this.getTopics(course)
    if (parts.length === 0) {
      // Collected words and some courses have no topics.
      const packages = [...(await this.getSubtopicProgressFromWords(userId, language, title)).values()]
      const sum = (pointsOf: (words: SubtopicModel) => number) =>
        packages.reduce((total, words) => total + pointsOf(words), 0)
      return SkillsModel.createFromParams(
        sum((words) => words.getSkill()),
        sum((words) => words.getMaxSkill()),
      )
    }
    const topics = await this.addTopicProgress(userId, course, parts)
    const gained = topics.reduce((sum, { wordProgress }) => sum + wordProgress, 0)
    const total = topics.reduce((sum, { wordMaxProgress }) => sum + wordMaxProgress, 0)
    return SkillsModel.createFromParams(gained, total)
  },

  async addFitnessAndSkills(
    this: LocalDatabaseService,
    userId: number,
    courses: UserLanguageModel[],
  ): Promise<UserLanguageModel[]> {
    for (const course of courses) {
      try {
        course.setSkills(await this.getSkills(userId, course.getLanguage(), course.getTitle()))
      } catch (cause) {
        const error = new Error('No F&S data found. Set to zero.', { cause })
        this.logger.logInfo(error, ERROR_IDS.LOCALDATABASESERVICE_ADD_FITNESS_AND_SKILLS_01)
        course.setFitness(0)
        course.setSkills(SkillsModel.createFromParams(0, 1))
      }
    }
    return courses
  },

  /** Empty when there is none to show. */
  async getRandomDueWord(this: LocalDatabaseService, user: UserModel): Promise<string> {
    try {
      const [words, progress] = await openRandomCourse(this, user)
      return firstText(this.getRepetitions(words, progress, SESSION_LENGTH, '', ''))
    } catch {
      return this.getRandomWordNextPackage(user) // the learner has not begun the course
    }
  },

  async getRandomWordNextPackage(this: LocalDatabaseService, user: UserModel): Promise<string> {
    const [words, progress] = await openRandomCourse(this, user)
    const next = this.getPackageNumber(words, progress, '', '') ?? 0
    return firstText(DataFunctions.shuffle(this.getPackageWords(words, next)))
  },
}
