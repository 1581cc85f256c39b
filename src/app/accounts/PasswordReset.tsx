import { Keyboard, StyleSheet, View } from 'react-native'
import { ErrorConstants } from '#/core/ErrorConstants'
import type { ScreenProps } from '#/core/routes'
import { alert } from '#/platform/alerts'
import { t } from '#/texts/texts'
import { ButtonPrimary } from '#/ui/buttons/ButtonPrimary'
import { PlaceholderVertical } from '#/ui/layout/PlaceholderVertical'
import { PromiseComponent } from '#/ui/PromiseComponent'
import { goBackFrom } from '#/ui/popups/popupRoute'
import { Loading } from '#/ui/progress/Loading'
import { RegularText } from '#/ui/texts/RegularText'
import { AuthService } from './AuthService'
import { describeFailure } from './describeFailure'
import { FormScreen } from './FormScreen'
import { MailField } from './fields'

/** Has a mail sent with the link to a new password. */
export class PasswordReset extends PromiseComponent<ScreenProps<'PasswordReset'>, { mail: string; loading: boolean }> {
  state = { mail: '', loading: false }

  private sendPasswordReset = async () => {
    const { store } = this
    const { mail, loading } = this.state
    if (!mail || loading) return
    Keyboard.dismiss()
    if (!store.isConnected) return this.alertFailure(ErrorConstants.FIREBASE.NO_CONNECTION)
    await this.promisedSetState({ loading: true })
    try {
      await new AuthService(store.logger).resetPassword(mail)
    } catch (error) {
      return this.alertFailure(error)
    }
    await this.tell(t('MESSAGE_LOGIN__SENT_LINK'), t('MESSAGE_LOGIN__SENT_LINK_DESCRIPTION'), () =>
      goBackFrom(this.props),
    )
  }

  private alertFailure(failure: unknown) {
    const { title, message } = describeFailure(failure)
    return this.tell(title, message)
  }

  private async tell(title: string, message: string, onPress?: () => void) {
    await this.promisedSetState({ loading: false })
    alert(title, message, [{ text: t('ALERT__OK'), onPress }])
  }

  render() {
    const { mail, loading } = this.state
    const { colorPrimary } = this.store
    return (
      <FormScreen title={t('BUTTON__PASSWORD_RESET')} onBack={this.props.navigation.goBack}>
        <RegularText center text={t('MESSAGE_LOGIN__INSERT_EMAIL')} />
        <PlaceholderVertical height={24} />
        <MailField
          value={mail}
          onChangeText={(text) => this.setState({ mail: text })}
          returnKeyType="send"
          onSubmitEditing={this.sendPasswordReset}
          testID="EmailTextInputPasswordForgotten"
        />
        <PlaceholderVertical height={8} />
        <ButtonPrimary
          text={t('BUTTON__PASSWORD_RESET')}
          buttonPressed={this.sendPasswordReset}
          disabled={!mail || loading}
          colorPrimary={colorPrimary}
        />
        {loading && (
          <View style={styles.waiting}>
            <Loading />
          </View>
        )}
      </FormScreen>
    )
  }
}

/** Below the form, which keeps its place. */
const styles = StyleSheet.create({ waiting: { position: 'absolute', top: '100%', start: 0, end: 0, height: 120 } })
