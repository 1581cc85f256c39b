import { AppConfig } from '#/core/AppConfig'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { TargetLanguageModel } from '#/core/records/TargetLanguageModel'
import { UserLanguageModel } from '#/core/records/UserLanguageModel'
import type { WordModel } from '#/core/records/WordModel'
import type { ScreenProps } from '#/core/routes'
import type { ActiveCourse } from '#/core/state/actions'
import type { ExerciseRound } from '#/lessons/ExerciseResult'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import type { Localized } from '#/texts/localized'
import { noOutcome, type Outcome } from '../outroStages'
import type { TrainingSessionParams } from '../TrainingSessionParams'
import { type CourseSubtopic, emptySubtopic } from '../topics/subtopic'

type SessionNavigation = Pick<ScreenProps['navigation'], 'navigate' | 'getState'>

/**
 * A chain of rounds, from the opening of a training to its end. The steps in this folder work on it; each sees what the
 * one before has left.
 */
export interface Session {
  readonly store: ApplicationStore
  readonly navigation: SessionNavigation
  readonly database: LocalDatabaseService
  readonly entries: AsyncStorageService
  /** All words and all progress are of this course; an empty one until the session has started. */
  course: ActiveCourse

  /** A step is running: what the learner taps meanwhile was meant for the screen before. */
  isBusy: boolean
  /** Its screens are gone. */
  isOver: boolean

  /** No training was finished on this device yet. */
  isFirstTraining: boolean
  /** No reason for leaving a training was given yet. */
  asksForReason: boolean
  hideMicro: boolean
  showTurnOffExercises: boolean

  /** The topic to repeat, until none of its words is due. */
  topic: string
  personalCourse: boolean
  /** Where the session is in the course. Names can repeat; the id isn't always known. */
  subtopic: { id?: string; name: Localized }
  /** Until this time, new words come, and then due ones: the session may be continued tomorrow. */
  newWordsUntil: number
  /** The learner wants to repeat what is due, however little it is. */
  readonly wantsRepetitions: boolean
  /** The next choice of words stays in `subtopic`. */
  jumpToSubtopic: boolean
  skipIntroScreen: boolean
  /** The screen that led to the round, for analytics. */
  origin: string

  /** What is left of the words that the session was opened with. */
  selectedWords: readonly WordModel[]
  /** How many of them the round has taken. */
  chunkSize: number
  /** How many words the session measures its progress against; -1 for none. */
  totalNumberSelectedWords: number

  /** All of the course, in its order. */
  allSubtopics: CourseSubtopic[]
  /** The ids of those that were locked at the start, or when one was unlocked last. */
  lockedSubtopics: readonly string[]
  /** The ids of the lessons that were opened. None comes twice by itself, also when it couldn't be loaded. */
  readonly openedLessons: Set<string>

  /** The round: a lesson, or else words. */
  lesson?: CourseSubtopic
  words: readonly WordModel[]
  isNewSet: boolean
  noWordsDue: boolean
  isFirstRepetition: boolean
  isRoundOpen: boolean

  /** Of the latest round of words. */
  wordsCount: number
  correctAnswers: number
  gainedPoints: number
  /** Of all rounds of words. May hold halves. */
  wordsCountSession: number
  correctAnswersSession: number
  /** Only of rounds that were played to their end. */
  rankingPoints: number
  exerciseRound?: ExerciseRound
  /** What the latest round has brought. */
  outcome: Outcome
}

export function makeSession(
  store: ApplicationStore,
  navigation: SessionNavigation,
  params: TrainingSessionParams,
): Session {
  const { selectedWords, key, multimediaSubtopic } = params
  return {
    store,
    navigation,
    isBusy: false,
    isOver: false,
    course: { userLanguage: new UserLanguageModel(), targetLanguage: new TargetLanguageModel() },
    database: new LocalDatabaseService(store.logger),
    entries: new AsyncStorageService(),
    isFirstTraining: false,
    asksForReason: false,
    hideMicro: false,
    showTurnOffExercises: false,
    topic: params.topic ?? '',
    personalCourse: params.personalCourse ?? false,
    subtopic: { id: multimediaSubtopic?.id, name: params.subtopic ?? multimediaSubtopic?.name ?? emptySubtopic.name },
    newWordsUntil: params.onlyRepetitions === false ? Date.now() + AppConfig.WAITING_PERIOD_NEW_WORDS : 0,
    wantsRepetitions: params.onlyRepetitions ?? false,
    jumpToSubtopic: params.jumpToSubtopic ?? false,
    skipIntroScreen: params.skipIntroScreen ?? false,
    origin: params.parent ?? '',
    selectedWords: selectedWords ?? [],
    chunkSize: 0,
    totalNumberSelectedWords: selectedWords && key ? selectedWords.length : -1,
    allSubtopics: [],
    lockedSubtopics: [],
    openedLessons: new Set(),
    lesson: multimediaSubtopic?.id ? multimediaSubtopic : undefined,
    words: [],
    isNewSet: false,
    noWordsDue: false,
    isFirstRepetition: false,
    isRoundOpen: false,
    wordsCount: 0,
    correctAnswers: 0,
    gainedPoints: 0,
    wordsCountSession: 0,
    correctAnswersSession: 0,
    rankingPoints: 0,
    outcome: noOutcome,
  }
}

/** The course has no subtopics. */
export const isLinear = ({ personalCourse, course }: Session) =>
  !personalCourse && !course.targetLanguage.getSubtopics()

/** The arguments of most operations on a course. */
export function courseOf({ store, course: { userLanguage, targetLanguage } }: Session) {
  return {
    userId: store.user.getId(),
    language: userLanguage.getLanguage(),
    title: userLanguage.getTitle(),
    key: targetLanguage.getLanguage() + targetLanguage.getTitle(),
  }
}
