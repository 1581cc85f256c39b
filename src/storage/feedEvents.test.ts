import { EventModel } from '#/core/records/EventModel'
import * as system from '#/platform/system'
import { setFull } from './testing/deviceDouble'
import { logger, makeUser, rowsOf, service } from './testing/testService'

const { CLUB, FRIEND_REQUEST_RECEIVED, LIVE_MATCH, MILESTONE_REACHED, OPTIN_MAIL_SENT } = EventModel.EVENT_IDS
const EVENTS = ['DBEvents1', 'Events'] as const
const user = makeUser(1)

const event = (fields: object = {}) =>
  EventModel.createFromObject({
    ...EventModel.serialize(new EventModel()),
    EventId: FRIEND_REQUEST_RECEIVED,
    ...fields,
  })

const match = (mode: string, value: object = {}) =>
  event({ EventId: LIVE_MATCH, PairKey: 'p', EventOptions: [{ mode }], InsideTriggerValues: [{ id: 9, value }] })

const stored = async (field: string) => (await rowsOf(...EVENTS)).map((row) => row[field])
const toDelete = async () => (await service.getEventsToDelete(user)).map(({ FirebaseId }) => FirebaseId)

test('events are listed newest first, and updateEvent can make one the newest', async () => {
  await expect(service.updateEvent(user, event())).rejects.toMatchObject({ code: 2010 })
  expect(await service.getEvents(user)).toEqual([])
  for (const Timestamp of [5, 9, 7]) await service.addEvent(user, event({ Timestamp, FirebaseId: `k${Timestamp}` }))
  const times = async () => (await service.getEvents(user)).map((each) => each.getTimestamp())
  expect(await times()).toEqual([9, 7, 5])
  await service.updateEventsSynced(user, ['k7', 'k9'])
  expect((await service.getUnsynchedEvents(user)).map((each) => each.getTimestamp())).toEqual([5])
  const now = await service.updateEvent(user, event({ Timestamp: 5, EventValues: ['x'] }), true)
  expect(await times()).toEqual([now, 9, 7])
  expect(logger.logAddTickerEvent).toHaveBeenCalledTimes(3)
})

test.each([
  // state that is stored, state that arrives: state that stays
  ['11', '12', '12'],
  ['13', '20', '20'],
  ['13', '12', '13'],
  ['14', '16', '16'],
  ['16', '20', '16'],
  ['16', '21', '16'],
])('a match in state %s that hears of state %s is in state %s', async (known, told, result) => {
  expect(await service.insertOrUpdateDuzuDuverEvent(user, match(known))).toBe(false)
  expect(await service.updateOrAddEventByPairKey(user, match(told))).toBe(true)
  expect(await stored('EventOptions')).toEqual([[{ mode: result }]])
})

test('a match result takes on stickers and emojis that it lacks, and keeps those that it has', async () => {
  await service.insertOrUpdateDuzuDuverEvent(user, match('16'))
  const reactions = async () => (await rowsOf(...EVENTS))[0].InsideTriggerValues
  for (const value of [{ homeSticker: 3 }, { homeSticker: 3, guestEmojiName: 'smiley' }]) {
    await service.updateDuzuDuverEvent(user, match('16', value))
    expect(await reactions()).toEqual([{ id: 9, value }])
  }
  await service.updateDuzuDuverEvent(user, match('16', { homeSticker: 0, homeEmojiName: '' }))
  expect(await reactions()).toMatchObject([{ value: { homeSticker: 3 } }])

  // Whoever looks at an old result with its emoji doesn't make it new.
  const times = () => stored('Timestamp')
  const before = await times()
  await service.insertOrUpdateDuzuDuverEvent(user, match('16', { homeSticker: 3, guestEmojiName: 'smiley' }), true)
  expect(await times()).toEqual(before)
  await service.insertOrUpdateDuzuDuverEvent(user, match('16', { homeSticker: 3, guestEmojiName: 'heart' }), true)
  expect(await times()).not.toEqual(before)
})

