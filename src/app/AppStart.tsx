import { DeletionNote } from '#/accounts/DeletionNote'
import { endFirstScreen, firstScreenShown } from '#/basics/firstScreen'
import { AppConfig } from '#/core/AppConfig'
import { ERROR_IDS } from '#/core/errorIds'
import { EVENT_NAMES } from '#/core/eventNames'
import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import type { UserModel } from '#/core/records/UserModel'
import type { ScreenProps } from '#/core/routes'
import { showMessage } from '#/core/showMessage'
import { firstLook } from '#/onboarding/firstLook'
import {
  applyLinkedSponsorColor,
  checkLanguageRestart,
  lacksFirstCourse,
  prepareDevice,
  setInstallReferrer,
  syncUrgently,
} from '#/onboarding/startSteps'
import { UserList } from '#/onboarding/UserList'
import { exitApp, onHardwareBack } from '#/platform/device'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { t } from '#/texts/texts'
import { resetLayout } from '#/ui/layout/turnLayout'
import { PromiseComponent } from '#/ui/PromiseComponent'
import { showFailure } from '#/ui/popups/showFailure'
import { Waiting } from '#/ui/progress/Waiting'
import { noteNewView } from '#/ui/secondTap'
import { PrimaryColor } from '#/ui/usePrimaryColor'
import { Carousel } from './Carousel'
import { later } from './navigation/later'
import { loadMainApp } from './navigation/loadMainApp'
import { StartCarousel } from './StartCarousel'

const STAGE = { LOADING: 0, START: 1, USER_SELECTION: 2, CONTENT_LOADING: 3 } as const
type Stage = (typeof STAGE)[keyof typeof STAGE]

interface State {
  stage: Stage
  lastStages: Stage[]
  users: UserModel[]
  /** A step runs that every stage waits for. */
  loading: boolean
  colorPrimary: string
  personalCourses: UserLanguageModel[]
}

/** Enough for the first screen's pictures to come. */
const PICTURES_MS = 300

const ContentLoaderComponent = later(() =>
  import('#/accounts/ContentLoaderComponent').then((module) => module.ContentLoaderComponent),
)
const userStart = () => import('#/accounts/startWithUser')

/**
 * The app's first screen. It gets the device ready, then goes on with the learner who used the app last, offers the
 * learners of this device, or introduces the app. It stays beneath the screens that it opens, and decides anew whenever
 * they have gone.
 */
export class AppStart extends PromiseComponent<ScreenProps<'AppStart'>, State> {
  state: State = {
    stage: STAGE.LOADING,
    lastStages: [],
    users: [],
    loading: true,
    colorPrimary: AppConfig.PRIMARY_COLOR,
    personalCourses: [],
  }
  private activatingUserInProgress = false
  private isCovered = false
  private listeners: (() => void)[] = []
  private cacheCleared?: Promise<void>
  private hasWaitedForCommonData = false

  private get navigation() {
    return this.props.navigation
  }

  async componentDidMount() {
    const { store, navigation } = this
    this.listeners = [
      onHardwareBack(this.handleBackKey),
      // The first display may give a focus event, too; only a return counts.
      navigation.addListener('blur', () => {
        this.isCovered = true
      }),
      navigation.addListener('focus', () => {
        if (this.isCovered) void this.onFocus()
        this.isCovered = false
      }),
    ]
    store.setNavigationObjectToStore(navigation)
    this.cacheCleared = firstScreenShown.then(() => store.contentLoader.clearCache())

    // Whatever fails on the way, the screen must not stay on its loading view.
    const log = (error: unknown) => store.logger.logWarning(error, ERROR_IDS.PRESTART_COMPONENT_WILL_MOUNT_01)
    await prepareDevice(store)
    await this.loadUsers()
    const colorPrimary = (await applyLinkedSponsorColor(store).catch(log)) || AppConfig.PRIMARY_COLOR
    await checkLanguageRestart().catch(log)
    setInstallReferrer(store).catch(log)
    await firstLook.greeted()
    await this.promisedSetState({ loading: false, colorPrimary })
    setTimeout(() => {
      firstLook.end()
      endFirstScreen()
    }, PICTURES_MS)
    await this.renewCommonData()
  }

  /**
   * Waits for an urgent sync only after the first view, which needs no common data. It doesn't interrupt new users, nor
   * those who have gone on by then: their next screen waits for it.
   */
  private async renewCommonData() {
    if (this.hasWaitedForCommonData || !(await this.store.urgentSyncNeeded) || this.isCovered) return
    if (this.state.stage === STAGE.START) return
    await this.promisedSetState({ loading: true })
    await this.onFocus()
  }

  componentDidUpdate(_: unknown, { stage }: State) {
    if (stage !== this.state.stage) noteNewView()
  }

  componentWillUnmount() {
    for (const remove of this.listeners) remove()
  }

  private async onFocus() {
    await this.promisedSetState({ stage: STAGE.LOADING })
    await syncUrgently(this.store)
    await this.loadUsers()
    await this.promisedSetState({ loading: false })
  }

  private loadUsers = async () => {
    const { store } = this
    let users: UserModel[] = []
    try {
      users = await new LocalDatabaseService(store.logger).getUsers()
      firstLook.remember(users.length === 0).catch((error) => store.logger.logWarning(error))
      const active = store.isFirstLoad && users.find((user) => user.getActive())
      if (active && !(await DeletionNote.exists(active))) {
        endFirstScreen()
        this.hasWaitedForCommonData = true
        await syncUrgently(store)
        return await this.activateAndStartWithUser(active)
      }
      resetLayout()
      if (users.length > 0) return await this.promisedSetState({ users, stage: STAGE.USER_SELECTION })
      store.logger.logEvent(EVENT_NAMES.ONBOARDING_WELCOME_SCREEN_OPENED, { number_users: 0 })
      await this.promisedSetState({ users: [], stage: STAGE.START })
    } catch (error) {
      store.logger.logWarning(error, 'error_loading_users')
      await this.promisedSetState({ users, stage: users.length > 0 ? STAGE.USER_SELECTION : STAGE.START })
    }
    this.checkForDeeplinkInformationPopups()
  }

