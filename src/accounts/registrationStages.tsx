import { type ReactNode, useRef, useState } from 'react'
import {
  Image,
  type ImageSourcePropType,
  TextInput as PlainField,
  Platform,
  Pressable,
  ScrollView,
  StyleSheet,
  View,
} from 'react-native'
import { isMailAddress } from '#/basics/isMailAddress'
import { AppConfig } from '#/core/AppConfig'
import { t } from '#/texts/texts'
import { AppleButton } from '#/ui/buttons/AppleButton'
import { ButtonFlat } from '#/ui/buttons/ButtonFlat'
import { ButtonPrimary } from '#/ui/buttons/ButtonPrimary'
import { ButtonSecondary } from '#/ui/buttons/ButtonSecondary'
import { KeyboardRoom } from '#/ui/layout/KeyboardRoom'
import { PlaceholderVertical } from '#/ui/layout/PlaceholderVertical'
import { SafeAreaContainer } from '#/ui/layout/SafeAreaContainer'
import { Icon } from '#/ui/pictures/Icon'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { Heading } from '#/ui/texts/Heading'
import { HeadingSmall } from '#/ui/texts/HeadingSmall'
import { RegularText } from '#/ui/texts/RegularText'
import { ReplaceTextHelper } from '#/ui/texts/ReplaceTextHelper'
import type { TextInput } from '#/ui/texts/TextInput'
import { AuthService } from './AuthService'
import { ButtonGoogleLogin } from './ButtonGoogleLogin'
import { MailField, PasswordField } from './fields'

export const MIN_PASSWORD_LENGTH = 6
const hasHomeButton = Platform.OS === 'ios' && ScreenMetrics.paddingBottomHeight === 0

/**
 * The content scrolls where there is little room; the buttons below it stay clear of the keyboard. On Android the whole
 * app does.
 */
function Stage({ children, buttons }: { children: ReactNode; buttons: ReactNode }) {
  return (
    <KeyboardRoom offset={hasHomeButton ? 64 : 90} style={styles.stage}>
      <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.content}>
        {children}
      </ScrollView>
      <SafeAreaContainer>{buttons}</SafeAreaContainer>
    </KeyboardRoom>
  )
}

const Mascot = ({ source }: { source: ImageSourcePropType }) => (
  <Image source={source} resizeMode="contain" style={styles.picture} />
)

interface Common {
  colorPrimary: string
  /** The sentence about terms and privacy. */
  terms: ReactNode
}

export function StartStage(props: Common & { busy: boolean; google: () => void; apple: () => void; mail: () => void }) {
  const { terms, busy, google, apple, mail } = props
  // iOS asks for Apple's button beside Google's, and gets Apple's alone.
  const hasGoogle = Platform.OS === 'android' && AuthService.isGoogleAvailable()
  const hasApple = AuthService.isAppleAvailable()
  return (
    <Stage
      buttons={
        <>
          {hasGoogle && (
            <ButtonGoogleLogin
              text={t('BUTTON_REGISRATION__REGISTER_WITH_GOOGLE')}
              buttonPressed={google}
              disabled={busy}
            />
          )}
          {hasApple && <AppleButton onPress={apple} height={50} />}
          {(hasGoogle || hasApple) && <PlaceholderVertical height={PADDING_SMALL} />}
          <ButtonSecondary
            text={t('BUTTON_REGISRATION__REGISTER_WITH_MAIL')}
            icon="mail"
            buttonPressed={mail}
            disabled={busy}
          />
          {terms}
        </>
      }
    >
      <Heading center text={t('TITLE_DESC_REGISRATION__HOW_DO_YOU_WANT_TO_REGISTER')} />
      <View style={styles.middle}>
        <Mascot source={require('../../assets/img/onboarding/rufo_writing.png')} />
      </View>
    </Stage>
  )
}

interface FieldProps {
  value: string
  change: (text: string) => void
  goOn: () => void
}

export function EmailStage({ value, change, goOn }: FieldProps) {
  const isAcceptable = isMailAddress(value)
  return (
    <Stage
      buttons={<ButtonPrimary text={t('GLOBAL_BUTTON__CONTINUE')} buttonPressed={goOn} disabled={!isAcceptable} />}
    >
      <Heading center text={t('TITLE_REGISRATION__YOUR_MAIL')} style={styles.question} />
      <View role="form" style={styles.form}>
        <MailField
          isNew
          autoFocus
          value={value}
          onChangeText={change}
          returnKeyType="next"
          submitBehavior="submit"
          onSubmitEditing={() => isAcceptable && goOn()}
        />
      </View>
    </Stage>
  )
}

