import { StyleSheet, View } from 'react-native'
import { TimeoutHelper } from '#/basics/TimeoutHelper'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { bestEffort } from '#/core/bestEffort'
import { ERROR_IDS } from '#/core/errorIds'
import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import { isStorageFull } from '#/storage/isStorageFull'
import { type TextKey, t } from '#/texts/texts'
import { ButtonSecondary } from '#/ui/buttons/ButtonSecondary'
import { SponsorComponent } from '#/ui/courses/SponsorComponent'
import { FlexContainerWithPadding } from '#/ui/layout/FlexContainerWithPadding'
import { PlaceholderVertical } from '#/ui/layout/PlaceholderVertical'
import { PromiseComponent } from '#/ui/PromiseComponent'
import { Animation } from '#/ui/pictures/Animation'
import { ProgressCircle } from '#/ui/progress/ProgressCircle'
import { StyleConstants } from '#/ui/StyleConstants'
import { Heading } from '#/ui/texts/Heading'
import { RegularText } from '#/ui/texts/RegularText'
import { SmallText } from '#/ui/texts/SmallText'
import { useReconnection } from '#/ui/useReconnection'

interface Props {
  store: ApplicationStore
  /** The courses to load. Without any, the stage follows a loading that its host has started. */
  userLanguages?: UserLanguageModel[]
  promisesToAwait?: Promise<unknown>[]
  goOn: () => void
  /** The way out when the course can't be had. */
  pickAnother?: () => void
}

interface State {
  /** From 0 to 1. */
  progress: number
  /** Why the loading has stopped. */
  failure?: TextKey
}

const SUCCESS_MS = 1500

const loaded = () => import('../../assets/animations/loaded.json')

interface FailureProps extends Pick<Props, 'pickAnother'> {
  text: TextKey
  retry: () => void
}

function Failure({ text, retry, pickAnother }: FailureProps) {
  useReconnection(true, retry)
  return (
    <>
      <SmallText text={t(text)} style={styles.error} />
      <PlaceholderVertical height={8} />
      <ButtonSecondary icon="refresh-circle" text={t('MESSAGE_LOADING__CLICK_TO_TRY_AGAIN')} buttonPressed={retry} />
      {pickAnother && (
        <>
          <PlaceholderVertical height={8} />
          <ButtonSecondary text={t('BUTTON__PICK_ANOTHER_COURSE')} buttonPressed={pickAnother} />
        </>
      )}
    </>
  )
}

/** Fills the screen while a learner's courses come onto the device. */
export class ContentLoaderComponent extends PromiseComponent<Props, State> {
  state: State = { progress: 0 }
  private isShown = false

  async componentDidMount() {
    this.isShown = true
    const { contentLoader, sponsor, logger } = this.props.store
    void bestEffort(logger, () => contentLoader.loadMilestones(sponsor?.getSponsorID() ?? 0))
    await this.startLoading()
  }

  componentWillUnmount() {
    this.isShown = false
    this.stopWatching()
  }

  private async startLoading() {
    const { store, userLanguages, promisesToAwait = [], goOn } = this.props
    if (!this.isShown) return
    try {
      await (userLanguages?.length ? this.loadCourses(userLanguages) : this.followLoading())
      await Promise.all(promisesToAwait)
      await this.promisedSetState({ progress: 1 })
      await TimeoutHelper.timeout(SUCCESS_MS)
      // The loading may have failed after its last report.
      if (!userLanguages && store.contentLoader.hasError) throw store.contentLoader.failure
    } catch (error) {
      if (!this.isShown) return
      this.stopWatching()
      const message = (error as Error | undefined)?.message || 'Error in content loader component'
      store.logger.logWarning(new Error(message), ERROR_IDS.CONTENTLOADERCOMPONENT_START_LOADING_WORDS_FOR_USER_01)
      this.setState({
        failure: isStorageFull(error)
          ? 'ALERT_LANGUAGEPICKER__NOT_ENOUGH_STORAGE_MESSAGE'
          : 'MESSAGE_CONTENT_LOADER__NO_CONNECTION',
      })
      return
    }
    if (this.isShown) goOn()
  }