  private checkForDeeplinkInformationPopups() {
    if (this.store.branchParameters.matchId === null) return
    showMessage('ALERT_PRESTART__CHOOSE_USER_FOR_MATCH_TITLE', 'ALERT_PRESTART__CHOOSE_USER_FOR_MATCH_MESSAGE')
  }

  private async activateAndStartWithUser(user: UserModel) {
    if (this.activatingUserInProgress) return
    this.activatingUserInProgress = true
    void loadMainApp()
    try {
      // Courses are unpacked in the cache.
      await this.cacheCleared
      const { startWithUser } = await userStart()
      const outcome = await startWithUser(this.store, user)
      if (outcome.needsLogin) {
        // On return from the login, show the list of learners.
        this.store.isFirstLoad = false
        this.navigation.navigate('Login', { loginMail: outcome.mail })
      } else if (outcome.isContentComplete) await this.enterApp()
      else this.showContentLoading(outcome.courses)
    } finally {
      this.activatingUserInProgress = false
    }
  }

  private async enterApp() {
    const { store, navigation } = this
    if (!(await lacksFirstCourse(store))) return (await userStart()).goToTicker(store, navigation)
    // On return from the choice of the course, show the list of learners, too.
    store.isFirstLoad = false
    navigation.navigate('Onboarding', { lacksOnlyCourse: true })
  }

  private showContentLoading(personalCourses: UserLanguageModel[]) {
    this.setState({ stage: STAGE.CONTENT_LOADING, loading: false, personalCourses })
    this.logContentLoading(EVENT_NAMES.ONBOARDING_V4_LOAD_DATA, personalCourses)
  }

  private logContentLoading(event: string, courses: UserLanguageModel[]) {
    const keys = courses.map((course) => course.getLanguage() + course.getTitle())
    this.store.logger.logEvent(event, { courses: JSON.stringify(keys) })
  }

  private goOn = async () => {
    this.logContentLoading(EVENT_NAMES.ONBOARDING_V4_LOAD_DATA_COMPLETED, this.state.personalCourses)
    const { reportVariants } = await userStart()
    await reportVariants(this.store)
    await this.enterApp()
  }

  private pickAnotherCourse = async () => {
    const { goToCourseChoice } = await userStart()
    goToCourseChoice(this.store, this.navigation)
  }

  private startChosenUser = async (user: UserModel) => {
    await this.promisedSetState({ loading: true })
    try {
      await this.activateAndStartWithUser(user)
    } catch (error) {
      this.store.logger.logWarning(error, ERROR_IDS.USERBUTTON_START_WITH_USER_01)
      showFailure('ALERT__AN_ERROR_OCCURED_TITLE', error)
      this.setState({ loading: false })
    }
  }

  private goToStartScreen = () => {
    const { users, lastStages } = this.state
    this.store.logger.logEvent(EVENT_NAMES.ONBOARDING_WELCOME_SCREEN_OPENED, { number_users: users.length })
    this.setState({ stage: STAGE.START, lastStages: [...lastStages, STAGE.USER_SELECTION] })
  }

  private leaveTo(route: 'Onboarding' | 'Login') {
    firstLook.remember(false).catch((error) => this.store.logger.logWarning(error))
    this.navigation.navigate(route)
  }

  private back = () => {
    const { stage, lastStages } = this.state
    const last = lastStages.at(-1)
    if (last === undefined) exitApp()
    else if (stage !== STAGE.CONTENT_LOADING) this.setState({ stage: last, lastStages: lastStages.slice(0, -1) })
  }

  /** Left unhandled, the key leaves the app, in a browser the page. */
  private handleBackKey = () => {
    if (!this.navigation.isFocused() || this.state.lastStages.length === 0) return false
    this.back()
    return true
  }

  render() {
    const { stage, loading, users, colorPrimary } = this.state
    const { store, navigation } = this
    if (stage === STAGE.LOADING) return <Waiting text={t('LOADING__LOADING_ELLIPSIS')} patience={1000} />
    if (loading)
      return <Waiting text={t('LOADING_PRESTART__SYNCRONIZE', { forkName: AppConfig.FORK_NAME })} patience={300} />
    if (stage === STAGE.CONTENT_LOADING)
      return <ContentLoaderComponent store={store} goOn={this.goOn} pickAnother={this.pickAnotherCourse} />
    // No user is signed in yet: the colour of the last one's sponsor doesn't count here.
    return (
      <PrimaryColor value={colorPrimary}>
        {stage === STAGE.USER_SELECTION ? (
          <UserList
            users={users}
            colorPrimary={colorPrimary}
            start={this.startChosenUser}
            reloadUsers={this.loadUsers}
            goToStartScreen={this.goToStartScreen}
            goToDemo={() => navigation.navigate('Demo')}
          />
        ) : (
          <StartCarousel
            Carousel={Carousel}
            colorPrimary={colorPrimary}
            backColor={store.colorPrimary}
            onBack={users.length > 0 ? this.back : undefined}
            navigateToOnboarding={() => this.leaveTo('Onboarding')}
            navigateToLogin={() => this.leaveTo('Login')}
          />
        )}
      </PrimaryColor>
    )
  }
}
