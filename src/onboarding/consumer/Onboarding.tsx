import { useRef, useState } from 'react'
import { Platform, View } from 'react-native'
import { ContentLoaderComponent } from '#/accounts/ContentLoaderComponent'
import { AppConfig } from '#/core/AppConfig'
import { ERROR_IDS } from '#/core/errorIds'
import { EVENT_NAMES } from '#/core/eventNames'
import type { TargetLanguageModel } from '#/core/records/TargetLanguageModel'
import { UserLanguageModel } from '#/core/records/UserLanguageModel'
import type { ScreenProps } from '#/core/routes'
import { useStore } from '#/core/useStore'
import { askToLeaveTest } from '#/placement/askToLeaveTest'
import type { LanguageTestModel } from '#/placement/LanguageTestModel'
import { offerLanguageTest } from '#/placement/offerLanguageTest'
import { PlacementTest } from '#/placement/PlacementTest'
import { checkUserName } from '#/profile/userNames'
import { t } from '#/texts/texts'
import { FlexContainerWithPadding } from '#/ui/layout/FlexContainerWithPadding'
import { Header } from '#/ui/layout/Header'
import { goBackFrom } from '#/ui/popups/popupRoute'
import { tellFailure } from '#/ui/popups/tellFailure'
import { Loading } from '#/ui/progress/Loading'
import { RegularText } from '#/ui/texts/RegularText'
import { useBackKey } from '#/ui/useBackKey'
import { announceCourse, storeCourse } from '../addCourse'
import { CoursePickerComponent, type CoursePickerHandle } from '../CoursePickerComponent'
import type { ChosenCourse } from '../courseOffer'
import { findLinkedCourse, readLinkedCourse } from '../linkedCourse'
import { OtherApp } from '../OtherApp'
import { CourseWays } from './CourseWays'
import { DisplayLanguageList } from './DisplayLanguageList'
import { finishOnboarding } from './finish'
import { LanguageStage } from './LanguageStage'
import { ProfileStage } from './ProfileStage'
import { useAccountMaker } from './useAccountMaker'
import { useOffer } from './useOffer'
import { PROGRESS, useStages } from './useStages'

