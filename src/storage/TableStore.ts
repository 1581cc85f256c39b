import { ErrorModel } from '#/core/ErrorModel'
import { inTurnOf, readShared, writeShared } from './entries'
import {
  addRow,
  changeRows,
  copyRow,
  copyValue,
  type DraftTable,
  findRows,
  hasId,
  idOf,
  mergeRow,
  mergeRows,
  type Query,
  type QueryOptions,
  type Row,
  removeRows,
  selectRows,
  type Table,
} from './table'

type Tables = ReadonlyMap<string, Table>

/** What is stored under a database's name is none. */
class DamagedDatabase extends Error {}

export const isDamage = (failure: unknown): boolean =>
  failure instanceof DamagedDatabase || (failure instanceof ErrorModel && failure.getInfos().some(isDamage))

/** By the empty database that stands in memory for one that can't be read, why it can't. */
const damages = new WeakMap<Tables, DamagedDatabase>()

function parse(text: string | null): Tables {
  if (text === null) return new Map()
  try {
    const { tables, data } = JSON.parse(text)
    return new Map(
      Object.entries<Partial<Table>>(tables).map(([name, { columns = [], highestId = 0 }]) => {
        const rows: readonly Row[] = data?.[name]?.rows ?? []
        return [name, { columns, highestId: Math.max(highestId, rows.at(-1)?.ID ?? 0), rows }]
      }),
    )
  } catch (cause) {
    const empty: Tables = new Map()
    damages.set(empty, new DamagedDatabase('The stored text is no database', { cause }))
    return empty
  }
}

/** A damaged database as an empty one, which the next commit puts in its place. */
const readOrReplace = (name: string): Promise<Tables> => readShared(name, parse)

async function read(name: string): Promise<Tables> {
  const tables = await readOrReplace(name)
  const damage = damages.get(tables)
  if (damage) throw damage
  return tables
}

function format(tables: Tables): string {
  const definitions: Record<string, object> = {}
  const data: Record<string, object> = {}
  for (const [name, { rows, ...definition }] of tables) {
    definitions[name] = definition
    data[name] = rows.length > 0 ? { rows } : {}
  }
  return JSON.stringify({ tables: definitions, data })
}

/**
 * A handle on one database: a set of tables, kept as one entry of the key-value store. Edits show in this handle only
 * until `commit` has written them; all handles share the rows that are stored.
 */
export class TableStore {
  /** What is stored, as far as this handle knows. */
  private base: Tables
  /** What this handle shows: the stored tables with its edits. */
  private tables: Tables
  /** The tables that this handle may change, as nobody else holds them. */
  private drafts = new Set<DraftTable>()
  private edits: (() => unknown)[] = []
  /** How many edits the decision under way has made. */
  private decided?: number

  private constructor(
    private readonly name: string,
    tables: Tables,
    private readonly readStored: typeof read,
    private hasTurn: boolean,
  ) {
    this.base = tables
    this.tables = tables
  }

  static async open(name: string, callback?: (store: TableStore) => void): Promise<TableStore> {
    const store = new TableStore(name, await read(name), read, false)
    callback?.(store)
    return store
  }

  /**
   * Runs work that reads and then writes, when all earlier work on the same database has ended, so that nothing it has
   * read changes before its commit. It must not wait for other work on the same database: neither would ever end.
   * Work that `replacesDamaged` begins with an empty database when the stored one can't be read.
   */
  static change<T>(
    name: string,
    work: (store: TableStore) => T | Promise<T>,
    { replacesDamaged = false } = {},
  ): Promise<T> {
    const readStored = replacesDamaged ? readOrReplace : read
    return inTurnOf(name, async () => {
      const store = new TableStore(name, await readStored(name), readStored, true)
      try {
        return await work(store)
      } finally {
        store.hasTurn = false
      }
    })
  }

  /**
   * Edits that depend on what is there, as "add it unless it is known". When another window's commit came first, they are
   * decided anew on what is stored then: ask for the result after `save`.
   */
  decide<Result>(work: () => Result): () => Result {
    let result: Result
    this.edit(() => {
      // One decision may be part of another.
      const outer = this.decided
      this.decided = 0
      try {
        result = work()
        return this.decided
      } finally {
        this.decided = outer
      }
    })
    return () => result
  }

  tableExists(table: string): boolean {
    return this.tables.has(table)
  }

