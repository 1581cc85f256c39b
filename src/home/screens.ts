import type { SubtopicModel } from '#/core/records/SubtopicModel'
import type { Screens } from '#/core/routes'
import type { ActiveCourse } from '#/core/state/actions'
import type { Closable } from '#/core/waitingPopups'
import type { CourseSubtopic } from '#/training/topics/subtopic'
import type { QualitySurveyProps } from './QualitySurvey'

declare module '#/core/routes' {
  interface ScreenParameters {
    CourseOverview: undefined
    NavigateableSurveyPopup: Omit<QualitySurveyProps, 'closePopUp'> & Closable
    CourseList: { currentCourseChangeable?: boolean } | undefined
    SubtopicGlossary: {
      course: ActiveCourse
      /** The list opens at its words. */
      subtopic: CourseSubtopic
      /** All of its topic. */
      allSubtopics: readonly CourseSubtopic[]
      topicId?: string
    }
    SubtopicDetails: {
      subtopic: SubtopicModel
      /** In the list it was chosen from, from 1. */
      subtopicPosition: number
    }
  }
}

export const homeScreens = {
  NavigateableSurveyPopup: () => import('./QualitySurvey').then((module) => module.NavigateableSurveyPopup),
  CourseOverview: () => import('./CourseOverview').then((module) => module.CourseOverview),
  CourseList: () => import('./CourseList').then((module) => module.CourseList),
  CourseListDrawer: () => import('./CourseList').then((module) => module.CourseListDrawer),
  SubtopicGlossary: () => import('./SubtopicGlossary').then((module) => module.SubtopicGlossary),
  SubtopicDetails: () => import('./SubtopicDetails').then((module) => module.SubtopicDetails),
} satisfies Screens
