// A card for every kind of event, and every button of them: feed.html?group=matches&language=ar
// Groups: matches, people, news, inside, outside. What a button opens is told at the top.
import { ScrollView } from 'react-native'
import { EventModel, type EventOption, type Trigger } from '#/core/records/EventModel'
import { TickerEvent } from '#/social/feed/TickerEvent'
import { showInApp } from '../kit/feedFrame'

const { EVENT_IDS, TRIGGER_IDS } = EventModel
const query = new URLSearchParams(location.search)
const NAME = 'Maximiliane Schwarzenberger-M.'

/**
 * The bonus doubles the home score for a win only: result(100, 95) gives 200, result(3, 12) gives
 * 3 and the draw result(7, 7) gives 7. `others` is spread last and so can replace any field, as
 * the draw does with the guest's emoji.
 */
const result = (home: number, guest: number, others: object = {}) => ({
  ...{ matchID: 'match', homeScore: home, guestScore: guest, ownScoreWithBonus: home > guest ? 2 * home : home },
  ...{ homeUser: 'Anna', guestUser: NAME, homeUserId: 'anna', guestUserId: 'ben', opponentId: 'ben' },
  ...{ homeSticker: 1, guestSticker: 0, homeEmojiName: '', guestEmojiName: 'smile', opponentCharacter: '1-m-2' },
  ...others,
})
const rematch = { userID: 'ben', userName: NAME, userCharacter: '1-m-2', showRematchTrigger: true }
/**
 * Passed as the first of an event's options. The news group puts a second option with the reached
 * points behind it, while the button events pass it alone.
 */
const milestone = {
  // biome-ignore lint/suspicious/noTemplateCurlyInString: places as milestones write them
  DataText: { default: 'You have ${amountReachedTotal} points, ${rest} more than the ${amount} of your first goal!' },
  ...{ MilestoneTarget: { amount: 100 }, MilestoneType: 'PointsTotal' },
  DataCalc: [{ key: 'rest', type: 'sub', valone: 'currentamount', valtwo: 'targetamount' }],
  DataTrigger: [
    { type: 'training', text: { default: 'Train', de: 'Üben', ar: 'تدريب', ja: 'トレーニング' } },
    { type: 'url', text: { default: 'Website' }, value: 'https://quorvo.example' },
  ],
}

/**
 * Shared by all calls of `event`, so the order of the calls decides how old each event looks.
 */
let age = 0
function event(
  EventId: number,
  mode?: string,
  more: { values?: unknown[]; inside?: Trigger[]; outside?: Trigger[]; options?: EventOption[] } = {},
) {
  // The ages run 40 s, 160 s, 520 s, 1600 s and so on, which gives a list from seconds to days.
  // The remainder below keeps them under 400,000,000 ms, about 4.6 days: the ninth is 393,640,000
  // ms, and the tenth, 1,180,960,000 ms, becomes 380,960,000 ms. From there on the ages no longer
  // rise steadily.
  age = 3 * age + 40_000
  // `options` replaces the list made from `mode`, so a caller who passes both loses the mode;
  // those who need both write it into the options. With neither, the event has no options.
  return EventModel.createFromObject({
    ...{ EventId, Timestamp: Date.now() - (age % 400_000_000), PairKey: '' },
    EventValues: more.values ?? [NAME, 12, 345, 6],
    EventOptions: more.options ?? (mode ? [{ mode }] : []),
    ...{ InsideTriggerValues: more.inside ?? [], OutsideTriggerValues: more.outside ?? [] },
  })
}
/**
 * One event for each mode in a row, with the modes as strings: modes(id, 6, 10) gives '10' to
 * '15', and modes(id, 3) gives '1' to '3'.
 */
const modes = (id: number, count: number, first = 1) =>
  Array.from({ length: count }, (_, index) => event(id, String(first + index)))

/**
 * What a trigger carries, by its id. Triggers missing here get an empty object, because spreading
 * undefined adds nothing.
 */
const buttonValues: Record<number, object> = {
  [TRIGGER_IDS.TRAINING]: { language: 'English', title: 'Beginner' },
  [TRIGGER_IDS.MATCH_RESULT]: result(100, 95),
  [TRIGGER_IDS.REMATCH]: rematch,
  [TRIGGER_IDS.LINK]: { link: 'https://quorvo.example', linkText: 'Read more' },
  [TRIGGER_IDS.FRIEND_LIVE_MATCH]: { userId: 'ben', userName: NAME },
}
const buttons = (isInside: boolean) =>
  Object.entries(TRIGGER_IDS).map(([name, id]) => {
    const entry = [{ id, value: { ...buttonValues[id] } }]
    return event(EVENT_IDS.TICKER_MESSAGE, undefined, {
      values: [`${name}${isInside ? '@insideTrigger@' : ''}`],
      options: [milestone],
      ...(isInside ? { inside: entry } : { outside: entry }),
    })
  })

