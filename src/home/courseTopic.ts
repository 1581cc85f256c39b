import type { TopicPoints } from '#/storage/courseProgress'
import type { Localized } from '#/texts/localized'

/** A topic as screens have it: with the learner's progress, and why it can't be opened yet. */
export interface CourseTopic extends Partial<TopicPoints> {
  id: string
  name: Localized
  imagePath?: string | null
  preRequisites?: unknown
  locked?: boolean
  lockedTitle?: string
  lockedReasonTopic?: CourseTopic
  /** What it holds, by kind. */
  items?: number
  videoSeconds?: number
  audioSeconds?: number
  articles?: number
}
