import { AppConfig } from '#/core/AppConfig'
import { COURSE_CATEGORIES } from '#/core/courseCategories'
import { isSameCourse } from '#/core/isSameCourse'
import { LanguageTables } from '#/core/LanguageTables'
import type { SponsorModel } from '#/core/records/SponsorModel'
import type { TargetLanguageModel } from '#/core/records/TargetLanguageModel'
import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import { SeedLocales } from '#/core/seeds/SeedLocales'
import { flagOfLanguage } from '#/ui/courses/flagOfLanguage'

/** A course that a learner has decided on. */
export interface ChosenCourse {
  language: string
  title: string
}

interface Circumstances {
  /** Of the interface. */
  locale: string
  sponsor?: SponsorModel
  userLanguages: readonly UserLanguageModel[]
  /** By course, the keys of its topics. */
  catalogueTopics: Readonly<Record<string, object | undefined>>
  /** By course language, title and topic. */
  activatedTopics: Readonly<Record<string, Readonly<Record<string, Readonly<Record<string, boolean>>>>>>
  fork?: string
}

/** Versions up to this one are drafts that no sponsor's learner sees. */
const LAST_DRAFT = 0.9

const ALL_TOPICS = '__ALL__'

export const keyOf = (course: TargetLanguageModel) => course.getLanguage() + course.getTitle()

/** The courses of the catalogue that a learner may take, or has taken without all of their topics; in its order. */
export function offerCourses(catalogue: readonly TargetLanguageModel[], circumstances: Circumstances) {
  const { locale, sponsor, userLanguages, catalogueTopics, activatedTopics, fork = AppConfig.FORK } = circumstances
  const ofSponsor = sponsor?.getCourses() ?? []

  const isOpen = (course: TargetLanguageModel) => {
    if (ofSponsor.length > 0)
      return (
        course.getVersion() > LAST_DRAFT &&
        ofSponsor.some(({ Language, Title }) => Language === course.getLanguage() && Title === course.getTitle())
      )
    if (fork === AppConfig.FORKS.QUORVO) return course.isCommunity()
    return fork === AppConfig.FORKS.FELDOR && course.isFeldor()
  }
  const isTaken = (course: TargetLanguageModel) => userLanguages.some((taken) => isSameCourse(taken, course))
  const hasMoreTopics = (course: TargetLanguageModel) => {
    const topics = catalogueTopics[keyOf(course)]
    if (course.getCategory() !== 'topics' || !topics) return false
    const activated = activatedTopics[course.getLanguage()]?.[course.getTitle()]
    return !activated || (!activated[ALL_TOPICS] && Object.keys(topics).some((topic) => !activated[topic]))
  }
  return catalogue
    .filter((course) => course.getAvailable()?.includes(locale))
    .filter((course) => isOpen(course) && (!isTaken(course) || hasMoreTopics(course)))
    .sort((one, other) => one.getOrdering() - other.getOrdering())
}

export const languagesOf = (courses: readonly TargetLanguageModel[]) => [
  ...new Set(courses.map((course) => course.getLanguage())),
]

/**
 * The offered courses of a language as its page lists them: one that the sponsor recommends, and by their level those that
 * it doesn't. The next recommended course follows once the first one is taken.
 */
export function arrangeCourses(offer: readonly TargetLanguageModel[], language: string, sponsor?: SponsorModel) {
  const recommended = sponsor?.getRecommendedCourses() ?? []
  const ofLanguage = offer.filter((course) => course.getLanguage() === language)
  const others = ofLanguage.filter((course) => !recommended.includes(keyOf(course)))
  return {
    recommendation: ofLanguage.find((course) => recommended.includes(keyOf(course))),
    sections: COURSE_CATEGORIES.map(([category, heading]) => ({
      heading,
      courses: others.filter((course) => course.getCategory() === category),
    })).filter(({ courses }) => courses.length > 0),
  }
}

/** The picture of a course language's flag, by the language's English name or its own; '' when there is none. */
export function flagOfCourseLanguage(
  language: string,
  names: Readonly<Record<string, { en?: string } | undefined>> | null,
) {
  const english = names?.[language]?.en
  const named = english && Object.values(SeedLocales).find((locale) => locale?.labelEn === english)?.image
  return named || flagOfLanguage(LanguageTables.LLONGTOL[language])
}
