import type { WordRow } from './schema'

/** By the rows that they come from. Rows that are stored never change: others take their place. */
const idsOfRows = new WeakMap<readonly unknown[], ReadonlySet<number>>()

/** The ids of these words. For all the rows of a course, they are collected only once. */
export function wordIdsOf(rows: readonly Readonly<WordRow>[]): ReadonlySet<number> {
  const ids = idsOfRows.get(rows) ?? new Set(rows.map(({ ID }) => ID))
  idsOfRows.set(rows, ids)
  return ids
}
