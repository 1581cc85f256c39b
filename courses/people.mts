import { createHash } from 'node:crypto'
import { SettingsModel } from '../src/core/records/SettingsModel.ts'
import type { Entry } from './courseFiles.mts'
import { COURSES, type Course, courseKey } from './courses.mts'
import { makeFeed, makeInbox, makeInvitation, tellNews } from './feed.mts'
import { readGroup, taughtWord } from './lib/groups.mts'
import { makeChallengeEntry, makeFriendsEvent, makeHistoryEntry, makeRecord, type Played, sideOf } from './matches.mts'
import { reachedBy } from './milestones.mts'

/**
 * The day on which the sample people live. Their times and months are moved to the present when the cloud reads them
 * (local-cloud/content/readContent.ts), so that their words fall due and their matches were played last week.
 */
export const TODAY = Date.UTC(2021, 1, 12)
const MINUTE = 60_000
const HOUR = 60 * MINUTE
const DAY = 24 * HOUR

/** `AppConfig`'s key of the monthly challenge, and its league tiers. */
const CHALLENGE = '-QvMonthlyChallenge0'
const LEAGUE_POINTS = [20_000_000, 5_000, 2_500, 1_000, 500, 250, 100, 0]

export const PASSWORD = 'quorvo123'

interface Person {
  uid: string
  name: string
  mail: string
  note: string
  character: string
  locale: string
  country: string
  provider?: 'Anonymous'
  sponsor: number
  weeks: number
  matches: number
  /** Course key and how many of its words the person has met. */
  courses: [string, number][]
  /** German words that the person took from the dictionary: a group of words/. */
  collected?: string
}

const PEOPLE: Person[] = [
  {
    uid: 'sampleLearnerAnna00000000001',
    name: 'Anna',
    mail: 'anna@quorvo.example',
    note: 'learns German and English, three weeks of progress',
    character: '114-w-0',
    locale: 'en',
    country: 'GB',
    sponsor: 114,
    weeks: 3,
    matches: 12,
    courses: [
      ['DeutschBeginner', 84],
      ['EnglishPictures', 24],
    ],
  },
  {
    uid: 'sampleLearnerBen000000000002',
    name: 'Ben',
    mail: 'ben@quorvo.example',
    note: 'a friend of Anna’s to play against; learns English, with the app in German',
    character: '1-m-2',
    locale: 'de',
    country: 'DE',
    sponsor: 1,
    weeks: 2,
    matches: 7,
    courses: [['EnglishBeginner', 45]],
  },
  {
    uid: 'sampleEmployeeClara000000003',
    name: 'Clara',
    mail: 'clara@hotels.example',
    note: 'works for Harbour View Hotels, with the app in German: professions edition only',
    character: '100001-w-1',
    locale: 'de',
    country: 'DE',
    sponsor: 100001,
    weeks: 1,
    matches: 0,
    courses: [['EnglishBeginner', 20]],
  },
  {
    uid: 'sampleVisitorDavid0000000004',
    name: 'David',
    mail: 'david@anonymous.quorvo.example',
    note: 'tried the app without registering, can register now',
    character: '0-m-1',
    locale: 'en',
    country: 'US',
    provider: 'Anonymous',
    sponsor: 7,
    weeks: 0,
    matches: 0,
    courses: [['DeutschBeginner', 5]],
  },
  {
    uid: 'sampleLearnerFinn00000000006',
    name: 'Finn',
    mail: 'finn@quorvo.example',
    note: 'collects words of his own; a friend request, an invitation to a match and a message wait for him',
    character: '114-m-1',
    locale: 'en',
    country: 'IE',
    sponsor: 114,
    weeks: 1,
    matches: 2,
    courses: [['DeutschBeginner', 40]],
    collected: 'fruit',
  },
]

const CROWD_JERSEYS = ['0-w-1', '1-m-1', '7-w-3', '114-m-0', '0-m-4']