/** From an empty device to the first course: languages, a name and a jersey, and the choice of the course. */
export function Onboarding({ navigation, route }: ScreenProps<'Onboarding'>) {
  const store = useStore()
  const { logger, branchParameters } = store
  const colorPrimary = useStore((current) => current.colorPrimary)
  const stages = useStages(() => goBackFrom({ navigation, route }))
  const { stage, goTo } = stages
  const { offer, displayLanguage, takeDisplayLanguage, ...choice } = useOffer()
  const { courseLanguage, setCourseLanguage, chosenTrikot, setChosenTrikot } = choice
  const [name, setName] = useState('')
  const [isBusy, setIsBusy] = useState(false)
  const [languageTest, setLanguageTest] = useState<LanguageTestModel>()
  const [course, setCourse] = useState<ChosenCourse>()
  const makeAccount = useAccountMaker()
  const picker = useRef<CoursePickerHandle>(null)
  const linkedCourse = findLinkedCourse(offer?.targetLanguages ?? [], readLinkedCourse(branchParameters.course))

  function back() {
    // The account that is being made would lead on from there all the same.
    if (stage !== 'CONTENT_LOADING' && !isBusy) stages.back()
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

  async function createLearner() {
    if (!offer || isBusy || !checkUserName(name)) return
    setIsBusy(true)
    if (await makeAccount({ name, sponsor: offer.sponsor, chosenTrikot, courseLanguage })) await chooseWay()
    setIsBusy(false)
  }
  async function chooseWay() {
    if (branchParameters.challengeWelcomeText && linkedCourse) return takeLinkedCourse(linkedCourse)
    const test = await offerLanguageTest(store, courseLanguage)
    setLanguageTest(test)
    logger.logEvent(
      test
        ? EVENT_NAMES.ONBOARDING_V4_COMPLETED_PROFILE_LANG_TEST_AVAILABLE
        : EVENT_NAMES.ONBOARDING_V4_COMPLETED_PROFILE_LANG_TEST_NOT_AVAILABLE,
    )
    goTo(test ? 'LANGUAGE_TEST_INFO' : 'COURSE')
  }

  async function takeCourse(chosen: ChosenCourse) {
    try {
      store.contentLoader.resetProgressAllWords()
      await storeCourse(store, chosen)
    } catch (error) {
      logger.logWarning(error, ERROR_IDS.LANGUAGEPICKER_SELECT_LANGUAGES_02)
      return tellFailure()
    }
    const key = { course: chosen.language + chosen.title }
    if (stage === 'COURSE') logger.logEvent(EVENT_NAMES.ONBOARDING_V4_SELECTED_COURSE_MANUALLY, key)
    if (stage === 'LANGUAGE_TEST')
      logger.logEvent(EVENT_NAMES.ONBOARDING_V4_SELECTED_COURSE_BY_TEST_RECOMMENDATION, key)
    logger.logEvent(EVENT_NAMES.ONBOARDING_V4_LOAD_DATA, key)
    setCourse(chosen)
    goTo('CONTENT_LOADING')
    void announceCourse(store, chosen)
  }

  const takeLinkedCourse = (found: TargetLanguageModel) =>
    takeCourse({ language: found.getLanguage(), title: found.getTitle() })

  if (!offer) return <Loading loadingText={t('LOADING_PRESTART__SYNCRONIZE', { forkName: AppConfig.FORK_NAME })} />

  if (stage === 'CONTENT_LOADING' && course)
    return (
      <ContentLoaderComponent
        store={store}
        userLanguages={[UserLanguageModel.createFromParams(0, course.language, course.title, 0, 0)]}
        goOn={() => {
          logger.logEvent(EVENT_NAMES.ONBOARDING_V4_LOAD_DATA_COMPLETED, { course: course.language + course.title })
          void finishOnboarding(store, navigation, course)
        }}
      />
    )

  const { sponsor, targetLanguages, displayLanguages } = offer
  function content() {
    if (!displayLanguage)
      return (
        <FlexContainerWithPadding center>
          <RegularText center text={t('MESSAGE_ONBOARDING__NO_CONTENT_FOUND')} />
        </FlexContainerWithPadding>
      )
    switch (stage) {
      case 'LANGUAGES':
      case 'DISPLAY_LANGUAGE':
        return (
          <LanguageStage
            courses={targetLanguages}
            displayLanguage={displayLanguage}
            courseLanguage={courseLanguage}
            chooseDisplayLanguage={() => goTo('DISPLAY_LANGUAGE')}
            onCourseLanguage={setCourseLanguage}
            openOtherApp={() => {
              logger.logEvent(EVENT_NAMES.ONBOARDING_V4_OPENING_EXT_APP_PAGE)
              goTo('OTHER_APP')
            }}
            goOn={() => {
              logger.logEvent(EVENT_NAMES.ONBOARDING_V4_CHOOSED_DISPLAY_LANG_TARGET_LANG, {
                displayLang: displayLanguage.langCode,
                targetLang: courseLanguage,
              })
              goTo('PROFILE')
            }}
          />
        )
      case 'PROFILE':
        return (
          <ProfileStage
            sponsor={sponsor}
            name={name}
            chosenTrikot={chosenTrikot}
            isBusy={isBusy}
            onName={setName}
            onTrikot={setChosenTrikot}
            openPage={(href) => navigation.navigate('OnboardingWebview', { href })}
            goOn={() => void createLearner()}
          />
        )
      case 'LANGUAGE_TEST_INFO':
        return (
          <CourseWays
            courseLanguage={courseLanguage}
            linkedCourse={linkedCourse}
            takeLinkedCourse={(found) => void takeLinkedCourse(found)}
            takeTest={() => {
              logger.logEvent(EVENT_NAMES.ONBOARDING_V4_SELECT_COURSE_BY_TEST)
              goTo('LANGUAGE_TEST')
            }}
            pickCourse={() => {
              logger.logEvent(EVENT_NAMES.ONBOARDING_V4_SELECT_COURSE_MANUALLY)
              goTo('COURSE')
            }}
          />
        )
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
                // Nobody goes back into a test.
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
            sponsor={sponsor}
            userLanguages={[]}
            selectedTargetLanguage={courseLanguage}
            goBack={back}
            goOnCourse={takeCourse}
          />
        )
    }
  }
  return (
    <View style={{ flex: 1 }}>
      <Header progress={PROGRESS[stage]} colorPrimary={colorPrimary} sponsorRight={sponsor} onBack={goBack} />
      {content()}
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