  /** Words and topics are enough to begin with: pictures and sounds follow in the background. */
  private async loadCourses(courses: UserLanguageModel[]) {
    const { contentLoader, user, logger } = this.props.store
    const loading = contentLoader.loadCoursesInitially(courses, true)
    // Only now: the progress was that of an earlier loading.
    contentLoader.addProgressAllWordsWatcher((share) => this.raiseProgress(share - 0.2))
    const keys = courses.map((course) => course.getLanguage() + course.getTitle())
    const loadTopics = () => contentLoader.syncTopicsAndSubtopics(user.getFirebaseId(), keys, 0)
    // The words outlast a short gap in the connection: topics that were lost in it come after them.
    await Promise.all([loading, loadTopics().catch(() => loading.then(loadTopics))])
    contentLoader.removeProgressAllWordsWatcher()
    this.raiseProgress(0.95)
    contentLoader.loadCoursesInitially(courses, false).catch((error) => logger.logWarning(error))
  }

  private async followLoading() {
    const { store } = this.props
    const { contentLoader, user } = store
    if (contentLoader.hasError) void contentLoader.loadCoursesAndWords(user, store.loadCatalogue())
    await new Promise<void>((resolve, reject) => {
      contentLoader.addProgressAllWordsWatcher((share) => {
        this.raiseProgress(share - 0.01)
        if (share === 1) resolve()
      })
      contentLoader.addErrorWatcher((hasError) => {
        if (hasError) reject(contentLoader.failure)
      })
    })
    this.stopWatching()
  }

  /** The loader has one place for each kind of watcher, which later stages use, too. */
  private stopWatching() {
    const { contentLoader } = this.props.store
    contentLoader.removeProgressAllWordsWatcher()
    contentLoader.removeErrorWatcher()
  }

  private raiseProgress(share: number) {
    this.setState(({ progress }) => ({ progress: Math.max(progress, share, 0.05) }))
  }

  private retry = async () => {
    await this.promisedSetState({ failure: undefined, progress: 0 })
    await this.startLoading()
  }

  private renderProgress() {
    const { progress, failure } = this.state
    const { store, pickAnother } = this.props
    const { colorPrimary } = store
    if (failure) return <Failure text={failure} retry={this.retry} pickAnother={pickAnother} />
    if (progress === 1) return <Animation source={loaded} style={styles.success} />
    const percent = Math.round(progress * 100)
    return <ProgressCircle size={150} lineWidth={15} fill={percent} text={`${percent}%`} color={colorPrimary} />
  }

  render() {
    const { sponsor } = this.props.store
    return (
      <View style={styles.screen}>
        <FlexContainerWithPadding center>
          <Heading center text={t('MESSAGE_ONBOARDING__LOADING_COURSE')} />
          <RegularText center text={t('MESSAGE_ONBOARDING__LOADING_COURSE_DESC')} />
        </FlexContainerWithPadding>
        <FlexContainerWithPadding center style={styles.progress}>
          {this.renderProgress()}
        </FlexContainerWithPadding>
        {!!sponsor?.getImgPath() && (
          <View style={styles.sponsor}>
            <SponsorComponent sponsor={sponsor} adSpace="LOADING" resizeMode="contain" style={styles.logo} />
          </View>
        )}
      </View>
    )
  }
}

const { COLORS } = StyleConstants

const styles = StyleSheet.create({
  screen: { flex: 1 },
  progress: { flexGrow: 2 },
  error: { textAlign: 'center' },
  success: { width: 200, height: 150 },
  // As high as the logo that is still to come.
  sponsor: { minHeight: 80, alignItems: 'center', backgroundColor: COLORS.WHITE },
  logo: { width: 100, height: 80 },
})
