import type { SampleContent } from '../local-cloud/content/readContent'
import type { Fields } from '../local-cloud/documentValues'
import { isKey } from '../src/backend/path'
import { COURSE_CATEGORIES } from '../src/core/courseCategories'
import { isPersonalCourse } from '../src/core/courseTitle'
import { WordModel } from '../src/core/records/WordModel'
import { SeedLocales } from '../src/core/seeds/SeedLocales'
import { type Course, type CourseNode, isDraft, type Row, readCourse, rowsOf, withdrawnFrom } from './Course'
import { keyOf } from './documentChanges'
import { filesOfLesson, findEmptyLesson } from './lessons'
import { courseIn, type Published } from './Published'

/** Returns the mistake in an entry, if there is one. */
type Check<Entry> = (entry: Entry, key: string) => string | false

/** The names of the folder's files. */
type Names = ReadonlySet<string>

const namesPicture =
  (field: string, files: Names): Check<Fields> =>
  ({ [field]: file }) =>
    Boolean(file) && !files.has(`${file}`) && `names the picture ${file}, which isn't there`

/** The database refuses names with one of them. */
const hasSign = 'has one of the signs . # $ / [ ]'

const topicChecks = (files: Names): Check<Fields>[] => [
  (_, key) => !isKey(key) && `${hasSign} in its id, below which learners' results are stored`,
  ({ id }, key) => id !== key && `has the id "${id}", which must be its key`,
  ({ name }) => !(name as { default?: string } | undefined)?.default && 'lacks its name ("default")',
  namesPicture('imagePath', files),
]

const categories: string[] = COURSE_CATEGORIES.map(([category]) => category)

const documentChecks = (
  { Topics = {} }: SampleContent['documents'],
  files: Names,
): Record<string, Check<Fields>[]> => ({
  Courses: [
    (entry, key) => keyOf(entry) !== key && `is ${entry.language} ${entry.title}, so its key must be "${keyOf(entry)}"`,
    ({ language, title }) =>
      !(isKey(language) && isKey(title)) && `${hasSign} in its language or title, or lacks one of them`,
    ({ title }) => isPersonalCourse(`${title}`) && 'has "__" in its title, as only learners\' own courses have it',
    ({ category, version }) =>
      !isDraft(version) &&
      !categories.includes(`${category}`) &&
      `needs one of these as its category, or nobody finds it: ${categories.join(', ')}`,
    ({ available }) => !Array.isArray(available) && 'lacks "available", the languages of those who are offered it',
    ({ available }) => {
      const unknown = Array.isArray(available) ? available.filter((code) => !Object.hasOwn(SeedLocales, code)) : []
      return unknown.length > 0 && `is "available" in ${unknown.join(', ')}, which nobody can choose as their language`
    },
    namesPicture('image', files),
  ],
  Topics: topicChecks(files),
  Subtopics: [
    ...topicChecks(files),
    ({ topicId, languageTitle }) =>
      (Topics as Record<string, Fields>)[`${topicId}`]?.languageTitle !== languageTitle &&
      `is of the topic "${topicId}", which ${languageTitle} doesn't have`,
    ({ words = [] }) => !Array.isArray(words) && 'has no list as its "words"',
    (lesson) => {
      const missing = lesson.outdated ? [] : filesOfLesson(lesson).filter((name) => !files.has(name))
      return missing.length > 0 && `plays ${missing.join(', ')}, which isn't there`
    },
  ],
})

type Jerseys = Record<string, Partial<Record<'m' | 'w', string[]>> | undefined>

const sponsorChecks = (jerseys: Jerseys, files: Names): Check<Fields>[] => [
  namesPicture('ImgPath', files),
  ({ SponsorID }, key) => `${SponsorID}` !== key && `has the SponsorID ${SponsorID}, which must be its key`,
  (_, key) => !(jerseys[key]?.m?.length && jerseys[key].w?.length) && 'has no jerseys "m" and "w" in avatars.json',
  // Without it, devices return to the sponsors that the app brought along.
  ({ ExpirationDate }, key) => key === '0' && !ExpirationDate && 'lacks its ExpirationDate',
]

const isText = (column: string) => /^(Word|Phrase|Trans|Definition)/.test(column)
/** Letters that another encoding has spoilt: "M�dchen", "????", "MÃ¤dchen". */
const isSpoilt = (text: unknown) => /\uFFFD|\?\?|[ÃÐ][\u0080-\u00BF\u0152-\u017E\u2013-\u2122]/.test(`${text}`)
const isEmpty = (text: unknown) => `${text ?? ''}`.trim() === ''
const textOf = ({ Word, Phrase }: Row) => `${Word}\n${Phrase}`
/** The first word of each number or text, or the first part of each name. */
const firstBy = <Entry, Key>(entries: Entry[], find: (entry: Entry) => Key) =>
  new Map([...entries].reverse().map((entry) => [find(entry), entry]))

