import type { SampleContent } from '../local-cloud/content/readContent'
import { readBytes } from '../local-cloud/content/readFiles'
import type { Fields } from '../local-cloud/documentValues'
import { readZipEntries, type ZipEntry } from '../src/platform/zipEntries'
import type { Files } from './archives'
import { keyOf } from './documentChanges'

export interface Row {
  ID: number
  Word: string
  [column: string]: unknown
}

interface Named {
  name?: { default: string }
}

interface Subtopic extends Named {
  languageTitle: string
  topicId: string
  words?: (string | number)[]
}

interface WordsVersion {
  Number: number
  WordsPath: string
  ImagesPath?: string
  SoundsPath?: string
  PackageImagesPaths?: Record<string, string>
  PackageSoundsPaths?: Record<string, string>
}

/** What the database has of a course. */
export interface CourseNode {
  current?: (Row | null)[] | Record<string, Row>
  /** "current" is the whole course, the others are what has changed with them. */
  Versions?: Record<string, WordsVersion>
  /** Tells which pictures and sounds the newest version has. */
  Files?: string
}

/** By the languages and titles of the courses. */
export type CourseNodes = Record<string, Record<string, CourseNode>>

/** A course as its editors have it. */
export interface Course {
  language: string
  title: string
  version: number
  words: Row[]
  /** Where the editors have them. */
  wordsFile: string
  pictures: Files
  sounds: Files
  /** How many further archives the pictures come in, and the sounds. */
  packages: number
}

/** Files that only the words of a course name. They get new names with each version. */
export function filesOfCourse({ Versions }: CourseNode): string[] {
  const { Number: _, ...files } = Versions?.current ?? {}
  return Object.values(files).flatMap((file) => (typeof file === 'object' ? Object.values(file) : file || []))
}

export const filesOf = (nodes: CourseNodes = {}): string[] =>
  Object.values(nodes)
    .flatMap((titles) => Object.values(titles))
    .flatMap(filesOfCourse)

export const rowsOf = ({ current }: CourseNode): Row[] => Object.values(current ?? {}).filter((row) => row !== null)

/** Each word's topic and subtopic, as devices look for them in the word. Editors need only write them once. */
function placesOf({ Topics = {}, Subtopics = {} }: SampleContent['documents'], course: string) {
  const places = new Map<string, Pick<Row, 'Topic' | 'Subtopic'>>()
  for (const { languageTitle, topicId, name, words = [] } of Object.values(Subtopics) as Subtopic[]) {
    const topic = (Topics as Record<string, Named>)[topicId]
    if (languageTitle !== course || !topic?.name || !name) continue
    for (const id of words) places.set(`${id}`, { Topic: topic.name.default, Subtopic: name.default })
  }
  return places
}

/** Beside each file, a Mac packs what only the Mac itself reads, as "__MACOSX/._dog.png" and ".DS_Store". */
const isOfMac = ({ name }: ZipEntry) => /^__MACOSX|(^|\/)\./.test(name)

/** Between 0 and 1, a course is still being made, and devices leave it out. */
export const isDraft = (version: unknown) => Number(version) > 0 && Number(version) < 1

/** Rejects when the catalogue has a course that the database has nothing of. */
function filesFor({ database }: SampleContent, { language, title }: Fields) {
  const node = (database.Words as CourseNodes | undefined)?.[`${language}`]?.[`${title}`]
  const files = node?.Versions?.current
  if (!files) throw new Error(`${language} ${title}: database.json has nothing of it below "Words"`)
  return { node, files }
}

/** The words as devices get them. */
export function readWords(content: SampleContent, entry: Fields): Row[] {
  const places = placesOf(content.documents, keyOf(entry))
  return rowsOf(filesFor(content, entry).node).map((row) => {
    // Spreadsheets write empty cells so, and the database keeps none.
    const filled = Object.entries(row).filter(([, value]) => value !== null)
    return { ...(Object.fromEntries(filled) as Row), ...places.get(`${row.ID}`) }
  })
}

export function readCourse(content: SampleContent, entry: Fields): Course {
  const { language, title, version = 0 } = entry as Fields & Pick<Course, 'language' | 'title' | 'version'>
  const { files } = filesFor(content, entry)
  const unpack = (archive?: string): Files => {
    if (!archive) return {}
    const file = readBytes(content.filesFolder, archive)
    try {
      const entries = readZipEntries(file).filter((entry) => !isOfMac(entry))
      return Object.fromEntries(entries.map(({ name, unpack }) => [name.normalize('NFC'), unpack()]))
    } catch (error) {
      throw new Error(`${archive}: ${(error as Error).message}`)
    }
  }
  return {
    ...{ language, title, version },
    words: readWords(content, entry),
    wordsFile: files.WordsPath,
    pictures: unpack(files.ImagesPath),
    sounds: unpack(files.SoundsPath),
    packages: Object.keys(files.PackageImagesPaths ?? {}).length,
  }
}

/** The changes that each version told devices of: whole words, and the numbers of removed ones. */
export function changesOf(node: CourseNode): Record<string, Row[]> {
  const { Versions = {}, ...lists } = node as CourseNode & Record<string, Row[] | undefined>
  const names = Object.keys(Versions).filter((name) => name !== 'current')
  return Object.fromEntries(names.map((name) => [name, Object.values(lists[name] ?? {})]))
}

/** Words that have left the course. */
export function withdrawnFrom(node: CourseNode): Row[] {
  const present = new Set(rowsOf(node).map(({ ID }) => ID))
  const rows = Object.values(changesOf(node)).flat()
  return rows.filter(({ ID, Deleted }) => Deleted && !present.has(ID))
}
