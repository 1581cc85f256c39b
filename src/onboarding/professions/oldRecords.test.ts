import { AppConfig } from '#/core/AppConfig'
import { makeStore, makeUser } from '#/core/testing/makeStore'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { updateOldRecords } from './oldRecords'

const mockCloud = { syncUser: jest.fn(), removeCompanyIdFromUser: jest.fn() }
jest.mock('#/backend/FirebaseDatabaseService', () => ({
  FirebaseDatabaseService: function service() {
    return mockCloud
  },
}))

test('updateOldRecords takes over the company and the feed of an earlier version once', async () => {
  const { logger } = makeStore().store
  const database = new LocalDatabaseService(logger)
  const { databaseConnector } = database
  const user = await database.createNewUser(makeUser(0, 'a', { Name: 'Ann' }))
  const id = user.getId()
  await databaseConnector.updateTable(AppConfig.DB_NAME_MAIN, AppConfig.TABLE_NAME_USER, { ID: id }, (row) => ({
    ...row,
    CompanyID: 2,
  }))
  const events = [{ ID: 4, EventId: 3, Timestamp: 5, EventValues: [], EventOptions: [] }]
  await databaseConnector.createTable(`DBUser${id}`, 'Events', ['EventId', 'Timestamp'])
  await databaseConnector.insertMultiple(`DBUser${id}`, 'Events', events)

  await (await updateOldRecords(user, logger))()
  expect(await database.checkPersonalSponsor(id)).toMatchObject([{ SponsorID: 100_002 }])
  expect(mockCloud.removeCompanyIdFromUser).toHaveBeenCalledTimes(1)
  expect((await database.getEvents(user)).map((event) => event.getTimestamp())).toEqual([5])

  await database.setPersonalSponsor(id, 100_001)
  await (await updateOldRecords(user, logger))()
  expect(await database.checkPersonalSponsor(id)).toMatchObject([{ SponsorID: 100_001 }])
  expect(mockCloud.removeCompanyIdFromUser).toHaveBeenCalledTimes(1)
})
