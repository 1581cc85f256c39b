import { useMemo } from 'react'
import { ScrollView, StyleSheet, View } from 'react-native'
import { TranslationsHelper } from '#/content/TranslationsHelper'
import { useStore } from '#/core/useStore'
import { type TextKey, t } from '#/texts/texts'
import { Header } from '#/ui/layout/Header'
import { StyleConstants } from '#/ui/StyleConstants'
import { HeadingSmall } from '#/ui/texts/HeadingSmall'
import { RegularText } from '#/ui/texts/RegularText'
import { CourseInformationShop } from '../CourseTiles'
import { flagOfLanguage } from '../courseOffer'
import { LanguageEntry } from '../LanguageEntry'
import { goOnWithCourseSelected, isExtraCourse, openCourses } from './account'
import { advance, back, type Flow, STAGE } from './flow'

function Page({ flow, title, children }: { flow: Flow; title: TextKey; children: React.ReactNode }) {
  return (
    <View style={styles.screen}>
      <Header title={t(title)} onBack={() => back(flow)} />
      <ScrollView contentContainerStyle={styles.list}>{children}</ScrollView>
    </View>
  )
}

export function TargetLanguagePage({ flow }: { flow: Flow }) {
  const { availableLanguages } = flow.state
  const names = useStore((store) => store.coursesTranslations.Languages)
  return (
    <Page flow={flow} title="TITLE__TARGET_LANGUAGE">
      {availableLanguages.length > 0 ? (
        <HeadingSmall text={t('TITLE_ONBOARDING__CHOOSE_TARGET_LANGUAGE')} />
      ) : (
        <RegularText center text={t('MESSAGE_ONBOARDING__NO_CONTENT_FOUND')} />
      )}
      {availableLanguages.map((language) => (
        <LanguageEntry
          key={language}
          name={TranslationsHelper.translateCourseLanguage(language, names)}
          flag={flagOfLanguage(language, names)}
          onPress={() => advance(flow, STAGE.CHOOSE_COURSE, { selectedTargetLanguage: language })}
        />
      ))}
    </Page>
  )
}

export function ChooseCoursePage({ flow }: { flow: Flow }) {
  const { state, store } = flow
  const names = useStore((current) => current.coursesTranslations)
  const { availableCourses } = state
  // Kept, since a new promise makes the picture load again.
  const pictures = useMemo(
    () => new Map(availableCourses.map((course) => [course, course.getLocalImagePath(store.downloader)])),
    [availableCourses, store],
  )
  const courses = openCourses(state).filter(
    (course) =>
      course.getLanguage() === state.selectedTargetLanguage &&
      !isExtraCourse(state, course.getLanguage(), course.getTitle()),
  )
  return (
    <Page flow={flow} title="TITLE_ONBOARDING__CHOOSE_COURSE">
      {courses.map((course) => (
        <CourseInformationShop
          key={course.getLanguage() + course.getTitle()}
          title={TranslationsHelper.translateCourseDisplayName(course.getLanguage(), course.getTitle(), names)}
          image={pictures.get(course) as Promise<string>}
          onPress={() => void goOnWithCourseSelected(flow, course.getLanguage(), course.getTitle())}
        />
      ))}
    </Page>
  )
}

const { COLORS, PADDING_LARGE, PADDING_MEDIUM } = StyleConstants

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: COLORS.LIGHT_GREY_1 },
  list: { gap: PADDING_MEDIUM, padding: PADDING_LARGE },
})