/** Members of leagues and challenges who can't sign in. */
const OTHERS: [name: string, character: string, score: number][] = [
  ['Mina', '7-w-2', 968],
  ['Tomasz', '0-m-3', 911],
  ['Leyla', '1-w-1', 874],
  ['Jonas', '114-m-2', 803],
  ['Chiara', '7-w-0', 742],
  ['Oleksandr', '0-m-6', 655],
  ['Sofía', '114-w-3', 598],
  ['Karim', '1-m-0', 571],
  ['Hanna', '0-w-2', 529],
  ...makeCrowd(),
  ...makeNewcomers(),
]

/** So many that a league is longer than the screen, and that the month's best are not everybody. */
function makeCrowd(): typeof OTHERS {
  const names = [
    ...['Amélie', 'Bartholomäus-Alexander', 'Camila', 'Dmytro', 'Elif', 'Freya', 'Giulia', 'Hassan', 'Ines', 'Jakub'],
    ...['Kenji', 'Lucía', 'Mateusz', 'Nour', 'Oskar', 'Paulina', 'Quentin', 'Rania', 'Søren', 'Thị Hồng', 'Umut'],
    ...['Valentina', 'Wanjiru', 'Xavier', 'Yasmin', 'Zoltán', 'Anouk', 'Bilal', 'Carmen', 'Duarte', 'Esra', 'Fatou'],
    ...['Goran', 'Hyejin', 'Ilkay', 'Juliana', 'Kwame', 'Linnea', 'Marek', 'Nadia'],
  ]
  return names.map((name, index) => [name, CROWD_JERSEYS[index % CROWD_JERSEYS.length], 985 - 12 * index])
}

/** Fifteen in each of the leagues that learners pass in their first weeks, from the first points on. */
function makeNewcomers(): typeof OTHERS {
  const names = [
    ...['Aino', 'Bruno', 'Clémence', 'Dario', 'Emre', 'Filippa', 'Gustavo', 'Hedda', 'Ivo', 'Jasmin', 'Kofi', 'Lale'],
    ...['Milan', 'Noemi', 'Osman', 'Petra', 'Ravi', 'Selma', 'Timo', 'Ursula', 'Viktor', 'Wiebke', 'Yuki', 'Zeynep'],
    ...['Alma', 'Boris', 'Chloé', 'Damian', 'Edda', 'Farid', 'Greta', 'Hugo', 'Ilse', 'Jamal', 'Katya', 'Luis', 'Mara'],
    ...['Nils', 'Olga', 'Pablo', 'Rosa', 'Stefan', 'Tanja', 'Uwe', 'Vera'],
  ]
  const scores = [
    [4, 9, 13, 18, 22, 27, 33, 38, 45, 51, 58, 66, 74, 83, 94],
    [104, 110, 117, 125, 133, 141, 150, 159, 168, 178, 188, 199, 212, 226, 241],
    [256, 269, 283, 297, 312, 327, 342, 358, 374, 391, 408, 426, 445, 465, 488],
  ].flat()
  return names.map((name, index) => [name, CROWD_JERSEYS[index % CROWD_JERSEYS.length], scores[index]])
}

/** A user whose company has made the account, and who hasn't begun yet. */
const EMIL = {
  uid: 'samplePreparedEmil0000000005',
  name: 'Emil',
  mail: 'emil@clinic.example',
  note: 'invited by Linden Clinic, hasn’t begun yet: professions edition only',
  company: 100002,
}

export const REGISTRATIONS = { [EMIL.uid]: { companyId: EMIL.company, languageCode: 'en', validated: TODAY } }

export const ACCOUNTS = [...PEOPLE, EMIL].map(({ uid, mail, name, note }) => ({
  uid,
  email: mail,
  password: PASSWORD,
  displayName: name,
  note,
}))

const MATCH_POINTS = 14
const scoreOf = ({ weeks, matches }: Person) => ({ trainings: 180 * weeks, matches: MATCH_POINTS * matches })
const totalOf = (person: Person) => scoreOf(person).trainings + scoreOf(person).matches
const trainingsOf = ({ weeks }: Person) => 12 * weeks + 1
/** In seconds. */
const timeOf = (person: Person) => trainingsOf(person) * 240 + person.matches * 90
const tierOf = (score: number) => LEAGUE_POINTS.findLastIndex((points) => points > score)
const leagueOf = (score: number) => `-QvSampleLeagueTier${tierOf(score)}`
const otherId = (index: number) => `samplePlayer${String(index + 1).padStart(16, '0')}`

