import { act, fireEvent, render, screen } from '@testing-library/react-native'
import { AuthService } from '#/accounts/AuthService'
import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { Logger } from '#/core/Logger'
import { StatisticsModel } from '#/core/records/StatisticsModel'
import type { ScreenProps } from '#/core/routes'
import { SharedStorageService } from '#/core/SharedStorageService'
import { makeStore, makeUser } from '#/core/testing/makeStore'
import { StoreContext } from '#/core/useStore'
import { alert } from '#/platform/alerts'
import { setItem } from '#/platform/keyValueStore'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { AppStart } from './AppStart'

jest.mock('#/accounts/AuthService')
jest.mock('#/platform/alerts', () => ({ alert: jest.fn() }))
jest.mock('./navigation/loadMainApp', () => ({ loadMainApp: jest.fn() }))
const mockKeys: { back?: () => boolean } = {}
jest.mock('#/platform/device', () => ({
  ...jest.requireActual('#/platform/device'),
  onHardwareBack: (handler: () => boolean) => {
    mockKeys.back = handler
    return () => {}
  },
}))
jest.useFakeTimers()

const database = new LocalDatabaseService(new Logger())
const learntOnce = StatisticsModel.createFromParams(9, 60, 0, 9, 0, 1)
const signIn = jest.mocked(AuthService.prototype.signInWithMail)
const settle = (ms = 500) => act(async () => jest.advanceTimersByTimeAsync(ms))
const press = async (text: string) => {
  fireEvent.press(screen.getByText(text))
  await settle()
}

/** The start screen over a store whose neighbours are doubles, and the events that a navigator would send it. */
async function open({ isFirstLoad = true, commons = {}, cloud = {} } = {}) {
  const listeners: Record<string, () => void> = {}
  const { store, content } = makeStore({
    commons,
    cloud,
    content: {
      clearCache: jest.fn(async () => {}),
      resetProgressAllWords: jest.fn(),
      loadCoursesAndWords: jest.fn(async () => false),
      loadMilestones: jest.fn(async () => {}),
      addProgressAllWordsWatcher: jest.fn(),
      removeProgressAllWordsWatcher: jest.fn(),
      addErrorWatcher: jest.fn(),
      removeErrorWatcher: jest.fn(),
    },
  })
  store.isFirstLoad = isFirstLoad
  const events = jest.spyOn(store.logger, 'logEvent')
  const navigate = jest.fn()
  const navigation = {
    navigate,
    isFocused: () => true,
    getState: () => ({ routes: [] }),
    addListener: (event: string, listener: () => void) => {
      listeners[event] = listener
      return () => {}
    },
  }
  const props = { navigation, route: {} } as unknown as ScreenProps<'AppStart'>
  render(
    <StoreContext value={store}>
      <AppStart {...props} />
    </StoreContext>,
  )
  await settle()
  const leave = () => act(() => listeners.blur())
  const comeBack = async () => {
    leave()
    act(() => listeners.focus())
    await settle()
  }
  return { store, content, events, navigate, leave, comeBack }
}

async function addLearner(
  name: string,
  { active = false, mail = '', password = '', provider = 'Mail', isLost = false } = {},
) {
  const user = makeUser(0, mail && `id-of-${name}`, {
    Name: name,
    Mail: mail,
    Password: password,
    OnboardingCompleted: true,
    Provider: provider,
  })
  const created = await database.createNewUser(user)
  if (!isLost) await database.createUserTablesWithoutUserLanguage(created)
  if (active) await database.activateUser(created)
}

beforeEach(async () => {
  signIn.mockReset()
  signIn.mockResolvedValue({ uid: 'id-of-Mara', email: '' })
  for (const user of await database.getUsers()) await database.deleteUser(user.getId())
  jest.spyOn(LocalDatabaseService.prototype, 'getStatistics').mockResolvedValue(learntOnce)
  for (const names of ['displayNames', 'languages', 'titles']) await setItem(`translations.courses.${names}`, '{}')
})

test('without users, the start screen offers the onboarding and the login', async () => {
  const { events, navigate } = await open()
  expect(events).toHaveBeenCalledWith('welcome_screen_opened', { number_users: 0 })
  await press("I'm new here")
  await press("I've been here before")
  expect(navigate.mock.calls).toEqual([['Onboarding'], ['Login']])
})

