import { AppConfig } from '#/core/AppConfig'
import { GameConstants } from '#/core/GameConstants'
import { EventModel } from '#/core/records/EventModel'
import { MatchInviteModel } from '#/core/records/MatchInviteModel'
import { MatchModel } from '#/core/records/MatchModel'
import { MatchUserModel } from '#/core/records/MatchUserModel'
import { services } from '#/core/services'
import * as database from './database'
import { testPlayers } from './testing/testPlayers'

jest.mock('#/platform/credentials')

const cloud = testPlayers()
type Player = Awaited<ReturnType<typeof cloud.join>>
let anna: Player
let ben: Player
beforeAll(async () => {
  ;[anna, ben] = [await cloud.join('Anna'), await cloud.join('Ben')]
})

const request = (friendId = anna.id) => {
  const accept = { id: EventModel.TRIGGER_IDS.ACCEPT_FRIEND_REQUEST, value: { friendId, friendData: { name: 'Anna' } } }
  const { FRIEND_REQUEST_RECEIVED } = EventModel.EVENT_IDS
  const options = [{ mode: '1' }, { notifications: ['phone'], inviteDate: 1 }]
  return EventModel.createFromParams(
    '',
    1,
    FRIEND_REQUEST_RECEIVED,
    ['Anna', friendId],
    options,
    [],
    [accept],
    false,
    'pair',
  )
}

it('addFriend and unfriend change the friends lists of both users', async () => {
  const [annaData, benData] = [anna, ben].map(({ user }) => ({ name: user.getName(), character: '', score: 1 }))
  const seen = new Promise((resolve) =>
    ben.service.addFriendsHandler(ben.id, (snapshot) => snapshot.exists() && resolve(snapshot.val())),
  )
  const news = EventModel.createFromParams(
    '',
    1,
    EventModel.EVENT_IDS.FRIEND_REQUEST_SENT,
    ['Anna', anna.id],
    [{ mode: '2' }],
    [],
    [],
    false,
    'pair',
  )
  await anna.service.addFriend(anna.id, ben.id, benData, annaData, EventModel.serialize(news))
  expect(Object.values(cloud.read(`foreignEvents/${ben.id}`) as object)).toMatchObject([{ event: { PairKey: 'pair' } }])
  expect(await anna.service.getFriends(anna.id)).toEqual({ [ben.id]: benData })
  expect(await Promise.all([ben.id, 'other'].map((id) => anna.service.isFriend(anna.id, id)))).toEqual([true, false])
  expect(await seen).toEqual({ [anna.id]: annaData })

  for (const _time of [1, 2]) await anna.service.addFriendsEvent(anna.id, ben.id, 'match', request())
  expect(cloud.read(`friendsEvents/${anna.id}/${ben.id}`)).toEqual({
    match: { timestamp: expect.any(Number), event: expect.objectContaining({ EventId: 13, Synchronized: false }) },
  })

  cloud.write(`friendsEvents/${anna.id}/${ben.id}/a match of last year`, { timestamp: 1, event: {} })
  const latest = new Promise((resolve) =>
    anna.service.addFriendCommonEventsHandler(anna.id, ben.id, (snapshot) => resolve(snapshot.val()), 1),
  )
  expect(await latest).toEqual({ match: expect.anything() })
  anna.service.removeFriendCommonEventsHandler(anna.id, ben.id)

  await anna.service.unfriend(anna.id, '')
  expect(await anna.service.getFriends(anna.id)).toEqual({ [ben.id]: benData })
  await ben.service.unfriend(ben.id, anna.id)
  ben.service.removeFriendsHandler(ben.id)
  expect(await anna.service.getFriends(anna.id)).toBeNull()
})

