import type { TargetLanguageModel } from '#/core/records/TargetLanguageModel'
import type { LanguageTestModel } from './LanguageTestModel'

/** The course that a number of right answers leads to; of several, the last in the catalogue's order. */
export function recommendCourse(
  test: LanguageTestModel,
  score: number,
  courses: readonly TargetLanguageModel[],
): TargetLanguageModel | undefined {
  const starts = test.getStartpoints() ?? []
  const titles = starts.flatMap((start, band) => {
    const end = starts[band + 1] ?? Number.POSITIVE_INFINITY
    return score >= start && score < end ? (test.getCourseTitles()?.[band] ?? []) : []
  })
  return courses.findLast((course) => course.isOffered() && titles.includes(course.getTitle()))
}
