import { AppConfig } from '#/core/AppConfig'
import { DataFunctions } from '#/core/DataFunctions'
import { ErrorConstants } from '#/core/ErrorConstants'
import { ErrorModel } from '#/core/ErrorModel'
import { ERROR_IDS } from '#/core/errorIds'
import { WordModel } from '#/core/records/WordModel'
import { WordProgressModel } from '#/core/records/WordProgressModel'
import { getCurrentLocale } from '#/texts/texts'
import { AsyncStorageService } from './AsyncStorageService'
import { isDue } from './dueDates'
import type { LocalDatabaseService } from './LocalDatabaseService'
import { COLUMNS, courseDatabase, type ProgressRow, progressDatabase, userDatabase, type WordRow } from './schema'
import { changeWords } from './sync/words'
import type { TableStore } from './TableStore'
import { wordIdsOf } from './wordIds'

const {
  NEW_WORD_SET_THRESHOLD_AVAILABLE_WORDS,
  NEW_WORD_SET_THRESHOLD_REPETITIONS,
  SESSION_LENGTH,
  SUCCESS_WAITING_TIME,
  TABLE_NAME_USER_LANGUAGES,
  TABLE_NAME_USER_PROGRESS,
  TABLE_NAME_WORDS,
  WAITING_PERIOD_NEW_WORDS,
} = AppConfig

const HIGHEST_PHASE = 11

/** The words of a training round, in the order in which they are asked. */
export interface ChosenWords {
  /** All are new to the learner. A word that was begun anew comes among repetitions. */
  isNewSet: boolean
  words: WordModel[]
  /** Nothing was due: the words are repeated before their time. */
  noWordsDue: boolean
}

const toWords = (rows: readonly object[]) => WordModel.createFromObjectMultiple(rows, getCurrentLocale())

const progressRows = (progress: TableStore): readonly Readonly<ProgressRow>[] =>
  progress.tableExists(TABLE_NAME_USER_PROGRESS) ? progress.look<ProgressRow>(TABLE_NAME_USER_PROGRESS) : []

/** With both given, one of them is enough. */
const fits = (word: Readonly<WordRow>, topic: string, subtopic: string) =>
  (!topic && !subtopic) || (subtopic !== '' && word.Subtopic === subtopic) || (topic !== '' && word.Topic === topic)

/** How many new words of a package a round takes, so that never fewer than three are left for the next one. */
const countNewWords = (available: number) => {
  if (available <= 5) return available
  if (available === 6) return 3
  return available < 9 ? 4 : 5
}

