import { SponsorModel } from '#/core/records/SponsorModel'
import type { UserModel } from '#/core/records/UserModel'
import { makeStore } from '#/core/store/testStore'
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

test('a second try takes over the account that the first one is still waiting for', async () => {
  const { store } = makeStore()
  const makeLearner = learnerMaker(store)
  const profile = { sponsor: SponsorModel.createDummySponsor(), chosenTrikot: 0, courseLanguage: 'Deutsch' }
  const first = makeLearner({ ...profile, name: 'Ann' })
  const second = makeLearner({ ...profile, name: 'Anna' })
  expect(mockAnswers).toHaveLength(1)
  mockAnswers[0]({ uid: 'account' })
  await expect(first).rejects.toThrow('A later try')
  await second
  expect(mockSaved).toEqual(['account Anna'])
  const users = await new LocalDatabaseService(store.logger).getUsers()
  expect(users.map((user) => [user.getName(), user.getActive()])).toEqual([['Anna', true]])
})
