import { useEffect, useState } from 'react'
import { useSelector } from 'react-redux'
import { TranslationsHelper } from '#/content/TranslationsHelper'
import { isPersonalCourse } from '#/core/courseTitle'
import { SkillsModel } from '#/core/records/SkillsModel'
import type { TargetLanguageModel } from '#/core/records/TargetLanguageModel'
import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import { SeedLocales } from '#/core/seeds/SeedLocales'
import type { AppState } from '#/core/state/stateContainer'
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

/** What the learner has reached in the courses of collected words, by title. These have no topics to count by. */
function usePersonalSkills() {
  const { logger, user } = useStore()
  const courses = useSelector((state: AppState) => state.userCourses.userCourses)
  const [skills, setSkills] = useState<Record<string, SkillsModel>>({})
  useEffect(() => {
    const database = new LocalDatabaseService(logger)
    const count = async (course: UserLanguageModel) => {
      const [language, title] = [course.getLanguage(), course.getTitle()]
      const units = [...(await database.getSubtopicProgressFromWords(user.getId(), language, title)).values()]
      const sum = (points: number[]) => points.reduce((total, some) => total + some, 0)
      const [gained, total] = [units.map((unit) => unit.getSkill()), units.map((unit) => unit.getMaxSkill())]
      return [language + title, SkillsModel.createFromParams(sum(gained), sum(total))] as const
    }
    Promise.all(courses.filter(isPersonal).map(count)).then(
      (counted) => setSkills(Object.fromEntries(counted)),
      (error) => logger.logWarning(error),
    )
  }, [courses, logger, user])
  return skills
}

/** What the card of each of the learner's courses shows. */
export function useCourseCards() {
  const { logger, downloader } = useStore()
  const translations = useStore((store) => store.coursesTranslations)
  const personalSkills = usePersonalSkills()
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
    const skills = personalSkills[course.getLanguage() + course.getTitle()] ?? course.getSkills()
    return {
      image: pictureOf(course),
      title: nameOf(course),
      progress: skills.getGainedPoints(),
      maxProgress: skills.getTotalPoints(),
    }
  }
  return { catalogue, nameOf, cardOf }
}
