import { AppConfig } from '#/core/AppConfig'
import { ErrorConstants } from '#/core/ErrorConstants'
import { ErrorModel } from '#/core/ErrorModel'
import { ERROR_IDS } from '#/core/errorIds'
import type { Logger } from '#/core/Logger'
import { TableStore } from './TableStore'
import { copyValue, type Query, type QueryOptions, type Row } from './table'

const { DATABASE_ERROR, NO_TABLE_FOUND, COLUMN_ALREADY_EXISTS } = ErrorConstants.LOCAL_DATABASE

/** The key under which a database is stored. */
const databaseKey = (database: string): string => database.replace(AppConfig.DICTIONARY_LANGUAGE_REGEX, '')

/** A known failure as it is, any other as "Database error". */
function databaseError(failure: unknown): ErrorModel {
  if (failure instanceof ErrorModel) return failure
  const error = ErrorModel.createFromParams(DATABASE_ERROR.Code, DATABASE_ERROR.Message)
  error.addInfo(failure)
  return error
}

export function checkTable(store: TableStore, table: string): void {
  if (!store.tableExists(table)) throw ErrorModel.createFromParams(NO_TABLE_FOUND.Code, NO_TABLE_FOUND.Message + table)
}

/** Reads and changes tables, mostly one per call. Failures have codes. A write is stored when its call completes. */
export class LocalDatabaseConnector {
  constructor(private readonly logger: Logger) {}

  async openDatabase(database: string): Promise<TableStore> {
    try {
      return await TableStore.open(databaseKey(database))
    } catch (failure) {
      const error = ErrorModel.createFromErrorJson(failure)
      error.addInfo(failure)
      throw error
    }
  }

  /**
   * Runs work of several steps on one database when earlier writes have ended, then stores its edits at once, or none
   * of them when it fails. On a conflict with another window, it runs once more. Inside, use the handle only: any other
   * write to this database would be a deadlock.
   */
  async changeDatabase<T>(
    database: string,
    work: (store: TableStore) => T | Promise<T>,
    options?: Parameters<typeof TableStore.change>[2],
  ): Promise<T> {
    let isWorking = false
    const watched = async (store: TableStore) => {
      isWorking = true
      const result = await work(store)
      isWorking = false
      return result
    }
    try {
      return await TableStore.change(databaseKey(database), watched, options)
    } catch (failure) {
      throw isWorking ? failure : databaseError(failure)
    }
  }

  async createTable(database: string, table: string, columns: readonly string[]): Promise<void> {
    // Most calls only make sure that the table exists; those needn't wait for others.
    if (await this.read(database, (store) => store.tableExists(table))) return
    await this.write(database, (store) => store.createTable(table, columns))
  }

  dropTable(database: string, table: string): Promise<void> {
    return this.write(database, (store) => {
      if (store.tableExists(table)) store.dropTable(table)
      else this.logger.logInfo(`Table does not exist. Name: ${table}`, ERROR_IDS.LOCALDATABASECONNECTOR_DROP_TABLE_01)
    })
  }

  insertIfNotExists(database: string, table: string, row: object): Promise<void> {
    return this.insertMultiple(database, table, [row])
  }

  insertMultiple(database: string, table: string, rows: readonly object[]): Promise<void> {
    return this.writeTable(database, table, (store) => {
      for (const row of rows) if (!store.hasRow(table, row)) store.insert(table, row)
    })
  }

  queryTable<R extends object = Row>(
    database: string,
    table: string,
    options?: QueryOptions<R> | false | null,
  ): Promise<R[]> {
    return this.read(database, (store) => (store.tableExists(table) ? store.queryAll(table, options) : []))
  }

  /** Like `queryTable`, but without copies: the rows are to look at, never to change or to hand on. */
  lookAtTable<R extends object = Row>(
    database: string,
    table: string,
    query?: Query<R>,
  ): Promise<readonly Readonly<R>[]> {
    return this.read(database, (store) => (store.tableExists(table) ? store.look(table, query) : []))
  }

  updateTable<R extends object = Row>(
    database: string,
    table: string,
    query: Query<R> | undefined,
    change: (row: R) => object,
  ): Promise<void> {
    return this.writeTable(database, table, (store) => store.update(table, query, change))
  }

  deleteTableRows<R extends object = Row>(database: string, table: string, query?: Query<R>): Promise<void> {
    return this.writeTable(database, table, (store) => store.deleteRows(table, query))
  }

  getCount(database: string, table: string): Promise<number> {
    return this.read(database, (store) => {
      checkTable(store, table)
      return store.rowCount(table)
    })
  }

  insertOrUpdateTable<R extends object = Row>(
    database: string,
    table: string,
    query: Query<R> | undefined,
    row: object,
  ): Promise<void> {
    return this.writeTable(database, table, (store) => store.insertOrUpdate(table, query, row))
  }

  insertOrUpdateMultiple(
    database: string,
    table: string,
    keyField: string,
    rows: readonly (object | null | undefined)[],
  ): Promise<void> {
    const given = rows.filter((row) => row != null).map(copyValue)
    return this.writeTable(database, table, (store) => store.insertOrUpdateMultiple(table, keyField, given))
  }

  alterTable(database: string, table: string, column: string, value: unknown): Promise<void> {
    return this.writeTable(database, table, (store) => {
      if (store.columnExists(table, column))
        throw ErrorModel.createFromParams(COLUMN_ALREADY_EXISTS.Code, COLUMN_ALREADY_EXISTS.Message + column)
      store.alterTable(table, column, value)
    })
  }

  private async read<T>(database: string, look: (store: TableStore) => T): Promise<T> {
    try {
      return look(await TableStore.open(databaseKey(database)))
    } catch (failure) {
      throw databaseError(failure)
    }
  }

  private async write(database: string, change: (store: TableStore) => void): Promise<void> {
    try {
      await this.changeDatabase(database, change)
    } catch (failure) {
      throw databaseError(failure)
    }
  }

  private writeTable(database: string, table: string, change: (store: TableStore) => void): Promise<void> {
    return this.write(database, (store) => {
      checkTable(store, table)
      change(store)
    })
  }
}
