import { Pressable, ScrollView, StyleSheet, View } from 'react-native'
import { useSelector } from 'react-redux'
import { AppConfig } from '#/core/AppConfig'
import { ERROR_IDS } from '#/core/errorIds'
import { isSameCourse } from '#/core/isSameCourse'
import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import { loadUserCourses, setActiveUserCourse } from '#/core/state/actions'
import type { AppState } from '#/core/state/stateContainer'
import { useStore } from '#/core/useStore'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { t } from '#/texts/texts'
import { CourseInformationDetailed } from '#/ui/courses/CourseInformationDetailed'
import { Icon } from '#/ui/pictures/Icon'
import { showFailure } from '#/ui/popups/showFailure'
import { StyleConstants } from '#/ui/StyleConstants'
import { BoldText } from '#/ui/texts/BoldText'
import { SmallText } from '#/ui/texts/SmallText'
import { useLoaded } from '#/ui/useLoaded'
import { hasMoreCourses } from './moreCourses'
import { useCourseCards } from './useCourseCards'
import type { HomeNavigation } from './useOverview'

interface Props {
  navigation: HomeNavigation
  /** The cards switch the course. */
  currentCourseChangeable?: boolean
  showDeleteIcon?: boolean
  addCoursePath?: 'AddCourse' | 'AddCourseDuzuDuver'
  /** After a switch, and before the way to a new course. */
  courseClicked?: () => void
}

/** The learner's courses, and the way to another one. */
export function CourseListComponent(props: Props) {
  const { navigation, currentCourseChangeable, showDeleteIcon, addCoursePath = 'AddCourse', courseClicked } = props
  const store = useStore()
  const { user, logger, stateContainer, coursesTranslations } = store
  const colorPrimary = useStore((current) => current.colorPrimary)
  const { userCourses, activeUserCourse } = useSelector((state: AppState) => state.userCourses)
  const { nameOf, cardOf } = useCourseCards()

  const { value: canAdd = AppConfig.SHOW_EXT_APP_AS_LANG } = useLoaded(
    () => hasMoreCourses(store),
    [store.sponsor, user, userCourses, coursesTranslations],
  )

  async function deleteCourse(course: UserLanguageModel) {
    try {
      await new LocalDatabaseService(logger).deleteUserLanguage(user.getId(), course.getLanguage(), course.getTitle())
      stateContainer.dispatch(loadUserCourses(user))
      void store.requestSync(user)
    } catch (error) {
      logger.logWarning(error, ERROR_IDS.COURSES_DELETE_COURSE_03)
      showFailure(undefined, error)
    }
  }
  const askToDelete = (course: UserLanguageModel) =>
    navigation.navigate('NavigateablePopupCenter', {
      header: t('ALERT__DELETE_COURSE_TITLE'),
      infoText: t('ALERT__DELETE_COURSE_MESSAGE', { course: nameOf(course) }),
      primaryColoredButton: 2,
      primaryButtonText: t('ALERT__OK'),
      primaryButtonAfterClose: () => deleteCourse(course),
      secondaryButtonText: t('GLOBAL__CANCEL'),
      secondaryButtonStyle: 'secondary',
    })
  const addCourse = () => {
    courseClicked?.()
    navigation.navigate(addCoursePath)
  }
  return (
    <ScrollView style={{ backgroundColor: COLORS.WHITE }} contentContainerStyle={styles.list}>
      {userCourses.map((course) => (
        <CourseInformationDetailed
          key={course.getLanguage() + course.getTitle()}
          {...cardOf(course)}
          color={colorPrimary}
          {...(currentCourseChangeable && {
            isActive: isSameCourse(course, activeUserCourse?.userLanguage),
            showDeleteIcon,
            onDelete: () => askToDelete(course),
            onClick() {
              stateContainer.dispatch(setActiveUserCourse(course))
              courseClicked?.()
            },
          })}
        />
      ))}
      {canAdd && (
        <Pressable role="button" onPress={addCourse} style={styles.tile}>
          <View style={styles.plus}>
            <Icon name="md-add" size={60} color={COLORS.WHITE} />
          </View>
          <View style={styles.texts}>
            <BoldText text={t('BUTTON__NEW_COURSE')} />
            <SmallText text={t('SUBTITLE__ADD_NEW_COURSE')} />
          </View>
        </Pressable>
      )}
    </ScrollView>
  )
}

const { COLORS, PADDING_MEDIUM } = StyleConstants

const styles = StyleSheet.create({
  list: { gap: PADDING_MEDIUM, padding: PADDING_MEDIUM },
  tile: { height: 134, flexDirection: 'row', borderWidth: 2, borderRadius: 8, borderColor: COLORS.LIGHT_GREY_2 },
  plus: { width: 130, alignItems: 'center', justifyContent: 'center', backgroundColor: COLORS.LIGHT_GREY_2 },
  texts: { flex: 1, justifyContent: 'center', gap: 8, padding: PADDING_MEDIUM },
})
