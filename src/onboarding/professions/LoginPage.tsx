import { useEffect } from 'react'
import { StyleSheet, View } from 'react-native'
import { OPEN_COMMUNITY } from '#/core/sponsorIds'
import { t } from '#/texts/texts'
import { ButtonFlat } from '#/ui/buttons/ButtonFlat'
import { Header } from '#/ui/layout/Header'
import { StyleConstants } from '#/ui/StyleConstants'
import { firstLook } from '../firstLook'
import { goOnWithCommunity } from './community'
import { back, type Flow } from './flow'
import { LoginForm, type LoginSteps } from './LoginForm'
import { loginWithMail } from './login'
import { showSignInFailure } from './showSignInFailure'

export const loginSteps = (flow: Flow): LoginSteps => ({
  change: flow.change,
  login: () => void loginWithMail(flow),
  resetPassword() {
    // A reset replaces the password.
    flow.change({ loginPassword: '' })
    flow.navigation.navigate('PasswordReset')
  },
})

export function LoginPage({ flow }: { flow: Flow }) {
  const { state, store, change } = flow
  const openCommunity = state.sponsors[OPEN_COMMUNITY]
  const visit = () => {
    store.setSponsor(openCommunity)
    change({ loadingText: 'MESSAGE_ONBOARDING__INITIALIZING' })
    goOnWithCommunity(flow).catch((error) => {
      store.logger.logWarning(error)
      showSignInFailure(error)
      change({ sponsorID: null, loadingText: null })
    })
  }
  useEffect(
    () => () => {
      firstLook.end()
      // From now on, the device may have a user.
      firstLook.remember(false).catch((error) => store.logger.logWarning(error))
    },
    [store],
  )

  const canGoBack = state.lastStage.length > 0
  return (
    <View style={styles.screen}>
      {canGoBack && <Header title=" " onBack={() => back(flow)} />}
      <LoginForm entries={state} steps={loginSteps(flow)} isBelowHeader={canGoBack}>
        {openCommunity && <ButtonFlat text={t('BUTTON_ONBOARDING__OPEN_COMMUNITY')} buttonPressed={visit} />}
      </LoginForm>
    </View>
  )
}

const styles = StyleSheet.create({ screen: { flex: 1, backgroundColor: StyleConstants.COLORS.LIGHT_GREY_1 } })
