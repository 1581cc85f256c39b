// biome-ignore-all lint/suspicious/noTemplateCurlyInString: milestones write their places so
import { EventModel } from '#/core/records/EventModel'
import { UserModel } from '#/core/records/UserModel'
import { loadTable, setCurrentLocale } from '#/texts/texts'
import { UNTOLD } from './eventKinds'
import { readEventText } from './eventRuns'
import { eventTexts, resolveEvent } from './tickerTexts'

const { EVENT_IDS } = EventModel
const event = (EventId: number, EventOptions: object[] = [], EventValues: unknown[] = [], others: object = {}) =>
  EventModel.createFromObject({ EventId, EventOptions, EventValues, ...others })
const guest = UserModel.createFromObject({ ID: 1, FirebaseId: '' })
const member = UserModel.createFromObject({ ID: 1, FirebaseId: 'anna' })

beforeAll(async () => {
  await setCurrentLocale('en')
  await loadTable('de')
})

const result = (homeScore: unknown, guestScore: unknown, userResult = 0) => ({
  InsideTriggerValues: [{ id: 9, value: { homeScore, guestScore, homeUserId: 'ben', opponentId: 'ben' } }],
  OutsideTriggerValues: [{ id: 10, value: { userResult, userName: 'Ben' } }],
})
const match = (...values: Parameters<typeof result>) =>
  event(EVENT_IDS.LIVE_MATCH, [{ mode: '16' }], ['Ben'], result(...values))

test.each([
  ['a match won as guest', match('5', '7'), /^You beat @bold@Ben/],
  ['a match that was left', match(5, 7, 4), /draw|tie/i],
  ['an event whose mode is a number', event(EVENT_IDS.LIVE_MATCH, [{ mode: 16 }]), /can't be shown/],
  ['an event without options', event(EVENT_IDS.PLACE_IN_CHALLENGE), /^DEFAULT$/],
  ['an event of an unknown kind', event(99), /^DEFAULT$/],
  ['an empty message', event(EVENT_IDS.TICKER_MESSAGE, [], ['']), /^DEFAULT$/],
  [
    'a league without a place',
    event(EVENT_IDS.CHALLENGE_LEAGUE_FINISHED, [{ mode: '2' }], ['A', 'May', 0, 3]),
    /ended\.$/,
  ],
])('resolveEvent returns the right text for %s', (_, shown, text) => expect(resolveEvent(shown, member)).toMatch(text))

test('a registered user is thanked instead of being asked to register', () => {
  const asked = event(EVENT_IDS.REGISTERED, [{ id: 1 }], ['Ben'])
  expect(resolveEvent(asked, guest)).toMatch(/^Ben /)
  expect(resolveEvent(asked, member)).toMatch(/^Thank/)
})

test('a milestone’s text fills the first placeholder of each name, and inserts values literally', () => {
  const milestone = {
    DataText: { default: '${name}: ${amount} of ${amount}, ${rest} left, ${odd}' },
    ...{ MilestoneTarget: { amount: 100, name: '$& Co' }, MilestoneType: 'PointsTotal' },
    DataCalc: [
      { key: 'rest', type: 'sub', valone: 'targetamount', valtwo: 'currentamount' },
      { key: 'odd', type: 'power', valone: 1, valtwo: 2 },
    ],
  }
  const reached = event(EVENT_IDS.MILESTONE_REACHED, [milestone, { PointsCourse: 5, PointsTotal: 40 }])
  expect(resolveEvent(reached, member)).toBe('$& Co: 100 of ${amount}, 60 left, 0')
})

test('a push notification is in its reader’s language, but its default title in the sender’s', () => {
  const { getEventNotificationTitle, getEventNotificationText } = eventTexts
  const request = event(EVENT_IDS.FRIEND_REQUEST_RECEIVED, [{ mode: '1' }], ['Anna'])
  expect(getEventNotificationTitle(request, 'de')).toBe('Neue Freundschaftsanfrage')
  expect(getEventNotificationText(request, 'de')).toMatch(/Anna/)
  expect(getEventNotificationTitle(match(1, 2), 'de')).toBe('Notification')
})

test('readEventText splits a text at its markers into runs, and counts its buttons', () => {
  expect(readEventText('You beat @bold@Ben@bold@!@insideTrigger@ Again? ')).toEqual({
    runs: [
      { text: 'You beat ', isBold: false },
      { text: 'Ben', isBold: true },
      { text: '!', isBold: false },
      { text: ' ', isBold: false },
      { text: 'Again?', isBold: false },
    ],
    buttons: 1,
  })
  expect(readEventText(UNTOLD)).toEqual({
    runs: [{ text: expect.stringMatching(/^This event/), isBold: false }],
    buttons: 0,
  })
})
