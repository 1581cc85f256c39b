import { AppConfig } from '#/core/AppConfig'
import { isPersonalCourse } from '#/core/courseTitle'
import { ERROR_IDS } from '#/core/errorIds'
import { canBeAsked } from '#/core/records/lessons'
import { SubtopicModel } from '#/core/records/SubtopicModel'
import { TopicModel } from '#/core/records/TopicModel'
import type { UserModel } from '#/core/records/UserModel'
import { WordModel } from '#/core/records/WordModel'
import { getCurrentLocale, t } from '#/texts/texts'
import type { SubtopicRow, TopicRow } from './catalogue'
import { isDue } from './dueDates'
import { checkTable } from './LocalDatabaseConnector'
import type { LocalDatabaseService } from './LocalDatabaseService'
import { COLUMNS, courseDatabase, type ProgressRow, progressDatabase, userDatabase, type WordRow } from './schema'
import { changeWords, forgetWords } from './sync/words'
import { wordIdsOf } from './wordIds'

const { TABLE_NAME_USER_LANGUAGES_TOPICS, TABLE_NAME_USER_PROGRESS, TABLE_NAME_WORDS } = AppConfig

export interface Points {
  progress: number
  maxProgress: number
}

export interface TopicPoints extends Points {
  /** Without videos, audios and articles. */
  wordProgress: number
  wordMaxProgress: number
}

/** By language, title and topic. */
export type CourseTopics = Record<string, Record<string, Record<string, boolean>>>

interface CourseTopicRow {
  Language: string
  Title: string
  Topic: string
  Activated: boolean
}

const idsOf = (words: readonly WordModel[]) => new Set(words.map((word) => Number(word.getId())))

/** A map's own entry, made when it is missing: names from outside may be those of an object's built-in members. */
function ownEntry<Value>(map: Record<string, Value>, key: string, make: () => Value): Value {
  if (!Object.hasOwn(map, key)) map[key] = make()
  return map[key]
}

/** By the rows that they come from. Rows that are stored never change: others take their place. */
const phasesOfRows = new WeakMap<readonly unknown[], ReadonlyMap<number, number>>()

/** The phases of a course's words, by their ids; none when they can't be read. */
async function getPhases(
  { databaseConnector, logger }: LocalDatabaseService,
  userId: number,
  course: string,
): Promise<ReadonlyMap<number, number>> {
  try {
    const rows = await databaseConnector.lookAtTable<ProgressRow>(
      progressDatabase(userId, course),
      TABLE_NAME_USER_PROGRESS,
    )
    const phases = phasesOfRows.get(rows) ?? new Map(rows.map(({ WordID, Phase }) => [Number(WordID), Phase]))
    phasesOfRows.set(rows, phases)
    return phases
  } catch (error) {
    logger.logInfo(error)
    return new Map<number, number>()
  }
}

/** Only for words that still exist: a new version of the course may have withdrawn some that have progress. */
async function lookAtDueRows(
  { databaseConnector }: LocalDatabaseService,
  userId: number,
  course: string,
  time: number,
  topic?: string,
): Promise<readonly Readonly<ProgressRow>[]> {
  const ofTopic = topic ? { Topic: topic } : undefined
  const ids = wordIdsOf(await databaseConnector.lookAtTable<WordRow>(course, TABLE_NAME_WORDS, ofTopic))
  return databaseConnector.lookAtTable<ProgressRow>(
    progressDatabase(userId, course),
    TABLE_NAME_USER_PROGRESS,
    ({ DueDate, WordID }) => isDue(DueDate, time) && ids.has(Number(WordID)),
  )
}

/** Counts only what can still be learnt, and with this version of the app; before the words have come, the whole course. */
function pointsOf(
  { id, words, exercise, video, audio, article }: SubtopicRow,
  phases: ReadonlyMap<number, number>,
  results: ReadonlyMap<string, number>,
  wordIds: ReadonlySet<number>,
): Points | undefined {
  const isLoaded = wordIds.size > 0
  const progress = Number(results.get(id)) || 0
  if (video || audio || article) return { progress: Math.min(progress, 1), maxProgress: 1 }
  if (exercise) {
    const items = exercise.content ?? []
    const maxProgress = (isLoaded ? items.filter((item) => canBeAsked(item, wordIds)) : items).length
    return { progress: Math.min(progress, maxProgress), maxProgress }
  }
  if (!words) return undefined
  const points = { progress: 0, maxProgress: 0 }
  for (const word of words) {
    const wordId = Number(word)
    if (isLoaded && !wordIds.has(wordId)) continue
    points.progress += (phases.get(wordId) ?? 1) - 1
    points.maxProgress += 10
  }
  return points
}

