import type { SampleContent } from '../local-cloud/content/readContent'
import type { Fields } from '../local-cloud/documentValues'
import { type CourseNode, type CourseNodes, isDraft, readCourse } from './Course'
import { type Collection, keyOf } from './documentChanges'
import { writeFiles } from './files'
import { nextVersion } from './nextVersion'
import type { Owner } from './Owner'

/** The highest number that a course has had in the cloud. */
function lastNumber({ Versions = {} }: CourseNode, entry: Fields | undefined): number {
  const numbers = [entry?.version, ...Object.values(Versions).map((version) => version.Number)]
  return numbers.reduce<number>((highest, number) => Math.max(highest, Number(number) || 0), 0)
}

/**
 * Stores the files of every course that has changed. Returns what then goes into the database, the catalogue with the
 * new versions, and the words of each course.
 */
export async function publishCourses(
  owner: Owner,
  content: SampleContent,
  published: { nodes: CourseNodes; catalogue: Collection },
  report: (done: string) => void,
) {
  const values: Record<string, unknown> = {}
  const catalogue: Collection = {}
  const words: Record<string, Set<string>> = {}
  const stored = new Set<string>()
  for (const folder of ['Words/', 'Images/', 'Sounds/'])
    for (const name of Object.keys(await owner.readChecksums(folder))) stored.add(name)
  for (const [id, entry] of Object.entries(content.documents.Courses as Collection)) {
    const course = readCourse(content, entry)
    const node = published.nodes[course.language]?.[course.title] ?? {}
    const last = lastNumber(node, published.catalogue[id])
    const next = nextVersion(course, node, last, stored)
    if (next) {
      await writeFiles(owner, Object.keys(next.files), (name) => next.files[name])
      Object.assign(values, next.values)
      report(next.summary)
    }
    const version = isDraft(course.version) ? course.version : (next?.number ?? last)
    catalogue[id] = { ...entry, version, items: course.words.length }
    words[keyOf(entry)] = new Set(course.words.map(({ ID }) => `${ID}`))
  }
  return { values, catalogue, words }
}
