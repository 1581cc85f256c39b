import { useEffect, useState } from 'react'
import { TranslationsHelper } from '#/content/TranslationsHelper'
import { isPersonalCourse } from '#/core/courseTitle'
import type { TargetLanguageModel } from '#/core/records/TargetLanguageModel'
import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import { SeedLocales } from '#/core/seeds/SeedLocales'
import { useStore } from '#/core/useStore'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'

interface Named {
  getLanguage(): string
  getTitle(): string
}

export const isSameCourse = (course: Named, other?: Named) =>
  course.getLanguage() === other?.getLanguage() && course.getTitle() === other.getTitle()

/** A personal course has the flag of its language in place of a picture. */
export const flagOf = (language: string) =>
  Object.entries(SeedLocales).find(
    ([code, locale]) => locale?.labelEn === language || (code === 'de' && locale?.label === language),
  )?.[1]?.image ?? ''

const isPersonal = (course: UserLanguageModel) => isPersonalCourse(course.getTitle())

/** What the card of each of the learner's courses shows. */
export function useCourseCards() {
  const { logger, downloader } = useStore()
  const translations = useStore((store) => store.coursesTranslations)
  const [catalogue, setCatalogue] = useState<TargetLanguageModel[]>([])
  useEffect(() => {
    new LocalDatabaseService(logger).getTargetLanguages().then(setCatalogue, (error) => logger.logWarning(error))
  }, [logger])

  const nameOf = (course: UserLanguageModel) =>
    TranslationsHelper.translateCourseDisplayName(course.getLanguage(), course.getCleanedTitle(), translations)
  const pictureOf = (course: UserLanguageModel) =>
    isPersonal(course)
      ? flagOf(course.getLanguage())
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