describe('an event for another user', () => {
  const inbox = () => Object.entries((cloud.read(`foreignEvents/${ben.id}`) ?? {}) as Record<string, object>)
  const entry = { timestamp: expect.any(Number), event: expect.objectContaining({ EventId: 13, PairKey: 'pair' }) }
  beforeEach(() => cloud.write(`foreignEvents/${ben.id}`, null))

  it('comes with a push to each device', async () => {
    const { fetch } = globalThis
    const pushes: { address: string; answer: Promise<Response>; message: { data: Record<string, string> } }[] = []
    const spy = jest.spyOn(globalThis, 'fetch').mockImplementation((address, options) => {
      const answer = fetch(address, options)
      pushes.push({ address: `${address}`, answer, ...JSON.parse(`${options?.body}`) })
      return answer
    })
    services.loadEventTexts = async () => ({
      getEventNotificationTitle: (event, locale) => `${event.getEventName()} ${locale}`,
      getEventNotificationText: () => 'Anna asks',
    })
    await anna.service.addForeignEvent(ben.id, request(), ['phone', 'tablet'], 'de')
    await anna.service.addForeignEvent(ben.id, request(), [], 'de')
    await anna.service.addForeignEvent('0', request(), ['bot'], 'de')
    await anna.service.sendNotificationNoEvent('Play', 'Now', 'phone')
    services.loadEventTexts = undefined
    // Without a connection a push is lost; its address holds a key and is told to nobody.
    const warn = jest.spyOn(console, 'warn').mockImplementation()
    spy.mockRejectedValueOnce(Object.assign(new Error('offline'), { address: pushes[0].address }))
    await anna.service.sendNotificationNoEvent('Play', 'Now', 'phone')
    expect(warn.mock.calls).toEqual([['A push could not be sent: offline']])
    warn.mockRestore()
    spy.mockRestore()

    expect(inbox().map(([, stored]) => stored)).toEqual([entry, entry])
    const push = (token: string, title: string, body: string, data: object) => ({
      token,
      data,
      apns: { payload: { aps: { alert: { title, body } } } },
      android: { priority: 'high' },
    })
    const asked = (token: string) =>
      push(token, 'FRIEND_REQUEST_RECEIVED de', 'Anna asks', {
        notification: '{"title":"FRIEND_REQUEST_RECEIVED de","body":"Anna asks"}',
        notificationData: JSON.stringify({ userId: ben.id, event: EventModel.serialize(request()) }),
        remoteEventId: 'remote_event_notification_FRIEND_REQUEST_RECEIVED',
      })
    const invited = push('phone', 'Play', 'Now', {
      notification: '{"title":"Play","body":"Now","sound":"default"}',
      remoteEventId: 'remote_match_status_notification',
    })
    expect(pushes.map(({ message }) => message)).toEqual([asked('phone'), asked('tablet'), invited])
    expect((await Promise.all(pushes.map(({ answer }) => answer))).every(({ ok }) => ok)).toBe(true)
  })

  it('is refused if accepting it would befriend anyone but its sender', async () => {
    const warn = jest.spyOn(console, 'warn').mockImplementation()
    await expect(anna.service.addForeignEvent(ben.id, request(ben.id))).rejects.toMatchObject({
      code: 'PERMISSION_DENIED',
    })
    warn.mockRestore()
    expect(inbox()).toEqual([])
  })

  it('reaches a listener only if it was sent after the listener was added, even if the device’s clock is fast', async () => {
    await anna.service.addForeignEvent(ben.id, request())
    const [[oldKey]] = inbox()
    cloud.write(`foreignEvents/${ben.id}/${oldKey}/timestamp`, Date.now() - 1000)
    // Ben's clock is ten minutes fast.
    const minutes = 600_000
    const offset = jest.spyOn(database, 'serverTimeOffset').mockResolvedValue(-minutes)
    const clock = jest.spyOn(Date, 'now').mockReturnValue(Date.now() + minutes)
    const heard = new Promise((resolve) =>
      ben.service.addForeignEventHandler(ben.id, (snapshot) => resolve([snapshot.key, snapshot.val()])),
    )
    clock.mockRestore()
    await anna.service.addForeignEvent(ben.id, request())
    const [, [newKey]] = inbox()
    expect(await heard).toEqual([newKey, entry])
    offset.mockRestore()
    ben.service.removeForeignEventHandler(ben.id)

    await ben.service.removeForeignEvent(ben.id, oldKey)
    expect(Object.keys((await ben.service.getForeignEvents(ben.id)).val())).toEqual([newKey])
    await ben.service.removeForeignEvents(ben.id)
    expect(inbox()).toEqual([])
  })
})

