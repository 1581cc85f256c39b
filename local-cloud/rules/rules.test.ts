/** @jest-environment node */
import type { Claims } from '../accounts/Accounts'
import type { Change } from '../database/Database'
import { fromJson, parsePath, setAt } from '../database/Tree'
import { rulesFile } from '../places'
import { compileRule } from './compileRule'
import { RuleData, RuleFailure } from './RuleData'
import { Rules } from './Rules'

const tree = fromJson({ a: { n: 1, t: 'x/y', list: [5, 6] }, yes: true }, 0)
const scope = {
  auth: { uid: 'me' },
  nobody: null,
  $key: 'a',
  data: new RuleData(tree, ['a']),
  root: new RuleData(tree, []),
}
const evaluate = (rule: string) =>
  compileRule(rule, { auth: 'any', nobody: 'any', $key: 'string', data: 'data', root: 'data' })(scope)

test.each([
  ['1 + 2 * 3 - -1 === 8', true],
  ['7 % 4 / 2 === 1.5 && !(2 >= 3)', true],
  ['\'a\' + 1 + "\\"" === \'a1"\'', true],
  ['true || nobody.uid.contains(nobody)', true],
  ['(false ? 1 : true ? 2 : 3) === 2', true],
  ["auth.uid == 'me' && auth.token == null", true],
  ["nobody.uid === data.child('no').val() && nobody.token.email === null", true],
  ["root.child($key + '/t').val().matches(/^X\\/.$/i)", true],
  ["data.child('t').val().replace('/', '').length === 2", true],
  ["data.hasChildren(['n', 'list/1']) && !data.hasChildren(['n', 'no'])", true],
  ["data.parent().child('yes').val() === true", true],
  ["data.child('no').exists() || data.child('no').val() !== null", false],
  ["data.child('').exists() || data.child('').child('n').exists()", false],
  ['data.val() === data.val()', false],
  ["data.child('no').val() >= nobody", true],
  ["'b' > 'a' && root.hasChildren()", true],
])('the rule %s gives %j', (rule, value) => {
  expect(evaluate(rule)).toBe(value)
})

test.each([
  "data.child('n').val() < 'a'",
  "data.child('no').val() < 1",
  'root.parent().exists()',
  "'a' + nobody === 'a'",
  "'a' + auth === 'a'",
  'data.child(nobody).exists()',
  "'null'.contains(nobody)",
  "nobody.uid.contains('a')",
])('the rule %s can’t be worked out', (rule) => expect(() => evaluate(rule)).toThrow(RuleFailure))

test.each([
  ...['process.exit()', 'data.constructor()', 'auth.uid = 1', 'data.exists(', '`x`', '1 2', ''],
  // Not certainly true or false.
  ...['data.val()', '!data.val()', 'data.val() && true', 'true || auth.admin', 'auth ? true : false'],
  // Certainly of the wrong type.
  ...["'a' < 1", "'a' + null === 'a'", '-true < 1', 'data === root', 'root.child(1).exists()', 'auth.val() === 1'],
  ...["'a'.contains(1)", "'a'.matches('a')", "$key.exists('a')", 'data.hasChildren([])', 'data.hasChildren([1])'],
  "$key.replace('a') === ''",
])('the rule %j is refused when it is read', (rule) => expect(() => evaluate(rule)).toThrow(/ in the rule: /))

const rules = new Rules(rulesFile)
const as = (uid: string | null) => uid && ({ sub: uid, firebase: {} } as Claims)
const NOW = 5_000_000

