import { NEWS } from './news.mts'

/** Kinds of events and of their buttons, as the app numbers them. */
const KINDS = { friendRequest: 13, message: 19, milestone: 21, welcome: 23, place: 24 }
const BUTTONS = { training: 1, acceptFriend: 15, link: 21, milestone: 23 }
const HOUR = 3_600_000
const DAY = 24 * HOUR

export const event = (EventId: number, Timestamp: number, others: object = {}) => ({
  Timestamp,
  EventId,
  PairKey: '',
  ...others,
})

const CLUB = 'https://squirrels.quorvo.example'
const link = (linkText: string) => [{ id: BUTTONS.link, value: { link: CLUB, linkText } }]

const GOAL = {
  MilestoneId: 90,
  GroupId: 0,
  CourseLanguage: 'Deutsch',
  CourseTitle: 'Beginner',
  SponsorId: 114,
  MilestoneType: 'PointsTotal',
  MilestoneTarget: { amount: 500 },
  Action: 'Ticker',
  DataImage: '',
  DataTitle: { default: 'Goal reached', de: 'Ziel erreicht' },
  // biome-ignore-start lint/suspicious/noTemplateCurlyInString: the app fills these places
  DataText: {
    default: 'You have more than ${amount} points. The Squirrels are proud of you!',
    de: 'Du hast mehr als ${amount} Punkte. Die Squirrels sind stolz auf dich!',
  },
  // biome-ignore-end lint/suspicious/noTemplateCurlyInString: see above
  DataTrigger: [
    { type: 'training', text: { default: 'Keep learning', de: 'Weiterlernen' }, value: '' },
    { type: 'duzuduver', text: { default: 'Play a match', de: 'Ein Match spielen' }, value: '' },
  ],
}

/** What a learner of three weeks finds among the notifications. */
export const makeFeed = (today: number) => ({
  '-QvSampleEvent0': event(KINDS.welcome, today - 21 * DAY, {
    OutsideTriggerValues: [{ id: BUTTONS.training, value: { language: 'Deutsch', title: 'Beginner' } }],
  }),
  '-QvSampleEvent1': event(KINDS.place, today - 11 * DAY, { EventValues: [7], EventOptions: [{ mode: '4' }] }),
  '-QvSampleEvent2': event(KINDS.message, today - 9 * DAY, {
    EventValues: ['The new season begins on Saturday. Learn the words of the stadium before you come!'],
    EventOptions: [{ DataImage: '/Images/Subtopics/DeutschBeginner-leisure.png' }],
    OutsideTriggerValues: link('See all matches'),
  }),
  '-QvSampleEvent3': event(KINDS.milestone, today - 4 * DAY, {
    EventOptions: [GOAL, { PointsCourse: 520, PointsTotal: 708 }],
    OutsideTriggerValues: [{ id: BUTTONS.milestone }],
  }),
  // An hour after the last match: of two events with the same time, the app keeps one.
  '-QvSampleEvent4': event(KINDS.message, today - 4 * HOUR, {
    EventValues: ['We won 3–1! Thank you all for your songs, in every language.'],
  }),
})

/** The news of a community that its members have read already. */
export const tellNews = (today: number, sponsor: number, locale: string) =>
  Object.fromEntries(
    NEWS[sponsor].map(({ id, text, image }, index) => [
      id,
      event(KINDS.message, today - (2 + 3 * index) * DAY, {
        EventValues: [text[locale] ?? text.default],
        EventOptions: [{ DataImage: `/${image}` }],
        PairKey: id,
      }),
    ]),
  )

interface Sender {
  id: string
  card: { name: string; character: string }
}

/** What waits for a user who hasn't opened the app since yesterday; each of it pops up. */
export function makeInbox(today: number, { id, card }: Sender) {
  const request = event(KINDS.friendRequest, today - 20 * HOUR, {
    EventValues: [card.name, id, card.character],
    EventOptions: [{ mode: '1' }, { inviteDate: today - 20 * HOUR }],
    OutsideTriggerValues: [{ id: BUTTONS.acceptFriend, value: { friendId: id, friendData: card } }],
    PairKey: '-QvSampleRequest',
  })
  const message = event(KINDS.message, today - 3 * HOUR, {
    EventValues: ['Today we train with words for the weather.'],
    EventOptions: [{ showAsPopup: true }],
  })
  return {
    '-QvSampleRequest': { timestamp: request.Timestamp, event: request },
    '-QvSampleMessage': { timestamp: message.Timestamp, event: message },
  }
}

/** An invitation to a match, with the match that waits. */
export function makeInvitation(today: number, { id, card }: Sender) {
  const [matchId, eventPairKey] = ['-QvSampleMatch', '-QvSampleInvitation']
  const homeUser = {
    userID: id,
    userName: card.name,
    userCharacter: card.character,
    language: 'English',
    title: 'Beginner',
    correctAnswers: 0,
    errors: 0,
    fitness: 0,
    result: 0,
    score: 0,
    userScore: 0,
    userState: 0,
    userRejoinState: 0,
    pointsToCollect: 0,
    collectedPoints: false,
    ready: false,
    skills: { gainedPoints: 120, totalPoints: 450 },
  }
  const match = { homeUser, eventPairKey, version: 2 }
  const invitation = { match, matchId, inviteTime: today - 2 * HOUR, inviterUserType: 'homeUser' }
  return {
    matches: { [matchId]: { ping: { homeUser: 0, guestUser: 0 }, match } },
    invites: { invites: { [eventPairKey]: invitation } },
  }
}
