// The account screens, each with what it shows while something happens: accounts.html?stage=login&lang=ar
import { type ComponentType, createRef } from 'react'
import { AppRegistry } from 'react-native'
import { AuthService } from '#/accounts/AuthService'
import { ButtonGoogleLogin } from '#/accounts/ButtonGoogleLogin'
import { Login } from '#/accounts/Login'
import { PasswordReset } from '#/accounts/PasswordReset'
import { Registration } from '#/accounts/Registration'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { SponsorModel } from '#/core/records/SponsorModel'
import { StoreContext } from '#/core/useStore'
import { setCurrentLocale } from '#/texts/texts'
import { AppFrame } from '#/ui/layout/AppFrame'

const noop = () => {}
const store = {
  colorPrimary: '#64d950',
  isConnected: true,
  logger: { logWarning: console.warn, logError: console.warn, logEvent: noop },
  sponsor: SponsorModel.createDummySponsor(),
  subscribe: () => noop,
} as unknown as ApplicationStore
const navigation = {
  addListener: () => noop,
  navigate: console.log,
  goBack: noop,
  isFocused: () => true,
  getState: () => ({ routes: [] }),
}
const props: object = { navigation, route: { key: '', name: '', params: undefined } }

const filled = { mail: 'anna@quorvo.example', password: 'quorvo123' }
// biome-ignore lint/suspicious/noExplicitAny: as a navigator shows them
const stages: Record<string, [screen: ComponentType<any>, state: object]> = {
  login: [Login, {}],
  // As on a phone.
  'login-google': [Login, filled],
  'login-filled': [Login, filled],
  'login-loading': [Login, { loading: true }],
  'login-edition': [Login, { ...filled, showSwitchAppOverlay: true }],
  'google-button': [() => <ButtonGoogleLogin text="Register with Google" buttonPressed={noop} />, {}],
  reset: [PasswordReset, {}],
  'register-start': [Registration, {}],
  'register-mail': [Registration, { ...filled, stage: 1 }],
  'register-password': [Registration, { ...filled, stage: 2 }],
  'register-news': [Registration, { stage: 3 }],
  'register-welcome': [Registration, { stage: 4 }],
}

const query = new URLSearchParams(location.search)
if (query.get('stage')?.endsWith('google')) AuthService.isGoogleAvailable = () => true
const language = query.get('lang') ?? 'en'
if (language === 'ar') document.documentElement.dir = 'rtl'
const [Screen, state] = stages[query.get('stage') ?? ''] ?? stages.login

AppRegistry.registerComponent('page', () => () => {
  const screen = createRef<{ setState(state: object): void }>()
  setTimeout(() => screen.current?.setState(state), 100)
  return (
    <AppFrame>
      <StoreContext value={store}>
        <Screen {...props} ref={screen} />
      </StoreContext>
    </AppFrame>
  )
})
void setCurrentLocale(language).then(() =>
  AppRegistry.runApplication('page', { rootTag: document.getElementById('root') }),
)
