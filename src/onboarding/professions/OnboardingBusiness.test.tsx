import { act, render, screen } from '@testing-library/react-native'
import { AppConfig } from '#/core/AppConfig'
import type { ScreenProps } from '#/core/routes'
import { makeStore } from '#/core/testing/makeStore'
import { StoreContext } from '#/core/useStore'
import { encryptAes } from '#/platform/crypto'
import { exitApp, onHardwareBack } from '#/platform/device'
import { type Flow, STAGE, type State } from './flow'
import { checkBranchParams } from './links'
import { OnboardingBusiness } from './OnboardingBusiness'
import { loadUsers } from './users'

jest.mock('../startSteps', () => ({
  prepareDevice: async () => {},
  checkLanguageRestart: async () => {},
  syncUrgently: async () => {},
}))
jest.mock('./community', () => ({ loadSponsors: async () => {} }))
jest.mock('./users', () => ({
  loadUsers: jest.fn(async ({ change }: Flow) => change({ loadingText: null })),
}))
jest.mock('#/platform/device', () => ({
  ...jest.requireActual('#/platform/device'),
  exitApp: jest.fn(),
  onHardwareBack: jest.fn(() => () => {}),
}))
jest.mock('./links', () => ({ ...jest.requireActual('./links'), checkBranchParams: jest.fn(async () => false) }))

const clearCache = jest.fn(async () => {})

async function open() {
  jest.replaceProperty(AppConfig, 'FORK', AppConfig.FORKS.FELDOR)
  const { store } = makeStore({ content: { clearCache } })
  store.setBranchHandler()
  const navigation = { addListener: () => () => {}, isFocused: () => true }
  const props = { navigation, route: {} } as unknown as ScreenProps<'OnboardingBusiness'>
  await render(
    <StoreContext value={store}>
      <OnboardingBusiness {...props} />
    </StoreContext>,
  )
  return store
}

test('the back key closes the app on the login page, but not while it is loading or in a later stage', async () => {
  let flow: Flow | undefined
  jest.mocked(loadUsers).mockImplementationOnce(async (given, prepare) => {
    await prepare?.()
    expect(clearCache).toHaveBeenCalled()
    flow = given
    flow.change({ loadingText: null })
  })
  await open()
  expect(await screen.findByText('Login')).toBeTruthy()
  const leaves = async (state: Partial<State>) => {
    jest.mocked(exitApp).mockClear()
    await act(async () => flow?.change(state))
    jest.mocked(onHardwareBack).mock.lastCall?.[0]()
    return jest.mocked(exitApp).mock.calls.length > 0
  }
  expect(await leaves({})).toBe(true)
  expect(await leaves({ loadingText: 'MESSAGE_ONBOARDING__SYNCHRONIZE_USER_DATA' })).toBe(false)
  expect(await leaves({ loadingText: null, stage: STAGE.PROFILE_NEW })).toBe(false)
})

test('a company’s link that arrives on the login page is followed', async () => {
  const follow = jest.mocked(checkBranchParams).mockClear()
  const store = await open()
  expect(await screen.findByText('Login')).toBeTruthy()

  follow.mockImplementation(async (flow) => {
    flow.change({ loadingText: 'MESSAGE_ONBOARDING__CHECKING_DEEPLINK' })
    return true
  })
  store.deviceCountry = 'AT'
  expect(follow).toHaveBeenCalledTimes(1)
  const account = {
    mail: 'clara@hotels.example',
    p: encryptAes('secret', AppConfig.REGISTRATION_LINK_PASS_PHRASE),
    language: 'en',
    uid: 'clara',
  }
  await act(async () => store.branchHandler?.(account))
  expect(follow).toHaveBeenCalledTimes(2)
})
