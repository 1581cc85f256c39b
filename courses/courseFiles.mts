import { existsSync, readFileSync } from 'node:fs'
import path from 'node:path'
import { archive, archiveInParts, type Files, hashesOf } from '../cloud/archives.ts'
import { speak } from '../local-cloud/functions/synthesiser.ts'
import { makeLesson } from './courseLessons.mts'
import { type Course, courseKey, type Topic } from './courses.mts'
import { type Group, plain, readGroup, taughtWord, type Word } from './lib/groups.mts'
import { columnOf, INTERFACE_LANGUAGES, SENTENCES_OF } from './lib/languages.mts'
import { contentFolder, readable, store } from './lib/output.mts'
import { png, tile } from './lib/pictures.mts'
import { titleMap } from './names.mts'

const PICTURE_SIZE = 480

/** A row of a word list, as the cloud delivers it. */
export interface Row {
  ID: number
  [column: string]: string | number | boolean
}

interface Place {
  Package: number
  Topic: string
  Subtopic: string
}

export interface WordRow extends Row, Place {
  Word: string
  Phrase: string
  Picture: string
  Soundfile: string
  SoundfileSentence: string
}

export interface Entry {
  row: WordRow
  word: Word
  group: Group
  topic: Topic
}

interface Stored {
  Words: Record<string, Record<string, { LastID?: number } | undefined> | undefined>
}

/** The highest number that a word of the course had: those of removed words aren't reused. */
function lastNumber({ language, title }: Course): number {
  const file = path.join(contentFolder, 'database.json')
  if (!existsSync(file)) return 0
  const { Words }: Stored = JSON.parse(readFileSync(file, 'utf8'))
  return Words[language]?.[title]?.LastID ?? 0
}

/** A course's words. Learners know them by their numbers, so each keeps the one that it had in the last build. */
export function listWords(course: Course): Entry[] {
  const file = path.join(contentFolder, 'files', wordsPath(course))
  const before: WordRow[] = existsSync(file) ? JSON.parse(readFileSync(file, 'utf8')) : []
  const numbers = new Map(before.map(({ ID, Soundfile }) => [Soundfile, ID]))
  let highest = Math.max(lastNumber(course), ...numbers.values())
  const entries: Entry[] = []
  let wordPackage = 0
  for (const topic of course.topics) {
    for (const id of topic.groups) {
      const group = readGroup(id)
      wordPackage++
      for (const word of group.words) {
        const row = makeRow(course, word, numbers.get(soundOf(word)) ?? ++highest, {
          Package: wordPackage,
          Topic: topic.title.en,
          Subtopic: group.title.en,
        })
        entries.push({ row, word, group, topic })
      }
    }
  }
  return entries
}

const soundOf = (word: Word) => `${word.key}.mp3`

export function makeRow(course: Course, word: Word, id: number, { Package, Topic, Subtopic }: Place): WordRow {
  const sentences = (course.code === 'en' && word.englishSentences) || word.sentences
  const sentence = sentences[course.code]
  const row: WordRow = {
    ID: id,
    Level: 1,
    Package,
    Topic,
    Subtopic,
    Word: taughtWord(word.names, course.code),
    Phrase: sentence,
    PhraseWord: sentence.split('#')[1],
    Soundfile: soundOf(word),
    SoundfileSentence: `${word.key}_s.mp3`,
    Picture: `${word.key}.png`,
  }
  if (course.monoLingual) return { ...row, Definition: word.definition ?? '' }
  for (const code of INTERFACE_LANGUAGES) {
    if (code === course.code) continue
    row[`Trans${columnOf(code)}`] = word.names[code] ?? word.names.en
    const translated = sentences[SENTENCES_OF[code] ?? code]
    if (translated) row[`Phrase${columnOf(code)}`] = plain(translated)
  }
  return row
}

export const drawPictures = (entries: Entry[]): Files =>
  Object.fromEntries(entries.map(({ row, word }) => [row.Picture, png(tile(word.picture, row.Package), PICTURE_SIZE)]))

export async function speakWords({ voice }: Course, entries: Pick<Entry, 'row'>[]): Promise<Files> {
  const files: Files = {}
  for (const { row } of entries) {
    files[row.Soundfile] = await speak(voice, row.Word)
    files[row.SoundfileSentence] = await speak(voice, plain(row.Phrase))
  }
  return files
}