/** Which words a learner trains next, and how each right answer moves a word through its eleven phases. */
export const wordSelection = {
  async getWordsForPractice(
    this: LocalDatabaseService,
    userId: number,
    language: string,
    title: string,
    onlyRepetitions: boolean,
    topic: string,
    subtopic: string,
    packageNumber?: number | null,
    givenWords: WordModel[] = [],
  ): Promise<ChosenWords> {
    const course = courseDatabase(language, title)
    const [user, courseWords, progress] = await Promise.all(
      [userDatabase(userId), course, progressDatabase(userId, course)].map((database) =>
        this.databaseConnector.openDatabase(database),
      ),
    )
    const prepare = (words: WordModel[]) =>
      this.getTranslationsForWords(course, getCurrentLocale(), this.getPhasesForWords(progress, words))
    if (givenWords.length > 0) return { isNewSet: true, words: await prepare(givenWords), noWordsDue: false }

    /** None before the first answer: there is no table yet. */
    const metWords = (...choice: [ofTopic: string, ofSubtopic: string, highestPhase: number, notDue?: boolean]) =>
      progress.tableExists(TABLE_NAME_USER_PROGRESS)
        ? this.getRepetitions(courseWords, progress, SESSION_LENGTH, ...choice)
        : []
    const dueWords = (highestPhase: number, ofTopic = topic, ofSubtopic = subtopic) =>
      metWords(ofTopic, ofSubtopic, highestPhase)
    /** Those of a subtopic are found by its name alone: by the topic's, the other subtopics' words would come, too. */
    const newWords = () => {
      const ofTopic = subtopic ? '' : topic
      const next = this.getPackageNumber(courseWords, progress, ofTopic, subtopic)
      return next === undefined ? [] : this.getPackageWordsActivate(courseWords, next, progress, ofTopic, subtopic)
    }
    const firstOf = (...choices: (() => WordModel[])[]) => {
      for (const choose of choices) {
        const words = choose()
        if (words.length > 0) return words
      }
      return []
    }
    const learned = () => dueWords(HIGHEST_PHASE)
    const learning = () => dueWords(HIGHEST_PHASE - 1)

    let words: WordModel[]
    if (packageNumber) words = this.getPackageWords(courseWords, packageNumber)
    else if (onlyRepetitions) words = firstOf(() => dueWords(HIGHEST_PHASE - 1, topic, ''), learned)
    else if (this.checkForNewSet(user, progress, courseWords, language, title, topic, subtopic))
      words = firstOf(newWords, learning, learned)
    else words = firstOf(learning, newWords, learned)

    const noWordsDue = words.length === 0
    if (noWordsDue) words = metWords(topic, subtopic, HIGHEST_PHASE, true)
    return this.returnWords(words.length > 0 ? await prepare(words) : [], noWordsDue)
  },

  /** The more words are due, the more rounds of repetitions must come before the next new words. */
  checkForNewSet(
    this: LocalDatabaseService,
    user: TableStore,
    progress: TableStore,
    courseWords: TableStore,
    language: string,
    title: string,
    topic: string,
    subtopic: string,
  ): boolean {
    if (!progress.tableExists(TABLE_NAME_USER_PROGRESS)) return true
    const now = Date.now()
    const due = new Set<number>()
    for (const { DueDate, WordID } of progressRows(progress)) if (isDue(DueDate, now)) due.add(Number(WordID))
    const ofPart = subtopic ? { Subtopic: subtopic } : topic ? { Topic: topic } : undefined
    const ids = wordIdsOf(courseWords.look<WordRow>(TABLE_NAME_WORDS, ofPart))
    const dueCount = [...due].filter((id) => ids.has(id)).length

    const [course] = user.look<{ Language: string; Title: string; NewSetsCount: number }>(TABLE_NAME_USER_LANGUAGES, {
      Language: language,
      Title: title,
    })
    if (!course) throw new Error(`The user has no course ${language} ${title}`)
    const level = NEW_WORD_SET_THRESHOLD_AVAILABLE_WORDS.findIndex((threshold) => dueCount < threshold)
    if (level <= 0) return level === 0
    return course.NewSetsCount > NEW_WORD_SET_THRESHOLD_REPETITIONS[level - 1]
  },

  /** Due words, or with `notDue` words that are learned but not due yet, drawn at random. */
  getRepetitions(
    this: LocalDatabaseService,
    courseWords: TableStore,
    progress: TableStore,
    limit: number,
    topic: string,
    subtopic: string,
    highestPhase = HIGHEST_PHASE,
    notDue = false,
  ): WordModel[] {
    const now = Date.now()
    const chosen = new Set<number>()
    for (const { WordID, DueDate, Phase, Deactivated } of progress.look<ProgressRow>(TABLE_NAME_USER_PROGRESS)) {
      if (Deactivated) continue
      const isWanted = isDue(DueDate, now) ? !notDue && Phase <= highestPhase : notDue && DueDate > now && Phase > 1
      if (isWanted) chosen.add(Number(WordID))
    }
    if (chosen.size === 0) return []
    const rows = courseWords.look<WordRow>(
      TABLE_NAME_WORDS,
      (word) => chosen.has(word.ID) && fits(word, topic, subtopic),
    )
    return toWords(DataFunctions.shuffle([...rows]).slice(0, limit))
  },

  /** The lowest package with a word that the learner has never met. */
  getPackageNumber(
    this: LocalDatabaseService,
    courseWords: TableStore,
    progress: TableStore,
    topic: string,
    subtopic: string,
  ): number | undefined {
    const met = new Set(progressRows(progress).map(({ WordID }) => Number(WordID)))
    let next: number | undefined
    for (const word of courseWords.look<WordRow>(TABLE_NAME_WORDS)) {
      const number = Number(word.Package)
      if ((next === undefined || number < next) && !met.has(word.ID) && fits(word, topic, subtopic)) next = number
    }
    return next
  },

  getPackageWords(
    this: LocalDatabaseService,
    courseWords: TableStore,
    packageNumber: number,
    topic = '',
    subtopic = '',
  ): WordModel[] {
    const number = Number(packageNumber)
    return toWords(
      courseWords.look<WordRow>(
        TABLE_NAME_WORDS,
        (word) => Number(word.Package) === number && fits(word, topic, subtopic),
      ),
    )
  },

  getPackageWordsActivate(
    this: LocalDatabaseService,
    courseWords: TableStore,
    packageNumber: number,
    progress: TableStore,
    topic: string,
    subtopic: string,
  ): WordModel[] {
    const newOf = (words: WordModel[]) =>
      this.getPhasesForWords(progress, words).filter((word) => word.getPhase() === 1)
    const newWords = newOf(this.getPackageWords(courseWords, packageNumber, topic, subtopic))
    // A part may begin with the last one or two words of a package, which are too few for a round.
    if (newWords.length < 3 && subtopic) {
      const isLater = (word: WordRow) => Number(word.Package) > packageNumber && fits(word, topic, subtopic)
      newWords.push(...newOf(toWords(courseWords.look<WordRow>(TABLE_NAME_WORDS, isLater))))
    }
    return newWords.slice(0, countNewWords(newWords.length))
  },

  getPhasesForWords(this: LocalDatabaseService, progress: TableStore, words: WordModel[]): WordModel[] {
    const phases = new Map(words.map((word) => [word.getId(), 1]))
    for (const { WordID, Phase } of progressRows(progress))
      if (phases.has(Number(WordID))) phases.set(Number(WordID), Phase)
    for (const word of words) word.setPhase(phases.get(word.getId()) ?? 1)
    return words
  },

  async returnWords(this: LocalDatabaseService, words: WordModel[], noWordsDue: boolean): Promise<ChosenWords> {
    const { Code, Message } = ErrorConstants.GAME_LOGIC.NO_MORE_WORDS
    if (words.length === 0) throw ErrorModel.createFromParams(Code, Message)
    return { isNewSet: words.every((word) => word.getPhase() === 1), words, noWordsDue }
  },

  async getProgress(
    this: LocalDatabaseService,
    userId: number,
    language: string,
    title: string,
  ): Promise<WordProgressModel[]> {
    try {
      const progress = await this.databaseConnector.openDatabase(
        progressDatabase(userId, courseDatabase(language, title)),
      )
      return WordProgressModel.createFromObjectMultiple(progress.look(TABLE_NAME_USER_PROGRESS))
    } catch (error) {
      this.logger.logWarning(error, ERROR_IDS.LOCALDATABASESERVICE_GET_PROGRESS_01)
      return []
    }
  },

  /**
   * One step of the schedule, after a right answer. The next one is due after the waiting time of the old phase;
   * with `increaseDueDates`, an hour after phases 2 and 3, which have none. `isKnown` tells that the learner made no error
   * on the word in this training: after an error, a word stays in its phase, but only from phase 4 on. Of a word that two
   * devices have trained, the further step counts (`sync/words.ts`). Returns the points that the course has gained: one, or
   * none for a word that stays.
   */
  async setWordProgress(
    this: LocalDatabaseService,
    userId: number,
    language: string,
    title: string,
    word: WordModel,
    isKnown: boolean,
    increaseDueDates: boolean,
    topic?: string,
  ): Promise<number> {
    const course = courseDatabase(language, title)
    const wordId = word.getId()
    const Package = word.getWordPackage()
    await this.checkUser(userId)
    const { isNew, gain } = await this.databaseConnector.changeDatabase(progressDatabase(userId, course), (store) => {
      store.createTable(TABLE_NAME_USER_PROGRESS, COLUMNS.USER_PROGRESS)
      const now = Date.now()
      const [storedRow] = store.look<ProgressRow>(TABLE_NAME_USER_PROGRESS, { WordID: wordId })
      const step = (row: ProgressRow) => {
        const next = Math.min(row.Phase + 1, HIGHEST_PHASE)
        const hasWait = SUCCESS_WAITING_TIME[next] > 0
        if (hasWait && !isKnown) return { ...row, DueDate: now, Package }
        const wait = increaseDueDates && !hasWait ? WAITING_PERIOD_NEW_WORDS : SUCCESS_WAITING_TIME[row.Phase]
        return { ...row, Phase: next, DueDate: now + wait, Package }
      }
      changeWords(store, (Change) => {
        if (storedRow)
          store.update<ProgressRow>(TABLE_NAME_USER_PROGRESS, { ID: storedRow.ID }, (row) => ({ ...step(row), Change }))
        else store.insert(TABLE_NAME_USER_PROGRESS, { WordID: wordId, DueDate: now, Phase: 2, Package, Change })
      })
      return { isNew: !storedRow, gain: storedRow ? step(storedRow).Phase - storedRow.Phase : 1 }
    })
    // It only tells where the learner stands; the answer is stored.
    if (isNew)
      await new AsyncStorageService()
        .setLastActivatedItemForTopic(userId, course, topic, wordId)
        .catch((error) => this.logger.logWarning(error))
    return gain
  },
}