it('repeated match invitations are stored once, and those to a ready match in a list of their own', async () => {
  const { INVITES, NOW_READY } = GameConstants.INVITE_TYPES
  const side = new MatchUserModel()
  side.setUserId(anna.id)
  const { key } = await anna.service.createDuzuDuver(1, side, 'pair')
  const match = MatchModel.createFromObject((await anna.service.getMatch(key)) ?? {})
  const invite = MatchInviteModel.createFromParams(match, key, 1, 'homeUser')
  const lists = () => {
    const { invites = {}, nowReady = {} } = cloud.read(`duzuDuverInvites/${ben.id}`) as Record<string, object>
    return [Object.keys(invites), Object.keys(nowReady)]
  }
  for (const type of [INVITES, INVITES, NOW_READY] as const)
    await anna.service.addDuzuDuverInvite(ben.id, type, invite, 'pair')
  expect(lists()).toEqual([['pair'], ['pair']])

  await ben.service.removeDuzuDuverInvite(ben.id, INVITES, 'pair')
  invite.postponeInvitation()
  await ben.service.updateDuzuDuverInvite(ben.id, invite, 'later')
  expect(lists()).toEqual([['later'], ['pair']])
  expect(cloud.read(`duzuDuverInvites/${ben.id}/invites/later`)).toMatchObject({ matchId: key, postponed: true })
  // By a device whose clock is ahead.
  const renewed = MatchInviteModel.createFromParams(match, key, Date.now() + 86_400_000, 'homeUser')
  await anna.service.addDuzuDuverInvite(ben.id, INVITES, renewed, 'pair')
  await ben.service.updateDuzuDuverInvite(ben.id, invite, 'pair')
  expect(cloud.read(`duzuDuverInvites/${ben.id}/invites/pair`)).toMatchObject({ postponed: false })
  await ben.service.removeDuzuDuverInvite(ben.id, INVITES, 'pair')
  await ben.service.removeDuzuDuverInviteByType(ben.id, NOW_READY)
  expect(lists()).toEqual([['later'], []])
  await expect(ben.service.removeDuzuDuverInvite(ben.id, INVITES, '')).rejects.toThrow()
  expect(lists()).toEqual([['later'], []])
})

describe('two players’ streak', () => {
  const day = AppConfig.STREAK_LENGTH
  const now = new Date(2030, 5, 1).getTime()
  const begun = { daysPlayed: 1, lastTimePlayedDate: now, opponentName: 'Bot' }
  const played = (daysPlayed: number, pause: number) => ({
    daysPlayed,
    lastTimePlayedDate: now - pause,
    opponentName: 'B',
  })

  it.each([
    ['begins with the first match', null, begun],
    ['stays on the same day', played(3, day), played(3, day)],
    ['grows on the next day', played(3, day + 1), { ...begun, daysPlayed: 4 }],
    ['still grows after two days', played(3, 2 * day), { ...begun, daysPlayed: 4 }],
    ['begins anew after a longer pause', played(3, 2 * day + 1), begun],
    ['begins anew when it holds no days', played(0, 1), begun],
  ])('%s', async (_, before, after) => {
    cloud.write(`duzuDuverStreaks/${anna.id}`, before && { 0: before })
    await anna.service.addStreak(anna.id, '0', 'Bot', now)
    expect(await anna.service.getAllStreaks(anna.id)).toEqual({ 0: after })
  })
})

it('getUserMatches returns the latest twenty matches', async () => {
  const { service, id } = anna
  await service.saveUserMatch(id, 'latest', ben.id, 'Ben', '0-m-1', GameConstants.RESULTS.WON, 'guestUser', '3:5')
  for (let time = 1; time < 25; time++) cloud.write(`userMatches/${id}/m${time}`, { time })
  const matches = (await service.getUserMatches(id)) ?? {}
  expect(Object.keys(matches)).toHaveLength(20)
  expect(matches).not.toHaveProperty('m5')
  expect(matches.latest).toEqual({
    opponent: { userID: ben.id, userName: 'Ben', userCharacter: '0-m-1' },
    result: GameConstants.RESULTS.WON,
    userType: 'guestUser',
    score: '3:5',
    time: expect.any(Number),
  })
})
