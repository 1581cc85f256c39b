import type { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { type Localized, localized } from '#/texts/localized'
import type { CourseSubtopic } from './subtopic'

interface Prerequisite {
  topicId?: string
  subtopicId?: string
  /** The share of the points to reach there. */
  requiredProgress: number
}

/** A topic or a subtopic with the learner's points. */
export interface Lockable {
  id: string
  progress?: number
  maxProgress?: number
  preRequisites?: unknown
}

/** Returns the locked items of a list, each with the item that opens it. */
export function findLocks<Item extends Lockable>(items: readonly Item[]): Map<Item, Item> {
  const byId = new Map(items.map((item) => [item.id, item]))
  const locks = new Map<Item, Item>()
  for (const item of items) {
    const rule = (item.preRequisites as { requiredProgress?: Prerequisite } | null | undefined)?.requiredProgress
    const before = rule && byId.get(rule.subtopicId || rule.topicId || '')
    if (!rule || !before?.maxProgress || before.progress === undefined) continue
    if (before.progress / before.maxProgress < rule.requiredProgress) locks.set(item, before)
  }
  return locks
}

/** Notes on each item whether it is locked, and why. `reasonField` gets what opens it. */
export function markLocks<Item extends Lockable>(items: Item[], reasonField: string): Item[] {
  const locks = findLocks(items)
  for (const item of items) {
    // Items locked before a training may be open now.
    for (const field of ['locked', 'lockedReason', 'lockedTitle', reasonField]) Reflect.deleteProperty(item, field)
    const before = locks.get(item)
    if (!before) continue
    const lockedTitle = localized((before as { name?: Localized }).name)
    Object.assign(item, { locked: true, lockedReason: 'progress', lockedTitle, [reasonField]: before })
  }
  return items
}

/** The subtopics of a course, or of one of its topics, with the learner's points and with locks. */
export async function loadSubtopics(
  database: LocalDatabaseService,
  userId: number,
  course: string,
  topicId?: string,
): Promise<CourseSubtopic[]> {
  const rows = await database.getSubtopics(course, topicId)
  const subtopics = await database.addSubtopicProgress(userId, course, rows)
  return markLocks(subtopics, 'lockedReasonSubtopic')
}
