import { startWithUser } from '#/accounts/startWithUser'
import { UserModel } from '#/core/records/UserModel'
import { makeStore } from '#/core/store/testStore'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { type Flow, initialState } from './flow'
import { checkBranchParams } from './links'
import { loginWithMail } from './login'

jest.mock('#/accounts/startWithUser')
jest.mock('./login', () => ({ loginWithMail: jest.fn() }))

test('a link signs in whoever learns here already, also after the company has changed the password', async () => {
  const { store } = makeStore()
  const clara = new UserModel()
  clara.setFirebaseId('clara')
  clara.setMail('clara@hotels.example')
  clara.setPassword('former')
  clara.setOnboardingCompleted(true)
  await new LocalDatabaseService(store.logger).createNewUser(clara)
  const account = {
    mail: 'Clara@hotels.example',
    password: 'newer',
    locale: 'en',
    userId: 'clara',
    directLogin: 'true',
  }
  store.branchParameters = { ...store.branchParameters, ...account }
  const state = { ...initialState }
  const change = (changes: object) => void Object.assign(state, changes)

  jest.mocked(startWithUser).mockResolvedValue({ needsLogin: true, mail: clara.getMail() })
  expect(await checkBranchParams({ store, state, change } as unknown as Flow)).toBe(true)
  expect(state).toMatchObject({ loginMail: 'Clara@hotels.example', loginPassword: 'newer' })
  expect(loginWithMail).toHaveBeenCalledTimes(1)
})
