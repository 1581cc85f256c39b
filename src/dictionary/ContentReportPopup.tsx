import { useState } from 'react'
import { ActivityIndicator, Platform, StyleSheet, TextInput, View } from 'react-native'
import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { sendOnlineOnly } from '#/backend/sendOnlineOnly'
import { AppConfig } from '#/core/AppConfig'
import type { ScreenProps } from '#/core/routes'
import { showMessage } from '#/core/showMessage'
import { useStore } from '#/core/useStore'
import { t } from '#/texts/texts'
import { Touchable } from '#/ui/buttons/Touchable'
import { goBackFrom } from '#/ui/popups/popupRoute'
import { showFailure } from '#/ui/popups/showFailure'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'
import { useBackKey } from '#/ui/useBackKey'
import { Overlay } from './Overlay'

export interface ReportParameters {
  /** "ContentReports" for a word of a course, anything else for one of the dictionary. */
  dbPath: string
  wordToBeReported: string
  /** The language of the course, or that of the translation. */
  language: string
  /** That of the course, or the translation's source. */
  title: string
  searchWord?: string
  searchLanguage?: string
}

/** Takes what a learner has to say about a word, and sends it to those who make the content. */
export function ContentReportPopup({ navigation, route }: ScreenProps<'ContentReportPopup'>) {
  const { dbPath, wordToBeReported, language, title, searchWord = '', searchLanguage = '' } = route.params
  const { user, logger } = useStore()
  const colorPrimary = useStore((store) => store.colorPrimary)
  const [reportText, setReportText] = useState('')
  const [sendingFeedback, setSendingFeedback] = useState(false)
  // Only its own buttons close it: what was typed is not kept.
  useBackKey(() => {})

  async function send() {
    if (!language || !title) throw new Error('Nobody knows what the report is about')
    const service = new FirebaseDatabaseService(user, logger)
    if (dbPath === 'ContentReports')
      return service.addContentReport(user, language, title, wordToBeReported, reportText)
    return service.addDictionaryReport(user, language, title, searchWord, wordToBeReported, searchLanguage, reportText)
  }

  async function submitReport(close: () => void) {
    if (sendingFeedback) return
    setSendingFeedback(true)
    try {
      await sendOnlineOnly(user, `report ${[language, title, wordToBeReported, reportText]}`, send)
      showMessage('ALERT__REPORT_CONTENT_THANK_YOU_TITLE', 'ALERT__REPORT_CONTENT_THANK_YOU_TEXT')
    } catch (error) {
      logger.logWarning(error)
      showFailure(undefined, error)
    }
    close()
  }

  const hint = t('POPOVER__REPORT_CONTENT_PLACEHOLDER')
  const heading = t('POPOVER__REPORT_CONTENT_TITLE')
  return (
    <Overlay isStrict label={heading} onGone={() => goBackFrom({ navigation, route })} cardStyle={styles.card}>
      {(close) => (
        <>
          <View style={styles.band}>
            <FixedText role="heading" style={styles.heading}>
              {heading}
            </FixedText>
            <FixedText numberOfLines={2} style={styles.word}>
              {wordToBeReported}
            </FixedText>
          </View>
          <TextInput
            multiline
            submitBehavior="blurAndSubmit"
            maxLength={AppConfig.LONGEST_MESSAGE}
            allowFontScaling={false}
            aria-label={hint}
            placeholder={hint}
            placeholderTextColor={StyleConstants.PLACEHOLDER_TEXT_COLOR}
            value={reportText}
            onChangeText={setReportText}
            style={styles.input}
          />
          <View style={styles.buttons}>
            <Touchable
              onPress={() => close()}
              style={({ pressed }) => [styles.button, styles.cancel, pressed && styles.pressed]}
            >
              <FixedText numberOfLines={1} style={styles.cancelText}>
                {t('GLOBAL__CANCEL')}
              </FixedText>
            </Touchable>
            <Touchable
              aria-label={t('BUTTON_SUPPORT__SUBMIT')}
              aria-busy={sendingFeedback}
              onPress={() => void submitReport(close)}
              style={({ pressed }) => [
                styles.button,
                styles.send,
                { backgroundColor: colorPrimary },
                pressed && styles.pressed,
              ]}
            >
              {sendingFeedback ? (
                <ActivityIndicator color="#fff" />
              ) : (
                <FixedText numberOfLines={1} style={styles.sendText}>
                  {t('BUTTON_SUPPORT__SUBMIT')}
                </FixedText>
              )}
            </Touchable>
          </View>
        </>
      )}
    </Overlay>
  )
}

const { BORDER_RADIUS_LARGE, COLORS, FONT_FAMILIES, FONT_SIZES, PADDING_MEDIUM, PADDING_SMALL } = StyleConstants
const { vh } = ScreenMetrics.AllArea

const styles = StyleSheet.create({
  // Beside a keyboard, it takes what there is.
  card: { height: 70 * vh, backgroundColor: COLORS.WHITE },
  band: {
    minHeight: 16 * vh,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 4,
    padding: PADDING_SMALL,
    backgroundColor: COLORS.LIGHT_GREY_2,
  },
  heading: {
    textAlign: 'center',
    fontFamily: FONT_FAMILIES.TITLE,
    fontSize: FONT_SIZES.TITLE,
    color: COLORS.DARK_GREY_3,
  },
  word: {
    textAlign: 'center',
    fontFamily: FONT_FAMILIES.NORMAL,
    fontSize: FONT_SIZES.LARGE,
    color: COLORS.DARK_GREY_2,
  },
  input: {
    flex: 1,
    margin: PADDING_MEDIUM,
    padding: PADDING_SMALL,
    textAlignVertical: 'top',
    fontFamily: FONT_FAMILIES.NORMAL,
    fontSize: FONT_SIZES.LARGE,
    color: COLORS.DARK_GREY_3,
    ...(Platform.OS === 'web' && ({ outlineStyle: 'none', textAlign: 'start' } as object)),
  },
  buttons: { flexDirection: 'row', justifyContent: 'space-between', gap: PADDING_MEDIUM, padding: PADDING_MEDIUM },
  button: {
    height: 48,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: PADDING_SMALL,
    borderRadius: BORDER_RADIUS_LARGE,
  },
  cancel: { flex: 1, backgroundColor: COLORS.GRAY_100 },
  cancelText: { fontFamily: FONT_FAMILIES.BUTTON, fontSize: FONT_SIZES.BUTTON, color: COLORS.DARK_GREY_2 },
  send: { flex: 2 },
  sendText: { fontFamily: FONT_FAMILIES.BUTTON, fontSize: FONT_SIZES.BUTTON, color: COLORS.WHITE },
  pressed: { opacity: 0.7 },
})
