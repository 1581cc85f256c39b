import { AppConfig } from '#/core/AppConfig'
import { readText, removeEntries } from '../entries'
import type { LocalDatabaseService } from '../LocalDatabaseService'
import { COLUMNS, type ProgressRow, progressDatabase, userDatabase } from '../schema'
import { type Agreement, newAgreement, readAgreement, writeAgreement } from './agreed'
import { type CourseFields, courseKey, type DayRow, readUserData } from './userData'
import { changeWords } from './words'

const { TABLE_NAME_SESSIONS, TABLE_NAME_USER_PROGRESS } = AppConfig

/** Where devices noted what was unsent before they remembered what was agreed. */
export const FORMER_ENTRIES = ['coursesToUpload', 'lastUpload']

interface Note {
  language: string
  title: string
  progress?: number
  added?: number
  switched?: number[]
}

/** None when the list can't be read any more: then each course may have something to send. */
async function readNotes(userId: number): Promise<Note[] | undefined> {
  const text = await readText(`coursesToUpload${userId}`)
  try {
    return Object.values(JSON.parse(text ?? '{}') ?? {})
  } catch {
    return undefined
  }
}

/** Marks the words of a course that the cloud may lack. */
async function markWords({ databaseConnector }: LocalDatabaseService, userId: number, note: Note): Promise<void> {
  const switched = new Set(note.switched)
  await databaseConnector.changeDatabase(progressDatabase(userId, note.language + note.title), (store) => {
    if (!store.tableExists(TABLE_NAME_USER_PROGRESS)) return
    changeWords(store, (Change) =>
      store.update<ProgressRow>(TABLE_NAME_USER_PROGRESS, {}, (row) =>
        switched.has(Number(row.WordID)) ? { ...row, Change, Switched: Change } : { ...row, Change },
      ),
    )
  })
}

/** The days of training lay in the databases of the courses. */
async function readDays({ databaseConnector }: LocalDatabaseService, userId: number, courses: readonly CourseFields[]) {
  const days: DayRow[] = []
  for (const { Language, Title } of courses) {
    const database = progressDatabase(userId, Language + Title)
    const rows = await databaseConnector.queryTable<DayRow>(database, TABLE_NAME_SESSIONS).catch(() => [])
    for (const row of rows) days.push({ Language, Title, Date: row.Date, SessionCount: row.SessionCount })
  }
  return days
}

/**
 * Gives a device from before there was an agreement its first one: what it has counts as agreed, but for what was noted
 * as unsent.
 */
export async function moveOver(service: LocalDatabaseService, userId: number, account: string): Promise<Agreement> {
  const { databaseConnector } = service
  const database = userDatabase(userId)
  const courses = Object.values(readUserData(await databaseConnector.openDatabase(database)).courses ?? {})
  const noted = await readNotes(userId)
  const notes =
    noted ?? courses.map(({ Language, Title }) => ({ language: Language, title: Title, progress: 1, added: 1 }))
  for (const note of notes) if (note.progress) await markWords(service, userId, note)
  const days = await readDays(service, userId, courses)
  const Mark = Number(await readText(`lastUpload${userId}`)) || null

  const moved = await databaseConnector.changeDatabase(database, (store) => {
    const present = readAgreement(store)
    if (present) return present
    store.createTable(TABLE_NAME_SESSIONS, COLUMNS.SESSIONS)
    for (const day of days) store.insert(TABLE_NAME_SESSIONS, day)
    const Data = readUserData(store)
    const added = new Set(notes.filter((note) => note.added).map((note) => `${note.language}/${note.title}`))
    const known = Object.entries(Data.courses ?? {}).filter(([, course]) => !added.has(courseKey(course)))
    const first = newAgreement(account, {
      Data: { ...Data, courses: Object.fromEntries(known) },
      Mark,
      Beginning: 'old',
    })
    writeAgreement(store, first)
    return first
  })
  await removeEntries(FORMER_ENTRIES.map((name) => name + userId))
  return moved
}
