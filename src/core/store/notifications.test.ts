import { alert } from '#/platform/alerts'
import { dismiss } from '#/platform/notifications'
import { beginBusy } from '../busy'
import { UserLanguageModel } from '../records/UserLanguageModel'
import { makeStore, makeUser } from '../testing/makeStore'

jest.mock('#/platform/alerts')

const course = (Language: string, Title: string) => UserLanguageModel.createFromObject({ Language, Title })
const courses = [course('French', 'A1'), course('English', '__uid__Personal'), course('English', 'B1')]

async function open(data: object | null, { taken = courses, cloud = {}, stories = {} } = {}) {
  let lastKey = ''
  const entries = {
    getLastNotificationKey: async () => lastKey,
    async setLastNotificationKey(_: string, key: string) {
      lastKey = key
    },
    getCurrentCourse: async () => ({ language: 'English', title: 'B1' }),
    getNotificationStories: async () => stories,
    setNotificationStories: jest.fn(async () => {}),
  }
  const database = { getUserLanguages: async () => taken }
  const made = makeStore({ cloud, entries, database })
  await made.store.setUser(makeUser(1, 'a', { Name: 'Zoë' }))
  const logEvent = jest.spyOn(made.store.logger, 'logEvent')
  const notification = { id: 'n', title: 'T', body: 'B', data: data as Record<string, unknown> | null }
  await made.store.handleNotification(notification)
  const events = logEvent.mock.calls.map(([name, parameters]) => parameters?.eventType ?? name)
  const repeat = (shownAt?: number) => made.store.handleNotification({ ...notification, shownAt })
  return { ...made, entries, events, repeat }
}

const training = (language?: UserLanguageModel) => ['TrainingSessionManager', { language, parent: 'Push Notification' }]

test.each([
  ['a reminder opens the current course', { type: 'reminder' }, courses, [training(courses[2])]],
  [
    'a reminder opens another course if the current one is gone',
    { type: 'reminder' },
    [courses[0]],
    [training(courses[0])],
  ],
  ['a reminder opens nothing for a user without courses', { type: 'reminder' }, [], []],
  [
    '“startTraining” opens the course that it names',
    { type: 'managedNotification', trigger: { type: 'startTraining', language: 'French', title: 'A1' } },
    courses,
    [training(courses[0])],
  ],
  [
    '“startTraining” opens the current course if it names none',
    { type: 'managedNotification', trigger: { type: 'startTraining' } },
    courses,
    [training(courses[2])],
  ],
  [
    '“startMatch” opens the matches',
    { type: 'managedNotification', trigger: { type: 'startMatch' } },
    courses,
    [['DuzuDuverOverview']],
  ],
  [
    '“inviteFriendToMatch” opens the matches for a user without friends',
    { type: 'managedNotification', trigger: { type: 'inviteFriendToMatch' } },
    courses,
    [['DuzuDuverOverview']],
  ],
  ['an unknown type opens nothing', { type: 'constructor' }, courses, []],
])('a tap on %s, once per notification', async (_, data, taken, navigations) => {
  const { navigate, repeat } = await open(data, { taken })
  expect(navigate.mock.calls).toEqual(navigations)
  expect(dismiss).toHaveBeenCalledWith('n')
  await repeat()
  expect(navigate).toHaveBeenCalledTimes(navigations.length)
  // The same one, a week later.
  await repeat(Date.now())
  expect(navigate).toHaveBeenCalledTimes(2 * navigations.length)
})

test('a tap on a reminder closes the result of a match before the training opens', async () => {
  const { store, navigate, repeat } = await open({ type: 'reminder' })
  navigate.mockClear()
  store.setRunningMatchId('old')
  await repeat(Date.now())
  expect(navigate.mock.calls).toEqual([['DuzuDuverOverview'], training(courses[2])])
})

test.each(['startTraining', 'startMatch', 'inviteFriendToMatch'])(
  'a tap on a notification doesn’t interrupt a busy user: %s',
  async (type) => {
    const end = beginBusy(() => true)
    const { navigate, matchService } = await open(
      { type: 'managedNotification', trigger: { type } },
      { cloud: { getFriends: async () => ({ f: {} }) } },
    )
    end()
    expect([navigate, matchService.createMatchAndInviteUser].flatMap(({ mock }) => mock.calls)).toEqual([])
  },
)

test.each([
  [null, 'unknown'],
  [{ event: '{"EventId":13}' }, 'friend_request_received'],
  [{ event: { EventId: 9, EventOptions: [{ mode: '20' }] } }, 'matchInvitationDeclined'],
  [{ event: { EventId: 9 } }, 'duzuDuver'],
  [{ event: { EventId: 4 } }, 'general'],
  [{ notificationData: '{"userId":"me","event":{"EventId":13}}' }, 'friend_request_received'],
  [{ notificationData: 'no event' }, 'unknown'],
  [{ source: 'desk', title: 'Hé-llo!' }, 'remoteTickerMessage'],
  [{ other: 1 }, 'unknown'],
])('a tap on %j is reported as %s', async (data, eventType) => {
  const { events } = await open(data)
  expect(events.at(-1)).toBe(eventType)
})

test('a tap on “inviteFriendToMatch” invites the friend by their name in the streak, and counts up the story', async () => {
  const streaks = { s: { daysPlayed: 2, lastTimePlayedDate: Date.now(), opponentName: 'Ada' } }
  const { matchService, entries } = await open(
    {
      type: 'managedNotification',
      trigger: { type: 'inviteFriendToMatch', friendType: 'friendWithStreak' },
      story: { name: 'friends', number: 2 },
    },
    { cloud: { getFriends: async () => ({ f: {} }), getAllStreaks: async () => streaks }, stories: { friends: 2 } },
  )
  expect(matchService.createMatchAndInviteUser).toHaveBeenCalledWith(expect.anything(), courses[2], 'Ada', 's')
  expect(alert).toHaveBeenCalled()
  expect(entries.setNotificationStories).toHaveBeenCalledWith({ friends: 3 })
})

test('a tap on “pushInvite” offers a match against a bot', async () => {
  const { matchService } = await open({ type: 'pushInvite', botData: { name: 'Bo' } })
  expect(matchService.offerBotMatch).toHaveBeenCalledWith(courses, { name: 'Bo' })
})
