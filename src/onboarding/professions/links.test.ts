import { startWithUser } from '#/accounts/startWithUser'
import { UserModel } from '#/core/records/UserModel'
import { makeStore } from '#/core/store/testStore'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { type Flow, initialState } from './flow'
import { checkBranchParams } from './links'
import { loginWithMail } from './login'

jest.mock('#/accounts/startWithUser')
jest.mock('./login', () => ({ loginWithMail: jest.fn() }))

test.each(['true', null])(
  'a link signs in whoever learns here already, also with a new password (%s)',
  async (directLogin) => {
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
      directLogin,
    }
    store.branchParameters = { ...store.branchParameters, ...account }
    const state = { ...initialState }
    const change = (changes: object) => void Object.assign(state, changes)

    jest.mocked(startWithUser).mockResolvedValue({ needsLogin: true, mail: clara.getMail() })
    expect(await checkBranchParams({ store, state, change } as unknown as Flow)).toBe(true)
    expect(state).toMatchObject({ loginMail: 'Clara@hotels.example', loginPassword: 'newer' })
    expect(jest.mocked(loginWithMail).mock.calls.splice(0)).toHaveLength(1)
  },
)
