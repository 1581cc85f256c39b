import { Platform } from 'react-native'
import { AppConfig } from '#/core/AppConfig'
import { popUp } from '#/core/waitingPopups'
import { requestStoreReview } from '#/platform/device'
import { openStorePage } from '#/platform/links'
import { isIos } from '#/platform/system'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { t } from '#/texts/texts'
import type { HomeStart } from './useHomeStart'

const { APP_REVIEW_STAGES } = AppConfig

/** The stage after the thresholds that a score has passed. */
export function nextReviewStage(stage: number, score: number): number {
  let next = stage
  while (next < APP_REVIEW_STAGES.length && score > APP_REVIEW_STAGES[next]) next++
  return next
}

/** Asks learners with many points to rate the app in its store. A browser has none. */
export async function checkForAppReview(start: HomeStart) {
  const { store, entries } = start
  const { user, logger } = store
  const firebaseId = user.getFirebaseId()
  if (Platform.OS === 'web' || user.getAppReviewGiven() || !firebaseId || (await entries.isPreventReview(firebaseId)))
    return
  const database = new LocalDatabaseService(logger)
  const stage = user.getNextAppReviewRequestStage()
  const scoreNow = async () => (await database.getStatistics(user.getId())).getScore()
  if (nextReviewStage(stage, await scoreNow()) === stage) return

  async function finish() {
    await store.changeUser(user.getId(), (record) => record.setAppReviewGiven(true))
  }
  if (isIos()) {
    if (await requestStoreReview()) await finish()
    return
  }
  const answer = (act: () => Promise<unknown>) => () => act().catch((error) => logger.logWarning(error))
  popUp({
    kind: 'news',
    key: 'review',
    route: 'NavigateablePopupCenter',
    parameters: {
      header: t('ALERT__APP_REVIEW_ANDROID_TITLE', { forkName: AppConfig.FORK_NAME }),
      infoText: t('ALERT__APP_REVIEW_ANDROID_MESSAGE'),
      cancelable: true,
      primaryColoredButton: 3,
      primaryButtonText: t('ALERT_BUTTON__APP_REVIEW_RATE_NOW'),
      primaryButtonAfterClose: answer(async () => {
        await openStorePage(AppConfig.ANDROID_PACKAGE_NAME)
        await finish()
      }),
      secondaryButtonText: t('ALERT_BUTTON__APP_REVIEW_DO_NOT_ASK_AGAIN'),
      secondaryButtonStyle: 'secondary',
      secondaryButtonAfterClose: answer(finish),
      tertiaryButtonText: t('ALERT_BUTTON__APP_REVIEW_REMIND_ME_LATER'),
      tertiaryButtonStyle: 'secondary',
      tertiaryButtonAfterClose: answer(async () => {
        const next = nextReviewStage(stage, await scoreNow())
        await store.changeUser(user.getId(), (record) => record.setNextAppReviewRequestStage(next))
      }),
    },
  })
}