test.each([
  ['hides the list of users until it ends', 'Mara', false, false],
  ['changes nothing after the user has left the screen', 'Mara', true, true],
  ['doesn’t interrupt new users', "I'm new here", false, true],
])('an urgent sync at the start %s', async (_, shown, hasGoneOn, stays) => {
  if (shown === 'Mara') await addLearner('Mara')
  const isUrgentSyncNeeded = () => new Promise((resolve) => setTimeout(resolve, 2000, true))
  const syncCommons = () => new Promise((resolve) => setTimeout(resolve, 5000, true))
  const { leave } = await open({ commons: { isUrgentSyncNeeded, syncCommons } })
  expect(screen.getByText(shown)).toBeTruthy()
  if (hasGoneOn) leave()
  await settle(2000)
  expect(screen.queryByText(shown) !== null).toBe(stays)
  await settle(8000)
  expect(screen.getByText(shown)).toBeTruthy()
})

test('the start screen lists the device’s users, and opens the main app for the chosen one', async () => {
  await addLearner('Mara')
  await addLearner('Ben')
  const { navigate, events, store } = await open()
  await press('Create new player')
  expect(events).toHaveBeenLastCalledWith('welcome_screen_opened', { number_users: 2 })
  act(() => void mockKeys.back?.())
  expect(mockKeys.back?.()).toBe(false)

  await press('Ben')
  expect(store.user.getName()).toBe('Ben')
  expect(navigate).toHaveBeenCalledWith('MainAppStack')
})

test('deleting the last user of the device shows the introduction', async () => {
  await addLearner('Mara')
  await open()
  fireEvent.press(screen.getByRole('button', { name: 'Delete Mara' }))
  const answers = jest.mocked(alert).mock.lastCall?.[2] ?? []
  // It's also what the Escape key answers.
  act(() => void answers.find(({ style }) => style === 'cancel')?.onPress?.())
  await settle()
  expect(await database.getUsers()).toHaveLength(1)
  act(() => void answers[1].onPress?.())
  await settle()
  expect(await database.getUsers()).toHaveLength(0)
  expect(screen.getByText("I'm new here")).toBeTruthy()
})

test('the start screen shows an error if the device can’t store anything', async () => {
  jest.spyOn(LocalDatabaseService.prototype, 'clearUsersTable').mockRejectedValueOnce(new Error('No storage'))
  await open()
  expect(jest.mocked(alert).mock.lastCall?.[0]).toBe('Error')
})

test('the main app opens before the cloud answers, and loads the user’s changes once it does', async () => {
  await addLearner('Mara', { mail: 'mara@quorvo.example', password: 'secret', active: true })
  const [mara] = await database.getUsers()
  let answer = (_entry: string) => {}
  const remoteEntry = new Promise<string>((resolve) => {
    answer = resolve
  })
  const syncUser = async (_user: object, onDownloaded: (hasRemoteChanges: boolean) => void) => {
    await database.changeUser(mara.getId(), (user) => user.setName('Mara of the other phone'))
    onDownloaded(true)
  }
  const { navigate, store, content } = await open({
    commons: { getRemoteEntry: () => remoteEntry },
    cloud: { syncUser },
  })
  await settle(5000)
  expect(navigate).toHaveBeenCalledWith('MainAppStack')
  expect(signIn).not.toHaveBeenCalled()

  expect([store.user.getName(), content.loadCoursesAndWords.mock.calls.length]).toEqual(['Mara', 1])
  answer('0')
  await settle()
  expect([store.user.getName(), content.loadCoursesAndWords.mock.calls.length]).toEqual(['Mara of the other phone', 2])
})

test('the main app opens even if the request to the cloud throws', async () => {
  await addLearner('Mara', { mail: 'mara@quorvo.example', password: 'secret', active: true })
  const { navigate } = await open({ commons: { getRemoteEntry: () => Promise.reject(new Error('no code for it')) } })
  expect(navigate.mock.calls).toEqual([['MainAppStack']])
})