const stored = fromJson(
  {
    users: {
      anna: {
        clubs: { club: { LastMatch: 'former' } },
        user: { Locale: 'de', QuorvoLeague: 'full', QuorvoLeaguePoints: 3, Device: 'x' },
        notificationTokens: ['t'],
      },
      ben: {
        user: { QuorvoLeague: 'full', QuorvoLeaguePoints: 3, UpdateBusinessUserLanguages: true },
        lastUpload: 7,
        uploads: { phone: 'former' },
      },
      cleo: { user: { QuorvoLeague: 'new', QuorvoLeaguePoints: 3 }, lastUpload: 'broken' },
      // Not on the list of his league.
      dan: { user: { QuorvoLeague: 'new', QuorvoLeaguePoints: 3 } },
    },
    deletedUsers: { gone: NOW - 500, forgotten: NOW - 3600001 },
    quorvoLeagues: {
      full: {
        league: { membersCount: 2, leaguePoints: 3, leaguePointsOpen: -3 },
        members: { anna: { score: 500 }, ben: { name: 'Ben', score: 600 }, cleo: { score: 7 } },
      },
      new: { league: { membersCount: 1, leaguePoints: 3, leaguePointsOpen: 3 }, members: { cleo: { score: 7 } } },
      uncounted: { members: { eve: { score: 1 } } },
    },
    duzuDuveres: {
      open: { match: { homeUser: { userID: 'anna', score: 1 }, eventPairKey: 'pair' } },
      joined: { match: { homeUser: { userID: 'anna', score: 1 }, guestUser: { userID: 'ben', score: 2 } } },
      running: {
        match: {
          homeUser: { userID: 'anna', userName: 'Anna', score: 1, errors: 0, ready: true },
          guestUser: { userID: 'ben', userName: 'Ben', score: 2, errors: 0, ready: true },
          eventPairKey: 'pair',
          serverStartTime: NOW - 60_000,
        },
      },
      botMatch: { match: { homeUser: { userID: 'anna' }, guestUser: { userID: '0', score: 2 } } },
      eves: { match: { homeUser: { userID: 'eve' }, eventPairKey: 'taken' } },
    },
    matchMakingV2: { ben: { userID: 'ben', connected: false, userName: 'Ben', timestamp: 900 } },
    duzuDuverInvites: { ben: { invites: { taken: { matchId: 'open' } } } },
    friends: { ben: { anna: { name: 'Anna' } } },
    clubs: { club: { data: { name: 'Club', matchesCount: 4, scoreCount: 10 }, members: { anna: { score: 1 } } } },
    challengeLeagues: {
      c: {
        '2030_02': {
          anna: { data: { score: 5 } },
          club: { data: { score: 5 }, matches: { m: { score: 5 } } },
          count: 1,
        },
      },
    },
    challenges: {
      c: { data: { userCount: 1, totalPoints: 40, topScore: 4 }, participants: { anna: { name: 'Anna', points: 5 } } },
    },
    support: { code: { UserId: 'anna', Email: 'anna@example.com' } },
    registrations: { anna: { companyId: 5 } },
  },
  0,
)

const readable: [path: string, nobody: boolean, owner: boolean, other: boolean][] = [
  ['SyncVersions', true, true, true],
  ['Words/English/B1/Versions', true, true, true],
  ['users/anna', false, true, false],
  ['users/anna/user/Device', false, true, false],
  ['users/anna/user/Locale', false, true, true],
  ['users/anna/notificationTokens', false, true, true],
  ['users', false, false, false],
  ['friends/anna', false, true, false],
  ['deletedUsers/anna', false, true, false],
  ['foreignEvents/anna', false, true, false],
  ['publicInformation/anna', false, true, true],
  ['quorvoLeagues', false, true, true],
  ['duzuDuveres/joined/match', false, true, true],
  ['support', false, false, false],
  ['support/code/UserId', false, true, true],
  ['support/code/Email', false, true, false],
  ['support/none', false, false, false],
  ['anything', false, false, false],
]

test.each(readable)('%s can be read without a login: %s, by Anna: %s, by another user: %s', (path, ...expected) => {
  expect([null, 'anna', 'eve'].map((uid) => rules.mayRead(as(uid) || null, parsePath(path), stored))).toEqual(expected)
})

