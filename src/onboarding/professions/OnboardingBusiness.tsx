import { useEffect, useEffectEvent, useMemo, useReducer, useRef } from 'react'
import { StyleSheet, View } from 'react-native'
import { ContentLoaderComponent } from '#/accounts/ContentLoaderComponent'
import { goToCourseChoice, goToTicker } from '#/accounts/startWithUser'
import { endFirstScreen, firstScreenShown } from '#/basics/firstScreen'
import { ERROR_IDS } from '#/core/errorIds'
import { EVENT_NAMES } from '#/core/eventNames'
import type { ScreenProps } from '#/core/routes'
import { useStore } from '#/core/useStore'
import { exitApp, onHardwareBack } from '#/platform/device'
import { t } from '#/texts/texts'
import { Waiting } from '#/ui/progress/Waiting'
import { useNewView } from '#/ui/secondTap'
import { firstLook } from '../firstLook'
import { checkLanguageRestart, prepareDevice, syncUrgently } from '../startSteps'
import { UserList } from '../UserList'
import { ChooseCoursePage, TargetLanguagePage } from './CoursePages'
import { loadSponsors } from './community'
import { advance, back, type Flow, freshStart, initialState, STAGE, type State } from './flow'
import { LoginPage, loginSteps } from './LoginPage'
import { checkBranchParams, readLink } from './links'
import { ProfilePage } from './ProfilePage'
import { checkRegistration } from './registration'
import { TermsPage } from './TermsPage'
import { TestInfoPage, TestPage } from './TestPages'
import { loadUsers, startChosenUser } from './users'

type Props = ScreenProps<'OnboardingBusiness'>

/** With more courses, the first one is enough to begin with. */
const MAX_LOADED_COURSES = 3

function useFlow(navigation: Props['navigation']): Flow {
  const store = useStore()
  const [, draw] = useReducer((count: number) => count + 1, 0)
  const state = useRef<State>(initialState)
  return useMemo(
    () => ({
      store,
      navigation,
      get state() {
        return state.current
      },
      change(changes) {
        state.current = { ...state.current, ...changes }
        draw()
      },
    }),
    [store, navigation],
  )
}

/** Finds the user: the one of a link, one whom the login has sent, or one of this device. */
async function findLearner(flow: Flow, { params }: Props['route'], openCloud?: () => Promise<void>) {
  const { navigation, store } = flow
  const log = (error: unknown) => store.logger.logWarning(error, ERROR_IDS.PRESTART_COMPONENT_WILL_MOUNT_01)
  if (await checkBranchParams(flow).catch(log)) return
  if (params?.registration) {
    navigation.setParams({ registration: undefined })
    if (await checkRegistration(flow, params.registration)) return
  }
  await loadUsers(flow, openCloud)
}

