import { type ReactNode, useRef } from 'react'
import { Platform, View } from 'react-native'
import { ContentLoaderComponent } from '#/accounts/ContentLoaderComponent'
import { AppConfig } from '#/core/AppConfig'
import { EVENT_NAMES } from '#/core/eventNames'
import { UserLanguageModel } from '#/core/records/UserLanguageModel'
import type { ScreenProps } from '#/core/routes'
import { useStore } from '#/core/useStore'
import { askToLeaveTest } from '#/placement/askToLeaveTest'
import { PlacementTest } from '#/placement/PlacementTest'
import { t } from '#/texts/texts'
import { FlexContainerWithPadding } from '#/ui/layout/FlexContainerWithPadding'
import { Header } from '#/ui/layout/Header'
import { goBackFrom } from '#/ui/popups/popupRoute'
import { Loading } from '#/ui/progress/Loading'
import { RegularText } from '#/ui/texts/RegularText'
import { useBackKey } from '#/ui/useBackKey'
import { useNoSwipe } from '#/ui/useNoSwipe'
import { useOnce } from '#/ui/useOnce'
import { CoursePickerComponent, type CoursePickerHandle } from '../CoursePickerComponent'
import type { ChosenCourse } from '../courseOffer'
import { OtherApp } from '../OtherApp'
import { CourseWays } from './CourseWays'
import { DisplayLanguageList } from './DisplayLanguageList'
import { finishOnboarding } from './finish'
import { LanguageStage } from './LanguageStage'
import { ProfileStage } from './ProfileStage'
import { useFirstCourse } from './useFirstCourse'
import { useOffer } from './useOffer'
import { useProfile } from './useProfile'
import { PROGRESS, useStages } from './useStages'

type Props = ScreenProps<'Onboarding'>

/** From an empty device to the first course: languages, a name and a jersey, and the choice of the course. */
export function Onboarding({ navigation, route }: Props) {
  const { logger } = useStore()
  const colorPrimary = useStore((store) => store.colorPrimary)
  const hasAccount = !!route.params?.lacksOnlyCourse
  const stages = useStages(() => goBackFrom({ navigation, route }), hasAccount ? [] : undefined)
  const { stage, goTo } = stages
  const choice = useOffer(hasAccount)
  const { offer, renew, displayLanguage, takeDisplayLanguage, courseLanguage, setCourseLanguage } = choice
  const { course, takeCourse, pickAnother, chooseWay, languageTest, ...link } = useFirstCourse(stages, offer)
  const profile = useProfile(offer, renew, chooseWay)
  const picker = useRef<CoursePickerHandle>(null)

  function back() {
    // An account that is still being created would go on to the next stage all the same.
    if (stage !== 'CONTENT_LOADING' && !profile.isBusy) stages.back()
  }
  function leaveTest() {
    logger.logEvent(EVENT_NAMES.ONBOARDING_V4_SELECT_COURSE_BY_TEST_CANCELLED)
    back()
  }
  function goBack() {
    if (stage === 'LANGUAGE_TEST') askToLeaveTest(leaveTest)
    else if (picker.current) picker.current.handleBack()
    else back()
  }
  useBackKey(goBack)
  useNoSwipe(!stages.isFirst)

  if (!offer) return <Loading loadingText={t('LOADING_PRESTART__SYNCRONIZE', { forkName: AppConfig.FORK_NAME })} />
  if (stage === 'CONTENT_LOADING' && course)
    return <CourseLoading navigation={navigation} course={course} pickAnother={pickAnother} />

  if (!stage) return <FindingWays find={() => void chooseWay(courseLanguage)} />

  const { sponsor, targetLanguages, displayLanguages } = offer
  function renderStage(): ReactNode {
    if (!displayLanguage) return <NoContent />
    switch (stage) {
      case 'LANGUAGES':
      case 'DISPLAY_LANGUAGE':
        return (
          <LanguageStage
            courses={targetLanguages}
            displayLanguage={displayLanguage}
            courseLanguage={courseLanguage}
            onCourseLanguage={setCourseLanguage}
            goTo={goTo}
          />
        )
      case 'PROFILE':
        return <ProfileStage sponsor={sponsor} profile={profile} />
      case 'LANGUAGE_TEST_INFO':
        return <CourseWays {...link} courseLanguage={courseLanguage} goTo={goTo} />
      case 'LANGUAGE_TEST':
        return (
          languageTest && (
            <PlacementTest
              navigation={navigation}
              route={route}
              languageTest={languageTest}
              selectCourse={(language, title) => void takeCourse({ language, title })}
              goToManualCourseSelection={() => {
                logger.logEvent(EVENT_NAMES.ONBOARDING_V4_SELECT_COURSE_MANUALLY_AFTER_TEST_RECOMMENDATION)
                // Don't lead back into a test.
                stages.replaceBy('COURSE')
              }}
              cancel={leaveTest}
            />
          )
        )
      case 'OTHER_APP':
        return (
          <OtherApp
            logOpening={() => logger.logEvent(EVENT_NAMES.ONBOARDING_V4_OPENING_QUENZO_LINK, { platform: Platform.OS })}
          />
        )
      default:
        return (
          <CoursePickerComponent
            ref={picker}
            navigation={navigation}
            route={route}
            userLanguages={[]}
            // With it, the picker skips the choice of the language, also on the way back.
            selectedTargetLanguage={choice.isLanguageChosen ? courseLanguage : undefined}
            goBack={back}
            goOnCourse={takeCourse}
          />
        )
    }
  }
  return (
    <View style={{ flex: 1 }}>
      <Header progress={PROGRESS[stage]} colorPrimary={colorPrimary} sponsorRight={sponsor} onBack={goBack} />
      {renderStage()}
      {stage === 'DISPLAY_LANGUAGE' && (
        <DisplayLanguageList
          languages={displayLanguages}
          selected={displayLanguage}
          onChoose={(language) => void takeDisplayLanguage(language, targetLanguages)}
          onClosed={back}
        />
      )}
    </View>
  )
}

/** Shown until it is known whether there is a placement test. */
function FindingWays({ find }: { find: () => void }) {
  useOnce(find)
  return <Loading loadingText={t('LOADING__LOADING_ELLIPSIS')} />
}

const NoContent = () => (
  <FlexContainerWithPadding center>
    <RegularText center text={t('MESSAGE_ONBOARDING__NO_CONTENT_FOUND')} />
  </FlexContainerWithPadding>
)

interface CourseLoadingProps extends Pick<Props, 'navigation'> {
  course: ChosenCourse
  pickAnother: () => void
}

/** The last stage. There is no way back from it, unless the course can't be loaded. */
function CourseLoading({ navigation, course, pickAnother }: CourseLoadingProps) {
  const store = useStore()
  const { language, title } = course
  function goOn() {
    store.logger.logEvent(EVENT_NAMES.ONBOARDING_V4_LOAD_DATA_COMPLETED, { course: language + title })
    void finishOnboarding(store, navigation, course)
  }
  return (
    <ContentLoaderComponent
      store={store}
      userLanguages={[UserLanguageModel.createFromParams(0, language, title, 0, 0)]}
      goOn={goOn}
      pickAnother={pickAnother}
    />
  )
}
