import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { midnight } from '#/basics/midnight'
import { activeCourseOf } from '#/core/activeCourse'
import { ERROR_IDS } from '#/core/errorIds'
import { popUp } from '#/core/waitingPopups'
import { t } from '#/texts/texts'
import type { SurveyValues } from './QualitySurvey'
import type { HomeStart } from './useHomeStart'

/** Asks a user with a course once how they like the app, on the first start after the day on which the account was made. */
export async function showQualitySurvey({ store, entries }: HomeStart) {
  const { user, logger } = store
  if (!activeCourseOf(store)) return
  const firebaseId = user.getFirebaseId()
  const created = firebaseId && (await entries.getUserCreationDate(firebaseId))
  if (!created || created === midnight()) return
  await entries.removeUserCreationDate(firebaseId)

  async function send(values: SurveyValues) {
    const { firstSliderValue: usability, secondSliderValue: design } = values
    const { thirdSliderValue: stability, fourthSliderValue: speed } = values
    try {
      const answers = { Usability: usability, Design: design, Stability: stability, AppSpeed: speed }
      await new FirebaseDatabaseService(user, logger).saveQualitySurvey(firebaseId, answers)
      logger.setUserProperties({
        quality_usability: usability,
        quality_design: design,
        quality_stability: stability,
        quality_speed: speed,
      })
      logger.logEvent('completed_quality_survey', { usability, design, stability, speed })
    } catch (error) {
      logger.logWarning(error, ERROR_IDS.QUALITY_SURVEY_NOT_SAVED)
    }
  }
  popUp({
    kind: 'news',
    key: 'survey',
    route: 'NavigateableSurveyPopup',
    parameters: {
      header: t('QUALITY_SURVEY_TITLE__DO_YOU_LIKE_QUORVO'),
      infoText: t('QUALITY_SURVEY_MESSAGE__LET_US_KNOW'),
      firstRatingHeader: t('QUALITY_SURVEY_OPTION__USABILITY'),
      secondRatingHeader: t('QUALITY_SURVEY_OPTION__DESIGN'),
      thirdRatingHeader: t('QUALITY_SURVEY_OPTION__STABILITY'),
      fourthRatingHeader: t('QUALITY_SURVEY_OPTION__APP_SPEED'),
      submitButtonText: t('QUALITY_SURVEY_BUTTON__SUBMIT'),
      // Without a connection it takes until there is one.
      submitButtonAction: async (values) => void send(values),
      secondaryButtonText: t('SKIP_QUALITY_SURVEY'),
    },
  })
}