/** The first screen of the edition for professions. It stays beneath the main app. */
export function OnboardingBusiness({ navigation, route }: Props) {
  const flow = useFlow(navigation)
  const { store, state, change } = flow
  useNewView(state.stage)
  const colorPrimary = useStore((current) => current.colorPrimary)
  const latestRoute = useRef(route)
  latestRoute.current = route

  useEffect(() => {
    let isPrepared = false
    let isCovered = false
    const start = async () => {
      store.setNavigationObjectToStore(navigation)
      const cacheCleared = firstScreenShown.then(() => store.contentLoader.clearCache())
      /** A known user waits for the cloud, and courses are unpacked in the cache. */
      const openCloud = () => {
        endFirstScreen()
        return cacheCleared
      }
      await prepareDevice(store)
      await checkLanguageRestart().catch((error) => store.logger.logWarning(error))
      if (readLink(flow)) await openCloud()
      await findLearner(flow, latestRoute.current, openCloud)
      const { stage, loadingText } = flow.state
      firstLook.end(stage === STAGE.LOGIN && !loadingText ? loginSteps(flow) : undefined)
      endFirstScreen()
      isPrepared = true
      void followLink()
      await syncUrgently(store)
      await loadSponsors(flow).catch((error) => store.logger.logWarning(error))
    }
    const onFocus = async () => {
      if (!isPrepared || !isCovered) return
      isCovered = false
      const { stage, sponsorID, loadingText } = flow.state
      const isRegistering = sponsorID !== null || stage === STAGE.PROFILE_NEW
      const isLoggingIn = stage === STAGE.LOGIN && !latestRoute.current.params?.registration
      if (stage === STAGE.CONTENT_LOADING || loadingText)
        change({ ...freshStart, loadingText: initialState.loadingText })
      // Only a link to an account interrupts a registration or a login.
      else if ((isRegistering || isLoggingIn) && !store.branchParameters.mail) return
      await findLearner(flow, latestRoute.current)
    }
    /** A link can bring the app to the foreground while this very screen is open. */
    const followLink = async () => {
      const { stage, loadingText, goOnDisabled } = flow.state
      const isBusy = loadingText || goOnDisabled || stage === STAGE.CONTENT_LOADING
      if (isPrepared && !isCovered && !isBusy && readLink(flow)) await findLearner(flow, latestRoute.current)
    }
    void start()
    const listeners = [
      store.subscribe(() => void followLink()),
      navigation.addListener('blur', () => {
        isCovered = true
      }),
      navigation.addListener('focus', () => void onFocus()),
      onHardwareBack(() => {
        if (!navigation.isFocused()) return false
        const { lastStage, cancelLogin, stage, loadingText } = flow.state
        const isWayOut = stage === STAGE.LOGIN || stage === STAGE.USER_SELECTION
        if (cancelLogin) cancelLogin()
        // Don't quit during a sign-in.
        else if (!back(flow) && lastStage.length === 0 && isWayOut && !(isPrepared && loadingText)) exitApp()
        return true
      }),
    ]
    return () => {
      for (const remove of listeners) remove()
    }
  }, [flow, store, navigation, change])

  const logCourses = (event: string) =>
    store.logger.logEvent(event, {
      courses: JSON.stringify(state.courses.map((course) => course.getLanguage() + course.getTitle())),
    })
  const isLoadingContent = state.stage === STAGE.CONTENT_LOADING
  const logLoading = useEffectEvent(() => logCourses(EVENT_NAMES.ONBOARDING_V4_LOAD_DATA))
  useEffect(() => {
    if (isLoadingContent) logLoading()
  }, [isLoadingContent])

  if (state.loadingText) return <Waiting text={t(state.loadingText)} patience={300} />
  const renderStage = () => {
    switch (state.stage) {
      case STAGE.USER_SELECTION:
        return (
          <UserList
            users={state.users}
            colorPrimary={colorPrimary}
            start={(user) => void startChosenUser(flow, user)}
            reloadUsers={() => void loadUsers(flow)}
            goToStartScreen={() => advance(flow, STAGE.LOGIN, { loginMail: '', loginPassword: '' })}
            goToDemo={() => navigation.navigate('Demo')}
          />
        )
      case STAGE.LOGIN:
        return <LoginPage flow={flow} />
      case STAGE.ACCEPT_TERMS:
        return <TermsPage flow={flow} />
      case STAGE.TARGET_LANGUAGE:
        return <TargetLanguagePage flow={flow} />
      case STAGE.CHOOSE_COURSE:
        return <ChooseCoursePage flow={flow} />
      case STAGE.SHORT_LANGUAGE_TEST_INFO:
        return <TestInfoPage flow={flow} />
      case STAGE.SHORT_LANGUAGE_TEST:
        return <TestPage flow={flow} />
      case STAGE.CONTENT_LOADING: {
        const { courses } = state
        const toLoad = courses.length > MAX_LOADED_COURSES ? courses.slice(0, 1) : courses
        return (
          <ContentLoaderComponent
            store={store}
            userLanguages={toLoad.length > 0 ? toLoad : undefined}
            goOn={() => {
              logCourses(EVENT_NAMES.ONBOARDING_LOAD_DATA_COMPLETED)
              goToTicker(store, navigation)
            }}
            pickAnother={() => goToCourseChoice(store, navigation)}
          />
        )
      }
      default:
        return <ProfilePage flow={flow} />
    }
  }
  return (
    <View style={styles.screen}>
      {renderStage()}
      {state.goOnDisabled && (
        <View style={styles.step}>
          <Waiting text={t('LOADING__LOADING_ELLIPSIS')} patience={300} />
        </View>
      )}
    </View>
  )
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  step: { ...StyleSheet.absoluteFill, backgroundColor: 'rgba(255,255,255,0.9)' },
})
