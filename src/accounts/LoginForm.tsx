import { useRef } from 'react'
import { Image, StyleSheet } from 'react-native'
import { isUsualMailAddress } from '#/basics/isMailAddress'
import { AppConfig } from '#/core/AppConfig'
import { t } from '#/texts/texts'
import { AppleButton } from '#/ui/buttons/AppleButton'
import { ButtonFlat } from '#/ui/buttons/ButtonFlat'
import { ButtonPrimary } from '#/ui/buttons/ButtonPrimary'
import { PlaceholderVertical } from '#/ui/layout/PlaceholderVertical'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { RegularText } from '#/ui/texts/RegularText'
import type { TextInput } from '#/ui/texts/TextInput'
import { AuthService } from './AuthService'
import { FormScreen } from './FormScreen'
import { MailField, PasswordField } from './fields'

interface Props {
  mail: string
  password: string
  onBack: () => void
  changeMailText: (text: string) => void
  changePasswordText: (text: string) => void
  resetPassword: () => void
  loginWithMail: () => void
  loginWithGoogle: () => void
  loginWithApple: () => void
}

const GOOGLE_RED = '#DB4437'

/** The ways into an account. */
export function LoginForm(props: Props) {
  const { mail, password } = props
  const passwordField = useRef<TextInput>(null)
  const hasGoogle = AuthService.isGoogleAvailable()
  const hasApple = AuthService.isAppleAvailable()
  return (
    <FormScreen title={t('BUTTON_TITLE__LOGIN')} onBack={props.onBack}>
      <Image source={AppConfig.LOGIN_LOGO} resizeMode="contain" style={styles.logo} />
      <MailField
        value={mail}
        onChangeText={props.changeMailText}
        returnKeyType="next"
        submitBehavior="submit"
        onSubmitEditing={() => passwordField.current?.focus()}
      />
      <PasswordField
        field={passwordField}
        value={password}
        onChangeText={props.changePasswordText}
        characterRestriction={36}
        returnKeyType="go"
        onSubmitEditing={() => password && props.loginWithMail()}
      />
      <PlaceholderVertical height={8} />
      <ButtonPrimary
        text={t('BUTTON__LOGIN')}
        buttonPressed={props.loginWithMail}
        disabled={!isUsualMailAddress(mail) || !password}
      />
      <ButtonFlat text={t('BUTTON__PASSWORD_RESET')} buttonPressed={props.resetPassword} />
      {(hasGoogle || hasApple) && (
        <>
          <PlaceholderVertical height={8} />
          <RegularText text={t('GLOBAL__OR')} />
          <PlaceholderVertical height={8} />
        </>
      )}
      {hasGoogle && (
        <ButtonPrimary
          text={t('BUTTON__LOGIN_GOOGLE')}
          buttonPressed={props.loginWithGoogle}
          colorPrimary={GOOGLE_RED}
        />
      )}
      {hasGoogle && hasApple && <PlaceholderVertical height={8} />}
      {hasApple && <AppleButton onPress={props.loginWithApple} height={54} />}
    </FormScreen>
  )
}

const styles = StyleSheet.create({
  logo: {
    height: 13 * ScreenMetrics.SafeAreaWithHeader.vh,
    alignSelf: 'stretch',
    width: '100%',
    marginBottom: StyleConstants.PADDING_LARGE,
  },
})
