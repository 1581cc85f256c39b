import { act, fireEvent, render, screen } from '@testing-library/react-native'
import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { FirebaseStorageService } from '#/backend/FirebaseStorageService'
import { AppConfig } from '#/core/AppConfig'
import { ErrorConstants } from '#/core/ErrorConstants'
import type { ScreenProps } from '#/core/routes'
import { makeStore } from '#/core/testing/makeStore'
import { StoreContext } from '#/core/useStore'
import { alert } from '#/platform/alerts'
import { AuthService } from './AuthService'
import { enterAccount } from './enterAccount'
import { Login } from './Login'

jest.mock('#/platform/alerts')
jest.mock('#/backend/FirebaseStorageService')
jest.mock('./AuthService')
jest.mock('./enterAccount', () => ({ ...jest.requireActual('./enterAccount'), enterAccount: jest.fn() }))

const signIn = jest.mocked(AuthService.prototype.signInWithMail)
const deleteCurrentUser = jest.mocked(AuthService.prototype.deleteCurrentUser)
const getRegistration = jest.spyOn(FirebaseDatabaseService.prototype, 'getRegistrationsObject')
const isDeleted = jest.spyOn(FirebaseDatabaseService.prototype, 'isDeleted')
const noData = new Error(ErrorConstants.FIREBASE.NO_USERDATA_STORED.Message)

/** The screen, opened with these parameters, once everything has come to rest. */
async function open(parameters: object = {}, { isConnected = true } = {}) {
  const { store } = makeStore()
  store.isConnected = isConnected
  const navigate = jest.fn()
  const navigation = { navigate, isFocused: () => true, getState: () => ({ routes: [] }) }
  const props = { navigation, route: { params: parameters } } as unknown as ScreenProps<'Login'>
  render(
    <StoreContext value={store}>
      <Login {...props} />
    </StoreContext>,
  )
  await act(async () => {})
  return { navigate }
}
const credentials = { loginMail: 'mara@quorvo.example', loginPassword: 'secret' }
const alertTitle = () => jest.mocked(alert).mock.lastCall?.[0]

beforeEach(() => {
  jest.clearAllMocks()
  signIn.mockResolvedValue({ uid: 'mara', email: credentials.loginMail })
  getRegistration.mockResolvedValue(null)
  isDeleted.mockResolvedValue(false)
})

test('the login screen signs in by itself only with both an address and a password', async () => {
  await open({ loginMail: credentials.loginMail })
  expect(screen.getByDisplayValue(credentials.loginMail)).toBeTruthy()
  expect(signIn).not.toHaveBeenCalled()
  screen.unmount()
  await open(credentials)
  expect(signIn).toHaveBeenCalledWith('mara@quorvo.example', 'secret')
})

test('the login form removes blanks, and needs a complete address', async () => {
  await open()
  const login = () => screen.getByRole('button', { name: 'Login' })
  fireEvent.changeText(screen.getByLabelText('E-mail address'), ' mara@quorvo ')
  fireEvent.changeText(screen.getByLabelText('Password'), 'se cret\n')
  expect(login()).toBeDisabled()
  fireEvent.changeText(screen.getByLabelText('E-mail address'), ' mara @quorvo.example\t')
  fireEvent.press(login())
  await act(async () => {})
  expect(signIn).toHaveBeenCalledWith('mara@quorvo.example', 'secret')
})

test('a password with blanks is tried as typed after it is refused without them', async () => {
  signIn.mockRejectedValueOnce({ code: 'auth/wrong-password' })
  await open({ loginMail: credentials.loginMail, loginPassword: 'my new secret' })
  expect(signIn.mock.calls.map(([, password]) => password)).toEqual(['mynewsecret', 'my new secret'])
  const [, account] = jest.mocked(enterAccount).mock.lastCall ?? []
  expect(account?.getPassword()).toBe('my new secret')
})

test('the login screen shows an error instead of signing in without a connection', async () => {
  await open(credentials, { isConnected: false })
  expect(signIn).not.toHaveBeenCalled()
  expect(jest.mocked(alert).mock.lastCall?.slice(0, 2)).toEqual([
    'Error',
    'You need to have an internet connection. Please connect to the internet.',
  ])
})

