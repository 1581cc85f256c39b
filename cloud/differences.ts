import type { SampleContent } from '../local-cloud/content/readContent'
import type { Fields } from '../local-cloud/documentValues'
import { isDraft, type Row, readWords, rowsOf } from './Course'
import { addWithdrawn, type Collection, type Collections, keyOf } from './documentChanges'
import { isSame } from './isSame'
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

/** A word that was corrected still has its text or a translation in common with the former one; "-" is none. */
const isAnother = (row: Row, before: Row) =>
  Object.entries(before).every(
    ([column, text]) => !/^(Word$|Definition$|Trans)/.test(column) || !/\p{L}/u.test(`${text}`) || row[column] !== text,
  )

function compareWords(course: string, words: Row[], published: Row[]): Differences {
  const before = new Map(published.map((row) => [row.ID, row]))
  const texts = new Set(published.map(({ Word }) => Word))
  const numbers = new Set(words.map(({ ID }) => ID))
  const pairs = words.flatMap((row) => {
    const former = before.get(row.ID)
    return former && !isSame(row, former) ? [{ row, former }] : []
  })
  // Also when only the column of the words was sorted, or has moved by a row.
  const isMoved = ({ Word }: Row, former: Row) => Word !== former.Word && texts.has(Word)
  const replaced = pairs.filter(({ row, former }) => isAnother(row, former) || isMoved(row, former))
  const namesOf = (rows: Row[]) => rows.map(({ Word }) => Word)
  return {
    news: [
      ...list(`${course}, new words`, namesOf(words.filter(({ ID }) => !before.has(ID)))),
      ...list(`${course}, changed words`, namesOf(pairs.map(({ row }) => row))),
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
    ],
  }
}

/** Words that no learner meets. A course that isn't divided shows all of them. */
function findHidden(course: string, words: Row[], subtopics: Collection = {}): Row[] {
  const parts = Object.values(subtopics).filter(({ languageTitle }) => languageTitle === course)
  const listed = new Set(parts.flatMap((part) => (part.outdated ? [] : ((part.words ?? []) as unknown[]).map(String))))
  return parts.length === 0 ? [] : words.filter(({ ID }) => !listed.has(`${ID}`))
}

/** By a sponsor's id and "m" or "w". The database gives lists back as records. */
type Jerseys = Record<string, Record<string, object> | undefined>

/** Learners wear a jersey by its place. One may get another picture there. */
const hasMovedJerseys = (before: Jerseys[string] = {}, after: Jerseys[string] = {}) =>
  Object.entries(before).some(([gender, files]) => {
    const now = Object.values(after[gender] ?? {})
    return Object.values(files).some((file, place) => !now[place] || (now[place] !== file && now.includes(file)))
  })

const isOutdated = (entry?: Fields) => Boolean(entry?.outdated)

const isNotOffered = (entry?: Fields) =>
  (entry?.available as string[] | undefined)?.length === 0 || isDraft(entry?.version)

const hasEnded = (sponsor?: Fields) => {
  const end = Number(sponsor?.ExpirationDate)
  return !sponsor || (end > 0 && end < Date.now())
}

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
  const [known, own] = [read(before), read(after)]
  const isOlder = known.checksum !== undefined && known.checksum !== own.checksum && own.version < known.version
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
    const known = new Set(findHidden(keyOf(entry), former, before.Subtopics).map(({ ID }) => ID))
    const hidden = findHidden(keyOf(entry), words, after.Subtopics).filter(({ ID }) => !known.has(ID))
    const { news, losses } = compareWords(course, words, former)
    const told = list(
      `${course}, words that nobody meets, as no entry of "Subtopics" lists their IDs`,
      hidden.map(({ Word }) => Word),
    )
    return { news, losses: [...losses, ...told] }
  }
  const all = [
    ...Object.keys(withdrawals).map((name) => compareEntries(name, before[name] ?? {}, after[name] ?? {})),
    compareJerseys(
      (published.database.SponsorTrikots ?? {}) as Jerseys,
      (content.database.SponsorTrikots ?? {}) as Jerseys,
    ),
    compareTexts(published.database, content.database),
    ...Object.values(documents.Courses).map(compareCourse),
  ]
  return { news: all.flatMap(({ news }) => news), losses: all.flatMap(({ losses }) => losses) }
}
