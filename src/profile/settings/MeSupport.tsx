import { useState } from 'react'
import { Keyboard, StyleSheet } from 'react-native'
import { withoutBlanks } from '#/accounts/FormField'
import { FormScreen } from '#/accounts/FormScreen'
import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { sendOnlineOnly } from '#/backend/sendOnlineOnly'
import { randomOf } from '#/basics/random'
import { AppConfig } from '#/core/AppConfig'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { ERROR_IDS } from '#/core/errorIds'
import { SupportModel } from '#/core/records/SupportModel'
import type { ScreenProps } from '#/core/routes'
import { useStore } from '#/core/useStore'
import { SharedFunctions } from '#/exercises/writing/SharedFunctions'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { getCurrentLocale, t } from '#/texts/texts'
import { ButtonSecondary } from '#/ui/buttons/ButtonSecondary'
import { showFailure } from '#/ui/popups/showFailure'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { RegularText } from '#/ui/texts/RegularText'
import { TextInput } from '#/ui/texts/TextInput'

/** Without l and O, which read as 1 and 0. */
const ALPHABET = [...'0123456789abcdefghijkmnopqrstuvwxyzABCDEFGHIJKLMNPQRSTUVWXYZ']
const SHORTEST_MESSAGE = 6

const drawId = () => Array.from({ length: 8 }, () => randomOf(ALPHABET)).join('')

/** Returns the id under which the support finds the message. `goOn` throws when no caller waits any more. */
export async function sendSupportTicket(
  store: ApplicationStore,
  mail: string,
  message: string,
  goOn: () => void,
): Promise<string> {
  const { user, logger } = store
  const cloud = new FirebaseDatabaseService(user, logger)
  const entries = new AsyncStorageService()
  let id = drawId()
  while (await cloud.supportIdExists(id)) id = drawId()
  const ticket = SupportModel.createFromParams(
    user.getFirebaseId(),
    id,
    mail,
    message,
    AppConfig.VERSION_NUMBER,
    await entries.getSponsorsVersion(),
    await entries.getCourseCatalogueVersion(),
    getCurrentLocale(),
  )
  goOn()
  await cloud.saveSupport(ticket)
  return id
}

/** Writes to the people behind the app. */
export function MeSupport({ navigation }: ScreenProps<'MeSupport'>) {
  const store = useStore()
  const [mail, setMail] = useState('')
  const [message, setMessage] = useState('')
  const [supportId, setSupportId] = useState('')
  const [sending, setSending] = useState(false)

  async function send() {
    if (sending) return
    Keyboard.dismiss()
    setSending(true)
    try {
      const send = (goOn: () => void) => sendSupportTicket(store, mail, message, goOn)
      setSupportId(await sendOnlineOnly(store.user, `support for ${mail}: ${message}`, send))
    } catch (error) {
      store.logger.logWarning(error, ERROR_IDS.FIREBASEDATABASESERVICE_SEND_SUPPORT_01)
      showFailure(undefined, error)
    }
    setSending(false)
  }

  if (supportId)
    return (
      <FormScreen title={t('BUTTON_TITLE__SUPPORT')} onBack={navigation.goBack}>
        <RegularText center text={t('MESSAGE_SUPPORT__SUBMISSION')} style={styles.text} />
        <RegularText center text={t('MESSAGE_SUPPORT__SUPPORTID', { supportId })} style={styles.text} />
      </FormScreen>
    )

  const isComplete = SharedFunctions.VERIFY_MAIL(mail) && message.length >= SHORTEST_MESSAGE
  return (
    <FormScreen title={t('BUTTON_TITLE__SUPPORT')} onBack={navigation.goBack}>
      <RegularText center text={t('DESCRIPTION_SUPPORT__FILL_IN_DATA')} style={styles.text} />
      <TextInput
        label={t('FORM_PLACEHOLDER__EMAIL_ADRESS')}
        inputMode="email"
        autoComplete="email"
        autoCorrect={false}
        autoCapitalize="none"
        characterRestriction={50}
        value={mail}
        onChangeText={setMail}
        clean={withoutBlanks}
      />
      <TextInput
        multiline
        label={t('FORM_PLACEHOLDER__SUPPORT_MESSAGE')}
        characterRestriction={500}
        maxLength={AppConfig.LONGEST_MESSAGE}
        value={message}
        onChangeText={setMessage}
        containerStyle={styles.message}
      />
      <ButtonSecondary
        text={t('BUTTON_SUPPORT__SUBMIT')}
        buttonPressed={() => void send()}
        disabled={!isComplete || sending}
      />
    </FormScreen>
  )
}

const styles = StyleSheet.create({
  text: { marginBottom: StyleConstants.PADDING_MEDIUM },
  // Longer messages scroll.
  message: { height: 40 * ScreenMetrics.SafeAreaWithHeader.vh },
})
