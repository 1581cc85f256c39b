import { useState } from 'react'
import { ERROR_IDS } from '#/core/errorIds'
import { EVENT_NAMES } from '#/core/eventNames'
import type { TargetLanguageModel } from '#/core/records/TargetLanguageModel'
import { useStore } from '#/core/useStore'
import type { LanguageTestModel } from '#/placement/LanguageTestModel'
import { offerLanguageTest } from '#/placement/offerLanguageTest'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { showFailure } from '#/ui/popups/showFailure'
import { announceCourse, dropCourse, storeCourse } from '../addCourse'
import type { ChosenCourse } from '../courseOffer'
import { findLinkedCourse, findNamedCourse, readLinkedCourse } from '../linkedCourse'
import type { Offer } from './useOffer'
import type { Stages } from './useStages'

/** The course that a newcomer begins with: that of a link or of a placement test, or one picked by hand. */
export function useFirstCourse(
  { stage, goTo, pickAnotherCourse }: Pick<Stages, 'stage' | 'goTo' | 'pickAnotherCourse'>,
  offer: Offer | undefined,
) {
  const store = useStore()
  const { logger, branchParameters } = store
  const [course, setCourse] = useState<ChosenCourse>()
  const [languageTest, setLanguageTest] = useState<LanguageTestModel>()
  const linked = readLinkedCourse(branchParameters.course)
  const linkedCourse = findLinkedCourse(offer?.targetLanguages ?? [], linked)

  /** A challenge is played in its own course, also where the sponsor offers others. */
  async function findChallengeCourse() {
    if (!branchParameters.challengeWelcomeText || !linked) return
    try {
      const catalogue = await new LocalDatabaseService(logger).getTargetLanguages()
      return findNamedCourse(catalogue, linked) ?? linkedCourse
    } catch (error) {
      logger.logWarning(error)
      return linkedCourse
    }
  }

  async function takeCourse(chosen: ChosenCourse) {
    try {
      store.contentLoader.resetProgressAllWords()
      await storeCourse(store, chosen)
    } catch (error) {
      logger.logWarning(error, ERROR_IDS.LANGUAGEPICKER_SELECT_LANGUAGES_02)
      return showFailure(undefined, error)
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

  function pickAnother() {
    if (course) void dropCourse(store, course)
    pickAnotherCourse()
  }

  const takeFromCatalogue = (found: TargetLanguageModel) =>
    takeCourse({ language: found.getLanguage(), title: found.getTitle() })

  /** A challenge determines the course. Otherwise the user may take a test, or picks a course at once. */
  async function chooseWay(courseLanguage: string) {
    // There is an account: after a quit, the user goes on from here, and only then follows the link.
    store.keepUnfollowedLink()
    // The sponsor's offer may have changed while the account was made.
    await store.loadPersonalSponsor(store.user).catch((error) => logger.logWarning(error))
    const challengeCourse = await findChallengeCourse()
    if (challengeCourse) return takeFromCatalogue(challengeCourse)
    const test = await offerLanguageTest(store, courseLanguage)
    setLanguageTest(test)
    logger.logEvent(
      test
        ? EVENT_NAMES.ONBOARDING_V4_COMPLETED_PROFILE_LANG_TEST_AVAILABLE
        : EVENT_NAMES.ONBOARDING_V4_COMPLETED_PROFILE_LANG_TEST_NOT_AVAILABLE,
    )
    goTo(test ? 'LANGUAGE_TEST_INFO' : 'COURSE')
  }
  return {
    course,
    takeCourse,
    pickAnother,
    chooseWay,
    languageTest,
    linkedCourse,
    takeLinkedCourse: () => linkedCourse && takeFromCatalogue(linkedCourse),
  }
}