type TopicCounts = Record<string, object | number>

export function makePeople(words: Record<string, Entry[]>, topics: TopicCounts) {
  const publicInformation: Record<string, object> = {}
  const quorvoLeagues: Record<string, { league: { membersCount: number }; members: Record<string, object> }> = {}
  const participants: [string, { name: string; character: string; score: number }][] = []
  const join = (id: string, name: string, character: string, score: number, matchPoints: number, time: number) => {
    const tier = tierOf(score)
    quorvoLeagues[leagueOf(score)] ??= {
      league: { membersCount: 0, leaguePoints: tier, leaguePointsOpen: tier } as { membersCount: number },
      members: {},
    }
    const league = quorvoLeagues[leagueOf(score)]
    league.members[id] = { name, character, score }
    league.league.membersCount++
    publicInformation[id] = { score, timePlayed: time, character, name, starCount: score - matchPoints }
    if (matchPoints > 0) participants.push([id, { name, character, score: matchPoints }])
  }
  for (const person of PEOPLE)
    join(person.uid, person.name, person.character, totalOf(person), scoreOf(person).matches, timeOf(person))
  OTHERS.forEach(([name, character, score], index) => {
    join(otherId(index), name, character, score, Math.round(score / 5), score * 12)
  })

  const [anna, ben] = PEOPLE
  const finn = PEOPLE[PEOPLE.length - 1]
  const [fromAnna, fromBen] = [anna, ben].map((person) => ({ id: person.uid, card: asFriend(person) }))
  const invitation = makeInvitation(TODAY, fromBen)
  const evenings = makeEvenings(anna, ben)
  const played = [...evenings, ...PEOPLE.flatMap((person, place) => matchesWithOthers(person, place, evenings))]
  const friends: Record<string, Record<string, object>> = {
    [anna.uid]: { [ben.uid]: fromBen.card, ...Object.fromEntries([0, 2, 7].map(otherFriend)) },
    [ben.uid]: { [anna.uid]: fromAnna.card },
  }
  const friendsEvents = Object.entries(friends).map(([uid, cards]) => {
    const playedWith = (friend: string) => playedBy(friend, playedBy(uid, played))
    const makeEvent = (match: Played) => makeFriendsEvent(match, sideOf(match, uid))
    return [uid, Object.fromEntries(Object.keys(cards).map((friend) => [friend, byId(playedWith(friend), makeEvent)]))]
  })
  return {
    users: Object.fromEntries(PEOPLE.map((person) => [person.uid, makeUser(person, words, topics)])),
    publicInformation,
    quorvoLeagues,
    friends,
    friendsEvents: Object.fromEntries(friendsEvents),
    userMatches: Object.fromEntries(
      PEOPLE.map(({ uid }) => [
        uid,
        byId(playedBy(uid, played), (match) => makeHistoryEntry(match, sideOf(match, uid))),
      ]),
    ),
    duzuDuverStreaks: {
      [anna.uid]: { [ben.uid]: makeStreak(ben) },
      [ben.uid]: { [anna.uid]: makeStreak(anna) },
    },
    events: {
      ...Object.fromEntries(PEOPLE.map(({ uid, sponsor, locale }) => [uid, tellNews(TODAY, sponsor, locale)])),
      [anna.uid]: makeFeed(TODAY),
    },
    foreignEvents: { [finn.uid]: makeInbox(TODAY, fromBen) },
    duzuDuveres: { ...invitation.matches, ...byId(played, makeRecord) },
    duzuDuverInvites: { [finn.uid]: invitation.invites },
    challengeLeagues: { [CHALLENGE]: { '2021_02': makeChallenge(participants, played) } },
    hallOfFame: { [CHALLENGE]: { '2021_01': makeWinners(participants, 0), '2020_12': makeWinners(participants, 3) } },
  }
}

const asFriend = (person: Person) => ({
  name: person.name,
  character: person.character,
  score: totalOf(person),
  timePlayed: timeOf(person),
  sponsorId: person.sponsor,
  isRandomFriend: false,
})

function otherFriend(index: number) {
  const [name, character, score] = OTHERS[index]
  return [otherId(index), { name, character, score, timePlayed: score * 12 }]
}

