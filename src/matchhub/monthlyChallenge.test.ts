import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { UserModel } from '#/core/records/UserModel'
import { handIn } from '#/core/services'
import { loadChallengeData } from '#/core/state/actions'
import { createTasks } from '#/core/state/rootTask'
import { stateContainer } from '#/core/state/stateContainer'
import { hasJoinedThisMonth, joinChallengeLeague } from '#/match/leagueEntry'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { watchMonthlyChallenge } from './monthlyChallenge'

jest.mock('#/backend/FirebaseDatabaseService')
jest.mock('#/backend/database')

const entry = (score: number, timestamp: number) => ({ score, timestamp, name: 'Mina', character: '0-w-1' })
const cloud = {
  getChallengeLeagueInfo: jest.fn(
    async (): Promise<object | null> => ({ a: entry(5, 2), b: entry(5, 1), c: entry(9, 3) }),
  ),
  getChallengeLeagueNumberOfParticipants: jest.fn(async () => 3),
  getChallengeLeagueOwnScore: jest.fn(async (): Promise<number | null> => null),
  joinChallengeLeague: jest.fn(async () => {}),
  getChallengeLeagueGames: jest.fn(async () => ({
    '12345678901234567890_guestUser': {
      score: 3,
      homeScore: 0,
      guestScore: 2,
      homeUser: 'Ben',
      userType: 'guestUser',
    },
    '09876543210987654321_homeUser': { score: 3, homeScore: 1, guestScore: 2, homeUser: '', userType: 'homeUser' },
  })),
}
const userOf = (ID: number, FirebaseId: string) => UserModel.createFromObject({ ID, FirebaseId, Name: FirebaseId })
const getState = () => stateContainer.getState().challenge
const { daysInMonth } = getState()
async function load(user: UserModel) {
  stateContainer.dispatch(loadChallengeData(user, 'league'))
  await new Promise((resolve) => setTimeout(resolve, 30))
}

beforeAll(() => {
  jest.mocked(FirebaseDatabaseService).mockImplementation(() => cloud as never)
  handIn({ loadTasks: async () => createTasks([watchMonthlyChallenge]) } as never)
})

test('`daysInMonth` is known before any data is loaded', () => expect(daysInMonth).toBeGreaterThan(27))

test('equal scores are ranked by time, and a user who is missing in a short table stands after it', async () => {
  const places = () => getState().standings.map(({ firebaseId, position }) => [firebaseId, position])
  const b = userOf(1, 'b')
  stateContainer.dispatch({ type: 'SET_USER_ASYNC', user: b })
  await load(b)
  expect(places()).toEqual([
    ['c', 1],
    ['b', 2],
    ['a', 3],
  ])
  expect(getState().standingsOverview).toEqual({ place: 2, score: 5, participants: 3 })
  expect(await new AsyncStorageService().getChallengePlaceInfo()).toBeNull()
  expect(getState().matches).toMatchObject([
    { matchId: '09876543210987654321', homeUser: 'JohnDoe', homeScore: 1 },
    { matchId: '12345678901234567890', homeUser: 'Ben', homeScore: -1 },
  ])

  const dora = userOf(2, 'dora')
  stateContainer.dispatch({ type: 'SET_USER_ASYNC', user: dora })
  await load(dora)
  expect(places().at(-1)).toEqual(['dora', 4])
  expect(getState().standingsOverview).toEqual({ place: 4, score: 0, participants: 3 })

  const before = getState()
  await load(b)
  expect(getState()).toEqual(before)
})

test('an estimated place doesn’t get worse, but isn’t kept for another user or another month', async () => {
  const shown = Object.fromEntries(Array.from({ length: 25 }, (_, index) => [`user${index}`, entry(100, index)]))
  cloud.getChallengeLeagueInfo.mockResolvedValue(shown)
  cloud.getChallengeLeagueNumberOfParticipants.mockResolvedValue(200)
  cloud.getChallengeLeagueOwnScore.mockResolvedValue(20)
  const [year, month] = [new Date().getFullYear(), new Date().getMonth()]
  const placeOf = async (firebaseId: string, since = year) => {
    const before = { firebaseId: 'gina', challengeKey: 'league', year: since, month, place: 27, score: 10 }
    await new AsyncStorageService().setChallengePlaceInfo(before)
    const user = userOf(5, firebaseId)
    stateContainer.dispatch({ type: 'SET_USER_ASYNC', user })
    await load(user)
    return getState().standingsOverview.place
  }
  expect(await placeOf('gina')).toBe(27)
  expect(await placeOf('hugo')).toBeGreaterThan(27)
  expect(await placeOf('gina', year - 1)).toBeGreaterThan(27)
})

test.each(['getChallengeLeagueInfo', 'getChallengeLeagueGames'] as const)(
  'while %s has no answer, the days are known, and the standings stay as they were',
  async (question) => {
    const user = userOf(3, 'eva')
    stateContainer.dispatch({ type: 'SET_USER_ASYNC', user })
    stateContainer.dispatch({ type: 'SET_CHALLENGE_DATA_DAYS_LEFT_ASYNC', daysLeft: 31, daysInMonth: 1 })
    cloud[question].mockReturnValueOnce(new Promise<never>(() => {}))
    const { standings } = getState()
    await load(user)
    expect(getState().daysInMonth).toBeGreaterThan(27)
    expect(getState().standings).toBe(standings)

    // Last month's are no longer shown.
    stateContainer.dispatch({ type: 'SET_CHALLENGE_DATA_DAYS_LEFT_ASYNC', daysLeft: -1, daysInMonth: 1 })
    cloud[question].mockReturnValueOnce(new Promise<never>(() => {}))
    await load(user)
    expect(getState().standings).toEqual([])
  },
)

test('a late answer about the monthly challenge doesn’t replace that to a newer request', async () => {
  const user = userOf(6, 'jana')
  stateContainer.dispatch({ type: 'SET_USER_ASYNC', user })
  let answer = (_: object) => {}
  const late = new Promise<object>((resolve) => {
    answer = resolve
  })
  cloud.getChallengeLeagueInfo.mockReturnValueOnce(late).mockResolvedValueOnce({ jana: entry(0, 1) })
  await load(user)
  await load(user)
  expect(getState()).toMatchObject({ loading: false, standingsOverview: { place: 1, score: 0 } })
  answer({ jana: entry(300, 1) })
  await new Promise((resolve) => setTimeout(resolve, 30))
  expect(getState().standingsOverview.score).toBe(0)
})

test('joining the league can be tried again after a failure', async () => {
  const user = userOf(4, 'finn')
  const store = { user, logger: { logWarning: jest.fn() } } as unknown as ApplicationStore
  cloud.joinChallengeLeague.mockRejectedValueOnce(new Error('offline'))
  await expect(joinChallengeLeague(store, 'league')).rejects.toThrow('offline')
  expect(await hasJoinedThisMonth(store, user)).toBe(false)
  await joinChallengeLeague(store, 'league')
  expect(await hasJoinedThisMonth(store, user)).toBe(true)
})
