import { act, render, screen } from '@testing-library/react-native'
import { AppConfig } from '#/core/AppConfig'
import type { ScreenProps } from '#/core/routes'
import { makeStore } from '#/core/store/testStore'
import { StoreContext } from '#/core/useStore'
import { encryptAes } from '#/platform/crypto'
import type { Flow } from './flow'
import { checkBranchParams } from './links'
import { OnboardingBusiness } from './OnboardingBusiness'

jest.mock('../startSteps', () => ({
  prepareDevice: async () => {},
  checkLanguageRestart: async () => {},
  syncUrgently: async () => {},
}))
jest.mock('./community', () => ({ loadSponsors: async () => {} }))
jest.mock('./users', () => ({
  loadUsers: async ({ change }: Flow) => change({ loadingText: null }),
}))
jest.mock('./links', () => ({ ...jest.requireActual('./links'), checkBranchParams: jest.fn() }))

test('a company’s link is followed from the login page that is there already', async () => {
  jest.replaceProperty(AppConfig, 'FORK', AppConfig.FORKS.FELDOR)
  const { store } = makeStore({ content: { clearCache: async () => {} } })
  store.setBranchHandler()
  const follow = jest.mocked(checkBranchParams).mockResolvedValueOnce(false)
  const navigation = { addListener: () => () => {}, isFocused: () => true }
  const props = { navigation, route: {} } as unknown as ScreenProps<'OnboardingBusiness'>
  await render(
    <StoreContext value={store}>
      <OnboardingBusiness {...props} />
    </StoreContext>,
  )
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