test('a match result without a pair key is found by its match’s id', async () => {
  for (const matchID of ['m1', 'm2']) {
    const result = match('16', { matchID })
    result.setPairKey('')
    await service.addEvent(user, result)
  }
  expect(await service.insertOrUpdateDuzuDuverEvent(user, match('16', { matchID: 'm2', guestSticker: 4 }))).toBe(true)
  expect(await stored('InsideTriggerValues')).toMatchObject([
    [{ value: { matchID: 'm1' } }],
    [{ value: { matchID: 'm2', guestSticker: 4 } }],
  ])
  expect(await service.insertOrUpdateDuzuDuverEvent(user, match('16', { matchID: 'm3' }))).toBe(false)
})

test('completeResult adds missing stickers to a match result without changing its time', async () => {
  const old = match('16', { matchID: 'm1' })
  old.setPairKey('')
  old.setTimestamp(5)
  await service.addEvent(user, old)
  for (const matchID of ['m1', 'one that the feed has forgotten'])
    await service.completeResult(user, match('16', { matchID, guestSticker: 4 }))
  expect(await rowsOf(...EVENTS)).toMatchObject([
    { Timestamp: 5, InsideTriggerValues: [{ value: { guestSticker: 4 } }], Synchronized: false },
  ])
})

test('an event replaces the one with the same pair key only if it is newer', async () => {
  const request = (Timestamp: number, fields = {}) => event({ PairKey: 'p', Timestamp, ...fields })
  const hear = (news: EventModel) => service.updateOrAddEventByPairKey(user, news)
  expect(await hear(request(5))).toBe(true)
  expect(await hear(request(5))).toBe(false)
  expect(await hear(request(6, { EventId: MILESTONE_REACHED }))).toBe(false)
  expect(await hear(request(7, { EventValues: ['new'] }))).toBe(true)
  expect(await rowsOf(...EVENTS)).toMatchObject([{ Timestamp: 7, EventValues: ['new'] }])
  expect((await service.getEventByPairKey(user, 'p'))?.getTimestamp()).toBe(7)
  await service.deleteInvitationEvent(user, 'p')
  expect(await service.getEventByPairKey(user, 'p')).toBeNull()
})

test('the event of a new club member replaces the invitation to that club', async () => {
  const club = (mode: string, clubShortIdentifier: string, FirebaseId = '') =>
    event({ EventId: CLUB, EventOptions: [{ mode }, { clubShortIdentifier }], FirebaseId })
  for (const news of [club('1', 'a', 'k1'), club('1', 'b'), club('3', 'a', 'k2'), club('3', 'a')])
    expect(await service.updateOrAddEventByPairKey(user, news)).toBe(true)
  expect(await stored('EventOptions')).toMatchObject([
    [{ mode: '1' }, { clubShortIdentifier: 'b' }],
    [{ mode: '3' }, { clubShortIdentifier: 'a' }],
    [{ mode: '3' }, { clubShortIdentifier: 'a' }],
  ])
  expect(await toDelete()).toEqual(['k1'])
  expect(await service.updateClubEvent(user, club('2', 'a'))).toBe(false)
})

test('syncEvents merges the feed with the cloud’s, and keeps the newer one of two events', async () => {
  const synced = (FirebaseId: string, Timestamp: number, PairKey = '') =>
    event({ FirebaseId, Timestamp, PairKey, Synchronized: true })
  const local = [
    synced('a', 1),
    synced('twin', 1),
    synced('old', 2, 'p'),
    synced('new', 9, 'q'),
    event({ Timestamp: 4 }),
  ]
  for (const each of local) await service.addEvent(user, each)
  const downloaded = [synced('a', 1), synced('newer', 3, 'p'), synced('older', 5, 'q'), synced('far', 6)]

  setFull(true)
  await expect(service.syncEvents(user, downloaded)).rejects.toMatchObject({ code: 2000 })
  setFull(false)
  expect(await stored('FirebaseId')).toEqual(['a', 'twin', 'old', 'new', ''])

  await service.syncEvents(user, downloaded)
  expect((await stored('FirebaseId')).sort()).toEqual(['', 'a', 'far', 'new', 'newer'])
  expect((await toDelete()).sort()).toEqual(['old', 'twin'])

  // The back end changed an event under the same key: that key must not be deleted.
  await service.clearEventsToDeleteTable(user)
  await service.syncEvents(user, [synced('newer', 8, 'p')])
  expect(await toDelete()).toEqual([])
})