test.each([
  ['auth/wrong-password', ''],
  ['auth/network-request-failed', 'secret'],
])('after %s, the password field has "%s"', async (code, left) => {
  signIn.mockRejectedValueOnce({ code })
  await open(credentials)
  expect(screen.getByLabelText('E-mail address')).toHaveProp('value', credentials.loginMail)
  expect(screen.getByLabelText('Password')).toHaveProp('value', left)
})

test('logging in with Google fills in the address if its account has a password', async () => {
  jest.mocked(AuthService.isGoogleAvailable).mockReturnValue(true)
  const inUse = Object.assign(new Error(), { code: 'auth/email-already-in-use', mail: credentials.loginMail })
  jest.mocked(AuthService.prototype.signInWithGoogle).mockRejectedValueOnce(inUse)
  await open()
  fireEvent.press(screen.getByRole('button', { name: 'Log in with Google' }))
  await act(async () => {})
  expect(alertTitle()).toBe('Already in use')
  act(() => jest.mocked(alert).mock.lastCall?.[2]?.[1].onPress?.())
  expect(screen.getByLabelText('E-mail address')).toHaveProp('value', credentials.loginMail)
})

test('a cancelled sign-in that fails later shows and opens nothing', async () => {
  let fail = (_: unknown) => {}
  jest.mocked(enterAccount).mockReturnValueOnce(new Promise((_, reject) => (fail = reject)))
  jest.mocked(enterAccount).mockReturnValueOnce(new Promise(() => {}))
  getRegistration.mockResolvedValue({ companyId: 100_005, languageCode: 'de', validated: 7 })
  const { navigate } = await open(credentials)
  fireEvent.press(screen.getByRole('button', { name: 'Back' }))
  fireEvent.press(screen.getByRole('button', { name: 'Login' }))
  await act(async () => fail(noData))
  expect([navigate, alert, deleteCurrentUser].map((step) => jest.mocked(step).mock.calls.length)).toEqual([0, 0, 0])
  expect(screen.getByText(/^Synchronising/)).toBeTruthy()
})

describe('an account without data', () => {
  beforeEach(() => jest.mocked(enterAccount).mockRejectedValue(noData))

  test('is deleted after its photo, if the user had deleted their data', async () => {
    isDeleted.mockResolvedValue(true)
    const deletePhoto = jest.mocked(FirebaseStorageService.prototype.deleteFile)
    deletePhoto.mockRejectedValueOnce(new Error('The line is broken'))
    await open(credentials)
    expect(deletePhoto).toHaveBeenCalledWith('Users/mara/profile-picture.jpg')
    expect(deleteCurrentUser).not.toHaveBeenCalled()
    screen.unmount()
    await open(credentials)
    expect(deleteCurrentUser).toHaveBeenCalledWith('Mail', 'mara@quorvo.example', 'secret', 'mara')
    expect(alertTitle()).toBe('User not found')
  })

  test.each([
    ['its owner has deleted it', () => isDeleted.mockResolvedValue(undefined)],
    ['a company has prepared it', () => getRegistration.mockRejectedValue(new Error())],
  ])('is kept if the cloud can’t tell whether %s', async (_, prepare) => {
    prepare()
    await open(credentials)
    expect(deleteCurrentUser).not.toHaveBeenCalled()
    expect(alertTitle()).toBe('Error')
  })

  test('opens the onboarding if a company has prepared it, in the edition for professions only', async () => {
    getRegistration.mockResolvedValue({ companyId: 100_005, languageCode: 'en', validated: 7 })
    const everybody = await open(credentials)
    expect(everybody.navigate).not.toHaveBeenCalled()
    expect(screen.getByText(`${AppConfig.FORK_NAMES.BUSINESS} user`)).toBeTruthy()
    screen.unmount()

    jest.replaceProperty(AppConfig, 'FORK', AppConfig.FORKS.FELDOR)
    const { navigate } = await open(credentials)
    const registration = navigate.mock.lastCall?.[1].registration
    expect(navigate.mock.lastCall?.[0]).toBe('Onboarding')
    expect([registration.getUid(), registration.getMail(), registration.getPassword()]).toEqual([
      'mara',
      'mara@quorvo.example',
      'secret',
    ])
    expect([registration.getCommunityId(), registration.getValidated()]).toEqual([100_005, 7])
    expect(deleteCurrentUser).not.toHaveBeenCalled()
    expect(alert).not.toHaveBeenCalled()
  })
})