/** Of three on the list of the full league, Cleo has left it long ago. */
const split = {
  'quorvoLeagues/full/members/ben': null,
  'quorvoLeagues/full/members/cleo': null,
  'quorvoLeagues/half/members/ben': { name: 'Ben', score: 600 },
  'users/ben/user/QuorvoLeague': 'half',
  'users/ben/user/QuorvoLeaguePoints': 3,
  'quorvoLeagues/full/league/membersCount': 1,
  'quorvoLeagues/full/league/leaguePointsOpen': 3,
  'quorvoLeagues/half/league': { membersCount: 1, leaguePoints: 3, leaguePointsOpen: 3 },
}
const moved = {
  'users/ben/user/QuorvoLeague': 'new',
  'quorvoLeagues/new/members/ben': { name: 'Ben', score: 600 },
  'quorvoLeagues/new/league/membersCount': 2,
}
const left = { 'quorvoLeagues/full/members/ben': null, 'quorvoLeagues/full/league/membersCount': 1 }
const own = (name: string) => ({
  [`users/${name}/user/QuorvoLeague`]: 'new',
  [`quorvoLeagues/new/members/${name}`]: { name, score: 1 },
})
const long = 'x'.repeat(201)
const clubMatch = {
  'users/anna/clubs/club/LastMatch': 'm',
  'clubs/club/data/matchesCount': 5,
  'clubs/club/data/scoreCount': 30,
}
const challenge = (changes: Record<string, unknown>) =>
  Object.fromEntries(Object.entries(changes).map(([place, value]) => [`challenges/c/${place}`, value]))
const invitation = (matchId: string, pairKey = 'pair', innerKey = pairKey) => ({
  [`duzuDuverInvites/ben/invites/${pairKey}`]: {
    matchId,
    inviteTime: NOW,
    match: { homeUser: { userID: 'anna' }, eventPairKey: innerKey },
  },
})
const inMatch = (match: string, changes: Record<string, unknown>) =>
  Object.fromEntries(Object.entries(changes).map(([place, value]) => [`duzuDuveres/${match}/match/${place}`, value]))
const event = (EventId: number, values: string[], trigger?: [id: number, value: object], timestamp = NOW) => ({
  'foreignEvents/ben/k': {
    timestamp,
    event: {
      EventId,
      EventValues: values,
      EventOptions: [{ mode: '1' }, { notifications: ['token'], inviteDate: NOW }],
      ...(trigger && { OutsideTriggerValues: [{ id: trigger[0], value: trigger[1] }] }),
    },
  },
})
const upload = (name: string, lastUpload: number, others = {}) => ({
  [`users/${name}/lastUpload`]: lastUpload,
  [`users/${name}/uploads/phone`]: 'key',
  ...others,
})
const coursesKnown = { 'users/ben/user/UpdateBusinessUserLanguages': false }
const participant = (count: number) => ({
  'challengeLeagues/c/2030_01/eve/data': { score: 0 },
  'challengeLeagues/c/2030_01/count': count,
})
const queued = (change: object) => ({
  matchMakingV2: { ben: { userID: 'ben', connected: false, userName: 'Ben', timestamp: 900, ...change } },
})

