import { type Entry, makeRow, type Row } from './courseFiles.mts'
import type { Course, EarlierVersion } from './courses.mts'

/** The words of a course as they were before its newest version. */
export function earlierWords(course: Course, before: EarlierVersion, entries: Entry[]): Entry[] {
  const { dropped, definitions, without } = before
  const kept = entries
    .filter(({ word }) => !without.includes(word.key))
    .map((entry) => {
      const definition = definitions[entry.word.key]
      return definition ? { ...entry, row: { ...entry.row, Definition: definition } } : entry
    })
  const last = entries[entries.length - 1]
  return [...kept, { ...last, word: dropped, row: makeRow(course, dropped, idOfDropped(entries), last.row) }]
}

/** What brings a device to the newest version: words with pictures and sounds of their own, and all rows to store. */
export function newerWords(
  { without, definitions }: EarlierVersion,
  entries: Entry[],
): { added: Entry[]; rows: Row[] } {
  const added = entries.filter(({ word }) => without.includes(word.key))
  const changed = entries.filter(({ word }) => word.key in definitions)
  return {
    added,
    rows: [
      ...changed.map(({ row }) => row),
      ...added.map(({ row }) => row),
      { ID: idOfDropped(entries), Deleted: true },
    ],
  }
}

const idOfDropped = (entries: Entry[]) => entries.length + 1
