import type { SampleContent } from '../local-cloud/content/readContent'
import type { Fields } from '../local-cloud/documentValues'
import { type Row, readWords, rowsOf } from './Course'
import { addWithdrawn, type Collection, type Collections, keyOf } from './documentChanges'
import { isSame } from './isSame'
import { findUnaskedQuestions, whyUnasked, wordsOfLesson } from './lessons'
import { findUnoffered, hasEnded, isNotOffered } from './newcomers'
import { courseIn, type Published } from './Published'

/** What an upload does to learners, in lines to read. */
export interface Differences {
  news: string[]
  /** What is to be confirmed. */
  losses: string[]
}

/** A line, when there is anything. */
export const list = (what: string, names: string[]): string[] =>
  names.length === 0
    ? []
    : [`${what} (${names.length}): ${names.slice(0, 5).join(', ')}${names.length > 5 ? ' …' : ''}`]

/** "-" is none. */
const isText = (text: unknown) => /[\p{L}\p{N}]/u.test(`${text ?? ''}`)

/** A word that was corrected still has its text or a translation in common with the former one. */
const isAnother = (row: Row, before: Row) =>
  Object.entries(before).every(
    ([column, text]) => !/^(Word$|Definition$|Trans)/.test(column) || !isText(text) || row[column] !== text,
  )

interface Change {
  row: Row
  former: Row
}

/** So many words get a text from elsewhere only when a column was sorted alone, or has moved by a cell. */
const FEWEST_MOVED = 5

/** A text in a cell that was empty may be a copy on purpose: then it still stands in its old cell, too. */
const hasMovedAside = ({ row, former }: Change, column: string) =>
  Object.keys(former).some(
    (other) =>
      isText(former[other]) &&
      former[other] === row[column] &&
      (former[other] !== row[other] || isText(former[column])),
  )

function findMovedColumns(changes: Change[], published: Row[]): string[] {
  const columns = new Set(changes.flatMap(({ row }) => Object.keys(row)))
  return [...columns].flatMap((column) => {
    if (!/^(Word$|Trans|Definition|Phrase|Picture|Soundfile)/.test(column)) return []
    const texts = new Set(published.map((row) => row[column]).filter(isText))
    const moved = changes.filter(
      (change) =>
        change.row[column] !== change.former[column] &&
        (texts.has(change.row[column]) || hasMovedAside(change, column)),
    )
    if (moved.length < FEWEST_MOVED) return []
    const [{ row, former }] = moved
    return [`${column}, as of "${row.Word}": "${former[column]}" → "${row[column]}"`]
  })
}

function compareWords(course: string, words: Row[], published: Row[]): Differences {
  const before = new Map(published.map((row) => [row.ID, row]))
  const texts = new Set(published.map(({ Word }) => Word))
  const numbers = new Set(words.map(({ ID }) => ID))
  const changes = words.flatMap((row): Change[] => {
    const former = before.get(row.ID)
    return former && !isSame(row, former) ? [{ row, former }] : []
  })
  // Also when only the column of the words was sorted, or has moved by a row.
  const isMoved = ({ Word }: Row, former: Row) => Word !== former.Word && texts.has(Word)
  const isReplaced = ({ row, former }: Change) => isAnother(row, former) || isMoved(row, former)
  const replaced = changes.filter(isReplaced)
  const corrected = changes.filter((change) => !isReplaced(change))
  const namesOf = (rows: Row[]) => rows.map(({ Word }) => Word)
  return {
    news: [
      ...list(`${course}, new words`, namesOf(words.filter(({ ID }) => !before.has(ID)))),
      ...list(`${course}, changed words`, namesOf(changes.map(({ row }) => row))),
    ],
    losses: [
      ...list(
        `${course}, words that go, with what was learnt in them`,
        namesOf(published.filter(({ ID }) => !numbers.has(ID))),
      ),
      ...list(
        `${course}, numbers that get another word, which learners of the former one seem to know`,
        replaced.map(({ row, former }) => `${row.ID} "${former.Word}" → "${row.Word}"`),
      ),
      ...list(
        `${course}, columns in which words have got what belongs elsewhere, as if they had been sorted or moved alone`,
        findMovedColumns(corrected, published),
      ),
    ],
  }
}

