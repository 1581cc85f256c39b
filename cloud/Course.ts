import fs from 'node:fs'
import path from 'node:path'
import { unzipSync } from 'fflate'
import type { SampleContent } from '../local-cloud/content/readContent'
import type { Fields } from '../local-cloud/documentValues'
import type { Files } from './archives'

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
  pictures: Files
  sounds: Files
  /** In so many further archives come the pictures, and the sounds. */
  packages: number
}

/** Files that only the words of a course name. They get new names with each version. */
export const filesOf = (nodes: CourseNodes = {}): string[] =>
  Object.values(nodes)
    .flatMap((titles) => Object.values(titles))
    .flatMap(({ Versions }) => Object.values(Versions?.current ?? {}))
    .flatMap((file) => (typeof file === 'object' ? Object.values(file) : String(file)))

export const rowsOf = ({ current }: CourseNode): Row[] => Object.values(current ?? {}).filter((row) => row !== null)

/** Devices find the words of a topic by its name, which stands in each of them. Editors need only write it once. */
function placesOf({ Topics = {}, Subtopics = {} }: SampleContent['documents'], course: string) {
  const places = new Map<string, Pick<Row, 'Topic' | 'Subtopic'>>()
  for (const { languageTitle, topicId, name, words = [] } of Object.values(Subtopics) as Subtopic[]) {
    const topic = (Topics as Record<string, Named>)[topicId]
    if (languageTitle !== course || !topic?.name || !name) continue
    for (const id of words) places.set(`${id}`, { Topic: topic.name.default, Subtopic: name.default })
  }
  return places
}

/** Rejects when the catalogue has a course without words or files. */
export function readCourse({ database, documents, filesFolder }: SampleContent, entry: Fields): Course {
  const { language, title, version = 0 } = entry as Fields & Pick<Course, 'language' | 'title' | 'version'>
  const node = (database.Words as CourseNodes | undefined)?.[language]?.[title]
  const files = node?.Versions?.current
  if (!files) throw new Error(`${language} ${title}: database.json has nothing of it below "Words"`)
  const places = placesOf(documents, language + title)
  const unpack = (archive?: string): Files =>
    archive ? unzipSync(new Uint8Array(fs.readFileSync(path.join(filesFolder, archive)))) : {}
  return {
    ...{ language, title, version },
    words: rowsOf(node).map((row) => ({ ...row, ...places.get(`${row.ID}`) })),
    pictures: unpack(files.ImagesPath),
    sounds: unpack(files.SoundsPath),
    packages: Object.keys(files.PackageImagesPaths ?? {}).length,
  }
}

/** Words that have left the course, by their numbers. */
function goneFrom(node: CourseNode): Map<number, string> {
  const { Versions = {}, ...lists } = node
  const gone = new Map<number, string>()
  for (const name of Object.keys(Versions))
    for (const { ID, Word, Deleted } of Object.values((lists as Record<string, Row[] | undefined>)[name] ?? {}))
      if (Deleted) gone.set(ID, Word)
  for (const { ID } of rowsOf(node)) gone.delete(ID)
  return gone
}

/** What would cost learners their progress, or have their devices load the course again and again. */
export function findFaults({ language, title, words, pictures, sounds }: Course, published: CourseNode = {}): string[] {
  const faults: string[] = []
  const gone = goneFrom(published)
  const numbers = new Map<number, string>()
  const texts = new Map<string, number>()
  const files = new Set(Object.keys({ ...pictures, ...sounds }))
  for (const { ID, Word, Phrase, Picture, Soundfile, SoundfileSentence } of words) {
    const tell = (fault: string) => faults.push(`${language} ${title}: "${Word}" ${fault}`)
    if (!Number.isSafeInteger(ID) || ID < 1) tell('has no number as its ID')
    else if (numbers.has(ID)) tell(`has the ID of "${numbers.get(ID)}", ${ID}`)
    else if (gone.has(ID) && gone.get(ID) !== Word) tell(`has the ID of "${gone.get(ID)}", which is gone, ${ID}`)
    numbers.set(ID, Word)
    const text = `${Word}\n${Phrase}`
    if (texts.has(text)) tell(`stands there twice with the same sentence, as ${texts.get(text)} and ${ID}`)
    texts.set(text, ID)
    const missing = [Picture, Soundfile, SoundfileSentence].filter((name) => name && !files.has(`${name}`))
    if (missing.length > 0) tell(`lacks ${missing.join(', ')} in the course's archives`)
  }
  return faults
}
