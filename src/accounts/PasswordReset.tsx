import { useState } from 'react'
import { Keyboard, StyleSheet, View } from 'react-native'
import { ErrorConstants } from '#/core/ErrorConstants'
import type { ScreenProps } from '#/core/routes'
import { useStore } from '#/core/useStore'
import { alert } from '#/platform/alerts'
import { t } from '#/texts/texts'
import { ButtonPrimary } from '#/ui/buttons/ButtonPrimary'
import { PlaceholderVertical } from '#/ui/layout/PlaceholderVertical'
import { goBackFrom } from '#/ui/popups/popupRoute'
import { Loading } from '#/ui/progress/Loading'
import { RegularText } from '#/ui/texts/RegularText'
import { AuthService } from './AuthService'
import { describeFailure } from './describeFailure'
import { FormScreen } from './FormScreen'
import { MailField } from './fields'

/** Has a mail sent with the link to a new password. */
export function PasswordReset({ navigation, route }: ScreenProps<'PasswordReset'>) {
  const store = useStore()
  const [mail, setMail] = useState('')
  const [loading, setLoading] = useState(false)

  const tell = (title: string, message: string, onPress?: () => void) =>
    alert(title, message, [{ text: t('ALERT__OK'), onPress }])

  const sendPasswordReset = async () => {
    if (!mail || loading) return
    Keyboard.dismiss()
    setLoading(true)
    try {
      if (!store.isConnected) throw ErrorConstants.FIREBASE.NO_CONNECTION
      await new AuthService(store.logger).resetPassword(mail)
      tell(t('MESSAGE_LOGIN__SENT_LINK'), t('MESSAGE_LOGIN__SENT_LINK_DESCRIPTION'), () =>
        goBackFrom({ navigation, route }),
      )
    } catch (error) {
      const { title, message } = describeFailure(error)
      tell(title, message)
    }
    setLoading(false)
  }

  return (
    <FormScreen title={t('BUTTON__PASSWORD_RESET')} onBack={navigation.goBack}>
      <RegularText center text={t('MESSAGE_LOGIN__INSERT_EMAIL')} />
      <PlaceholderVertical height={24} />
      <MailField
        value={mail}
        onChangeText={setMail}
        returnKeyType="send"
        onSubmitEditing={sendPasswordReset}
        testID="EmailTextInputPasswordForgotten"
      />
      <PlaceholderVertical height={8} />
      <ButtonPrimary text={t('BUTTON__PASSWORD_RESET')} buttonPressed={sendPasswordReset} disabled={!mail || loading} />
      {loading && (
        <View style={styles.waiting}>
          <Loading />
        </View>
      )}
    </FormScreen>
  )
}

/** Below the form, which keeps its place. */
const styles = StyleSheet.create({ waiting: { position: 'absolute', top: '100%', start: 0, end: 0, height: 120 } })
