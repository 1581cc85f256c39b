import { AppConfig } from '#/core/AppConfig'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { TargetLanguageModel } from '#/core/records/TargetLanguageModel'
import { UserLanguageModel } from '#/core/records/UserLanguageModel'
import type { WordModel } from '#/core/records/WordModel'
import type { ScreenParameters, ScreenProps } from '#/core/routes'
import type { ActiveCourse } from '#/core/state/actions'
import type { ExerciseRound } from '#/lessons/ExerciseResult'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import type { ChosenWords } from '#/storage/wordSelection'
import type { Localized } from '#/texts/localized'
import type { TrainingSessionParams } from '../TrainingSessionParams'
import { type CourseSubtopic, emptySubtopic } from '../topics/subtopic'
import { noOutcome, type Outcome } from './outroStages'

type SessionNavigation = Pick<ScreenProps['navigation'], 'navigate' | 'getState'>

/** What is left to train. */
export interface Plan {
  /** Of the words that the session was opened with. */
  selectedWords: readonly WordModel[]
  /** The topic to repeat, until none of its words is due. */
  topic: string
  /** Where the session is in the course. Names can repeat; the id isn't always known. */
  subtopic: { id?: string; name: Localized }
  /** The next choice of words stays in `subtopic`. */
  jumpToSubtopic: boolean
  /** Until this time, new words come, and then due ones: the session may be continued tomorrow. */
  newWordsUntil: number
}

/** A round of words. */
export interface WordRound extends ChosenWords {
  /** How many of the selected words it has taken. */
  chunkSize: number
}

/** A round that is over: a lesson, or else words. */
export interface EndedRound {
  lesson?: CourseSubtopic
  exerciseRound?: ExerciseRound
  /** What it has added to the learner's score. */
  points?: number
  /** What it has added to the learner's points in the course. */
  gainedPoints?: number
}

/** A chain of rounds, from the opening of a training to its end. Only its steps change it. */
export interface Session {
  readonly store: ApplicationStore
  readonly navigation: SessionNavigation
  readonly params: TrainingSessionParams
  readonly database: LocalDatabaseService
  readonly entries: AsyncStorageService
  /** How many `selectedWords` the session measures its progress against; -1 without them or without a `key`. */
  readonly totalNumberSelectedWords: number

  // Found out at the start.
  /** All words and all progress are of this course; an empty one until the session has started. */
  course: ActiveCourse
  personalCourse: boolean
  /** No training was finished on this device yet. */
  isFirstTraining: boolean
  hideMicro: boolean
  showTurnOffExercises: boolean
  /** All of the course, in its order. The check after each round renews their progress and locks. */
  allSubtopics: CourseSubtopic[]

  /** A step is running: what the learner taps meanwhile was meant for the screen before. */
  isBusy: boolean
  /** Its screens are gone. */
  isOver: boolean
  /** No reason for leaving a training was given yet. */
  asksForReason: boolean

  plan: Plan
  /** The ids of the lessons that were opened. None comes twice by itself, also when it couldn't be loaded. */
  readonly openedLessons: Set<string>
  /** The ids of those that were locked at the start, or when one was unlocked last. */
  lockedSubtopics: readonly string[]
  /** The round of words that is being played. It counts once. */
  round?: WordRound
  /** What the latest round has brought. */
  outcome: Outcome
  /** The screen that led to the round, for analytics. */
  origin: string

  /** Of the latest round of words. */
  result: Pick<ScreenParameters['TrainingResult'], 'wordsCount' | 'correctAnswers' | 'isRepetition'>
  /** Of all rounds of words. May hold halves. */
  wordsCountSession: number
  correctAnswersSession: number
  /** Only of rounds that were played to their end. */
  rankingPoints: number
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
    params,
    database: new LocalDatabaseService(store.logger),
    entries: new AsyncStorageService(),
    totalNumberSelectedWords: selectedWords && key ? selectedWords.length : -1,
    course: { userLanguage: new UserLanguageModel(), targetLanguage: new TargetLanguageModel() },
    personalCourse: params.personalCourse ?? false,
    isFirstTraining: false,
    hideMicro: false,
    showTurnOffExercises: false,
    allSubtopics: [],
    isBusy: false,
    isOver: false,
    asksForReason: false,
    plan: {
      selectedWords: selectedWords ?? [],
      topic: params.topic ?? '',
      subtopic: { id: multimediaSubtopic?.id, name: params.subtopic ?? multimediaSubtopic?.name ?? emptySubtopic.name },
      jumpToSubtopic: params.jumpToSubtopic ?? false,
      newWordsUntil: params.onlyRepetitions === false ? Date.now() + AppConfig.WAITING_PERIOD_NEW_WORDS : 0,
    },
    openedLessons: new Set(),
    lockedSubtopics: [],
    outcome: noOutcome,
    origin: params.parent ?? '',
    result: { wordsCount: 0, correctAnswers: 0, isRepetition: true },
    wordsCountSession: 0,
    correctAnswersSession: 0,
    rankingPoints: 0,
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