test('events of two devices about the same match or goal are kept once', async () => {
  const goal = (GroupId: number, MilestoneId: number | string) => ({
    EventId: MILESTONE_REACHED,
    EventOptions: [{ GroupId, MilestoneId }],
  })
  const result = { EventId: LIVE_MATCH, InsideTriggerValues: [{ id: 9, value: { matchID: 'm' } }] }
  const news = [goal(100, 1), goal(0, 3), { ...result, PairKey: 'p' }, goal(0, 4)]
  const others = [goal(100, 2), goal(0, '3'), result]
  const synced = (fields: object, Timestamp: number) =>
    event({ ...fields, Timestamp, FirebaseId: `k${Timestamp}`, Synchronized: true })
  for (const [index, fields] of news.entries()) await service.addEvent(user, synced(fields, index + 1))
  await service.syncEvents(
    user,
    others.map((fields, index) => synced(fields, index + 11)),
  )
  expect((await stored('FirebaseId')).sort()).toEqual(['k11', 'k12', 'k13', 'k4'])
  expect(await toDelete()).toEqual(['k1', 'k2', 'k3'])
})

test.each([
  [1, 200],
  // Those of two months, for the challenges.
  [4, 248],
])('of 300 matches, %i a day, the device keeps %i, and the cloud all', async (perDay, kept) => {
  const before = (days: number, fields: object) => event({ Timestamp: Date.now() - days * 86_400_000, ...fields })
  const result = { EventId: LIVE_MATCH, EventOptions: [{ mode: '16' }] }
  const uploaded = Array.from({ length: 300 }, (_, index) =>
    before((index + 0.5) / perDay, { ...result, FirebaseId: `k${index}`, Synchronized: true }),
  )
  const goal = before(400, { EventId: MILESTONE_REACHED, FirebaseId: 'goal', Synchronized: true })
  await service.addEvent(user, before(500, result))
  await service.syncEvents(user, [...uploaded, goal])
  const keys = uploaded.slice(0, kept).map((each) => each.getFirebaseId())
  expect((await service.getEvents(user)).map((each) => each.getFirebaseId())).toEqual([...keys, 'goal', ''])
  expect(await toDelete()).toEqual([])
})

test('createEventIfOldUser stores one event, goals are found by their group, and the opt-in event can be deleted', async () => {
  await service.createEventIfOldUser(user)
  expect(await service.getEvents(user)).toEqual([])
  jest.spyOn(system, 'isIos').mockReturnValue(true)
  setFull(true)
  await expect(service.createEventIfOldUser(user)).rejects.toMatchObject({ code: 2000 })
  setFull(false)
  await service.createEventIfOldUser(user)
  await service.createEventIfOldUser(user)
  expect(await stored('OutsideTriggerValues')).toEqual([[{ id: 14, value: {} }]])

  await service.addEvent(user, event({ EventId: MILESTONE_REACHED, EventOptions: [{ GroupId: '3' }], PairKey: 'm' }))
  expect((await service.getMilestoneEventByGroupId(user, 3))?.getPairKey()).toBe('m')
  await service.addEvent(user, event({ EventId: OPTIN_MAIL_SENT }))
  await service.deleteDoubleOptInEvent(user)
  expect(await stored('EventId')).not.toContain(OPTIN_MAIL_SENT)
  expect(logger.setUserProperties).toHaveBeenCalledWith({ ACCEPTED_MAIL_INFO: true })
})

test('invitations are kept until clearInvitations is called', async () => {
  expect(await service.getInvitations(user)).toEqual([])
  await service.addInvitation(user, 'MATCH', 'm1', { eventPairKey: 'p' })
  await service.addInvitation(user, 'FRIEND', 'f1')
  expect(await rowsOf('DBUser1', 'Invitations')).toEqual([
    { Type: 'MATCH', Identifier: 'm1', Data: { eventPairKey: 'p' } },
    { Type: 'FRIEND', Identifier: 'f1', Data: {} },
  ])
  await service.clearInvitations(user)
  expect(await service.getInvitations(user)).toEqual([])
})
