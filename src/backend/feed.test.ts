import { EventModel } from '#/core/records/EventModel'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { path } from './path'
import { silentLogger, testCloud } from './testing/testCloud'

jest.mock('#/platform/credentials')

const cloud = testCloud()
const local = new LocalDatabaseService(Object.assign(silentLogger(), { logAddTickerEvent: jest.fn() }))
const event = (time: number, value: string, pairKey = '') =>
  EventModel.createFromParams('', time, EventModel.EVENT_IDS.TICKER_MESSAGE, [value], [], [], [], false, pairKey)

async function feedOf(id: number) {
  const { FirebaseDatabaseService, UserModel, database } = await cloud.device()
  const user = new UserModel()
  const service = new FirebaseDatabaseService(user, silentLogger())
  user.setFirebaseId((await service.registerWithMail(`${id}@example.com`, 'secret')).uid)
  user.setId(id)
  const copy = path('events', user.getFirebaseId())
  return {
    user,
    service,
    copies: async () => Object.values((await database.read<Record<string, { Timestamp: number }>>(copy)) ?? {}),
    database,
    copy,
  }
}

it('saveEvents uploads new events and deletes replaced ones, and downSyncEvents downloads newer ones', async () => {
  const { user, service, copies, database, copy } = await feedOf(1)
  for (const time of [3, 1]) await local.addEvent(user, event(time, `${time}`))
  // Another user's device has made the key of this one.
  const foreign = event(2, '2')
  foreign.setFirebaseId('../users')
  await local.addEvent(user, foreign)
  await service.saveEvents(user)
  expect((await copies()).map(({ Timestamp }) => Timestamp)).toEqual([1, 2, 3])
  expect(await copies()).toContainEqual({ Timestamp: 2, EventId: 19, EventValues: ['2'], PairKey: '' })

  // A newer version of an exchange replaces the device's; the older copy goes at the next upload.
  await local.addEvent(user, event(10, 'asked', 'pair'))
  await service.saveEvents(user)
  await database.update(copy, { other: { Timestamp: 20, EventId: 19, EventValues: ['answered'], PairKey: 'pair' } })
  await service.downSyncEvents(user)
  expect((await local.getEvents(user)).map((each) => each.getTimestamp())).toEqual([20, 3, 2, 1])
  await service.saveEvents(user)
  expect((await copies()).map(({ Timestamp }) => Timestamp).sort((a, b) => a - b)).toEqual([1, 2, 3, 20])
  expect(await local.getEventsToDelete(user)).toEqual([])
})

it('saveEvents uploads an event again that changed during its upload', async () => {
  const { user, service, copies } = await feedOf(2)
  await local.addEvent(user, event(1, 'asked', 'pair'))
  const upload = service.firebaseConnector.multiPathUpdate
  const change = async () => void (await local.updateEventByPairKey(user, event(2, 'answered', 'pair')))
  jest.spyOn(service.firebaseConnector, 'multiPathUpdate').mockImplementation(async function (
    this: typeof service.firebaseConnector,
    changes,
  ) {
    if (Object.keys(changes).length > 0) await change()
    return upload.call(this, changes)
  })
  await service.saveEvents(user)
  expect(await local.getUnsynchedEvents(user)).toHaveLength(1)
  await service.saveEvents(user)
  expect(await copies()).toEqual([expect.objectContaining({ EventValues: ['answered'] })])
})

it('changed events are uploaded, and deleted ones aren’t downloaded again', async () => {
  const { user, service, copies } = await feedOf(3)
  await local.addEvent(user, event(1, 'answered', 'pair'))
  await local.addEvent(user, event(2, 'goal'))
  await service.saveEvents(user)

  await local.deleteInvitationEvent(user, 'pair')
  const [goal] = await local.getEvents(user)
  goal.setEventValues(['next goal'])
  await local.updateEvent(user, goal, true)
  await service.saveEvents(user)
  await service.downSyncEvents(user)
  expect(await copies()).toEqual([expect.objectContaining({ EventValues: ['next goal'] })])
  expect((await local.getEvents(user)).map((each) => each.getEventValues())).toEqual([['next goal']])
})
