import { useRef } from 'react'
import { Image, ScrollView, StyleSheet, View } from 'react-native'
import { withoutBlanks } from '#/accounts/FormField'
import { MailField, PasswordField } from '#/accounts/fields'
import { isUsualMailAddress } from '#/basics/isMailAddress'
import { AppConfig } from '#/core/AppConfig'
import { useStore } from '#/core/useStore'
import { OPEN_COMMUNITY } from '#/profile/sponsor/sponsorOffer'
import { t } from '#/texts/texts'
import { ButtonFlat } from '#/ui/buttons/ButtonFlat'
import { ButtonPrimary } from '#/ui/buttons/ButtonPrimary'
import { Header } from '#/ui/layout/Header'
import { PlaceholderVertical } from '#/ui/layout/PlaceholderVertical'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { HeadingSmall } from '#/ui/texts/HeadingSmall'
import type { TextInput } from '#/ui/texts/TextInput'
import { tellFailure } from './alerts'
import { goOnWithCommunity } from './community'
import { back, type Flow } from './flow'
import { loginWithMail } from './login'

export function LoginPage({ flow }: { flow: Flow }) {
  const { state, change, navigation } = flow
  const colorPrimary = useStore((store) => store.colorPrimary)
  const passwordField = useRef<TextInput>(null)
  const openCommunity = state.sponsors[OPEN_COMMUNITY]
  const login = () => void loginWithMail(flow)
  const visit = () => {
    flow.store.setSponsor(openCommunity)
    change({ loadingText: 'MESSAGE_ONBOARDING__INITIALIZING' })
    goOnWithCommunity(flow).catch((error) => {
      flow.store.logger.logWarning(error)
      tellFailure(error)
      change({ sponsorID: null, loadingText: null })
    })
  }
  return (
    <View style={styles.screen}>
      {state.lastStage.length > 0 && <Header title=" " onBack={() => back(flow)} />}
      <ScrollView
        automaticallyAdjustKeyboardInsets
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={styles.content}
      >
        <Image source={AppConfig.APP_LOGO} resizeMode="contain" style={styles.logo} />
        <HeadingSmall
          text={t('FELDOR_DEMO__TEXT_1_VARIABLE', { forkName: AppConfig.FORK_NAME })}
          style={styles.claim}
        />
        <Image source={AppConfig.MASCOT_MAP.businessOnboarding} resizeMode="contain" style={styles.mascot} />
        <View role="form" style={styles.form}>
          <MailField
            value={state.loginMail}
            onChangeText={(loginMail) => change({ loginMail })}
            returnKeyType="next"
            submitBehavior="submit"
            onSubmitEditing={() => passwordField.current?.focus()}
          />
          <PasswordField
            field={passwordField}
            value={state.loginPassword}
            onChangeText={(text) => change({ loginPassword: withoutBlanks(text) })}
            characterRestriction={36}
            returnKeyType="go"
            onSubmitEditing={login}
          />
          <ButtonPrimary
            text={t('BUTTON__LOGIN')}
            buttonPressed={login}
            disabled={!isUsualMailAddress(state.loginMail) || !state.loginPassword}
            colorPrimary={colorPrimary}
          />
          <ButtonFlat
            text={t('BUTTON__PASSWORD_RESET')}
            buttonPressed={() => navigation.navigate('PasswordReset')}
            colorPrimary={colorPrimary}
          />
          {openCommunity ? (
            <ButtonFlat
              text={t('BUTTON_ONBOARDING__OPEN_COMMUNITY')}
              buttonPressed={visit}
              colorPrimary={colorPrimary}
            />
          ) : (
            // The communities come a moment later: nothing moves then.
            <PlaceholderVertical height={50} />
          )}
        </View>
      </ScrollView>
    </View>
  )
}

const { COLORS, PADDING_LARGE, PADDING_MEDIUM, PADDING_SMALL } = StyleConstants
const { vh } = ScreenMetrics.SafeAreaWithHeader

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: COLORS.LIGHT_GREY_1 },
  content: { flexGrow: 1, justifyContent: 'center', alignItems: 'center', padding: PADDING_LARGE },
  logo: { width: '70%', height: 8 * vh },
  claim: { marginVertical: PADDING_SMALL, textAlign: 'center' },
  mascot: { width: '60%', height: 15 * vh, marginBottom: PADDING_MEDIUM },
  form: { alignSelf: 'stretch', alignItems: 'center' },
})
