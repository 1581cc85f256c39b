import { ScrollView, StyleSheet, View } from 'react-native'
import { askToLeaveTest } from '#/placement/askToLeaveTest'
import { PlacementTest } from '#/placement/PlacementTest'
import { t } from '#/texts/texts'
import { ButtonFlat } from '#/ui/buttons/ButtonFlat'
import { ButtonPrimary } from '#/ui/buttons/ButtonPrimary'
import { Header } from '#/ui/layout/Header'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { HeadingSmall } from '#/ui/texts/HeadingSmall'
import { RegularText } from '#/ui/texts/RegularText'
import { goOnWithCourseSelected, openLanguages } from './account'
import { advance, back, type Flow, STAGE } from './flow'

/** The way back from there leads to the offer of the test, never into a test. */
function goToManualCourseSelection({ store, state, change }: Flow) {
  const { lastStage } = state
  const isOnTop = lastStage.at(-1) === STAGE.SHORT_LANGUAGE_TEST_INFO
  store.logger.logEvent('onboarding_go_to_manual_course_selection')
  change({
    availableLanguages: openLanguages(state),
    stage: STAGE.TARGET_LANGUAGE,
    lastStage: isOnTop ? lastStage : [...lastStage, STAGE.SHORT_LANGUAGE_TEST_INFO],
  })
}

export function TestInfoPage({ flow }: { flow: Flow }) {
  return (
    <View style={styles.screen}>
      <Header title={t('TITLE__LANGUAGE_TEST_INFO')} />
      <ScrollView contentContainerStyle={styles.content}>
        <HeadingSmall text={t('SUBTITLE_ONBOARDING__LANGUAGE_TEST')} />
        <RegularText text={t('DESCRIPTION_ONBOARDING__SHORT_LANGUAGE_TEST')} />
      </ScrollView>
      <View style={styles.bar}>
        <ButtonPrimary
          text={t('BUTTON_ONBOARDING__START_LANGUAGE_TEST_LIVE_MATCH')}
          buttonPressed={() => {
            flow.store.logger.logEvent('onboarding_start_short_language_test')
            advance(flow, STAGE.SHORT_LANGUAGE_TEST)
          }}
        />
        <ButtonFlat
          text={t('BUTTON_ONBOARDING__PICK_COURSE_MANUALLY')}
          colorPrimary="#000"
          buttonPressed={() => goToManualCourseSelection(flow)}
        />
      </View>
    </View>
  )
}

export function TestPage({ flow }: { flow: Flow }) {
  const { languageTest } = flow.state
  function cancel() {
    // The question whether to leave may still stand there when a call has ended the test.
    if (flow.state.stage !== STAGE.SHORT_LANGUAGE_TEST) return
    flow.store.logger.logEvent('onboarding_short_language_test_cancelled')
    back(flow)
  }
  return (
    <View style={styles.screen}>
      {/* Not every phone has a back key. */}
      <Header title={t('TITLE__LANGUAGE_TEST_INFO')} onBack={() => askToLeaveTest(cancel)} />
      {languageTest && (
        <PlacementTest
          languageTest={languageTest}
          selectCourse={(language, title) => void goOnWithCourseSelected(flow, language, title)}
          goToManualCourseSelection={() => goToManualCourseSelection(flow)}
          cancel={cancel}
        />
      )}
    </View>
  )
}

const { COLORS, PADDING_LARGE, PADDING_MEDIUM } = StyleConstants

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: COLORS.LIGHT_GREY_1 },
  content: { gap: PADDING_MEDIUM, padding: PADDING_LARGE },
  bar: { padding: PADDING_LARGE, paddingBottom: PADDING_LARGE + ScreenMetrics.paddingBottomHeight },
})
