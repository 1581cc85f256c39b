import { useEffect } from 'react'
import { Dimensions } from 'react-native'
import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { PromiseHelper } from '#/basics/PromiseHelper'
import { AppConfig } from '#/core/AppConfig'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { ERROR_IDS } from '#/core/errorIds'
import { isCurrentUser } from '#/core/isCurrentUser'
import { whenBackHome } from '#/core/navigationRef'
import type { ScreenProps } from '#/core/routes'
import { initTickerEventsHandler, loadUserSettings } from '#/core/state/actions'
import { useStore } from '#/core/useStore'
import { setStarting } from '#/core/waitingPopups'
import { goBackToMatch } from '#/match/goBackToMatch'
import { uploadOwnPhoto } from '#/people/uploadOwnPhoto'
import { onComeToFront } from '#/platform/device'
import { persistStorage } from '#/platform/persistentStorage'
import { findLatePhoto } from '#/platform/photos'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { getCurrentLocale } from '#/texts/texts'
import { TrainingOrigins } from '#/training/TrainingSessionParams'
import { isLesson } from '#/training/topics/subtopic'
import { turnLayout } from '#/ui/layout/turnLayout'
import { checkForAppReview } from './appReview'
import { checkSponsor } from './checkSponsor'
import { coursesLoaded } from './coursesLoaded'
import { followLink } from './followLink'
import { planAnew, planReminders } from './planReminders'
import { showQualitySurvey } from './showQualitySurvey'
import { showReachedGoal } from './showReachedGoal'
import { showNewLegalTexts, showPopupOptin } from './startPrompts'
import { tellPushAddress } from './tellPushAddress'
import { translateOnConnection } from './translateOnConnection'

export interface HomeStart {
  store: ApplicationStore
  navigation: ScreenProps['navigation']
  entries: AsyncStorageService
}
type Step = (start: HomeStart) => unknown

/** How long the start waits for invitations. Without a connection, none come. */
const FIRST_INVITES_MS = 3000

/** The first training after the introduction. */
async function startTraining({ store, navigation, entries }: HomeStart) {
  const { user } = store
  const id = user.getId()
  if (!(await entries.getStartCourseAfterOnboarding(id))) return
  await entries.setStartCourseAfterOnboarding(id, false)
  await coursesLoaded(store.stateContainer)
  const course = store.stateContainer.getState().userCourses.activeUserCourse?.targetLanguage
  // Another user may have signed in meanwhile.
  if (!course || !isCurrentUser(store, user)) return
  const key = course.getLanguage() + course.getTitle()
  const database = new LocalDatabaseService(store.logger)
  const [topic] = await database.getTopics(key)
  const [first] = topic ? await database.getSubtopics(key, topic.id) : []
  navigation.navigate('TrainingSessionManager', {
    multimediaSubtopic: first && isLesson(first) ? first : null,
    parent: TrainingOrigins.FIRST_TRAINING,
  })
}

async function goOnline({ store }: HomeStart) {
  const { user, logger } = store
  const firebaseId = user.getFirebaseId()
  if (!firebaseId) return
  const cloud = new FirebaseDatabaseService(user, logger)
  const log = (error: unknown) => logger.logWarning(error)
  logger.setUserProperties({ firebaseUserId: firebaseId })
  logger.setBugsnagUser(user)
  cloud.setUserLastOnline(firebaseId).catch(log)
  new LocalDatabaseService(logger).createEventIfOldUser(user).catch(log)
  store.setStatus(AppConfig.USER_STATUS.ONLINE).catch(log)
  store.matchService
    .syncMatches()
    .catch(log)
    .then(() => store.requestSync(user))
}

/** Shows a new learner once where the courses are. */
async function openDrawer({ store, navigation, entries }: HomeStart) {
  const id = store.user.getId()
  if (!AppConfig.OPEN_DRAWER_AFTER_LOGIN || (await entries.getHasOpenedDrawer(id))) return
  await entries.setHasOpenedDrawer(id, true)
  navigation.dispatch({ type: 'OPEN_DRAWER' })
}

/** Uploads the photo that the user was choosing when Android ended the app. */
async function takeLatePhoto({ store }: HomeStart) {
  const address = await findLatePhoto()
  if (address) await uploadOwnPhoto(store, address)
}

/** Shows invitations that came while the app was closed, before other popups. */
async function showFirst({ store }: HomeStart) {
  await PromiseHelper.withTimeout(store.firstInvitesTaken, FIRST_INVITES_MS)
  await store.openInvitePopup()
  setStarting(false)
}

/** What a signed-in app begins with, in this order. Each feature has its steps here. */
const steps: Step[] = [
  () => setStarting(true),
  // May restart the app, so it comes early.
  () => turnLayout(getCurrentLocale()),
  startTraining,
  // Some browsers ask the learner first: not over a round, nor over their offer to store a password.
  ({ store }) => void persistStorage(whenBackHome).catch((error) => store.logger.logWarning(error)),
  ({ store }) => {
    // No navigator of the app has the sponsored challenges.
    store.goToChallenge = false
  },
  ({ store }) => {
    store.doRestartAfterBranchLink = true
  },
  (start) => void checkSponsor(start).catch((error) => start.store.logger.logWarning(error)),
  ({ store }) => store.setMatchInviteHandler(),
  ({ store }) => store.handleStateContainerChange(),
  ({ store }) => {
    const { height, width } = Dimensions.get('window')
    store.logger.setUserProperties({ screenHeight: height, screenWidth: width })
  },
  goOnline,
  showNewLegalTexts,
  ({ store }) => store.stateContainer.dispatch(initTickerEventsHandler(store.user)),
  ({ store }) => store.stateContainer.dispatch(loadUserSettings(store.user)),
  ({ store }) => store.addStreaksHandler(),
  (start) => void showReachedGoal(start).catch((error) => start.store.logger.logWarning(error)),
  // Reminders, invitations and links lead into the learner's course.
  ({ store }) => coursesLoaded(store.stateContainer),
  ({ store }) => goBackToMatch(store),
  // A notification that has opened the app doesn't lead out of that match.
  ({ store }) => void store.checkAppOpenedByNotification(),
  (start) => void showFirst(start),
  (start) => void takeLatePhoto(start).catch((error) => start.store.logger.logWarning(error)),
  planReminders,
  showQualitySurvey,
  followLink,
  showPopupOptin,
  checkForAppReview,
  openDrawer,
  // The first tap on a start button waits for nothing.
  ({ store }) => store.services.loadTraining(),
]

/** Finishes the start, once for each home screen. A step that fails holds up none of the others. */
export function useHomeStart(navigation: ScreenProps['navigation']) {
  const store = useStore()
  useEffect(() => {
    let isOpen = true
    const start = { store, navigation, entries: new AsyncStorageService() }
    async function run() {
      for (const step of steps) {
        // A home screen that has gone must not act for the next one.
        if (!isOpen) return
        try {
          await step(start)
        } catch (error) {
          store.logger.logWarning(error, ERROR_IDS.START_COMPONENT_WILL_MOUNT_01)
        }
      }
    }
    void run()
    const showTexts = () => void showNewLegalTexts(start).catch((error) => store.logger.logWarning(error))
    const ends = [planAnew(start), tellPushAddress(start), translateOnConnection(start), onComeToFront(showTexts)]
    return () => {
      isOpen = false
      for (const end of ends) end()
    }
  }, [store, navigation])
}
