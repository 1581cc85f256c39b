import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { AppConfig } from '#/core/AppConfig'
import type { Logger } from '#/core/Logger'
import type { UserModel } from '#/core/records/UserModel'
import { FIRST_COMPANY } from '#/core/sponsorIds'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { COLUMNS, userDatabase } from '#/storage/schema'

const { DB_NAME_EVENTS, DB_NAME_MAIN, TABLE_NAME_EVENTS, TABLE_NAME_USER } = AppConfig

interface OldRow {
  ID: number
  CompanyID?: number | null
}

/** Copies the feed into a database of its own, unless there is one. */
async function moveEvents({ databaseConnector }: LocalDatabaseService, user: UserModel) {
  const database = DB_NAME_EVENTS + user.getId()
  if ((await databaseConnector.openDatabase(database)).tableExists(TABLE_NAME_EVENTS)) return
  const rows = await databaseConnector.queryTable(userDatabase(user.getId()), TABLE_NAME_EVENTS)
  if (rows.length === 0) return
  await databaseConnector.changeDatabase(database, (store) => {
    if (store.tableExists(TABLE_NAME_EVENTS)) return
    store.createTable(TABLE_NAME_EVENTS, COLUMNS.EVENTS)
    store.insertOrUpdateMultiple(TABLE_NAME_EVENTS, 'ID', rows)
  })
}

/**
 * Migrates what earlier versions of the app have stored for a user. Returns what updates the cloud, to be called once
 * the user is signed in.
 */
export async function updateOldRecords(user: UserModel, logger: Logger): Promise<() => Promise<void>> {
  const database = new LocalDatabaseService(logger)
  const { databaseConnector } = database
  await moveEvents(database, user).catch((error) => logger.logWarning(error))
  const id = user.getId()
  const [row] = await databaseConnector.queryTable<OldRow>(DB_NAME_MAIN, TABLE_NAME_USER, { query: { ID: id } })
  if (row?.CompanyID == null) return async () => {}
  // Stores the state before the change, so that the change counts as unsent.
  await database.getSyncBase(user)
  // Companies had numbers of their own before they became sponsors.
  await database.setPersonalSponsor(id, FIRST_COMPANY + Number(row.CompanyID))
  // Otherwise the next start would undo a later choice.
  await databaseConnector.updateTable<OldRow>(DB_NAME_MAIN, TABLE_NAME_USER, { ID: id }, (old) => ({
    ...old,
    CompanyID: null,
  }))
  return async () => {
    const cloud = new FirebaseDatabaseService(user, logger)
    await cloud.syncUser(user)
    await cloud.removeCompanyIdFromUser(user)
  }
}
