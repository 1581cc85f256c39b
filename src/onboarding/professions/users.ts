import { DeletionNote } from '#/accounts/DeletionNote'
import { goToTicker, startWithUser } from '#/accounts/startWithUser'
import { ERROR_IDS } from '#/core/errorIds'
import { EVENT_NAMES } from '#/core/eventNames'
import type { UserModel } from '#/core/records/UserModel'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { resetLayout } from '#/ui/layout/turnLayout'
import { showFailure } from '#/ui/popups/showFailure'
import { firstLook } from '../firstLook'
import { type Flow, STAGE, type State } from './flow'
import { updateOldRecords } from './oldRecords'

/** Where "back" leads from the login: to the learners of this device, if there are any. */
export async function findWayBack({ store }: Flow): Promise<Pick<State, 'users' | 'lastStage'>> {
  const users = await new LocalDatabaseService(store.logger).getUsers()
  return { users, lastStage: users.length > 0 ? [STAGE.USER_SELECTION] : [] }
}

/** Starts the last active user, after `prepare`. Otherwise shows the users of this device, or the login. */
export async function loadUsers(flow: Flow, prepare?: () => Promise<void>): Promise<void> {
  const { store, change } = flow
  const { logger } = store
  try {
    const users = await new LocalDatabaseService(logger).getUsers()
    firstLook.remember(users.length === 0).catch((error) => logger.logWarning(error))
    const active = store.isFirstLoad && users.find((user) => user.getActive())
    if (active && !(await DeletionNote.exists(active))) {
      await prepare?.()
      return await continueWithUser(flow, active)
    }
    resetLayout()
    if (users.length === 0) logger.logEvent(EVENT_NAMES.ONBOARDING_V4_APP_OPENED)
    const stage = users.length > 0 ? STAGE.USER_SELECTION : STAGE.LOGIN
    change({ users, stage, lastStage: [], loadingText: null })
  } catch (error) {
    logger.logEvent(EVENT_NAMES.ONBOARDING_V4_APP_OPENED)
    logger.logWarning(error, ERROR_IDS.PRESTART_LOAD_USERS_01)
    change({ ...(await findWayBack(flow)), stage: STAGE.LOGIN, loadingText: null })
  }
}

/**
 * Opens the app for a user of this device, once their courses are there. `logIn` takes the place of the login page when
 * the user has to log in again.
 */
export async function continueWithUser(flow: Flow, user: UserModel, logIn?: () => Promise<void>): Promise<void> {
  const { store, navigation, change } = flow
  const { logger } = store
  change({ loadingText: 'MESSAGE_ONBOARDING__SYNCHRONIZE_USER_DATA' })
  void store.services.loadMainApp()
  await new LocalDatabaseService(logger).activateUser(user)
  const tellCloud = await updateOldRecords(user, logger)
  const outcome = await startWithUser(store, user)
  if (!outcome.needsLogin) void tellCloud().catch((error) => logger.logWarning(error))
  if (outcome.needsLogin) {
    store.isFirstLoad = false
    if (logIn) return logIn()
    const wayBack = await findWayBack(flow)
    change({ ...wayBack, stage: STAGE.LOGIN, loginMail: outcome.mail, loginPassword: '', loadingText: null })
  } else if (outcome.isContentComplete) goToTicker(store, navigation)
  else change({ stage: STAGE.CONTENT_LOADING, courses: [], loadingText: null })
}

export async function startChosenUser(flow: Flow, user: UserModel): Promise<void> {
  try {
    await continueWithUser(flow, user)
  } catch (error) {
    flow.store.logger.logWarning(error, ERROR_IDS.USERBUTTON_START_WITH_USER_01)
    showFailure('ALERT__AN_ERROR_OCCURED_TITLE', error)
    flow.change({ loadingText: null })
  }
}
