import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { AppConfig } from '../AppConfig'
import type { Streak } from '../ApplicationServices'
import { BOT_ID } from '../GameConstants'
import { EventModel, makeEvent } from '../records/EventModel'
import { TargetLanguageModel } from '../records/TargetLanguageModel'
import { UserLanguageModel } from '../records/UserLanguageModel'
import { makeStore, makeUser } from '../testing/makeStore'

/** Others write them: what they say of their place in the inbox needn't be true. */
const invite = (matchId: string, others = {}) => ({
  match: { eventPairKey: '', homeUser: {}, guestUser: {} },
  matchId,
  ...others,
})

test('open invitations are kept and shown, but not during a match', async () => {
  const { store, cloud, showMatchInvites } = makeStore()
  await store.setUser(makeUser(1, 'a'))
  store.stateContainer.dispatch({
    type: 'SET_ACTIVE_USER_COURSE_ASYNC',
    activeUserCourse: { userLanguage: new UserLanguageModel(), targetLanguage: new TargetLanguageModel() },
  })
  store.setMatchInviteHandler()
  const [, deliver] = cloud.addDuzuDuverInviteHandler.mock.calls[0]

  const invites = { open: invite('1'), postponed: invite('2', { postponed: true }), damaged: null }
  deliver({ val: () => ({ invites }) })
  expect(Object.keys(store.matchInvites.invites)).toEqual(['open'])
  expect(showMatchInvites).toHaveBeenCalledTimes(1)

  store.setRunningMatchId('3')
  deliver({ val: () => ({ invites, nowReady: { running: invite('3'), other: invite('4') } }) })
  expect(Object.keys(store.matchInvites.nowReady)).toEqual(['other'])
  expect(cloud.removeDuzuDuverInvite).toHaveBeenCalledWith('a', 'NOW_READY', 'running')
  expect(showMatchInvites).toHaveBeenCalledTimes(1)
  // Into the match in which somebody waits already.
  store.setRunningMatchId('4')
  expect(store.matchInvites.nowReady).toEqual({})
  expect(cloud.removeDuzuDuverInvite).toHaveBeenLastCalledWith('a', 'NOW_READY', 'other')

  store.clearRunningMatchId()
  deliver({ val: () => null })
  expect(store.matchInvites).toEqual({ invites: {}, nowReady: {} })
  expect(showMatchInvites).toHaveBeenCalledTimes(1)
})

test('a postponed invitation is in the feed of every device until it is answered', async () => {
  const { store } = makeStore()
  const user = makeUser(1, 'a')
  const database = new LocalDatabaseService(Object.assign(store.logger, { logAddTickerEvent: jest.fn() }))
  for (const pairKey of ['open', 'answered', 'played'])
    await database.addEvent(
      user,
      makeEvent({
        eventId: EventModel.EVENT_IDS.LIVE_MATCH,
        eventOptions: [{ mode: pairKey === 'played' ? '16' : '21' }],
        pairKey,
      }),
    )
  await store.setUser(user)
  const postponed = invite('1', { postponed: true })
  const invites = { open: postponed, elsewhere: postponed, new: invite('2') }
  await store.takeMatchInvites({ val: () => ({ invites }) })
  const left = async () => (await database.getEvents(user)).map((event) => event.getPairKey()).sort()
  for (let tries = 0; tries < 50 && !(await left()).includes('elsewhere'); tries++) await new Promise(setImmediate)
  expect(await left()).toEqual(['elsewhere', 'open', 'played'])
})

const streak = (daysPlayed: number, daysAgo: number): Streak => ({
  daysPlayed,
  lastTimePlayedDate: Date.now() - daysAgo * AppConfig.STREAK_LENGTH,
  opponentName: 'Partner',
})

test.each([
  [
    'the longest running streak',
    'friendWithLongestStreak',
    { short: streak(3, 1), long: streak(5, 1), over: streak(9, 3) },
    'long',
  ],
  ['a running streak', 'friendWithStreak', { over: streak(9, 3), running: streak(1, 1) }, 'running'],
  ['any friend if all streaks are over', 'friendWithLongestStreak', { over: streak(9, 3) }, 'friend'],
  ['any friend if no streak is asked for', 'anyFriend', { running: streak(1, 1) }, 'friend'],
  // A generated opponent can't come.
  ['no bot with a longer streak', 'friendWithLongestStreak', { [BOT_ID]: streak(9, 1), long: streak(5, 1) }, 'long'],
  ['any friend if only the bot has a streak', 'friendWithStreak', { [BOT_ID]: streak(9, 1) }, 'friend'],
])('getFriendIdForFriendInvite chooses %s', async (_, friendType, streaks, chosen) => {
  const { store } = makeStore({
    cloud: { getFriends: async () => ({ friend: {} }), getAllStreaks: async () => streaks },
  })
  expect(await store.getFriendIdForFriendInvite(friendType)).toBe(chosen)
})

test('getFriendIdForFriendInvite returns 0 for a user without friends', async () => {
  const { store } = makeStore({ cloud: { getAllStreaks: async () => ({ running: streak(1, 1) }) } })
  expect(await store.getFriendIdForFriendInvite('friendWithStreak')).toBe(0)
})

test('the listener of streaks is added once, and renewed once after it has ended', async () => {
  const { store, cloud } = makeStore()
  await store.setUser(makeUser(1, 'a'))
  store.addStreaksHandler()
  store.addStreaksHandler()
  expect(cloud.addStreaksHandler).toHaveBeenCalledTimes(1)
  cloud.addStreaksHandler.mock.calls[0][2]()
  cloud.addStreaksHandler.mock.calls[1][2]()
  expect(cloud.addStreaksHandler).toHaveBeenCalledTimes(2)
})
