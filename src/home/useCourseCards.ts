import { TranslationsHelper } from '#/content/TranslationsHelper'
import { isPersonalCourse } from '#/core/courseTitle'
import { isSameCourse } from '#/core/isSameCourse'
import { LanguageTables } from '#/core/LanguageTables'
import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import { useStore } from '#/core/useStore'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { flagOfLanguage } from '#/ui/courses/flagOfLanguage'
import { useLoaded } from '#/ui/useLoaded'

const isPersonal = (course: UserLanguageModel) => isPersonalCourse(course.getTitle())

/** What the card of each of the learner's courses shows. */
export function useCourseCards() {
  const { logger, downloader } = useStore()
  const translations = useStore((store) => store.coursesTranslations)
  // New courses come with new names.
  const { value: catalogue = [] } = useLoaded(
    () => new LocalDatabaseService(logger).getTargetLanguages(),
    [logger, translations],
  )

  const nameOf = (course: UserLanguageModel) =>
    TranslationsHelper.translateCourseDisplayName(course.getLanguage(), course.getCleanedTitle(), translations)
  /** A personal course has the flag of its language. */
  const pictureOf = (course: UserLanguageModel) =>
    isPersonal(course)
      ? flagOfLanguage(LanguageTables.LLONGTOL[course.getLanguage()])
      : (catalogue.find((other) => isSameCourse(course, other))?.getLocalImagePath(downloader) ?? '')
  const cardOf = (course: UserLanguageModel) => {
    const skills = course.getSkills()
    return {
      image: pictureOf(course),
      title: nameOf(course),
      progress: skills.getGainedPoints(),
      maxProgress: skills.getTotalPoints(),
    }
  }
  return { catalogue, nameOf, cardOf }
}