/** Groups the words of a course, in the order of their packages, and sums up the learner's points in each group. */
async function groupWords<Group extends SubtopicModel>(
  service: LocalDatabaseService,
  userId: number,
  course: string,
  highestPhase: number,
  keyOf: (word: Readonly<WordRow>) => string,
  makeGroup: (word: Readonly<WordRow>) => Group,
): Promise<Map<string, Group>> {
  const rows = await service.databaseConnector.lookAtTable<WordRow>(course, TABLE_NAME_WORDS)
  const phases = await getPhases(service, userId, course)
  const groups = new Map<string, Group>()
  for (const row of [...rows].sort((one, other) => Number(one.Package) - Number(other.Package))) {
    const key = keyOf(row)
    const group = groups.get(key) ?? makeGroup(row)
    groups.set(key, group)
    const word = WordModel.createFromObject(row, getCurrentLocale())
    const phase = phases.get(row.ID)
    if (phase) {
      word.setPhase(phase)
      group.setSkill(group.getSkill() + Math.min(phase, highestPhase) - 1)
    }
    group.setMaxSkill(group.getMaxSkill() + highestPhase - 1)
    group.addWordId(row.ID)
    group.addWord(word)
  }
  return groups
}

/** Whether a check holds for all courses of the user but the personal ones. One that fails doesn't hold. */
async function checkEveryCourse(
  service: LocalDatabaseService,
  user: UserModel,
  check: (language: string, title: string) => Promise<boolean>,
): Promise<boolean> {
  const courses = (await service.getUserLanguages(user)).filter((course) => !isPersonalCourse(course.getTitle()))
  const checks = courses.map((course) =>
    check(course.getLanguage(), course.getTitle()).catch((error) => {
      service.logger.logInfo(error)
      return false
    }),
  )
  return (await Promise.all(checks)).every(Boolean)
}

