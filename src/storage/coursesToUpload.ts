import { changeText } from './entries'
import { parseJson, readJson, toJson } from './keyValueEntries'
import type { ProgressRow } from './schema'

/** What is still to be uploaded of a course, each with the time of the last answer that it waits with. */
export interface CourseToUpload {
  language: string
  title: string
  progress?: number
  sessions?: number
}

type Waiting = Record<string, CourseToUpload>

const entry = (userId: number) => `coursesToUpload${userId}`
const member = (language: string, title: string) => `${language}/${title}`

/**
 * The courses with answers that the cloud doesn't have yet. Without this list, answers given offline would be lost as
 * soon as another course's upload makes the cloud's totals look complete.
 */
export const getCoursesToUpload = async (userId: number): Promise<CourseToUpload[]> =>
  Object.values(await readJson<Waiting>(entry(userId), {}))

/** Whether the cloud lacks answers given in a course. */
export const hasUnsentProgress = async (userId: number, language: string, title: string): Promise<boolean> =>
  (await getCoursesToUpload(userId)).some(
    (course) => course.language === language && course.title === title && course.progress,
  )

export function noteCourseToUpload(userId: number, language: string, title: string): Promise<void> {
  return changeText(entry(userId), (text) => {
    const waiting = parseJson<Waiting>(text, {})
    const name = member(language, title)
    // Later than the last answer in any case, so that an upload under way doesn't count for this one.
    const time = Math.max(Date.now(), (waiting[name]?.progress ?? 0) + 1)
    return toJson({ ...waiting, [name]: { language, title, progress: time, sessions: time } })
  })
}

/** Takes a part off the list, unless there were answers since `course` was read from it. */
export function noteCourseUploaded(
  userId: number,
  course: CourseToUpload,
  part: 'progress' | 'sessions',
): Promise<void> {
  return changeText(entry(userId), (text) => {
    const { [member(course.language, course.title)]: present, ...others } = parseJson<Waiting>(text, {})
    if (!present || present[part] !== course[part]) return null
    const rest = { ...present, [part]: undefined }
    const isDone = !rest.progress && !rest.sessions
    return toJson(isDone ? others : { ...others, [member(course.language, course.title)]: rest })
  })
}

/** Rows from the cloud, but for the words that this device has brought further without telling it. */
export function keepUnsentSteps(
  restored: readonly ProgressRow[],
  unsent: readonly Readonly<ProgressRow>[],
): Readonly<ProgressRow>[] {
  const known = new Map(restored.map((row) => [row.WordID, row]))
  const further = unsent.filter(({ WordID, Phase, DueDate }) => {
    const row = known.get(WordID)
    return !row || Phase > row.Phase || (Phase === row.Phase && DueDate > row.DueDate)
  })
  const own = new Set(further.map(({ WordID }) => WordID))
  return [...restored.filter(({ WordID }) => !own.has(WordID)), ...further]
}