/** The scores of three evenings, the last one yesterday's. They bring both as many points as three other matches. */
const ANNA_AGAINST_BEN: [number, number][] = [
  [8, 7],
  [6, 13],
  [10, 9],
]
const playerOf = ({ uid, name, character }: Person) => ({ id: uid, name, character })
const makeEvenings = (home: Person, guest: Person): Played[] =>
  ANNA_AGAINST_BEN.map(([own, friends], index) => ({
    id: `-QvSampleEvening000${index}`,
    time: TODAY - (ANNA_AGAINST_BEN.length - index) * DAY + 19 * HOUR,
    ...{ home: playerOf(home), guest: playerOf(guest), score: { home: own, guest: friends } },
  }))

/** All won, with twice the match's own points. */
function matchesWithOthers(person: Person, place: number, known: Played[]): Played[] {
  const opponents = OTHERS.slice(0, person.matches - playedBy(person.uid, known).length)
  return opponents.map(([name, character], index) => ({
    id: `-QvSampleGame${place}${String(index).padStart(6, '0')}`,
    time: TODAY - (index + 1) * 9 * HOUR,
    home: playerOf(person),
    guest: { id: otherId(index), name, character },
    score: { home: MATCH_POINTS / 2, guest: index % (MATCH_POINTS / 2) },
  }))
}

const playedBy = (uid: string, matches: Played[]) =>
  matches.filter(({ home, guest }) => home.id === uid || guest.id === uid)
const byId = <Value,>(matches: Played[], make: (match: Played) => Value) =>
  Object.fromEntries(matches.map((match) => [match.id, make(match)]))

const makeStreak = ({ name }: Person) => ({
  daysPlayed: ANNA_AGAINST_BEN.length,
  lastTimePlayedDate: TODAY - 5 * HOUR,
  opponentName: name,
})

function makeChallenge(participants: [string, object][], played: Played[]) {
  const entries = participants.map(([id, entry], index) => [id, { ...entry, timestamp: TODAY - (index + 1) * HOUR }])
  const matchesOf = (uid: string) =>
    playedBy(uid, played).map((match) => {
      const side = sideOf(match, uid)
      return [`${match.id}_${side}User`, makeChallengeEntry(match, side)]
    })
  const matches = Object.fromEntries(PEOPLE.map(({ uid }) => [uid, Object.fromEntries(matchesOf(uid))]))
  return {
    ...Object.fromEntries(entries.map(([id, data]) => [id, { data, matches: matches[String(id)] }])),
    info: Object.fromEntries(entries),
    count: entries.length,
  }
}

const makeWinners = (participants: [string, { score: number }][], from: number) =>
  Object.fromEntries(
    participants.slice(from, from + 6).map(([id, data], index) => [id, { data: { ...data, score: 240 - 23 * index } }]),
  )

