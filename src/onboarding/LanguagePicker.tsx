import { useRef, useState } from 'react'
import { View } from 'react-native'
import { ContentLoaderComponent } from '#/accounts/ContentLoaderComponent'
import { isPersonalCourse } from '#/core/courseTitle'
import { UserLanguageModel } from '#/core/records/UserLanguageModel'
import type { ScreenProps } from '#/core/routes'
import { loadUserCourses } from '#/core/state/actions'
import { useStore } from '#/core/useStore'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { t } from '#/texts/texts'
import { Header } from '#/ui/layout/Header'
import { goBackFrom } from '#/ui/popups/popupRoute'
import { showFailure } from '#/ui/popups/showFailure'
import { Loading } from '#/ui/progress/Loading'
import { useBackKey } from '#/ui/useBackKey'
import { useLoaded } from '#/ui/useLoaded'
import { useNoSwipe } from '#/ui/useNoSwipe'
import { announceCourse, dropCourse, storeCourse } from './addCourse'
import { CoursePickerComponent, type CoursePickerHandle } from './CoursePickerComponent'
import type { ChosenCourse } from './courseOffer'

/** Where learners add a course to theirs. */
export function LanguagePicker({ navigation, route }: ScreenProps<'LanguagePicker'>) {
  const store = useStore()
  const { user, logger, stateContainer } = store
  const courses = useLoaded(() => new LocalDatabaseService(logger).getUserLanguages(user), [user])
  const userLanguages = courses.failure ? [] : courses.value
  const [added, setAdded] = useState<ChosenCourse>()
  const picker = useRef<CoursePickerHandle>(null)
  const close = () => goBackFrom({ navigation, route })

  function showCourses() {
    stateContainer.dispatch(loadUserCourses(user))
    close()
  }
  async function addCourse(course: ChosenCourse) {
    try {
      await storeCourse(store, course)
    } catch (error) {
      logger.logWarning(error, 'error_adding_new_language_local')
      return showFailure(undefined, error)
    }
    void announceCourse(store, course)
    if (!isPersonalCourse(course.title)) return setAdded(course)
    // Its words are there, perhaps without the latest changes.
    showCourses()
    store.loadCourses(user)
  }

  if (added)
    return (
      <LoadingStage
        course={added}
        goOn={showCourses}
        pickAnother={() => {
          setAdded(undefined)
          void dropCourse(store, added, userLanguages)
        }}
      />
    )
  return (
    <View style={{ flex: 1 }}>
      <Header
        title={t('TITLE_ONBOARDING__CHOOSE_COURSE')}
        onBack={() => (picker.current ? picker.current.handleBack() : close())}
      />
      {userLanguages ? (
        <CoursePickerComponent
          ref={picker}
          navigation={navigation}
          route={route}
          userLanguages={userLanguages}
          goBack={close}
          goOnCourse={addCourse}
        />
      ) : (
        <Loading loadingText={t('LOADING__LOADING_ELLIPSIS')} />
      )}
    </View>
  )
}

interface LoadingStageProps {
  course: ChosenCourse
  goOn: () => void
  pickAnother: () => void
}

/** Loads the course. As it is among the learner's own already, there is no way back, unless it can't be loaded. */
function LoadingStage({ course, ...ways }: LoadingStageProps) {
  const store = useStore()
  const courses = [UserLanguageModel.createFromParams(0, course.language, course.title, 0, 0)]
  useBackKey(() => {})
  useNoSwipe()
  return <ContentLoaderComponent store={store} userLanguages={courses} {...ways} />
}
