import type { Logger } from '#/core/Logger'
import { UserModel } from '#/core/records/UserModel'
import { LocalDatabaseService } from '../LocalDatabaseService'
import type { ProgressRow } from '../schema'
import { reset } from './deviceDouble'

// For tests: a service on a device that is empty before each of them. Take the class from here as well: loaded any
// earlier, it would find the real device.
export { LocalDatabaseService }

jest.mock('#/platform/keyValueStore', () => jest.requireActual('./deviceDouble'))
jest.mock('#/platform/credentials')

export const logger = {
  logInfo: jest.fn(),
  logWarning: jest.fn(),
  logAddTickerEvent: jest.fn(),
  setUserProperties: jest.fn(),
}

export const service = new LocalDatabaseService(logger as unknown as Logger)

export function makeUser(id: number, fields: object = {}): UserModel {
  return UserModel.createFromObject({ ...UserModel.serialize(new UserModel()), ID: id, ...fields })
}

beforeEach(() => {
  reset()
  for (const log of Object.values(logger)) log.mockClear()
})

/** The rows of a table, without ids. */
export const rowsOf = async (database: string, table: string) =>
  (await service.databaseConnector.queryTable(database, table)).map(({ ID, ...row }) => row)

const DAY = 86_400_000

/** Progress of the words 1, 2, 3, …: each a phase and in how many days the word is due. */
export async function storeProgress(userId: number, course: string, progress: readonly (readonly [number, number])[]) {
  const rows = progress.map(
    ([Phase, days], index): Partial<ProgressRow> => ({
      WordID: index + 1,
      Phase,
      DueDate: Date.now() + days * DAY,
      Package: 1,
    }),
  )
  const database = `DBUser${userId}${course}`
  await service.databaseConnector.createTable(`DBUser${userId}`, 'UserLanguages', [])
  await service.databaseConnector.createTable(database, 'UserProgress', ['Deactivated'])
  await service.databaseConnector.insertMultiple(database, 'UserProgress', rows)
}
