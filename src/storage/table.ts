/** One table of a database: plain functions on its rows, which stand in the order of their ids. */
export interface Table {
  readonly columns: readonly string[]
  /** The highest id that the table ever held: ids are never reused. */
  readonly highestId: number
  readonly rows: readonly Row[]
}

export interface DraftTable {
  columns: string[]
  highestId: number
  rows: Row[]
}

export type Row = { readonly ID: number; readonly [field: string]: unknown }

/** The fields that a row must have, or a test that it must pass; every row without either. */
export type Query<R = Row> = Partial<R> | ((row: Readonly<R>) => boolean) | false | null

export interface QueryOptions<R = Row> {
  query?: Query<R>
  sort?: readonly (readonly [column: string, direction: string])[]
  start?: number
  limit?: number
}

/**
 * A copy that shares nothing with the original, in the form in which JSON text would give it back. It is made key by
 * key: engines give each object that is spread and then extended a layout of its own, which makes tables slow to read.
 */
export function copyValue<T>(value: T): T {
  if (typeof value === 'number' && !Number.isFinite(value)) return null as T
  if (typeof value !== 'object' || value === null) return value
  if (Array.isArray(value)) return value.map((each) => (each === undefined ? null : copyValue(each))) as T
  const copy = {} as T
  for (const key in value) {
    const field = value[key]
    if (field !== undefined) copy[key] = typeof field === 'string' ? field : copyValue(field)
  }
  return copy
}

/** A row to hand out: a column that the row lacks reads null. */
export function copyRow(row: Row, { columns }: Table): Row {
  const copy: Record<string, unknown> = copyValue(row)
  for (const column of columns) copy[column] ??= null
  return copy as Row
}

/** Where the row with this id stands, or would stand. */
function findPosition(rows: readonly Row[], id: number): number {
  let from = 0
  let to = rows.length
  if (to > 0 && rows[to - 1].ID < id) return to
  while (from < to) {
    const middle = (from + to) >> 1
    if (rows[middle].ID < id) from = middle + 1
    else to = middle
  }
  return from
}

export const hasId = ({ rows }: Table, id: number): boolean => rows[findPosition(rows, id)]?.ID === id

/** The id that a row brings along, or 0. */
export function idOf(row: object): number {
  const id = Number((row as Partial<Row>).ID)
  return Number.isSafeInteger(id) && id > 0 ? id : 0
}

/** Numbers equal their text form, as ids come in both; a missing field equals null. */
function isSame(stored: unknown, wanted: unknown): boolean {
  if (stored === wanted) return wanted !== undefined
  if (stored === undefined) return wanted === null
  return typeof stored === 'number'
    ? typeof wanted === 'string' && String(stored) === wanted
    : typeof wanted === 'number' && String(wanted) === stored
}

export function findRows({ rows }: Table, query: Query | undefined): readonly Row[] {
  if (!query) return rows
  if (typeof query === 'function') return rows.filter(query)
  const fields = Object.keys(query)
  if (fields.length === 0) return rows
  const fits = (row: Row) => {
    for (const field of fields) if (!isSame(row[field], query[field])) return false
    return true
  }
  const id = idOf(query)
  if (!id) return rows.filter(fits)
  const row = rows[findPosition(rows, id)]
  return row && fits(row) ? [row] : []
}

function compare(one: unknown, other: unknown): number {
  if (one === other) return 0
  if (one === null || one === undefined) return other === null || other === undefined ? 0 : -1
  if (other === null || other === undefined) return 1
  return one < other ? -1 : 1
}

export function selectRows(table: Table, options: QueryOptions | false | null | undefined): readonly Row[] {
  if (!options) return table.rows
  const { query, sort, start = 0, limit = Infinity } = options
  let rows = findRows(table, query)
  if (sort?.length) {
    const orders = sort.map(([column, direction]) => ({ column, sign: direction.toUpperCase() === 'DESC' ? -1 : 1 }))
    rows = [...rows].sort((one, other) => {
      for (const { column, sign } of orders) {
        const order = compare(one[column], other[column])
        if (order) return order * sign
      }
      return 0
    })
  }
  return start || limit < rows.length ? rows.slice(start, start + limit) : rows
}

/** Adds a row, which from now on belongs to the table. It isn't changed: the same edit may be made once more. */
export function addRow(table: DraftTable, row: { readonly ID?: unknown }): void {
  const wanted = idOf(row)
  const id = wanted && !hasId(table, wanted) ? wanted : table.highestId + 1
  const added = (row.ID === id ? row : Object.assign({}, row, { ID: id })) as Row
  if (id > table.highestId) table.rows.push(added)
  else table.rows.splice(findPosition(table.rows, id), 0, added)
  table.highestId = Math.max(table.highestId, id)
}

/** Puts what `change` makes of a copy in the place of every matching row, and tells how many there are. */
export function changeRows(table: DraftTable, query: Query | undefined, change: (row: Row) => object): number {
  const found = findRows(table, query)
  for (const row of found) {
    const changed = copyValue(change(copyRow(row, table))) as { ID: number }
    changed.ID = row.ID
    table.rows[findPosition(table.rows, row.ID)] = changed as Row
  }
  return found.length
}

/** Copies the fields of `row` into every matching row, or adds it when none matches: it belongs to the table afterwards. */
export function mergeRow(table: DraftTable, query: Query | undefined, row: object): void {
  const found = findRows(table, query)
  if (found.length === 0) addRow(table, row)
  for (const old of found) table.rows[findPosition(table.rows, old.ID)] = merge(old, row)
}

/** Merges each row by its value of the key field. */
export function mergeRows(table: DraftTable, keyField: string, rows: readonly object[]): void {
  for (const row of rows) {
    const id = keyField === 'ID' ? idOf(row) : 0
    const position = id ? findPosition(table.rows, id) : -1
    if (id && table.rows[position]?.ID === id) table.rows[position] = merge(table.rows[position], row)
    else if (id) addRow(table, row)
    else mergeRow(table, { [keyField]: (row as Row)[keyField] }, row)
  }
}

function merge(old: Row, row: object): Row {
  const merged: Record<string, unknown> = {}
  for (const field in old) merged[field] = old[field]
  for (const field in row) merged[field] = (row as Row)[field]
  merged.ID = old.ID
  return merged as Row
}

/** Returns how many rows it has removed. */
export function removeRows(table: DraftTable, query: Query | undefined): number {
  const removed = new Set(findRows(table, query))
  table.rows = table.rows.filter((row) => !removed.has(row))
  return removed.size
}
