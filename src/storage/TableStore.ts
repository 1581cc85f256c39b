import { ErrorModel } from '#/core/ErrorModel'
import { readShared, withEntryLock, writeShared } from './entries'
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

/** The text stored under a database's name is no database. */
class DamagedDatabase extends Error {}

export const isDamage = (failure: unknown): boolean =>
  failure instanceof DamagedDatabase || (failure instanceof ErrorModel && failure.getInfos().some(isDamage))

/** Why stored databases can't be read. The keys are the empty ones that stand in for them in memory. */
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

/** Reads a damaged database as an empty one, which replaces it with the next commit. */
const readOrEmpty = (name: string): Promise<Tables> => readShared(name, parse)

async function read(name: string): Promise<Tables> {
  const tables = await readOrEmpty(name)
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
  /** The tables that this handle may change, as no other one shares them. */
  private drafts = new Set<DraftTable>()
  private edits: (() => unknown)[] = []

  private constructor(
    private readonly name: string,
    tables: Tables,
  ) {
    this.base = tables
    this.tables = tables
  }

  static async open(name: string, callback?: (store: TableStore) => void): Promise<TableStore> {
    const store = new TableStore(name, await read(name))
    callback?.(store)
    return store
  }

  /**
   * Runs work that reads and then writes, when all earlier work on the same database has ended, and commits its edits.
   * When another window's commit came first, the work runs again, on what is stored then. So it must be safe to repeat
   * what the work does elsewhere. The work must not wait for other work on the same database: neither would ever end.
   * Work that `replacesDamaged` begins with an empty database when the stored one can't be read.
   */
  static change<T>(
    name: string,
    work: (store: TableStore) => T | Promise<T>,
    { replacesDamaged = false } = {},
  ): Promise<T> {
    const readStored = replacesDamaged ? readOrEmpty : read
    return withEntryLock(name, async () => {
      for (;;) {
        const store = new TableStore(name, await readStored(name))
        const result = await work(store)
        if (await store.write()) return result
      }
    })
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

  /** Whether the table has a row with the id of this one. */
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

  /** `insertOrUpdate` for many rows, each by its own value of the key field. The rows belong to the store afterwards. */
  insertOrUpdateMultiple(table: string, keyField: string, rows: readonly object[]): void {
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

  /** Stores the edits: repeats them first when others have changed the database since the handle was opened. */
  private save(): Promise<void> {
    return withEntryLock(this.name, async () => {
      do {
        const stored = await read(this.name)
        if (stored !== this.base) {
          this.base = stored
          this.tables = stored
          this.drafts.clear()
          for (const edit of this.edits) edit()
        }
      } while (!(await this.write()))
    })
  }

  /** False when another window was faster. */
  private async write(): Promise<boolean> {
    const { base, tables, edits } = this
    if (edits.length === 0) return true
    this.drafts.clear()
    if (!(await writeShared(this.name, base, tables, format(tables)))) return false
    this.base = tables
    this.edits = this.edits.slice(edits.length)
    return true
  }

  /** Keeps an edit for the commit, unless it returns 0: it has found no row. */
  private edit(change: () => unknown): void {
    if (change() !== 0) this.edits.push(change)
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
