import type { SubtopicRow } from '#/storage/catalogue'
import type { Points } from '#/storage/courseProgress'
import type { Localized } from '#/texts/localized'

/** A subtopic as screens have it: with the learner's progress, and why it can't be opened yet. */
export interface CourseSubtopic extends SubtopicRow, Partial<Points> {
  locked?: boolean
  lockedReason?: string
  lockedTitle?: Localized | string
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
  lastModified: -1,
  ordering: -1,
}
