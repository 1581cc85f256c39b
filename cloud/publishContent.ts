import type { SampleContent } from '../local-cloud/content/readContent'
import type { CourseNodes } from './Course'
import { addWithdrawn, type Collections, dropMissingWords, keyOf, listChanges } from './documentChanges'
import { writeFiles } from './files'
import { isSame } from './isSame'
import type { Owner } from './Owner'
import type { Published } from './Published'
import { publishCourses } from './publishCourses'
import { raiseNumbers } from './raiseNumbers'

interface Options {
  /** Which parts of the folder's database belong to everybody. */
  isShared: (part: string) => boolean
  /** Those of the folder's files that go into the cloud as they are. */
  files?: { names: string[]; read: (name: string) => Uint8Array }
  /** Rejects when nothing is to be sent. */
  check?: (content: SampleContent, published: Published) => Promise<void>
  report?: (done: string) => void
}

async function readAll<Value>(names: string[], read: (name: string) => Promise<Value>) {
  const values: Record<string, Value> = {}
  for (const name of names) values[name] = await read(name)
  return values
}

/** Word lists that belong to no course, as those of quizzes, by their paths. */
function listOthers(nodes: CourseNodes, courses: Collections[string]) {
  const known = new Set(Object.values(courses).map(keyOf))
  const lists = Object.entries(nodes).flatMap(([group, entries]) =>
    Object.entries(entries).map(([name, list]) => ({ group, name, list })),
  )
  return lists.filter(({ group, name }) => !known.has(group + name))
}

/**
 * Brings what editors have changed into a cloud, and has devices hear of it. Files come first, then the database, then the
 * documents with the numbers that devices look at: what breaks off on the way shows on no device, and is just done again.
 */
export async function publishContent(owner: Owner, folder: SampleContent, options: Options) {
  const { isShared, files, check, report = () => {} } = options
  const collections = { Courses: {}, Subtopics: {}, ...folder.documents } as Collections
  const content = { ...folder, documents: collections }
  const { Words = {}, ...database } = Object.fromEntries(
    Object.entries(content.database).filter(([part]) => isShared(part)),
  )
  const published = await readAll([...Object.keys(database), 'Words'], owner.readDatabase)
  const documents = await readAll(Object.keys(collections), owner.readDocuments)
  const nodes = (published.Words ?? {}) as CourseNodes

  await check?.(content, { database: published, documents })

  if (files) await writeFiles(owner, files.names, files.read)
  report(`${files?.names.length ?? 0} files`)
  const courses = await publishCourses(owner, content, { nodes, catalogue: documents.Courses }, report)
  const Subtopics = dropMissingWords(collections.Subtopics, courses.words)
  const complete = addWithdrawn({ ...collections, Subtopics, Courses: courses.catalogue }, documents)

  const { values } = courses
  const numbered = { ...database, SyncVersions: raiseNumbers(database, published, complete.Courses) }
  for (const [part, value] of Object.entries(numbered)) if (!isSame(value, published[part])) values[part] = value
  for (const { group, name, list } of listOthers(Words as CourseNodes, complete.Courses))
    if (!isSame(list, nodes[group]?.[name])) values[`Words/${group}/${name}`] = list
  if (Object.keys(values).length > 0) await owner.writeDatabase(values)
  const parts = new Set(Object.keys(values).map((place) => place.split('/')[0]))
  report(`in the database: ${[...parts].join(', ') || 'nothing new'}`)

  const changes = listChanges(complete, documents)
  if (changes.length > 0) await owner.writeDocuments(changes)
  for (const { collection, fields } of changes)
    if (collection === 'Courses' && (fields.available as string[]).length === 0)
      report(`${fields.language} ${fields.title}: not offered any more`)
  report(`${changes.length} documents`)
}
