import { useMemo } from 'react'
import { ScrollView, StyleSheet, View } from 'react-native'
import { TranslationsHelper } from '#/content/TranslationsHelper'
import type { TargetLanguageModel } from '#/core/records/TargetLanguageModel'
import { useStore } from '#/core/useStore'
import { type TextKey, t } from '#/texts/texts'
import { Button } from '#/ui/buttons/Button'
import { CourseImage } from '#/ui/courses/CourseImage'
import { LanguageEntry } from '#/ui/courses/LanguageEntry'
import { Header } from '#/ui/layout/Header'
import { Icon } from '#/ui/pictures/Icon'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'
import { HeadingSmall } from '#/ui/texts/HeadingSmall'
import { RegularText } from '#/ui/texts/RegularText'
import { flagOfCourseLanguage } from '../courseOffer'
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
          flag={flagOfCourseLanguage(language, names)}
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
        <CourseTile
          key={course.getLanguage() + course.getTitle()}
          course={course}
          title={TranslationsHelper.translateCourseDisplayName(course.getLanguage(), course.getTitle(), names)}
          image={pictures.get(course) as Promise<string>}
          onPress={() => void goOnWithCourseSelected(flow, course.getLanguage(), course.getTitle())}
        />
      ))}
    </Page>
  )
}

interface TileProps {
  course: TargetLanguageModel
  title: string
  image: Promise<string>
  onPress: () => void
}

/** A course with what it holds. */
function CourseTile({ course, title, image, onPress }: TileProps) {
  const words = course.getItems() > 0 && `${course.getItems()} ${t('TOPICS_OVERVIEW__ITEMS')}`
  return (
    <Button onPress={onPress} innerContainerStyle={styles.tile}>
      <CourseImage imageSrc={image} style={styles.picture} />
      <View style={styles.details}>
        <FixedText style={styles.name}>{title}</FixedText>
        {!!course.getSize() && <FixedText style={styles.size}>{course.getSize()}</FixedText>}
        {words && <FixedText style={styles.words}>{words}</FixedText>}
      </View>
      <Icon name="ios-arrow-forward" size={20} color={COLORS.GRAY_400} style={styles.arrow} />
    </Button>
  )
}

const { BORDER_RADIUS_LARGE, COLORS, FONT_FAMILIES_REDESIGN, PADDING_LARGE, PADDING_MEDIUM } = StyleConstants

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: COLORS.LIGHT_GREY_1 },
  list: { gap: PADDING_MEDIUM, padding: PADDING_LARGE },
  tile: {
    minHeight: 120,
    alignItems: 'stretch',
    alignSelf: 'stretch',
    overflow: 'hidden',
    backgroundColor: COLORS.LIGHT_GREY_2,
    borderRadius: BORDER_RADIUS_LARGE,
  },
  picture: { width: '30%', minHeight: 120 },
  details: { flex: 1, justifyContent: 'center', gap: 4, padding: PADDING_MEDIUM },
  name: { fontFamily: FONT_FAMILIES_REDESIGN.TEXT_IMPORTANT, fontSize: 20 },
  size: { fontFamily: FONT_FAMILIES_REDESIGN.TEXT, fontSize: 16 },
  words: { fontFamily: FONT_FAMILIES_REDESIGN.TEXT, fontSize: 14 },
  arrow: { alignSelf: 'center', marginEnd: PADDING_MEDIUM },
})
