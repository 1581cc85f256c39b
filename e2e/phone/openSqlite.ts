import { readFileSync } from 'node:fs'
import { pathToFileURL } from 'node:url'

export type SqlValue = string | number | null

/** SQLite's own functions, as far as they are needed; databases and statements are known by numbers. */
export interface Sqlite {
  open_v2(file: string): Promise<number>
  close(database: number): Promise<number>
  exec(database: number, source: string): Promise<number>
  changes(database: number): number
  statements(database: number, source: string, options: { unscoped: true }): AsyncIterable<number>
  bind(statement: number, place: number, value: SqlValue): void
  step(statement: number): Promise<number>
  row(statement: number): SqlValue[]
  column_names(statement: number): string[]
  reset(statement: number): Promise<number>
  finalize(statement: number): Promise<number>
}
export const SQLITE_ROW = 100

const folder = pathToFileURL('node_modules/expo-sqlite/web/wa-sqlite')

/** SQLite itself, as expo-sqlite brings it for browsers. Its files last as long as this object. */
export async function openSqlite(): Promise<Sqlite> {
  const { default: load } = await import(`${folder}/wa-sqlite.js`)
  const { Factory } = await import(`${folder}/sqlite-api.js`)
  const { MemoryVFS } = await import(`${folder}/MemoryVFS.js`)
  const program = await load({ wasmBinary: readFileSync(new URL(`${folder}/wa-sqlite.wasm`)) })
  const sqlite = Factory(program)
  sqlite.vfs_register(await MemoryVFS.create('memory', program), true)
  return sqlite
}
