import { type ReactNode, useRef } from 'react'
import { Image, ScrollView, StyleSheet, View } from 'react-native'
import { MailField, PasswordField } from '#/accounts/fields'
import { isUsualMailAddress } from '#/basics/isMailAddress'
import { AppConfig } from '#/core/AppConfig'
import { t } from '#/texts/texts'
import { ButtonFlat } from '#/ui/buttons/ButtonFlat'
import { ButtonPrimary } from '#/ui/buttons/ButtonPrimary'
import { PlaceholderVertical } from '#/ui/layout/PlaceholderVertical'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { HeadingSmall } from '#/ui/texts/HeadingSmall'
import type { TextInput } from '#/ui/texts/TextInput'

interface LoginEntries {
  loginMail: string
  loginPassword: string
}

export interface LoginSteps {
  change(entries: Partial<LoginEntries>): void
  login(): void
  resetPassword(): void
}

interface Props {
  entries: LoginEntries
  steps: LoginSteps
  onTyping?: (isTyping: boolean) => void
  /** A header takes some of the room: low screens leave out the mascot. */
  isBelowHeader?: boolean
  /** A way in without an account. It may come a moment later: nothing moves then. */
  children?: ReactNode
}

export function LoginForm({ entries, steps, onTyping, isBelowHeader, children }: Props) {
  const { loginMail, loginPassword } = entries
  const passwordField = useRef<TextInput>(null)
  const typing = { onFocus: () => onTyping?.(true), onBlur: () => onTyping?.(false) }
  return (
    <ScrollView
      automaticallyAdjustKeyboardInsets
      keyboardShouldPersistTaps="handled"
      contentContainerStyle={styles.content}
    >
      <Image source={AppConfig.APP_LOGO} resizeMode="contain" style={styles.logo} />
      <HeadingSmall text={t('FELDOR_DEMO__TEXT_1_VARIABLE', { forkName: AppConfig.FORK_NAME })} style={styles.claim} />
      {!(isBelowHeader && IS_LOW) && (
        <Image source={AppConfig.MASCOT_MAP.businessOnboarding} resizeMode="contain" style={styles.mascot} />
      )}
      <View role="form" style={styles.form}>
        <MailField
          {...typing}
          value={loginMail}
          onChangeText={(text) => steps.change({ loginMail: text })}
          returnKeyType="next"
          submitBehavior="submit"
          onSubmitEditing={() => passwordField.current?.focus()}
        />
        <PasswordField
          {...typing}
          field={passwordField}
          value={loginPassword}
          onChangeText={(text) => steps.change({ loginPassword: text })}
          characterRestriction={36}
          returnKeyType="go"
          onSubmitEditing={steps.login}
        />
        <ButtonPrimary
          text={t('BUTTON__LOGIN')}
          buttonPressed={steps.login}
          disabled={!isUsualMailAddress(loginMail) || !loginPassword}
        />
        <ButtonFlat text={t('BUTTON__PASSWORD_RESET')} buttonPressed={steps.resetPassword} />
        {children || <PlaceholderVertical height={50} />}
      </View>
    </ScrollView>
  )
}

const { PADDING_LARGE, PADDING_MEDIUM, PADDING_SMALL } = StyleConstants
const { vh } = ScreenMetrics.SafeAreaWithHeader
const IS_LOW = vh < 5.6

const styles = StyleSheet.create({
  content: { flexGrow: 1, justifyContent: 'center', alignItems: 'center', padding: PADDING_LARGE },
  logo: { width: '70%', height: 8 * vh },
  claim: { marginVertical: PADDING_SMALL, textAlign: 'center' },
  mascot: { width: '60%', height: 15 * vh, marginBottom: PADDING_MEDIUM },
  form: { alignSelf: 'stretch', alignItems: 'center' },
})