/** A course's words, pictures and sounds, as the database lists them for devices and for the next upload. */
export function storeCourse(course: Course, entries: Entry[], pictures: Files, sounds: Files) {
  const { version, packages } = course
  const current = {
    Number: version,
    WordsPath: store(wordsPath(course), readable(entries.map(({ row }) => row))),
    ImagesPath: store(packagePath(course, 'Images'), archive(pictures)),
    SoundsPath: store(packagePath(course, 'Sounds'), archive(sounds)),
  }
  const parts = packages && {
    PackageImagesPaths: storeParts(course, 'Images', pictures, packages),
    PackageSoundsPaths: storeParts(course, 'Sounds', sounds, packages),
  }
  return {
    Versions: { current: { ...current, ...parts } },
    Files: hashesOf({ ...pictures, ...sounds }),
    LastID: Math.max(lastNumber(course), ...entries.map(({ row }) => row.ID)),
  }
}

const wordsPath = ({ language, title }: Course) => `Words/${language}/${title}.json`

const packagePath = ({ language, title }: Course, kind: 'Images' | 'Sounds', part = '') =>
  `${kind}/${language}/Packages/${title}/${title}${part}.zip`

const storeParts = (course: Course, kind: 'Images' | 'Sounds', files: Files, count: number) =>
  Object.fromEntries(
    archiveInParts(files, count).map(([number, part]) => [
      `part${number}`,
      store(packagePath(course, kind, `-part-${number}`), part),
    ]),
  )

export async function listTopics(course: Course, entries: Entry[]) {
  const key = courseKey(course)
  const { lastModified } = course
  const topics: Record<string, object> = {}
  const subtopics: Record<string, object> = {}
  for (const [index, topic] of course.topics.entries()) {
    const id = `${key}-${topic.id}`
    const previous = course.topics[index - 1]
    const own = entries.filter((entry) => entry.topic === topic)
    const order = [
      ...topic.groups.flatMap((group) => [group, ...(topic.lessonsAfter?.[group] ?? [])]),
      ...(topic.lessons ?? []),
    ]
    const lessons = await Promise.all(
      order
        .filter((name) => !topic.groups.includes(name))
        .map(async (name) => ({ name, ...(await makeLesson(name, course, entries)) })),
    )
    topics[id] = {
      id,
      languageTitle: key,
      name: titleMap(topic.title),
      ordering: index + 1,
      imagePath: storePicture(`Images/Topics/${id}.png`, topic.picture, index),
      items: own.length,
      articles: 0,
      exercises: 0,
      audioSeconds: 0,
      videoSeconds: 0,
      ...Object.assign({}, ...lessons.map(({ counts }) => counts)),
      created: lastModified,
      lastModified,
      ...(topic.needs && {
        preRequisites: { requiredProgress: { topicId: `${key}-${previous.id}`, requiredProgress: topic.needs } },
      }),
    }
    for (const groupId of topic.groups) {
      const words = own.filter(({ group }) => group.id === groupId)
      const [{ row, word, group }] = words
      const subtopicId = `${key}-${groupId}`
      const lock = topic.locks?.[groupId]
      subtopics[subtopicId] = {
        id: subtopicId,
        topicId: id,
        languageTitle: key,
        name: titleMap(group.title),
        ordering: order.indexOf(groupId) + 1,
        imagePath: storePicture(`Images/Subtopics/${subtopicId}.png`, group.picture ?? word.picture, row.Package),
        words: words.map(({ row }) => String(row.ID)),
        created: lastModified,
        lastModified,
        ...(lock && {
          preRequisites: { requiredProgress: { subtopicId: `${key}-${lock.until}`, requiredProgress: lock.needs } },
        }),
      }
    }
    for (const [position, { name, title, picture, content }] of lessons.entries()) {
      const lessonId = `${key}-${name}`
      subtopics[lessonId] = {
        id: lessonId,
        topicId: id,
        languageTitle: key,
        name: titleMap(title),
        ordering: order.indexOf(name) + 1,
        imagePath: storePicture(`Images/Subtopics/${lessonId}.png`, picture, position),
        ...content,
        created: lastModified,
        lastModified,
      }
    }
  }
  return { topics, subtopics }
}

const storePicture = (path: string, picture: string, number: number) => store(path, png(tile(picture, number), 240))
