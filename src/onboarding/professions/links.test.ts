import { startWithUser } from '#/accounts/startWithUser'
import { UserModel } from '#/core/records/UserModel'
import { makeStore, makeUser } from '#/core/testing/makeStore'
import { ReminderService } from '#/notifications/ReminderService'
import { getScheduled } from '#/platform/notifications'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { type Flow, initialState } from './flow'
import { checkBranchParams } from './links'
import { loginWithMail } from './login'

jest.mock('#/accounts/startWithUser')
jest.mock('./login', () => ({ loginWithMail: jest.fn() }))

test.each(['true', null])(
  'a company’s link signs in a known user with the new password, and cancels the former user’s reminders (%s)',
  async (directLogin) => {
    const { store } = makeStore()
    const clara = new UserModel()
    clara.setFirebaseId('clara')
    clara.setMail('clara@hotels.example')
    clara.setPassword('former')
    clara.setOnboardingCompleted(true)
    const database = new LocalDatabaseService(store.logger)
    await database.createNewUser(clara)
    const emil = await database.createNewUser(makeUser(0, 'emil', { OnboardingCompleted: true }))
    await database.activateUser(emil)
    await new ReminderService().loadAndSetReminders(emil.getId(), store.logger)
    expect(await getScheduled()).toHaveLength(7)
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
    expect(await getScheduled()).toEqual([])
  },
)
