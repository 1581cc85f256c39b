import fs from 'node:fs'
import path from 'node:path'
import { archive } from './archives'

interface TestCourse {
  title: string
  /** By the words' numbers: the word, and its translation into German. */
  words: Record<number, [word: string, translation: string]>
  /** By the words, what their pictures show if it isn't the word itself. */
  pictures?: Record<string, string>
  /** By the subtopics' ids, the numbers of their words. All are of one topic. */
  subtopics?: Record<string, string[]>
  topic?: string
}

export const rowOf = (ID: number, [Word, Transde]: [string, string]) => ({
  ...{ ID, Package: 1, Word, Phrase: `A #${Word}#.`, Transde },
  ...{ Picture: `${Word}.png`, Soundfile: `${Word}.mp3`, SoundfileSentence: `${Word}_s.mp3` },
})

/** For tests: a folder of content with one small English course. */
export function writeCourse(
  folder: string,
  { title, words, pictures = {}, subtopics = {}, topic = 'Animals' }: TestCourse,
): void {
  const rows = Object.entries(words).map(([id, texts]) => rowOf(Number(id), texts))
  const pack = (fields: ('Picture' | 'Soundfile' | 'SoundfileSentence')[]) =>
    archive(
      Object.fromEntries(
        rows.flatMap((row) =>
          fields.map((field) => [row[field], new TextEncoder().encode(`${row[field]} ${pictures[row.Word] ?? ''}`)]),
        ),
      ),
    )
  const [WordsPath, ImagesPath, SoundsPath] = ['words.json', 'pictures.zip', 'sounds.zip']
  const entry = {
    ...{ language: 'English', title, category: 'beginner', available: ['de'], community: true, feldor: true },
    ...{ version: 1, items: rows.length, lastModified: 1 },
  }
  const ofCourse = { languageTitle: `English${title}`, lastModified: 1 }
  const Subtopics = Object.fromEntries(
    Object.entries(subtopics).map(([id, listed]) => [
      id,
      { id, ...ofCourse, topicId: 'animals', name: { default: id }, words: listed },
    ]),
  )
  const Topics = { animals: { id: 'animals', ...ofCourse, name: { default: topic } } }
  const files = {
    'documents.json': { Courses: { [`English${title}`]: entry }, Topics, Subtopics },
    'database.json': {
      SyncVersions: { DisplayNames: 1 },
      Translations: { Courses: { DisplayNames: { [`English${title}`]: { default: title } } } },
      Words: { English: { [title]: { Versions: { current: { WordsPath, ImagesPath, SoundsPath } } } } },
    },
    [`files/${WordsPath}`]: rows,
    [`files/${ImagesPath}`]: pack(['Picture']),
    [`files/${SoundsPath}`]: pack(['Soundfile', 'SoundfileSentence']),
  }
  fs.mkdirSync(path.join(folder, 'files'), { recursive: true })
  for (const [name, content] of Object.entries(files))
    fs.writeFileSync(path.join(folder, name), content instanceof Uint8Array ? content : JSON.stringify(content))
}