/**
 * The groups are functions so that only the requested one is built. Otherwise the events of the
 * others would advance `age` too, and the chosen group would not begin at 40 s.
 */
const groups: Record<string, () => EventModel[]> = {
  matches: () => [
    ...[result(100, 95), result(3, 12), result(7, 7, { guestEmojiName: '' })].map((value) =>
      event(EVENT_IDS.LIVE_MATCH, '16', {
        inside: [{ id: TRIGGER_IDS.MATCH_RESULT, value }],
        outside: [{ id: TRIGGER_IDS.REMATCH, value: rematch }],
      }),
    ),
    event(EVENT_IDS.LIVE_MATCH, '21', {
      values: [NAME, 'ben', '1-m-2'],
      outside: [{ id: TRIGGER_IDS.ACCEPT_MATCH_INVITATION, value: { matchInvite: {} } }],
    }),
    ...modes(EVENT_IDS.LIVE_MATCH, 6, 10),
    event(EVENT_IDS.LIVE_MATCH, '20'),
    event(EVENT_IDS.LIVE_MATCH, undefined, { options: [{ mode: '20', decline: 'self' }] }),
    ...modes(EVENT_IDS.BOT_MATCH, 3),
  ],
  people: () => [
    event(EVENT_IDS.REGISTERED),
    ...modes(EVENT_IDS.FRIEND_REQUEST_SENT, 3),
    ...modes(EVENT_IDS.FRIEND_REQUEST_RECEIVED, 2),
    event(EVENT_IDS.FRIEND_REQUEST_RECEIVED, undefined, { options: [{ mode: '2' }, { matchInvite: true }] }),
    ...modes(EVENT_IDS.CLUB, 4),
    ...modes(EVENT_IDS.CLUB_JOINED_CHALLENGE, 2),
    ...modes(EVENT_IDS.CHALLENGE_LEAGUE_FINISHED, 2),
    ...modes(EVENT_IDS.USER_CHALLENGE_LEAGUE_FINISHED, 2),
  ],
  // The last two lines map with `(id) => event(id)` and not with `event` itself, since `map` also
  // passes the index, which would land in `mode`.
  news: () => [
    event(EVENT_IDS.TICKER_MESSAGE, undefined, { values: ['The season begins on Saturday.\nBring your friends!'] }),
    event(EVENT_IDS.MILESTONE_REACHED, undefined, {
      options: [milestone, { PointsTotal: 140 }],
      outside: [{ id: TRIGGER_IDS.MILESTONE }],
    }),
    event(EVENT_IDS.OPTIN_MAIL_SENT, undefined, { outside: [{ id: TRIGGER_IDS.OPTIN_MAIL }] }),
    event(EVENT_IDS.WELCOME_NEW_USER, undefined, { outside: [{ id: TRIGGER_IDS.TRAINING }] }),
    ...modes(EVENT_IDS.PLACE_IN_CHALLENGE, 4),
    event(99),
    ...modes(EVENT_IDS.IOS_NOTIFICATION, 2),
    ...[EVENT_IDS.FIRST_TRAINING, EVENT_IDS.MOTHER_LANGUAGE, EVENT_IDS.CHOOSE_COURSE].map((id) => event(id)),
    ...[EVENT_IDS.TRAINING, EVENT_IDS.STICKER, EVENT_IDS.CHALLENGE, EVENT_IDS.OLD_USER_WELCOME].map((id) => event(id)),
  ],
  inside: () => buttons(true),
  outside: () => buttons(false),
}

/**
 * A missing or unknown group falls back to the matches. The events are built once, outside the
 * component, so rendering again changes neither their ages nor their order, and the index can
 * serve as key.
 */
const events = (groups[query.get('group') ?? ''] ?? groups.matches)()
showInApp(
  () => (
    <ScrollView style={{ backgroundColor: '#f8f8f8' }}>
      {events.map((each, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the list stays as it is
        <TickerEvent key={index} event={each} />
      ))}
    </ScrollView>
  ),
  query.get('language') ?? 'en',
)
