import { goToTicker, loadMainData, reportVariants } from '#/accounts/startWithUser'
import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { ERROR_IDS } from '#/core/errorIds'
import { EventModel } from '#/core/records/EventModel'
import type { ScreenProps } from '#/core/routes'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import type { ChosenCourse } from '../courseOffer'

const welcome = ({ language, title }: ChosenCourse) =>
  EventModel.createFromObject({
    Timestamp: Date.now(),
    EventId: EventModel.EVENT_IDS.WELCOME_NEW_USER,
    OutsideTriggerValues: [{ id: EventModel.TRIGGER_IDS.TRAINING, value: { language, title } }],
  })

/** Leads a learner whose first course is there into the app. Nothing that fails here is worth holding them up. */
export async function finishOnboarding(
  store: ApplicationStore,
  navigation: ScreenProps['navigation'],
  chosen: ChosenCourse,
): Promise<void> {
  const { user, logger, branchParameters } = store
  const log = (error: unknown) => logger.logWarning(error)
  const entries = new AsyncStorageService()
  await new LocalDatabaseService(logger).addEvent(user, welcome(chosen)).catch(log)
  await reportVariants(store).catch(log)
  // The terms were accepted with the profile.
  await Promise.all([entries.setShowTermsAndConditionsPopup(false), entries.setShowPrivacyPolicyPopup(false)]).catch(
    log,
  )
  new FirebaseDatabaseService(user, logger)
    .setAcceptedTerms(user.getFirebaseId(), Date.now())
    .catch((error) => logger.logWarning(error, ERROR_IDS.FIREBASEDATABASESERVICE_TERMS_CONDITIONS))

  if (branchParameters.matchId) return goToTicker(store, navigation)
  loadMainData(store)
  navigation.navigate('TrainingDescription')
}