/** Words that no learner meets. A course that isn't divided shows all of them. */
function findHidden(course: string, words: Row[], { Courses, Topics, Subtopics }: Collections): Row[] {
  const ofCourse = (entries: Collection = {}) =>
    Object.values(entries).filter(({ languageTitle, outdated }) => languageTitle === course && !outdated)
  const parts = ofCourse(Subtopics)
  const isDivided = parts.length > 0 || (Boolean(Courses?.[course]?.topics) && ofCourse(Topics).length > 0)
  const listed = new Set(parts.flatMap((part) => ((part.words ?? []) as unknown[]).map(String)))
  return isDivided ? words.filter(({ ID }) => !listed.has(`${ID}`)) : []
}

/** What topics and lessons ask for, and the course doesn't have. Devices pass it over. */
function findMissing(course: string, words: Row[], subtopics: Collection = {}): string[] {
  const known = new Set(words.map(({ ID }) => `${ID}`))
  return Object.entries(subtopics).flatMap(([id, part]) => {
    if (part.languageTitle !== course || part.outdated) return []
    const missing = [...((part.words ?? []) as unknown[]).map(String), ...wordsOfLesson(part)]
    return missing.filter((number) => !known.has(number)).map((number) => `${number} in "${id}"`)
  })
}

const findUnasked = (course: string, subtopics: Collection = {}): string[] =>
  Object.entries(subtopics).flatMap(([id, part]) =>
    part.languageTitle === course && !part.outdated
      ? findUnaskedQuestions(part).map((place) => `number ${place} of "${id}"`)
      : [],
  )

/** By a sponsor's id and "m" or "w". The database returns lists as records. */
type Jerseys = Record<string, Record<string, object> | undefined>

/** Learners wear a jersey by its place. One may get another picture there. */
const hasMovedJerseys = (before: Jerseys[string] = {}, after: Jerseys[string] = {}) =>
  Object.entries(before).some(([gender, files]) => {
    const now = Object.values(after[gender] ?? {})
    return Object.values(files).some((file, place) => !now[place] || (now[place] !== file && now.includes(file)))
  })

const isOutdated = (entry?: Fields) => Boolean(entry?.outdated)

/** By collections, how an entry is withdrawn from learners. */
const withdrawals: Record<string, { title: string; isGone: (entry?: Fields) => boolean }> = {
  Courses: { title: 'courses', isGone: isNotOffered },
  Topics: { title: 'topics', isGone: isOutdated },
  Subtopics: { title: 'parts of topics', isGone: isOutdated },
  Communities: { title: 'sponsors', isGone: hasEnded },
}

function compareEntries(collection: string, before: Collection, after: Collection): Differences {
  const { title, isGone } = withdrawals[collection]
  const isThere = (entry?: Fields) => Boolean(entry) && !isGone(entry)
  return {
    news: list(
      `new ${title}`,
      Object.keys(after).filter((id) => isThere(after[id]) && !isThere(before[id])),
    ),
    losses: list(
      `${title} that are withdrawn`,
      Object.keys(before).filter((id) => isThere(before[id]) && isGone(after[id])),
    ),
  }
}

/** Learners in a removed language keep the course, but its words may then lack their translation. */
function compareLanguages(before: Collection = {}, after: Collection = {}): Differences {
  const lost = Object.entries(after).flatMap(([id, entry]) => {
    if (isNotOffered(before[id]) || isNotOffered(entry)) return []
    const offered = (before[id]?.available ?? []) as string[]
    return offered.filter((code) => !(entry.available as string[]).includes(code)).map((code) => `${id} in ${code}`)
  })
  return {
    news: [],
    losses: list('courses that lose a language, whose learners then get cards without a meaning', lost),
  }
}

