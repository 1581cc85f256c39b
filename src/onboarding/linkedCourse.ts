import type { TargetLanguageModel } from '#/core/records/TargetLanguageModel'

/** What a link's title contains, and what the title of a course a level below does; then two levels below. */
const NEIGHBOURS: [level: string, title: string][][] = [
  [
    ['B2', 'B1'],
    ['B1', 'PIM'],
    ['PIM', 'Intermediate'],
  ],
  [
    ['B2', 'PIM'],
    ['B1', 'Intermediate'],
  ],
]

/** The course that a link recommends, or the nearest one of its language that the catalogue has. */
export function findLinkedCourse(
  courses: readonly TargetLanguageModel[],
  linked: { language: string; title: string } | null,
): TargetLanguageModel | undefined {
  if (!linked) return undefined
  const ofLanguage = courses.filter((course) => course.getLanguage() === linked.language)
  const isAdvanced = ['B2', 'B1', 'PIM'].some((level) => linked.title.includes(level))
  return (
    ofLanguage.find((course) => course.getTitle() === linked.title) ??
    NEIGHBOURS.map((levels) =>
      ofLanguage.find((course) =>
        levels.some(([level, title]) => linked.title.includes(level) && course.getTitle().includes(title)),
      ),
    ).find((course) => course) ??
    (isAdvanced ? ofLanguage.find((course) => course.getCategory() === 'advanced') : undefined) ??
    ofLanguage[0]
  )
}