function makeUser(person: Person, words: Record<string, Entry[]>, topics: TopicCounts) {
  const score = scoreOf(person)
  const trainings = trainingsOf(person)
  const courses = person.courses.flatMap(([key, met]) => {
    const course = COURSES.find((candidate) => courseKey(candidate) === key)
    return course ? [{ course, met }] : []
  })
  const byCourse = <Value,>(make: (course: Course, met: number) => Value) => {
    const tree: Record<string, Record<string, Value>> = {}
    for (const { course, met } of courses) {
      tree[course.language] ??= {}
      tree[course.language][course.title] = make(course, met)
    }
    return tree
  }
  const wordsProgress = byCourse((course, met) => makeProgress(words[courseKey(course)].slice(0, met)))
  const phases = courses.map(({ course }) => [
    courseKey(course),
    wordsProgress[course.language][course.title].map(({ Phase }) => Phase),
  ])
  return {
    ...(score.matches > 0 && { challengeLeague: { accepted: TODAY, challengeKey: CHALLENGE } }),
    user: {
      FirebaseId: person.uid,
      Active: true,
      Character: person.character,
      Gender: person.character.split('-')[1],
      Locale: person.locale,
      DeviceCountry: person.country,
      Name: person.name,
      OnboardingCompleted: true,
      Online: 0,
      Provider: person.provider ?? 'Mail',
      Stickers: 3,
      EmojiName: 'smiley',
      QuorvoLeague: leagueOf(totalOf(person)),
      QuorvoLeaguePoints: tierOf(totalOf(person)),
      AppReviewGiven: false,
      NextAppReviewRequestStage: 0,
      IsDeepLinkSponsor: false,
      AcceptedOptInInfo: true,
      OnboardingTimestamp: TODAY - person.weeks * 7 * DAY - 2 * HOUR,
      AcceptedTerms: TODAY - person.weeks * 7 * DAY - 2 * HOUR,
      MilestonesReached: reachedBy({ ...person, phases: Object.fromEntries(phases) }),
    },
    // Browsers have no token. With this one, the cloud's /outbox shows what a phone would get.
    notificationTokens: [`phone of ${person.name}`],
    userLanguages: [
      ...courses.map(({ course }, index) => ({
        ID: index + 1,
        Language: course.language,
        Title: course.title,
        SessionCount: Math.ceil(trainings / (index + 1)),
        NewSetsCount: 1,
      })),
      ...(person.collected
        ? [
            {
              ID: courses.length + 1,
              Language: 'Deutsch',
              Title: `__${person.uid}__Personal`,
              SessionCount: 0,
              NewSetsCount: 1,
            },
          ]
        : []),
    ],
    ...(person.collected && { Courses: { Deutsch: { Personal: collectWords(person.collected) } } }),
    userLanguagesTopics: byCourse((course) =>
      Object.fromEntries(Object.keys(topics[courseKey(course)] ?? {}).map((topic) => [topic, true])),
    ),
    settings: SettingsModel.serialize(SettingsModel.createDefaultSettings()),
    statistics: {
      ID: 1,
      Score: score.trainings + score.matches,
      TimePlayed: timeOf(person),
      MatchesPlayed: person.matches,
      TrainingsScore: score.trainings,
      MatchesScore: score.matches,
      SessionsCount: trainings,
    },
    sponsor: [{ SponsorID: person.sponsor }],
    wordsProgress,
    sessions: byCourse(() => makeSessions(person.weeks)),
  }
}

/** As the app stores words taken from the dictionary. */
function collectWords(group: string) {
  const { words } = readGroup(group)
  const entries = words.map(({ key, names, definition = '' }, index) => {
    const Word = taughtWord(names, 'de')
    const translations = Object.entries(names).filter(([code]) => code !== 'de')
    const row = {
      ID: index + 1,
      Package: Math.ceil((index + 1) / 10),
      Personal: true,
      Word,
      Phrase: '',
      Picture: `${key}.png`,
      Link: '',
      Definition: definition,
      Misc: key,
      FirebaseAudio: Word,
      ...Object.fromEntries(translations.map(([code]) => [`Trans${code}`, taughtWord(names, code)])),
    }
    const id = createHash('sha256').update(`verbaro_${key}`).digest('hex')
    return [id, { Word: row, LastUpdate: TODAY - 2 * DAY + index * MINUTE }]
  })
  return { ...Object.fromEntries(entries), settings_autoIncrement: words.length }
}

/** The first words are known best; every sixth is due. */
function makeProgress(entries: Entry[]) {
  return entries.map(({ row }, index) => {
    const phase = Math.max(2, Math.min(11, Math.ceil(((entries.length - index) / entries.length) * 10)))
    const due = index % 6 === 5 || phase < 5
    return {
      ID: index + 1,
      WordID: row.ID,
      DueDate: due ? TODAY - ((index % 9) + 1) * HOUR : TODAY + (1 + (index % phase)) * DAY + 9 * HOUR,
      Phase: phase,
      Package: row.Package,
      Deactivated: false,
    }
  })
}

/** One or two trainings a day, with a day off now and then. */
const makeSessions = (weeks: number) =>
  Array.from({ length: Math.min(12, weeks * 7) }, (_, index) => index + 1)
    .filter((daysAgo) => daysAgo % 5 !== 3)
    .map((daysAgo, index) => ({ ID: index + 1, Date: TODAY - daysAgo * DAY, SessionCount: 1 + (daysAgo % 2) }))
