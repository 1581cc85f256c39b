import { AppConfig } from '#/core/AppConfig'
import { changeText } from './entries'
import { parseJson, readJson, toJson, writeJson } from './keyValueEntries'
import { type ProgressRow, userDatabase } from './schema'
import { TableStore } from './TableStore'

/** What is still to be uploaded of a course, each part with the time of the last change that it waits with. */
export interface CourseToUpload {
  language: string
  title: string
  progress?: number
  sessions?: number
  /** The course itself is new. */
  added?: number
  /** The words that were switched off, on or back to their start. */
  switched?: number[]
}

type Part = 'progress' | 'sessions' | 'added'
type Waiting = Record<string, CourseToUpload>

export const COURSES_TO_UPLOAD = 'coursesToUpload'

const entry = (userId: number) => `${COURSES_TO_UPLOAD}${userId}`
const member = (language: string, title: string) => `${language}/${title}`

/** In place of a list that can't be read any more: each of the user's courses may have something to send. */
async function listAll(userId: number): Promise<Waiting> {
  const store = await TableStore.open(userDatabase(userId))
  const { TABLE_NAME_USER_LANGUAGES } = AppConfig
  const rows = store.tableExists(TABLE_NAME_USER_LANGUAGES)
    ? store.look<{ Language: string; Title: string }>(TABLE_NAME_USER_LANGUAGES)
    : []
  return Object.fromEntries(
    rows.map(({ Language: language, Title: title }) => [
      member(language, title),
      { language, title, progress: 1, sessions: 1, added: 1 },
    ]),
  )
}

async function repaired<Result>(userId: number, work: () => Promise<Result>): Promise<Result> {
  try {
    return await work()
  } catch (error) {
    if (!(error instanceof SyntaxError)) throw error
    await writeJson(entry(userId), await listAll(userId))
    return work()
  }
}

/**
 * The courses with answers that the cloud doesn't have yet. Without this list, answers given offline would be lost as
 * soon as another course's upload makes the cloud's totals look complete.
 */
export const getCoursesToUpload = async (userId: number): Promise<CourseToUpload[]> =>
  Object.values(await repaired(userId, () => readJson<Waiting>(entry(userId), {})))

export const getCourseToUpload = async (
  userId: number,
  language: string,
  title: string,
): Promise<CourseToUpload | undefined> =>
  (await getCoursesToUpload(userId)).find((course) => course.language === language && course.title === title)

function change(
  userId: number,
  language: string,
  title: string,
  changed: (course: CourseToUpload) => CourseToUpload | null,
): Promise<void> {
  return repaired(userId, () =>
    changeText(entry(userId), (text) => {
      const { [member(language, title)]: present = { language, title }, ...others } = parseJson<Waiting>(text, {})
      const course = changed(present)
      if (!course) return null
      const isDone = !course.progress && !course.sessions && !course.added
      return toJson(isDone ? others : { ...others, [member(language, title)]: course })
    }),
  )
}

// Later than the last change in any case, so that an upload under way doesn't count for this one.
const later = (time = 0) => Math.max(Date.now(), time + 1)

export const noteCourseToUpload = (
  userId: number,
  language: string,
  title: string,
  switchedWords: readonly number[] = [],
): Promise<void> =>
  change(userId, language, title, (course) => {
    const time = later(course.progress)
    const switched = [...new Set([...(course.switched ?? []), ...switchedWords])]
    return { ...course, progress: time, sessions: time, switched: switched.length > 0 ? switched : undefined }
  })

export const noteCourseAdded = (userId: number, language: string, title: string): Promise<void> =>
  change(userId, language, title, (course) => ({ ...course, added: later(course.added) }))

export const forgetCourseAdded = (userId: number, language: string, title: string): Promise<void> =>
  change(userId, language, title, (course) => (course.added ? { ...course, added: undefined } : null))

/** Takes a part off the list, unless there were changes since `course` was read from it. */
export const noteCourseUploaded = (userId: number, course: CourseToUpload, part: Part): Promise<void> =>
  change(userId, course.language, course.title, (present) => {
    if (!present[part] || present[part] !== course[part]) return null
    return { ...present, [part]: undefined, ...(part === 'progress' && { switched: undefined }) }
  })

/**
 * Rows from the cloud, but for the words that this device has brought further without telling it, and for those that it
 * has switched.
 */
export function keepUnsentSteps(
  restored: readonly ProgressRow[],
  unsent: readonly Readonly<ProgressRow>[],
  switched: readonly number[] = [],
): Readonly<ProgressRow>[] {
  const known = new Map(restored.map((row) => [row.WordID, row]))
  const isSwitched = new Set(switched)
  const own = unsent.filter(({ WordID, Phase, DueDate }) => {
    const row = known.get(WordID)
    if (!row || isSwitched.has(Number(WordID))) return true
    return Phase > row.Phase || (Phase === row.Phase && DueDate > row.DueDate)
  })
  const ownIds = new Set(own.map(({ WordID }) => WordID))
  return [...restored.filter(({ WordID }) => !ownIds.has(WordID)), ...own]
}