export function PasswordStage({
  colorPrimary,
  terms,
  mail,
  value,
  change,
  goOn,
}: FieldProps & Common & { mail: string }) {
  const [isHidden, setHidden] = useState(true)
  const field = useRef<TextInput>(null)
  const isAcceptable = value.length >= MIN_PASSWORD_LENGTH
  const toggle = () => {
    setHidden(!isHidden)
    // Keep the field focused.
    field.current?.focus()
  }
  return (
    <Stage
      buttons={
        <>
          <ButtonPrimary
            text={t('BUTTON_REGISTRATION__COMPLETE_PROFILE')}
            buttonPressed={goOn}
            disabled={!isAcceptable}
          />
          {terms}
        </>
      }
    >
      <Heading center text={t('TITLE_REGISRATION__YOUR_PASSWORD')} style={styles.question} />
      <View role="form" style={styles.form}>
        {/* A browser stores the password under the name beside it; without one, it would change that of another account. */}
        {Platform.OS === 'web' && <PlainField readOnly value={mail} autoComplete="username" style={styles.unseen} />}
        <PasswordField
          isNew
          autoFocus
          field={field}
          value={value}
          onChangeText={change}
          characterRestriction={75}
          secureTextEntry={isHidden}
          returnKeyType="go"
          submitBehavior="submit"
          onSubmitEditing={() => isAcceptable && goOn()}
        >
          <Pressable
            role="switch"
            aria-checked={!isHidden}
            aria-label={t('FORM_PLACEHOLDER__PASSWORD')}
            onPress={toggle}
            style={styles.eye}
          >
            <Icon name="ios-eye" size={24} color={isHidden ? COLORS.LIGHT_GREY_3 : colorPrimary} />
          </Pressable>
        </PasswordField>
        {!isAcceptable && (
          <RegularText center text={t('ALERT__ERROR_WEAK_PASSWORD_MESSAGE')} style={styles.passwordRule} />
        )}
      </View>
    </Stage>
  )
}

export function NewsletterStage({ answer }: { answer: (accepted: boolean) => void }) {
  const buttonName = t('BUTTON_REGISTRAION__RECEIVE_MAILS')
  return (
    <Stage
      buttons={
        <>
          <ButtonPrimary text={buttonName} buttonPressed={() => answer(true)} />
          <PlaceholderVertical height={8} />
          <ButtonFlat text={t('BUTTON_REGISTRAION__NOT_NOW')} buttonPressed={() => answer(false)} />
        </>
      }
    >
      <View style={styles.middle}>
        <Mascot source={AppConfig.MASCOT_MAP.mail} />
        <HeadingSmall center text={t('TITLE_REGISRATION__I_LOVE_MAILS')} style={styles.underMascot} />
        {ReplaceTextHelper.setBoldPart(t('DESC_REGISRATION__WANT_RECEIVE_MAILS', { buttonName }), true)}
      </View>
    </Stage>
  )
}

export function WelcomeStage({ leave }: { leave: () => void }) {
  return (
    <Stage buttons={<ButtonPrimary text={t('BUTTON_REGISTRAION__LETS_GO')} buttonPressed={leave} />}>
      <View style={styles.middle}>
        <Mascot source={require('../../assets/img/bonus/sticker/rufo/rufo6.png')} />
        <HeadingSmall center text={t('TITLE_REGISTRATION__WELCOME_TO_QUORVO')} style={styles.underMascot} />
        <RegularText center text={t('DESC_REGISTRATION__REGISTRATION_SUCCESSFUL')} />
      </View>
    </Stage>
  )
}

const { COLORS, IS_SMALL_SCREEN, PADDING_LARGE, PADDING_MEDIUM, PADDING_SMALL } = StyleConstants
const { vh } = ScreenMetrics.SafeAreaWithHeader

const styles = StyleSheet.create({
  unseen: { display: 'none' },
  stage: { flex: 1 },
  content: { flexGrow: 1, alignItems: 'center', paddingHorizontal: PADDING_LARGE },
  // With the keyboard open, the smallest phones have just room for question, field and button.
  question: { marginVertical: IS_SMALL_SCREEN ? PADDING_SMALL : PADDING_MEDIUM },
  form: { alignSelf: 'stretch' },
  middle: { flexGrow: 1, alignSelf: 'stretch', alignItems: 'center', justifyContent: 'center' },
  picture: { width: 28 * vh, height: 28 * vh },
  underMascot: { marginTop: PADDING_LARGE },
  passwordRule: { marginTop: PADDING_SMALL, color: COLORS.DARK_GREY_2 },
  eye: { width: 48, alignSelf: 'stretch', alignItems: 'center', justifyContent: 'center' },
})
