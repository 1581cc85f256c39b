import type { TableStore } from './TableStore'

/** Puts rows in the place of all that a table has. */
export function replaceRows(
  store: TableStore,
  table: string,
  columns: readonly string[],
  rows: readonly object[],
): void {
  store.createTable(table, columns)
  store.deleteRows(table)
  for (const row of rows) store.insert(table, row)
}
