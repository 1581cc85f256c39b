import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import type { WordModel } from '#/core/records/WordModel'
import type { Localized } from '#/texts/localized'
import type { CourseSubtopic } from './topics/subtopic'

/** From where a training is opened. The texts also go to analytics. */
export const TrainingOrigins = {
  SUBTOPIC_DETAILS: 'Subtopic Details',
  SUBTOPICS_OVERVIEW: 'Subtopic Overview',
  TOPICS_OVERVIEW: 'Topic Overview',
  FIRST_TRAINING: 'First Training Screen',
  MILESTONE_POPUP: 'Milestone Popup',
  MILESTONE_TICKER: 'Milestone Ticker Event',
  TRAINING_TRIGGER: 'Training Trigger',
  PUSH_NOTIFICATION: 'Push Notification',
} as const

/** What a training is opened with. */
export interface TrainingSessionParams {
  /** The active course, if missing. */
  language?: UserLanguageModel
  /** One of `TrainingOrigins`. */
  parent?: string
  /** Opened at once as the first round, in place of words. */
  multimediaSubtopic?: CourseSubtopic | null
  /** Trained first; in a course without subtopics, the schedule chooses the words. */
  selectedWords?: readonly WordModel[]
  /** With `selectedWords`: the session measures its progress against them. */
  key?: string
  /** Restricts repetitions and new sets to a topic, by its default name. */
  topic?: string
  subtopic?: Localized
  /** The first round trains `subtopic` itself. */
  jumpToSubtopic?: boolean
  /**
   * True where the learner asks for due words, false where they ask for new ones. By default, due words come first, unless
   * there are only a few.
   */
  onlyRepetitions?: boolean
  skipIntroScreen?: boolean
  personalCourse?: boolean
}
