import { StyleSheet } from 'react-native'
import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { sendOnlineOnly } from '#/backend/sendOnlineOnly'
import { isPersonalCourse } from '#/core/courseTitle'
import { notePlace } from '#/core/navigationRef'
import { useUserSettings } from '#/core/useUserSettings'
import { alert } from '#/platform/alerts'
import { t } from '#/texts/texts'
import { Touchable } from '#/ui/buttons/Touchable'
import { reasonOf } from '#/ui/popups/showFailure'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'
import type { ExerciseProps } from './ExerciseContract'

type Props = Pick<ExerciseProps, 'word' | 'language' | 'title' | 'user' | 'logger' | 'navigation'>

/** A popup needs this long to leave before the next one comes. */
const BETWEEN_POPUPS = 600

/** Tells the makers of a course what is wrong with a word; for learners who have switched that on. */
export function ReportTab({ word, language, title, user, logger, navigation }: Props) {
  const isWanted = useUserSettings().getReportContent()
  // A personal course has no author to report to.
  if (!isWanted || !navigation || isPersonalCourse(title ?? '')) return null

  const showPopup = (parameters: object) => navigation.navigate('NavigateablePopupCenter', parameters)

  async function send(text: string) {
    if (!user || !language || !title) throw new Error('Nobody knows which course the report is about, or who sends it')
    const service = new FirebaseDatabaseService(user, logger)
    const report = [language, title, word.getWord(), text] as const
    await sendOnlineOnly(user, `report ${report}`, () => service.addContentReport(user, ...report))
  }

  const submitReport = (text: string, isStillThere: () => boolean) =>
    send(text)
      .then(() => ({
        header: t('ALERT__REPORT_CONTENT_THANK_YOU_TITLE'),
        infoText: t('ALERT__REPORT_CONTENT_THANK_YOU_TEXT'),
        cancelable: false,
      }))
      .catch((error) => {
        logger.logWarning(error)
        return { header: t('ALERT__ERROR_TITLE'), infoText: t(reasonOf(error)), cancelable: true }
      })
      .then((answer) =>
        setTimeout(() => {
          // On a slow network, the learner may have gone on to something else.
          if (isStillThere()) showPopup({ ...answer, primaryButtonText: t('ALERT__OK') })
          else alert(answer.header, answer.infoText, [{ text: t('ALERT__OK') }])
        }, BETWEEN_POPUPS),
      )

  function openForm() {
    const isStillThere = notePlace()
    showPopup({
      header: t('POPOVER__REPORT_CONTENT_TITLE'),
      preText: t('POPOVER__REPORT_CONTENT_ERROR_MADE'),
      infoText: word.getWord(),
      showFeedbackText: true,
      placeholderFeedbackText: t('POPOVER__REPORT_CONTENT_PLACEHOLDER'),
      primaryButtonText: t('BUTTON_SUPPORT__SUBMIT'),
      primaryButtonAfterClose: (text: string) => submitReport(text, isStillThere),
      cancelable: true,
    })
  }

  return (
    <Touchable onPress={openForm} style={styles.tab}>
      <FixedText style={styles.text}>{t('DESCRIPTION_SETTINGS__REPORT_CONTENT')}</FixedText>
    </Touchable>
  )
}

const { BORDER_RADIUS_LARGE, COLORS, FONT_FAMILIES_REDESIGN, FONT_SIZES_REDESIGN } = StyleConstants

const styles = StyleSheet.create({
  tab: {
    position: 'absolute',
    bottom: 0,
    end: 0,
    paddingHorizontal: 12,
    paddingVertical: 6,
    borderTopStartRadius: BORDER_RADIUS_LARGE,
    borderBottomEndRadius: BORDER_RADIUS_LARGE,
    backgroundColor: COLORS.LIGHT_GREY_2,
  },
  text: {
    fontFamily: FONT_FAMILIES_REDESIGN.SMALL,
    fontSize: FONT_SIZES_REDESIGN.SMALL,
    color: COLORS.DARK_GREY_2,
  },
})
