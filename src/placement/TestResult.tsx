import { useMemo } from 'react'
import { ScrollView, StyleSheet, View } from 'react-native'
import { TranslationsHelper } from '#/content/TranslationsHelper'
import { useStore } from '#/core/useStore'
import { addCourseLanguage } from '#/dictionary/languages/addCourseLanguage'
import { t } from '#/texts/texts'
import { ButtonPrimary } from '#/ui/buttons/ButtonPrimary'
import { ButtonSecondary } from '#/ui/buttons/ButtonSecondary'
import { CourseInformation } from '#/ui/courses/CourseTiles'
import { PlaceholderVertical } from '#/ui/layout/PlaceholderVertical'
import { SafeAreaContainer } from '#/ui/layout/SafeAreaContainer'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'
import { MatchResultSmall } from './MatchResultSmall'
import type { MatchTestProps } from './MatchTestComponent'
import { recommendCourse } from './recommendCourse'
import type { TestView } from './TestMatch'

/** How the test has ended, and where the learner goes from here. */
export function TestResult(props: MatchTestProps & { view: TestView }) {
  const { view, languageTest, navigation, route, selectCourse, goToManualCourseSelection } = props
  const store = useStore()
  const { downloader, sponsor } = store
  const colorPrimary = useStore((current) => current.colorPrimary)
  const names = useStore((current) => current.coursesTranslations)
  const course = recommendCourse(languageTest, view.match.getHomeUser().getScore(), view.courses)
  const picture = useMemo(() => course?.getLocalImagePath(downloader), [course, downloader])

  async function startWith(language: string, title: string) {
    await addCourseLanguage(language, store.logger)
    selectCourse?.(language, title)
  }

  return (
    <View style={styles.screen}>
      <ScrollView contentContainerStyle={styles.content}>
        <MatchResultSmall match={view.match} colorPrimary={colorPrimary} sponsor={sponsor} />
        {course && picture && (
          <>
            <FixedText style={styles.text}>{t('DESCRIPTION_ONBOARDING__YOUR_RECOMMENDED_COURSE')}</FixedText>
            <CourseInformation
              title={TranslationsHelper.translateCourseDisplayName(course.getLanguage(), course.getTitle(), names)}
              image={picture}
              navigation={navigation}
              route={route}
            />
          </>
        )}
      </ScrollView>
      <SafeAreaContainer>
        {course && (
          <ButtonPrimary
            text={t('BUTTON_ONBOARDING__START_WITH_THIS_COURSE')}
            buttonPressed={() => void startWith(course.getLanguage(), course.getTitle())}
          />
        )}
        <PlaceholderVertical height={PADDING_SMALL} />
        <ButtonSecondary
          text={t('BUTTON_ONBOARDING__PICK_COURSE_MANUALLY')}
          buttonPressed={() => goToManualCourseSelection?.()}
        />
      </SafeAreaContainer>
    </View>
  )
}

const { COLORS, FONT_FAMILIES, FONT_SIZES, PADDING_LARGE, PADDING_MEDIUM, PADDING_SMALL } = StyleConstants

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: COLORS.LIGHT_GREY_1 },
  content: { flexGrow: 1, gap: PADDING_LARGE, padding: PADDING_MEDIUM },
  text: { textAlign: 'center', fontFamily: FONT_FAMILIES.LARGE, fontSize: FONT_SIZES.LARGE },
})
