import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { UserModel } from '#/core/records/UserModel'
import { handIn } from '#/core/services'
import { loadChallengesData, setActiveChallenge } from '#/core/state/actions'
import { createTasks } from '#/core/state/rootTask'
import { stateContainer } from '#/core/state/stateContainer'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { watchChallenges } from './challengeTasks'

jest.mock('#/backend/FirebaseDatabaseService')

const HOUR = 3_600_000
const cloud = {
  loadUserChallenges: jest.fn(),
  loadAllChallenges: jest.fn(async () => ({ spring: {}, summer: {} })),
  loadChallengeData: jest.fn(async (id: string) => ({ data: { name: id } })),
}
const user = UserModel.createFromObject({ ID: 1, FirebaseId: 'anna' })
const entries = new AsyncStorageService()
const getState = () => stateContainer.getState().challengeV2
const settled = () => new Promise((resolve) => setTimeout(resolve, 20))
async function run(action: Parameters<typeof stateContainer.dispatch>[0]) {
  stateContainer.dispatch(action)
  await settled()
}

beforeAll(() => {
  jest.mocked(FirebaseDatabaseService).mockImplementation(() => cloud as never)
  handIn({ loadTasks: async () => createTasks([watchChallenges]) } as never)
  stateContainer.dispatch({ type: 'SET_USER_ASYNC', user })
})
beforeEach(() => {
  const now = Date.now()
  cloud.loadUserChallenges.mockResolvedValue({
    winter: { endTime: now - HOUR },
    spring: { endTime: now + HOUR },
    summer: { endTime: now + HOUR },
  })
})

test('loading challenges activates the first one that still runs, unless one is active', async () => {
  await run(loadChallengesData(user, true))
  expect(getState()).toMatchObject({
    activeChallengeId: 'spring',
    activeChallenge: { data: { name: 'spring' } },
    allChallenges: { spring: {}, summer: {} },
    loading: false,
  })
  await run(setActiveChallenge(user, 'winter'))
  await run(loadChallengesData(user, false))
  expect(getState().activeChallengeId).toBe('winter')

  await run(setActiveChallenge(user, ''))
  expect([getState().activeChallengeId, await entries.getActiveChallengeId(1)]).toEqual(['', ''])
  await run(loadChallengesData(user, false))
  expect(getState().activeChallengeId).toBe('spring')
})

test('loading challenges ends after a failure, and ignores data of a former user', async () => {
  jest.spyOn(console, 'error').mockImplementation()
  cloud.loadUserChallenges.mockRejectedValueOnce(new Error('offline'))
  await run(loadChallengesData(user, false))
  expect(getState().loading).toBe(false)

  const before = getState().userChallenges
  stateContainer.dispatch({ type: 'SET_USER_ASYNC', user: UserModel.createFromObject({ ID: 2 }) })
  await run(loadChallengesData(user, false))
  expect(getState()).toMatchObject({ userChallenges: before, loading: false })
})

test('an unregistered user sees all challenges, without a request for their own', async () => {
  const nobody = UserModel.createFromObject({ ID: 3 })
  stateContainer.dispatch({ type: 'SET_USER_ASYNC', user: nobody })
  cloud.loadUserChallenges.mockRejectedValue(new Error('An empty id'))
  await run(loadChallengesData(nobody, true))
  expect(getState()).toMatchObject({ userChallenges: {}, allChallenges: { spring: {}, summer: {} } })
})
