import { useRef, useState } from 'react'
import { Platform, View } from 'react-native'
import { ContentLoaderComponent } from '#/accounts/ContentLoaderComponent'
import { endFirstScreen } from '#/basics/firstScreen'
import { PromiseHelper } from '#/basics/PromiseHelper'
import { AppConfig } from '#/core/AppConfig'
import { ERROR_IDS } from '#/core/errorIds'
import { EVENT_NAMES } from '#/core/eventNames'
import type { SponsorModel } from '#/core/records/SponsorModel'
import type { TargetLanguageModel } from '#/core/records/TargetLanguageModel'
import { UserLanguageModel } from '#/core/records/UserLanguageModel'
import type { ScreenProps } from '#/core/routes'
import { useStore } from '#/core/useStore'
import { askToLeaveTest } from '#/placement/askToLeaveTest'
import type { LanguageTestModel } from '#/placement/LanguageTestModel'
import { offerLanguageTest } from '#/placement/offerLanguageTest'
import { PlacementTest } from '#/placement/PlacementTest'
import { alert } from '#/platform/alerts'
import type { DisplayLanguage } from '#/profile/language/languageOffer'
import { checkUserName } from '#/profile/userNames'
import { t } from '#/texts/texts'
import { FlexContainerWithPadding } from '#/ui/layout/FlexContainerWithPadding'
import { Header } from '#/ui/layout/Header'
import { goBackFrom } from '#/ui/popups/popupRoute'
import { tellFailure } from '#/ui/popups/tellFailure'
import { Loading } from '#/ui/progress/Loading'
import { RegularText } from '#/ui/texts/RegularText'
import { useBackKey } from '#/ui/useBackKey'
import { useOnce } from '#/ui/useOnce'
import { announceCourse, storeCourse } from '../addCourse'
import { CoursePickerComponent, type CoursePickerHandle } from '../CoursePickerComponent'
import type { ChosenCourse } from '../courseOffer'
import { findLinkedCourse, readLinkedCourse } from '../linkedCourse'
import { OtherApp } from '../OtherApp'
import { syncUrgently } from '../startSteps'
import { CourseWays } from './CourseWays'
import { DisplayLanguageList } from './DisplayLanguageList'
import { finishOnboarding } from './finish'
import { LanguageStage } from './LanguageStage'
import { changeDisplayLanguage, findDisplayLanguage, loadLanguages, proposeLanguage } from './languages'
import { learnerMaker } from './learner'
import { ProfileStage } from './ProfileStage'
import { chooseSponsor } from './sponsor'

/** How far somebody is at each stage, from 0 to 1. */
const PROGRESS = {
  LANGUAGES: 0.25,
  DISPLAY_LANGUAGE: 0.25,
  PROFILE: 0.5,
  LANGUAGE_TEST_INFO: 0.75,
  LANGUAGE_TEST: 0.8,
  COURSE: 0.9,
  OTHER_APP: 0.975,
  CONTENT_LOADING: 1,
}
type Stage = keyof typeof PROGRESS

const ACCOUNT_PATIENCE_MS = 7500

interface Offer {
  sponsor: SponsorModel
  targetLanguages: TargetLanguageModel[]
  displayLanguages: DisplayLanguage[]
}

/** From an empty device to the first course: languages, a name and a jersey, and the choice of the course. */
export function Onboarding({ navigation, route }: ScreenProps<'Onboarding'>) {
  const store = useStore()
  const { logger, branchParameters } = store
  const colorPrimary = useStore((current) => current.colorPrimary)
  const [stages, setStages] = useState<Stage[]>(['LANGUAGES'])
  const stage = stages[stages.length - 1]
  const [offer, setOffer] = useState<Offer>()
  const [displayLanguage, setDisplayLanguage] = useState<DisplayLanguage>()
  const [courseLanguage, setCourseLanguage] = useState('')
  const [name, setName] = useState('')
  const [chosenTrikot, setChosenTrikot] = useState(0)
  const [isBusy, setIsBusy] = useState(false)
  const [languageTest, setLanguageTest] = useState<LanguageTestModel>()
  const [course, setCourse] = useState<ChosenCourse>()
  const [makeLearner] = useState(() => learnerMaker(store))
  const picker = useRef<CoursePickerHandle>(null)
  const linkedCourse = findLinkedCourse(offer?.targetLanguages ?? [], readLinkedCourse(branchParameters.course))

  const takeDisplayLanguage = async (language: DisplayLanguage, courses: readonly TargetLanguageModel[]) => {
    await changeDisplayLanguage(language.langCode)
    setDisplayLanguage(language)
    setCourseLanguage(proposeLanguage(courses, language.langCode))
  }

  useOnce(() => {
    async function prepare() {
      // The courses that ship with the app are put in place only now.
      endFirstScreen()
      await syncUrgently(store)
      const { sponsor, chosenTrikot } = await chooseSponsor(store)
      const languages = await loadLanguages(store, sponsor)
      const first = findDisplayLanguage(languages.displayLanguages)
      if (first) await takeDisplayLanguage(first, languages.targetLanguages)
      setChosenTrikot(chosenTrikot)
      setOffer({ sponsor, ...languages })
    }
    prepare().catch((error) => {
      logger.logError(error)
      setOffer({ sponsor: store.sponsor, targetLanguages: [], displayLanguages: [] })
    })
  })

  const goTo = (next: Stage) => setStages((before) => [...before, next])
  const leave = () => goBackFrom({ navigation, route })
  function back() {
    // The account that is being made would lead on from there all the same.
    if (stage === 'CONTENT_LOADING' || isBusy) return
    // The page with the other app is a way out.
    if (stages.length === 1 || stage === 'OTHER_APP') leave()
    else setStages(stages.slice(0, -1))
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
    await tryToCreateLearner(offer.sponsor)
  }
  async function tryToCreateLearner(sponsor: SponsorModel) {
    setIsBusy(true)
    logger.logInitVersionEvent()
    try {
      if (!store.isConnected) throw new Error('There is no connection to make an account')
      const character = sponsor.getTrikots().w[chosenTrikot]?.key
      logger.logEvent(EVENT_NAMES.ONBOARDING_V4_COMPLETED_PROFILE_WITH_DATA, { name, character })
      const making = makeLearner({ name, sponsor, chosenTrikot, courseLanguage })
      await PromiseHelper.rejectAfterTimeout(making, ACCOUNT_PATIENCE_MS)
    } catch (error) {
      logger.logWarning(error ?? 'The account takes too long', ERROR_IDS.PRESTART_START_01)
      alert(t('ALERT__ERROR_TITLE'), t('ALERT__NO_CONNECTION_MESSAGE'), [
        { text: t('ALERT_BUTTON__RETRY'), onPress: () => void tryToCreateLearner(sponsor) },
        { text: t('GLOBAL__OK'), onPress: () => setIsBusy(false) },
      ])
      return
    }
    if (branchParameters.challengeWelcomeText && linkedCourse) await takeLinkedCourse(linkedCourse)
    else {
      const test = await offerLanguageTest(store, courseLanguage)
      setLanguageTest(test)
      logger.logEvent(
        test
          ? EVENT_NAMES.ONBOARDING_V4_COMPLETED_PROFILE_LANG_TEST_AVAILABLE
          : EVENT_NAMES.ONBOARDING_V4_COMPLETED_PROFILE_LANG_TEST_NOT_AVAILABLE,
      )
      goTo(test ? 'LANGUAGE_TEST_INFO' : 'COURSE')
    }
    setIsBusy(false)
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
                setStages((before) => [...before.slice(0, -1), 'COURSE'])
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