/** How far learners are in their courses, and what of a course is on the device. */
export const courseProgress = {
  /** Whether the words of all courses were loaded once. */
  async versionForEveryLanguageExists(this: LocalDatabaseService, user: UserModel): Promise<boolean> {
    return checkEveryCourse(this, user, async (language, title) => {
      if ((await this.getTargetLanguage(language, title)).getItems() === 0) return true
      return (await this.checkForWordsVersion(language, title)).length > 0
    })
  },

  /** True even while their pictures and sounds are still on the way. */
  async wordsForEveryLanguageExist(this: LocalDatabaseService, user: UserModel): Promise<boolean> {
    return checkEveryCourse(this, user, async (language, title) => {
      if ((await this.getTargetLanguage(language, title)).getItems() === 0) return true
      if ((await this.checkForWordsVersion(language, title)).length > 0) return true
      const [words] = await this.getDownloadablePackages(language, title, AppConfig.PACKAGE_TYPES.WORDS)
      return Boolean(words?.Downloaded)
    })
  },

  async topicsAndSubtopicsForEveryLanguageExists(this: LocalDatabaseService, user: UserModel): Promise<boolean> {
    return checkEveryCourse(this, user, async (language, title) => {
      const course = await this.getTargetLanguage(language, title)
      // Without topics, learners go from package to package.
      if (course.getItems() > 0 && !course.getTopics() && !course.getSubtopics()) return true
      const name = courseDatabase(language, title)
      const contents = await Promise.all([this.getTopics(name), this.getSubtopics(name)])
      return contents.every((rows) => rows.length > 0)
    })
  },

  addCourseTopics(
    this: LocalDatabaseService,
    user: UserModel,
    language: string,
    title: string,
    topics: readonly string[],
  ): Promise<void> {
    return this.databaseConnector.changeDatabase(userDatabase(user.getId()), (store) => {
      store.createTable(TABLE_NAME_USER_LANGUAGES_TOPICS, COLUMNS.USER_LANGUAGES_TOPICS)
      for (const topic of topics) {
        const row = { Language: language, Title: title, Topic: topic }
        store.insertOrUpdate(TABLE_NAME_USER_LANGUAGES_TOPICS, row, { ...row, Activated: true })
      }
    })
  },

  async getAllCourseTopics(this: LocalDatabaseService, user: UserModel): Promise<CourseTopics> {
    const database = userDatabase(user.getId())
    await this.databaseConnector.createTable(database, TABLE_NAME_USER_LANGUAGES_TOPICS, COLUMNS.USER_LANGUAGES_TOPICS)
    const rows = await this.databaseConnector.queryTable<CourseTopicRow>(database, TABLE_NAME_USER_LANGUAGES_TOPICS)
    const topics: CourseTopics = {}
    for (const { Language, Title, Topic, Activated } of rows) {
      const titles = ownEntry<CourseTopics[string]>(topics, Language, () => ({}))
      ownEntry<Record<string, boolean>>(titles, Title, () => ({}))[Topic] = Activated
    }
    return topics
  },

  /** Takes words out of the course, and the learner's progress in them. */
  async removeWordsAndProgresses(
    this: LocalDatabaseService,
    language: string,
    title: string,
    wordIds: readonly (number | string)[],
    userId: number,
  ): Promise<void> {
    if (wordIds.length === 0) return
    const course = courseDatabase(language, title)
    const removed = new Set(wordIds.map(Number))
    const packages = await this.databaseConnector.changeDatabase(course, (store) => {
      // Without words on the device nothing tells which progress is out of date.
      if (!store.tableExists(TABLE_NAME_WORDS) || store.rowCount(TABLE_NAME_WORDS) === 0) return null
      store.deleteRows(TABLE_NAME_WORDS, ({ ID }) => removed.has(ID))
      return new Map(store.look<WordRow>(TABLE_NAME_WORDS).map(({ ID, Package }) => [ID, Package]))
    })
    if (!packages) return
    await this.databaseConnector.changeDatabase(progressDatabase(userId, course), (store) => {
      if (!store.tableExists(TABLE_NAME_USER_PROGRESS)) return
      // Progress of words that aren't on the device yet stays: another device may have learnt them already.
      store.deleteRows<ProgressRow>(TABLE_NAME_USER_PROGRESS, ({ WordID }) => removed.has(Number(WordID)))
      const isMoved = ({ WordID, Package }: Readonly<ProgressRow>) =>
        packages.has(Number(WordID)) && Package !== packages.get(Number(WordID))
      if (store.look(TABLE_NAME_USER_PROGRESS, isMoved).length === 0) return
      changeWords(store, (Moved) =>
        store.update<ProgressRow>(TABLE_NAME_USER_PROGRESS, isMoved, (row) => ({
          ...row,
          Package: packages.get(Number(row.WordID)),
          Moved,
        })),
      )
    })
  },

  /**
   * Deletes the progress in words that the learner has removed, in the cloud, too: `removeWordsAndProgresses` leaves
   * that.
   */
  async forgetRemovedWords(
    this: LocalDatabaseService,
    userId: number,
    course: string,
    removedIds: readonly number[],
    addedIds: readonly number[],
  ): Promise<void> {
    if (removedIds.length + addedIds.length === 0) return
    await this.databaseConnector.changeDatabase(progressDatabase(userId, course), (store) =>
      forgetWords(store, removedIds, addedIds),
    )
  },

  /** Returns their progress, also of words that are switched off. */
  async getNumberOfDueWords(
    this: LocalDatabaseService,
    userId: number,
    language: string,
    title: string,
    time: number,
  ): Promise<ProgressRow[]> {
    return (await lookAtDueRows(this, userId, courseDatabase(language, title), time)).map((row) => ({ ...row }))
  },

  async getRepetitionCount(
    this: LocalDatabaseService,
    userId: number,
    language: string,
    title: string,
    topic?: string,
  ): Promise<number> {
    const due = await lookAtDueRows(this, userId, courseDatabase(language, title), Date.now(), topic)
    return due.filter((row) => !row.Deactivated).length
  },

  /** The course's words by their topics, with 9 points to gain for each word. */
  async getTopicProgress(
    this: LocalDatabaseService,
    userId: number,
    language: string,
    title: string,
  ): Promise<Map<string, TopicModel>> {
    const topicOf = ({ Topic }: Readonly<WordRow>) => Topic as string
    return groupWords(this, userId, courseDatabase(language, title), 10, topicOf, (word) =>
      TopicModel.createFromParams(topicOf(word), 0, 0),
    )
  },

  /** The course's words by their packages, with 10 points to gain for each word. */
  async getSubtopicProgressFromWords(
    this: LocalDatabaseService,
    userId: number,
    language: string,
    title: string,
  ): Promise<Map<string, SubtopicModel>> {
    const keyOf = ({ Package }: Readonly<WordRow>) => `SUBUNIT${Package}`
    return groupWords(this, userId, courseDatabase(language, title), 11, keyOf, ({ Package }) =>
      SubtopicModel.createFromParams(t('DESCRIPTION_COURSE__SUBUNIT', { count: Package }), 0, 0),
    )
  },

  /** Adds the points of its subtopics to each topic. `loaded` are all of the course, if they are there already. */
  async addTopicProgress<Topic extends Pick<TopicRow, 'id'>>(
    this: LocalDatabaseService,
    userId: number,
    course: string,
    topics: Topic[],
    loaded?: (SubtopicRow & Partial<Points>)[],
  ): Promise<(Topic & TopicPoints)[]> {
    const subtopics = loaded ?? (await this.addSubtopicProgress(userId, course, await this.getSubtopics(course)))
    for (const topic of topics) {
      const points: TopicPoints = { progress: 0, maxProgress: 0, wordProgress: 0, wordMaxProgress: 0 }
      for (const { topicId, words, exercise, progress = 0, maxProgress = 0 } of subtopics) {
        if (topicId !== topic.id) continue
        points.progress += progress
        points.maxProgress += maxProgress
        if (!words && !exercise) continue
        points.wordProgress += progress
        points.wordMaxProgress += maxProgress
      }
      Object.assign(topic, points)
    }
    return topics as (Topic & TopicPoints)[]
  },

  /** Adds to each subtopic the points that the learner has and those to reach. */
  async addSubtopicProgress(
    this: LocalDatabaseService,
    userId: number,
    course: string,
    subtopics: SubtopicRow[],
  ): Promise<(SubtopicRow & Partial<Points>)[]> {
    const phases = await getPhases(this, userId, course)
    const results = await this.getLessonResults(userId).catch(() => new Map<string, number>())
    const words = this.databaseConnector.lookAtTable<WordRow>(course, TABLE_NAME_WORDS)
    const wordIds = wordIdsOf(await words.catch(() => []))
    for (const subtopic of subtopics) Object.assign(subtopic, pointsOf(subtopic, phases, results, wordIds))
    return subtopics
  },

  /** The learner's phase by word id. Words that were never answered right have none, or 1. */
  getPhasesOfWords(this: LocalDatabaseService, userId: number, course: string): Promise<ReadonlyMap<number, number>> {
    return getPhases(this, userId, course)
  },

  /** In the order of their ids, with the learner's phases. */
  async getWordsForSubtopic(
    this: LocalDatabaseService,
    subtopic: Pick<SubtopicRow, 'languageTitle' | 'words'>,
    userId: number,
  ): Promise<WordModel[]> {
    const { languageTitle, words } = subtopic
    if (!words) return []
    const found = await this.getWordsForLanguageTitle(languageTitle, words)
    return this.getProgressAndDeactivatedForWords(userId, languageTitle, found)
  },

  async getWordsForLanguageTitle(
    this: LocalDatabaseService,
    course: string,
    wordIds: readonly (string | number)[],
  ): Promise<WordModel[]> {
    const wanted = new Set(wordIds.map(String))
    const rows = await this.databaseConnector.lookAtTable(course, TABLE_NAME_WORDS, ({ ID }) => wanted.has(String(ID)))
    return this._createWords(course, rows)
  },

  /** Switches words off or on for training; with `isReset` the learner starts them anew. */
  async setDeactivatedForWords(
    this: LocalDatabaseService,
    userId: number,
    course: string,
    words: readonly WordModel[],
    isDeactivated: boolean,
    isReset: boolean,
  ): Promise<void> {
    const ids = idsOf(words)
    await this.databaseConnector.changeDatabase(progressDatabase(userId, course), (store) => {
      checkTable(store, TABLE_NAME_USER_PROGRESS)
      changeWords(store, (Change) =>
        store.update<ProgressRow>(
          TABLE_NAME_USER_PROGRESS,
          ({ WordID }) => ids.has(Number(WordID)),
          (row) => ({
            ...row,
            Deactivated: isDeactivated,
            Phase: isReset ? 1 : row.Phase,
            Change,
            Switched: Change,
            ...(isReset && { Begun: Change }),
          }),
        ),
      )
    })
  },

  /** Each word once, in the order of their ids. */
  async getProgressAndDeactivatedForWords(
    this: LocalDatabaseService,
    userId: number,
    course: string,
    words: readonly WordModel[],
  ): Promise<WordModel[]> {
    const byId = new Map(words.map((word) => [Number(word.getId()), word]))
    try {
      for (const { WordID, Phase, Deactivated } of await this.databaseConnector.lookAtTable<ProgressRow>(
        progressDatabase(userId, course),
        TABLE_NAME_USER_PROGRESS,
      )) {
        const word = byId.get(Number(WordID))
        word?.setPhase(Phase)
        word?.setDisabled(Boolean(Deactivated))
      }
    } catch (error) {
      this.logger.logInfo(error, ERROR_IDS.LOCALDATABASESERVICE_GET_WORDS_FOR_SUBTOPIC_01)
      throw error
    }
    return [...byId.values()].sort((one, other) => one.getId() - other.getId())
  },
}