/** A newcomer without any course gets no further. */
function compareOffers(before: Collections, after: Collections): Differences {
  const unofferedBefore = findUnoffered(before.Courses, before.Communities)
  const { courses, sponsors } = findUnoffered(after.Courses, after.Communities)
  return {
    news: [],
    losses: [
      ...list(
        'courses that no newcomer finds: list them in the "CoursesV2" of a sponsor, in communities.json',
        courses.filter((id) => !unofferedBefore.courses.includes(id)),
      ),
      ...list(
        'sponsors whose newcomers find no course: list one that is offered in their "CoursesV2", in communities.json',
        sponsors.filter((id) => !unofferedBefore.sponsors.includes(id)),
      ),
    ],
  }
}

const compareJerseys = (before: Jerseys, after: Jerseys): Differences => ({
  news: [],
  losses: list(
    'sponsors with jerseys that have another place, so that learners wear another one',
    Object.keys(after).filter((id) => hasMovedJerseys(before[id], after[id])),
  ),
})

/** Each upload brings the app's texts along, from wherever it runs: the copy of the app there may be an old one. */
function compareTexts(before: SampleContent['database'], after: SampleContent['database']): Differences {
  const read = ({ SyncVersions, Translations }: SampleContent['database']) => ({
    version: Number((SyncVersions as Fields | null)?.UiTranslations),
    checksum: (Translations as { NativeLanguages?: Fields } | null)?.NativeLanguages?.checksum,
  })
  const [published, uploaded] = [read(before), read(after)]
  const isOlder =
    published.checksum !== undefined && published.checksum !== uploaded.checksum && uploaded.version < published.version
  const loss = "newer texts of the app's screens: this copy of the app is older than the one that uploaded last"
  return { news: [], losses: isOlder ? [loss] : [] }
}

export function findDifferences(content: SampleContent, published: Published): Differences {
  const documents = content.documents as Collections
  const before: Collections = { ...published.documents, Communities: published.database.Communities as Collection }
  const after: Collections = addWithdrawn(documents, published.documents)
  after.Communities = (content.database.Communities ?? before.Communities) as Collection

  const compareCourse = (entry: Fields): Differences => {
    const [words, former] = [readWords(content, entry), rowsOf(courseIn(published, entry.language, entry.title))]
    const course = `${entry.language} ${entry.title}`
    const hiddenBefore = new Set(findHidden(keyOf(entry), former, before).map(({ ID }) => ID))
    const hidden = findHidden(keyOf(entry), words, after).filter(({ ID }) => !hiddenBefore.has(ID))
    const { news, losses } = compareWords(course, words, former)
    const missing = findMissing(keyOf(entry), words, documents.Subtopics)
    const unasked = findUnasked(keyOf(entry), documents.Subtopics)
    return {
      news: [
        ...news,
        ...list(`${course}, IDs in "Subtopics" that no word has, and that are left out`, missing),
        ...list(`${course}, questions in "Subtopics" that no device shows, ${whyUnasked}`, unasked),
      ],
      losses: [
        ...losses,
        ...list(
          `${course}, words that nobody meets, as no entry of "Subtopics" lists their IDs`,
          hidden.map(({ Word }) => Word),
        ),
      ],
    }
  }
  const all = [
    ...Object.keys(withdrawals).map((name) => compareEntries(name, before[name] ?? {}, after[name] ?? {})),
    compareLanguages(before.Courses, after.Courses),
    compareOffers(before, after),
    compareJerseys(
      (published.database.SponsorTrikots ?? {}) as Jerseys,
      (content.database.SponsorTrikots ?? {}) as Jerseys,
    ),
    compareTexts(published.database, content.database),
    ...Object.values(documents.Courses).map(compareCourse),
  ]
  return { news: all.flatMap(({ news }) => news), losses: all.flatMap(({ losses }) => losses) }
}