test('a user whose tables are missing gets in once the cloud has restored them', async () => {
  await addLearner('Mara', { mail: 'mara@quorvo.example', password: 'secret', active: true, isLost: true })
  const [mara] = await database.getUsers()
  const restore = jest.spyOn(FirebaseDatabaseService.prototype, 'getUserComplete')
  restore.mockRejectedValueOnce(new Error('disconnect')).mockResolvedValueOnce(mara)
  const { navigate } = await open()
  expect(navigate).not.toHaveBeenCalled()
  await press('Mara')
  expect(navigate.mock.calls).toEqual([['MainAppStack']])
})

test('a chosen learner whose password has changed comes to the login, and back to the list', async () => {
  await addLearner('Mara', { mail: 'mara@quorvo.example', password: 'secret' })
  signIn.mockRejectedValue({ code: 'auth/wrong-password' })
  const { navigate, store, comeBack } = await open()
  await press('Mara')
  expect(navigate).toHaveBeenCalledWith('Login', { loginMail: 'mara@quorvo.example' })
  expect(store.user.getName()).toBe('')
  await comeBack()
  expect(screen.getByText('Mara')).toBeTruthy()
})

test.each([
  ['the main app', { mail: 'mara@quorvo.example', password: 'secret' }, undefined, 'MainAppStack'],
  [
    'the main app, offline',
    { mail: 'mara@quorvo.example', password: 'secret' },
    'auth/network-request-failed',
    'MainAppStack',
  ],
  ['the main app, without an account', {}, 'auth/invalid-email', 'MainAppStack'],
  ['the main app, signed out', { mail: 'mara@quorvo.example', password: 'secret' }, 500, 'MainAppStack'],
  [
    'the main app, anonymous and refused',
    { mail: 'x@anonymous.example', password: 'secret', provider: 'Anonymous' },
    'auth/user-disabled',
    'MainAppStack',
  ],
  ['the login, without a usable mail', { mail: 'mara', password: 'secret' }, undefined, 'Login'],
])('the learner who was here last goes on to %s', async (_, credentials, failure, route) => {
  if (failure) signIn.mockRejectedValue({ code: failure })
  await addLearner('Ben')
  await addLearner('Mara', { ...credentials, active: true })
  const { navigate } = await open()
  expect(navigate.mock.calls.map(([name]) => name)).toEqual([route])
})

test('a user who left the onboarding before choosing a course returns to that choice', async () => {
  jest.mocked(database.getStatistics).mockResolvedValue(StatisticsModel.createDefaultStatistics())
  await addLearner('Mara', { active: true })
  const { navigate, comeBack } = await open()
  await comeBack()
  await press('Mara')
  const choice = ['Onboarding', { lacksOnlyCourse: true }]
  expect(navigate.mock.calls).toEqual([choice, choice])
})

test('a refused sign-in at the start leaves a way to the other learners', async () => {
  await addLearner('Ben')
  await addLearner('Mara', { mail: 'mara@quorvo.example', password: 'secret', active: true })
  signIn.mockRejectedValue({ code: 'auth/wrong-password' })
  const { navigate, comeBack } = await open()
  expect(navigate.mock.calls).toEqual([['Login', { loginMail: 'mara@quorvo.example' }]])
  await comeBack()
  await press('Ben')
  expect(navigate).toHaveBeenLastCalledWith('MainAppStack')
})

test('the main app opens even if the sign-in never gets an answer', async () => {
  await addLearner('Mara', { mail: 'mara@quorvo.example', password: 'secret', active: true })
  signIn.mockReturnValue(new Promise(() => {}))
  const { navigate } = await open()
  await settle(5000)
  expect(navigate).toHaveBeenCalledWith('MainAppStack')
})

test('missing content is loaded before the main app opens', async () => {
  await new SharedStorageService().addPersonalCourses('id-of-Mara', [{ language: 'English', title: '__m' }])
  await addLearner('Mara', { mail: 'mara@quorvo.example', password: 'secret', active: true })
  const { navigate, content } = await open()
  await settle()
  expect(screen.getByText('Loading course')).toBeTruthy()
  expect(navigate).not.toHaveBeenCalled()
  act(() => content.addProgressAllWordsWatcher.mock.lastCall?.[0](1))
  await settle()
  await settle(1500)
  expect(navigate).toHaveBeenCalledWith('MainAppStack')
})
