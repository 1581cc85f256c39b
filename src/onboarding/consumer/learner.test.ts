import { beginSignIn } from '#/accounts/enterAccount'
import type { ApplicationStore } from '#/core/ApplicationStore'
import type { Logger } from '#/core/Logger'
import { SponsorModel } from '#/core/records/SponsorModel'
import { UserModel } from '#/core/records/UserModel'
import { makeStore } from '#/core/testing/makeStore'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { learnerMaker } from './learner'

const mockAnswers: ((account: object) => void)[] = []
const mockSaved: string[] = []
jest.mock('#/accounts/AuthService', () => ({
  AuthService: class {
    static createPassword = () => 'secret'
    registerWithMail = () => new Promise((resolve) => mockAnswers.push(resolve))
  },
}))
jest.mock('#/backend/FirebaseDatabaseService', () => ({
  FirebaseDatabaseService: function service() {
    return {
      getUserKey: () => 'Key',
      saveUserInitial: async (user: UserModel) => void mockSaved.push(`${user.getFirebaseId()} ${user.getName()}`),
    }
  },
}))

const profile = { name: 'Ann', sponsor: SponsorModel.createDummySponsor(), chosenTrikot: 0, courseLanguage: 'Deutsch' }
const findUsers = async (logger: Logger) =>
  (await new LocalDatabaseService(logger).getUsers()).map((user) => [user.getName(), user.getActive()])

beforeEach(() => {
  mockAnswers.length = 0
  mockSaved.length = 0
})

test('repeated tries to register create a single account, with the latest name', async () => {
  const { store } = makeStore()
  const makeLearner = learnerMaker(store)
  const tries = ['Ann', 'Ann', 'Anna', 'Anna'].map((name) => makeLearner({ ...profile, name }))
  expect(mockAnswers).toHaveLength(1)
  mockAnswers[0]({ uid: 'account' })
  const results = await Promise.allSettled(tries)
  expect(results.map(({ status }) => status)).toEqual(['rejected', 'rejected', 'fulfilled', 'fulfilled'])
  await makeLearner({ ...profile, name: 'Anna' })
  expect(mockSaved).toEqual(['account Anna'])
  expect(await findUsers(store.logger)).toEqual([['Anna', true]])
})

test.each([
  ['gives up', async (store: ApplicationStore) => void beginSignIn(store)],
  [
    'leaves the device to somebody else',
    (store: ApplicationStore) => store.setUser(UserModel.createFromObject({ ID: 7, Name: 'David' })),
  ],
])('a new user who %s isn’t signed in by a late answer', async (_, leave) => {
  const { store } = makeStore()
  const before = await findUsers(store.logger)
  const isMade = learnerMaker(store)(profile)
  await leave(store)
  const { user } = store
  mockAnswers[0]({ uid: 'late' })
  await expect(isMade).rejects.toThrow('has given up')
  expect(store.user).toBe(user)
  expect(await findUsers(store.logger)).toEqual(before)
})