const writes: [what: string, who: string | null, changes: Record<string, unknown>, allowed: boolean][] = [
  ['the own record', 'anna', { 'users/anna/settings': { ID: 1 } }, true],
  ['a first upload', 'anna', upload('anna', 1), true],
  ['an upload made from the newest record', 'ben', upload('ben', 8, coursesKnown), true],
  ['an upload over a damaged lastUpload', 'cleo', upload('cleo', 1), true],
  ['an upload made from an older record', 'ben', upload('ben', 7, coursesKnown), false],
  ['an upload over a company’s unread change', 'ben', upload('ben', 8), false],
  ['somebody else’s record', 'eve', { 'users/anna/settings': { ID: 1 } }, false],
  ['a record without signing in', null, { 'users/anna/settings': { ID: 1 } }, false],
  // A missing user id doesn't match a client without a sign-in.
  ['a match without a host', null, { 'duzuDuveres/a': { match: { eventPairKey: 'a' } } }, false],
  ['a guest into an open match', null, { 'duzuDuveres/open/match/guestUser': { userName: 'Eve' } }, false],
  ['the start of an open match', null, inMatch('open', { serverStartTime: NOW }), false],
  ['a ping into an open match', null, { 'duzuDuveres/open/ping/guestUser': NOW }, false],
  ['an invitation to an open match', null, invitation('open'), false],
  ['a request for help', null, { 'support/new': { Message: 'a' } }, false],
  ['the versions', 'anna', { 'SyncVersions/Urgent': 9 }, false],
  ['one allowed path and one that isn’t', 'anna', { 'users/anna/x': 1, 'users/ben/x': 1 }, false],
  ['a league split', 'eve', split, true],
  [
    'a league split with somebody who has left',
    'eve',
    { ...split, 'quorvoLeagues/half/members/cleo/score': 7, 'users/cleo/user/QuorvoLeague': 'half' },
    false,
  ],
  [
    'a league split that brings somebody else’s score',
    'eve',
    { ...split, 'quorvoLeagues/half/members/ben': { name: 'Ben', score: 1 } },
    false,
  ],
  ['a league split that leaves it full', 'eve', { ...split, 'quorvoLeagues/full/league/membersCount': 99 }, false],
  ['a split of a league that isn’t full', 'eve', { ...moved, 'quorvoLeagues/full/members/ben': null }, false],
  // Coming and going without being counted, a stranger could declare any league full, or keep it open for ever.
  ['oneself into a league that doesn’t count it', 'eve', own('eve'), false],
  [
    'oneself out of a league',
    'cleo',
    { 'quorvoLeagues/new/members/cleo': null, 'quorvoLeagues/new/league/membersCount': 0 },
    true,
  ],
  ['oneself out of a league that doesn’t count it', 'cleo', { 'quorvoLeagues/new/members/cleo': null }, false],
  ['the deletion of the own score in a league', 'cleo', { 'quorvoLeagues/new/members/cleo/score': null }, false],
  ['oneself out of a league without a count', 'eve', { 'quorvoLeagues/uncounted/members/eve': null }, true],
  ['oneself out of a league without having been there', 'eve', { 'quorvoLeagues/new/members/eve': null }, true],
  ['somebody who has left out of a league', 'eve', { 'quorvoLeagues/full/members/cleo': null }, false],
  ['an invented member', 'eve', own('nobody'), false],
  ['another onto the list of his league', 'eve', { 'quorvoLeagues/new/members/dan': { character: 'x' } }, false],
  ['oneself into a first league', 'eve', { ...own('eve'), 'quorvoLeagues/new/league/membersCount': 2 }, true],
  ['oneself into a league, counted twice', 'eve', { ...own('eve'), 'quorvoLeagues/new/league/membersCount': 3 }, false],
  ['a count of members without joining', 'eve', { 'quorvoLeagues/new/league/membersCount': 2 }, false],
  ['a number as the own name in a league', 'cleo', { 'quorvoLeagues/new/members/cleo/name': 7 }, false],
  ['a text in place of the own entry in a league', 'cleo', { 'quorvoLeagues/new/members/cleo': 'Cleo' }, false],
  ['another’s league without the move', 'eve', { 'users/ben/user/QuorvoLeague': 'new' }, false],
  ['another’s league as a path', 'eve', { 'users/ben/user/QuorvoLeague': 'full/members' }, false],
  ['another’s tier', 'eve', { 'users/ben/user/QuorvoLeaguePoints': 0 }, false],
  ['another’s score in a league', 'eve', { 'quorvoLeagues/full/members/ben/score': 1 }, false],
  ['another out of a league', 'eve', { 'quorvoLeagues/full/members/ben': null }, false],
  ['oneself into another league', 'ben', { ...moved, ...left }, true],
  ['oneself into a second league', 'ben', moved, false],
  ['the own score into another league', 'ben', { 'quorvoLeagues/new/members/ben/score': 600 }, false],
  ['a league’s tier', 'eve', { 'quorvoLeagues/full/league/leaguePoints': 0 }, false],
  ['nothing in place of a league that doesn’t exist', 'eve', { 'quorvoLeagues/no/league': null }, true],
  ['the deletion of a league', 'eve', { 'quorvoLeagues/full/league': null }, false],
  ['a new match', 'eve', { 'duzuDuveres/a': { match: { homeUser: { userID: 'eve' } } } }, true],
  ['a match in another’s name', 'eve', { 'duzuDuveres/a': { match: { homeUser: { userID: 'ben' } } } }, false],
  ['oneself into an open match', 'ben', { 'duzuDuveres/open/match/guestUser': { userID: 'ben' } }, true],
  ['another into an open match', 'eve', { 'duzuDuveres/open/match/guestUser': { userID: 'ben' } }, false],
  ['oneself into a full match', 'eve', { 'duzuDuveres/joined/match/guestUser': { userID: 'eve' } }, false],
  ['the opponent’s score in an open match', 'ben', { 'duzuDuveres/open/match/homeUser/score': 9 }, false],
  ['nothing in place of a match that doesn’t exist', 'eve', { 'duzuDuveres/none/match': null }, true],
  ['the deletion of others’ match', 'eve', { 'duzuDuveres/joined/match': null }, false],
  ['the pair key of others’ match', 'eve', { 'duzuDuveres/joined/match/eventPairKey': 'x' }, false],
  ['an unknown field of the own match', 'anna', { 'duzuDuveres/open/match/homeUser/more': 1 }, false],
  ['the score of a match', 'ben', { 'duzuDuveres/joined/match/guestUser/score': 3 }, true],
  ['which device books the own points', 'ben', { 'duzuDuveres/joined/match/guestUser/bookedBy': 'x' }, true],
  ['which device books another’s points', 'ben', { 'duzuDuveres/joined/match/homeUser/bookedBy': 'x' }, false],
  ['the score of others’ match', 'eve', { 'duzuDuveres/joined/match/guestUser/score': 3 }, false],
  ['a ping into others’ match', 'eve', { 'duzuDuveres/joined/ping/guestUser': NOW }, false],
  ['the own side of a running match', 'ben', inMatch('running', { 'guestUser/score': 3, 'guestUser/result': 3 }), true],
  ['the bot’s side', 'anna', inMatch('botMatch', { 'guestUser/score': 3 }), true],
  ['the opponent’s points as collected', 'ben', inMatch('running', { 'homeUser/collectedPoints': true }), false],
  ['the deletion of the opponent’s score', 'ben', inMatch('running', { 'homeUser/score': null }), false],
  ['the deletion of the opponent’s side', 'ben', inMatch('running', { homeUser: null }), false],
  ['a running match called off', 'ben', inMatch('running', { gameState: 1.5 }), false],
  ['the deletion of a running match’s start', 'ben', inMatch('running', { serverStartTime: null }), false],
  ['a match’s start in the future', 'ben', inMatch('joined', { serverStartTime: NOW + 1 }), false],
  ['a match’s start at this moment', 'ben', inMatch('joined', { serverStartTime: NOW }), true],
  ['a ping for the opponent', 'ben', { 'duzuDuveres/running/ping/homeUser': NOW }, false],
  ['an invitation declined before joining', 'eve', { 'duzuDuveres/open/match/gameState': 1.5 }, true],
  ['others’ match declined', 'eve', { 'duzuDuveres/joined/match/gameState': 1.5 }, false],
  ['an invitation to the own match', 'anna', invitation('open'), true],
  ['an invitation with another key inside', 'anna', invitation('open', 'pair', 'other'), false],
  ['a second entry for one match', 'anna', invitation('open', 'other'), false],
  ['an invitation in place of another one', 'eve', invitation('eves', 'taken'), false],
  ['an invitation to others’ match', 'eve', invitation('open'), false],
  ['a waiting player taken', 'eve', queued({ connected: true }), true],
  ['a waiting player renamed', 'eve', queued({ userName: 'Eve' }), false],
  ['a waiting player with a future time', 'ben', queued({ timestamp: NOW + 1 }), false],
  ['a waiting player with a long name', 'ben', queued({ userName: long }), false],
  ['a text in place of the queue', 'eve', { matchMakingV2: long }, false],
  ['a waiting player sent to the own match', 'anna', queued({ connected: true, matchID: 'open' }), true],
  ['a waiting player sent to others’ match', 'eve', queued({ connected: true, matchID: 'open' }), false],
  [
    'oneself into a friend’s list',
    'eve',
    { 'friends/ben/eve': { name: 'Eve' }, 'friends/eve/ben': { name: 'Ben' } },
    true,
  ],
  ['a long name into a friend’s list', 'eve', { 'friends/ben/eve': { name: long } }, false],
  ['anything else into a friend’s list', 'eve', { 'friends/ben/eve': { more: { a: 'Eve' } } }, false],
  ['a friend out of another’s list', 'eve', { 'friends/ben/anna': null }, false],
  [
    'a match’s result to somebody',
    'eve',
    event(9, ['Eve'], [10, { userID: 'eve', userSkills: { gainedPoints: 1 } }]),
    true,
  ],
  ['an event with a made-up time', 'eve', event(9, ['Eve'], undefined, 5), false],
  ['an event with a long text', 'eve', event(9, [long]), false],
  ['an event in a sponsor’s name', 'eve', event(19, ['Buy this']), false],
  ['a friend request', 'eve', event(13, ['Eve', 'eve'], [15, { friendId: 'eve', friendData: { name: 'Eve' } }]), true],
  ['a friend request for another', 'eve', event(13, ['Eve', 'eve'], [15, { friendId: 'anna' }]), false],
  ['a friend request for another in a result', 'eve', event(9, ['Eve'], [15, { friendId: 'anna' }]), false],
  ['an accepted request, from the card', 'eve', event(12, ['Eve', 'eve']), true],
  ['an accepted request, from the popup', 'eve', event(12, ['Eve'], [24, { userID: 'eve' }]), true],
  ['an accepted request of another, from the card', 'eve', event(12, ['Anna', 'anna']), false],
  ['an accepted request of another, from the popup', 'eve', event(12, ['Anna'], [24, { userID: 'anna' }]), false],
  ['an accepted request of nobody', 'eve', event(12, ['Eve']), false],
  ['a match of a club', 'anna', clubMatch, true],
  ['a match of others’ club', 'eve', clubMatch, false],
  ['a match of a club sent again', 'anna', { ...clubMatch, 'users/anna/clubs/club/LastMatch': 'former' }, false],
  ['points of a club without a match', 'anna', { 'clubs/club/data/scoreCount': 30 }, false],
  ['a club’s name', 'anna', { 'clubs/club/data/name': 'Mine' }, false],
  [
    'oneself into a club',
    'eve',
    { 'clubs/club/members/eve': { name: 'Eve' }, 'users/eve/clubs/club': { Score: 1 } },
    false,
  ],
  [
    'a participant of a challenge',
    'eve',
    challenge({ 'participants/eve': { name: 'Eve' }, 'data/userCount': 2, 'divisions/list/DE/userCount': 1 }),
    true,
  ],
  ['a participant of a challenge counted again', 'anna', challenge({ 'data/userCount': 2 }), false],
  [
    'a challenge’s total with own points',
    'anna',
    challenge({ 'participants/anna/points': 7, 'data/totalPoints': 42, 'divisions/list/DE/points': 2 }),
    true,
  ],
  ['a challenge’s total without own points', 'anna', challenge({ 'data/totalPoints': 42 }), false],
  ['the own points as the top score', 'anna', challenge({ 'data/topScore': 5 }), true],
  ['made-up points as the top score', 'anna', challenge({ 'data/topScore': 99 }), false],
  ['negative points', 'eve', challenge({ 'participants/eve': { name: 'Eve', points: -1 } }), false],
  ['fewer points', 'anna', challenge({ 'participants/anna/points': 4 }), false],
  ['the deletion of the own points', 'anna', challenge({ 'participants/anna/points': null }), false],
  ['oneself out of a challenge', 'anna', challenge({ 'participants/anna': null }), false],
  ['oneself out of the monthly challenge', 'anna', { 'challengeLeagues/c/2030_02/anna/data': null }, false],
  ['an entry in a month that doesn’t exist', 'eve', { 'challengeLeagues/c/2030_13/eve/data': { score: 0 } }, false],
  ['a participant of the monthly challenge', 'eve', participant(1), true],
  ['one participant counted as nine', 'eve', participant(9), false],
  ['a count of participants without a new one', 'eve', { 'challengeLeagues/c/2030_01/count': 1 }, false],
  ['a participant of the monthly challenge counted again', 'anna', { 'challengeLeagues/c/2030_02/count': 2 }, false],
  ['the club’s score, as a member', 'anna', { 'challengeLeagues/c/2030_02/club/data': { score: 9 } }, true],
  ['a lower score of the club', 'anna', { 'challengeLeagues/c/2030_02/club/data': { score: 1 } }, false],
  ['the deletion of a match in the club’s month', 'anna', { 'challengeLeagues/c/2030_02/club/matches/m': null }, false],
  ['the deletion of the club’s month', 'anna', { 'challengeLeagues/c/2030_02/club': null }, false],
  ['another’s entry', 'eve', { 'challengeLeagues/c/2030_01/info/anna': { score: 9 } }, false],
  ['a request for help', 'eve', { 'support/new': { UserId: 'eve', Message: long } }, true],
  ['an endless request for help', 'eve', { 'support/new': { UserId: 'eve', Message: long.repeat(50) } }, false],
  ['an endless report', 'eve', { 'ContentReports/English/Beginner/a/eve': long.repeat(50) }, false],
  ['another’s request for help', 'eve', { 'support/code': { UserId: 'eve' } }, false],
  ['the own record after deleting the account', 'gone', { 'users/gone/user/Online': 2 }, false],
  ['a friend’s list after deleting the account', 'gone', { 'friends/ben/gone': { name: 'Gone' } }, false],
  ['a deletion again', 'gone', { 'users/gone': null, 'deletedUsers/gone': NOW }, true],
  ['the deletion of one’s mark in deletedUsers', 'gone', { 'deletedUsers/gone': null }, false],
  ['the own record an hour after an interrupted deletion', 'forgotten', { 'users/forgotten/user/Online': 2 }, true],
  ['another’s deletion', 'eve', { 'deletedUsers/ben': NOW }, false],
  ['the deletion of the own registration', 'anna', { 'registrations/anna': null }, true],
  ['a registration', 'anna', { 'registrations/anna': { companyId: 7 } }, false],
]

describe.each([
  ['allow', true],
  ['refuse', false],
])('the rules %s', (_, isAllowed) => {
  test.each(writes.filter(([, , , allowed]) => allowed === isAllowed))('writing %s, as %s', (_, who, values) => {
    const changes: Change[] = Object.entries(values).map(([path, json]) => ({
      path: parsePath(path),
      value: fromJson(json, NOW),
    }))
    const after = changes.reduce((root, { path, value }) => setAt(root, path, value), stored)
    expect(rules.mayWrite(as(who) || null, { before: stored, after, changes, now: NOW })).toBe(isAllowed)
  })
})
