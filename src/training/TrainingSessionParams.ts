import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import type { WordModel } from '#/core/records/WordModel'
import type { SubtopicRow } from '#/storage/catalogue'
import type { Points } from '#/storage/courseProgress'
import { getCurrentLocale } from '#/texts/texts'

/** From where a training is opened. The texts also go to analytics. */
export const TrainingOrigins = {
  PARENT: {
    SUBTOPIC_DETAILS: 'Subtopic Details',
    SUBTOPICS_OVERVIEW: 'Subtopic Overview',
    TOPICS_OVERVIEW: 'Topic Overview',
    FIRST_TRAINING: 'First Training Screen',
    MILESTONE_POPUP: 'Milestone Popup',
    MILESTONE_TICKER: 'Milestone Ticker Event',
    TRAINING_TRIGGER: 'Training Trigger',
    PUSH_NOTIFICATION: 'Push Notification',
  },
} as const

/** A name by interface language, or 'default'. */
export type NameMap = Readonly<Record<string, string>> & { readonly default: string }

/** In the interface's language. */
export const nameOf = (names: NameMap): string => names[getCurrentLocale()] || names.default

/** A subtopic as screens have it: with the learner's progress, and why it can't be opened yet. */
export interface CourseSubtopic extends SubtopicRow, Partial<Points> {
  name: NameMap
  imagePath?: string | null
  locked?: boolean
  lockedReason?: string
  lockedTitle?: NameMap | string
  lockedReasonSubtopic?: CourseSubtopic
}

/** Whether it is a video, audio or article lesson, or one of exercises, in place of words. */
export const isLesson = ({ video, audio, article, exercise }: SubtopicRow): boolean =>
  Boolean(video || audio || article || exercise)

/** Stands for none. */
export const emptySubtopic: CourseSubtopic = {
  id: '',
  imagePath: '',
  languageTitle: '',
  topicId: '',
  name: { default: '' },
  created: -1,
  lastModified: -1,
  ordering: -1,
}

/** What a training is opened with. */
export interface TrainingSessionParams {
  /** The active course, if missing. */
  language?: UserLanguageModel
  parent?: string
  /** Opened at once as the first round, in place of words. */
  multimediaSubtopic?: CourseSubtopic | null
  /** Trained first. */
  selectedWords?: readonly WordModel[]
  /** With `selectedWords`: the session measures its progress against them. */
  key?: string
  /** Restricts repetitions and new sets to a topic, by its default name. */
  topic?: string
  subtopic?: NameMap
  /** The first round trains `subtopic` itself. */
  jumpToSubtopic?: boolean
  onlyRepetitions?: boolean
  skipIntroScreen?: boolean
  personalCourse?: boolean
  /** The course has no subtopics. */
  linearCourse?: boolean
}