/** What would cost learners their progress, show them empty cards, or have devices load the course again and again. */
function wordChecks({ words, pictures, sounds }: Course, entry: Fields, published: CourseNode): Check<Row>[] {
  const files = new Set(Object.keys({ ...pictures, ...sounds }))
  const [numbers, texts] = [firstBy(words, ({ ID }) => ID), firstBy(words, textOf)]
  const known = firstBy(rowsOf(published), textOf)
  const gone = new Map(withdrawnFrom(published).map(({ ID, Word }) => [ID, Word]))
  // A course that is still being made may lack what learners will see.
  const isOut = !isDraft(entry.version)
  const languages = isOut && !entry.monoLingual ? (entry.available as string[]) : []
  return [
    ({ Word }) => isEmpty(Word) && 'has no text',
    (word) => {
      const columns = Object.keys(word).filter((column) => !isKey(column))
      return columns.length > 0 && `${hasSign} in the name of a column, or none: "${columns.join('", "')}"`
    },
    ({ ID }) =>
      !(Number.isSafeInteger(ID) && ID > 0) &&
      (ID
        ? `has the ID ${JSON.stringify(ID)}, which must be a number without quotation marks`
        : 'has no number as its ID'),
    (word) => {
      const others = Object.keys(word).filter((column) => isText(column) && typeof word[column] !== 'string')
      return others.length > 0 && `needs quotation marks around its ${others.join(', ')}`
    },
    (word) => {
      const spoilt = Object.keys(word).filter((column) => /^(Word$|Trans)/.test(column) && isSpoilt(word[column]))
      return spoilt.length > 0 && `has lost letters in ${spoilt.join(', ')}: save the file with the encoding "UTF-8"`
    },
    (word) => {
      const other = numbers.get(word.ID)
      return Boolean(word.ID) && other !== word && `has the ID of "${other?.Word}", ${word.ID}`
    },
    ({ ID, Word }) => gone.has(ID) && gone.get(ID) !== Word && `has the ID of "${gone.get(ID)}", which is gone, ${ID}`,
    (word) => {
      const other = texts.get(textOf(word))
      return other !== word && `stands there twice with the same sentence, as ${other?.ID} and ${word.ID}`
    },
    (word) => {
      const before = known.get(textOf(word))
      return (
        before !== undefined && before.ID !== Number(word.ID) && `has the ID ${word.ID}, and had ${before.ID} so far`
      )
    },
    ({ Package }) => isOut && !(Number(Package) >= 1) && 'has no number as its Package, by which its turn comes',
    ({ Definition }) => isOut && Boolean(entry.monoLingual) && isEmpty(Definition) && 'lacks its definition',
    (word) => {
      const missing = languages.filter((code) => isEmpty(word[`Trans${WordModel.mapLocale(code)}`]))
      return missing.length > 0 && `lacks its translation into ${missing.join(', ')}`
    },
    ({ Picture, Soundfile, SoundfileSentence }) => {
      const missing = [Picture, Soundfile, SoundfileSentence].filter((name) => name && !files.has(`${name}`))
      return missing.length > 0 && `lacks ${missing.join(', ')} in the course's archives`
    },
  ]
}

const nameOfPart = ({ name }: Fields) => (name as { default: string }).default
const hasWords = ({ words }: Fields) => Boolean((words as unknown[] | undefined)?.length)

/** Devices find a part's words by its name: of two with the same one, the second would train the words of the first. */
function lacksOwnName(parts: Fields[]): Check<Fields> {
  const named = firstBy(parts.filter(hasWords), nameOfPart)
  return (part) => {
    const other = named.get(nameOfPart(part))
    return (
      hasWords(part) &&
      other !== part &&
      `has the same name ("default") as "${other?.id}", "${nameOfPart(part)}": only in other languages may parts share one`
    )
  }
}

function apply<Entry>(
  place: string,
  entries: Record<string, Entry> | Entry[],
  checks: Check<Entry>[],
  nameOf?: Check<Entry>,
) {
  return Object.entries(entries).flatMap(([key, entry]) =>
    checks.flatMap((check) => {
      const fault = check(entry, key)
      return fault ? `${place}: ${nameOf?.(entry, key) || `"${key}"`} ${fault}` : []
    }),
  )
}

const nameOf: Check<Row> = ({ ID, Word }, index) =>
  (!isEmpty(Word) && `"${Word}"`) || (ID ? `the word ${ID}` : `row ${Number(index) + 1}`)

function findRefusedKeys(node: unknown, ...place: string[]): string[] {
  if (node === null || typeof node !== 'object') return []
  return Object.entries(node).flatMap(([key, value]) => {
    if (!isKey(key)) return `database.json, ${place.join('/')}: "${key}" ${hasSign}`
    // The words of a course, which come from a file of their own.
    return key === 'current' && Array.isArray(value) ? [] : findRefusedKeys(value, ...place, key)
  })
}

/** The mistakes in a folder with these files, in sentences that name the file and the entry. */
export function findFaults(content: SampleContent, files: Names, published: Published): string[] {
  const { Communities, SponsorTrikots = {} } = content.database
  const faults = [
    ...Object.entries(documentChecks(content.documents, files)).flatMap(([collection, checks]) =>
      apply(`documents.json, ${collection}`, (content.documents[collection] ?? {}) as Record<string, Fields>, checks),
    ),
    // The first one stands for those without a sponsor, and can't be missing.
    ...apply(
      'communities.json',
      Communities ? { 0: {}, ...Communities } : {},
      sponsorChecks(SponsorTrikots as Jerseys, files),
    ),
    ...findRefusedKeys(content.database),
  ]
  // These faults would be reported again with each word.
  if (faults.length > 0) return faults
  // One after the other: all courses at once may be more than the memory holds.
  return Object.values((content.documents.Courses ?? {}) as Record<string, Fields>).flatMap((entry) => {
    const course = readCourse(content, entry)
    const numbers = new Set(course.words.map(({ ID }) => ID))
    const lessons = Object.entries((content.documents.Subtopics ?? {}) as Record<string, Fields>).filter(
      ([, { languageTitle, outdated }]) => languageTitle === keyOf(entry) && !outdated && !isDraft(entry.version),
    )
    const checks = wordChecks(course, entry, courseIn(published, course.language, course.title))
    return [
      ...apply(course.wordsFile, course.words, checks, nameOf),
      ...apply('documents.json, Subtopics', Object.fromEntries(lessons), [
        (lesson) => findEmptyLesson(lesson, numbers),
        lacksOwnName(lessons.map(([, lesson]) => lesson)),
      ]),
    ]
  })
}