  createTable(table: string, columns: readonly string[]): void {
    if (this.tables.has(table)) return
    this.edit(() => {
      if (!this.tables.has(table)) this.place(table, { columns: [...new Set(columns)], highestId: 0, rows: [] })
    })
  }

  dropTable(table: string): void {
    this.edit(() => {
      const others = new Map(this.tables)
      others.delete(table)
      this.tables = others
    })
  }

  columnExists(table: string, column: string): boolean {
    return this.find(table).columns.includes(column)
  }

  alterTable(table: string, column: string, value: unknown): void {
    this.edit(() => {
      const draft = this.draft(table)
      draft.columns = [...draft.columns, column]
      draft.rows = draft.rows.map((row) => Object.assign({}, row, { [column]: copyValue(value) }))
    })
  }

  /** Whether a row has the id that this one brings along. */
  hasRow(table: string, row: object): boolean {
    return hasId(this.find(table), idOf(row))
  }

  insert(table: string, row: object): void {
    const own = copyValue(row)
    this.edit(() => addRow(this.draft(table), own))
  }

  /** Copies of the matching rows. */
  queryAll<R extends object = Row>(table: string, options?: QueryOptions<R> | false | null): R[] {
    const found = this.find(table)
    return selectRows(found, options as QueryOptions | undefined).map((row) => copyRow(row, found)) as unknown as R[]
  }

  /** The matching rows themselves, without a copy: to look at, never to change or to hand on. */
  look<R extends object = Row>(table: string, query?: Query<R>): readonly Readonly<R>[] {
    return findRows(this.find(table), query as Query) as unknown as readonly R[]
  }

  update<R extends object = Row>(table: string, query: Query<R> | undefined, change: (row: R) => object): void {
    this.edit(() => changeRows(this.draft(table), query as Query, change as unknown as (row: Row) => object))
  }

  deleteRows<R extends object = Row>(table: string, query?: Query<R>): void {
    this.edit(() => removeRows(this.draft(table), query as Query))
  }

  insertOrUpdate<R extends object = Row>(table: string, query: Query<R> | undefined, row: object): void {
    const own = copyValue(row)
    this.edit(() => mergeRow(this.draft(table), query as Query, own))
  }

  /** `insertOrUpdate` for many rows, each by its own value of the key field. They belong to the store afterwards. */
  takeRows(table: string, keyField: string, rows: readonly object[]): void {
    this.edit(() => mergeRows(this.draft(table), keyField, rows))
  }

  rowCount(table: string): number {
    return this.find(table).rows.length
  }

  /** Writes the database, then calls back: with null when it is stored, else with a text that tells what failed. */
  commit(callback: (result: unknown) => void): void {
    this.save().then(
      () => callback(null),
      (failure) => callback(String((failure as Error | undefined)?.message || failure)),
    )
  }

  /** Like `commit`, but rejects when the database could not be written. */
  save(): Promise<void> {
    return this.hasTurn ? this.write() : inTurnOf(this.name, () => this.write())
  }

  private async write(): Promise<void> {
    const stored = await this.readStored(this.name)
    if (stored !== this.base) this.repeatEdits(stored)
    const { tables, edits } = this
    if (edits.length === 0) return
    this.edits = []
    this.drafts.clear()
    let isStored = false
    try {
      isStored = await writeShared(this.name, stored, tables, format(tables))
    } finally {
      if (isStored) this.base = tables
      else this.edits = [...edits, ...this.edits]
    }
    // Another window was faster.
    if (!isStored) await this.write()
  }

  /** Somebody else's commit came between: the edits are made once more on what is stored now. */
  private repeatEdits(stored: Tables): void {
    this.base = stored
    this.tables = stored
    this.drafts.clear()
    for (const edit of this.edits) edit()
  }

  /** An edit that tells that it found no row is none. */
  private edit(change: () => unknown): void {
    if (change() === 0) return
    if (this.decided === undefined) this.edits.push(change)
    else this.decided += 1
  }

  private find(table: string): Table {
    const found = this.tables.get(table)
    if (!found) throw new Error(`The database ${this.name} has no table ${table}`)
    return found
  }

  private draft(table: string): DraftTable {
    const found = this.find(table)
    if (this.drafts.has(found as DraftTable)) return found as DraftTable
    return this.place(table, { ...found, columns: [...found.columns], rows: [...found.rows] })
  }

  private place(table: string, draft: DraftTable): DraftTable {
    this.drafts.add(draft)
    this.tables = new Map(this.tables).set(table, draft)
    return draft
  }
}
