import type { SampleContent } from '../local-cloud/content/readContent'
import type { Fields } from '../local-cloud/documentValues'
import { isDraft, type Row, readWords, rowsOf } from './Course'
import { addWithdrawn, type Collection, type Collections } from './documentChanges'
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
  const numbers = new Set(words.map(({ ID }) => ID))
  const pairs = words.flatMap((row) => {
    const former = before.get(row.ID)
    return former && !isSame(row, former) ? [{ row, former }] : []
  })
  const replaced = pairs.filter(({ row, former }) => isAnother(row, former))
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

export function findDifferences(content: SampleContent, published: Published): Differences {
  const documents = content.documents as Collections
  const before: Collections = { ...published.documents, Communities: published.database.Communities as Collection }
  const after: Collections = addWithdrawn(documents, published.documents)
  after.Communities = (content.database.Communities ?? before.Communities) as Collection
  const all = [
    ...Object.keys(withdrawals).map((name) => compareEntries(name, before[name] ?? {}, after[name] ?? {})),
    ...Object.values(documents.Courses).map((entry) =>
      compareWords(
        `${entry.language} ${entry.title}`,
        readWords(content, entry),
        rowsOf(courseIn(published, entry.language, entry.title)),
      ),
    ),
  ]
  return { news: all.flatMap(({ news }) => news), losses: all.flatMap(({ losses }) => losses) }
}
