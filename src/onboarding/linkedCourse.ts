import type { TargetLanguageModel } from '#/core/records/TargetLanguageModel'

interface LinkedCourse {
  language: string
  title: string
}

// biome-ignore lint/suspicious/noControlCharactersInRegex: they are what is refused
const isCourseName = (text: string) => text !== '' && !/[/\\.#$[\]\u0000-\u001f\u007f]/.test(text)

/** Links are untrusted, and what they name becomes paths. */
export const readLinkedCourse = (course: LinkedCourse | null): LinkedCourse | null =>
  course && isCourseName(course.language) && isCourseName(course.title) ? course : null

export const findNamedCourse = (courses: readonly TargetLanguageModel[], { language, title }: LinkedCourse) =>
  courses.find((course) => course.getLanguage() === language && course.getTitle() === title)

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
  catalogue: readonly TargetLanguageModel[],
  linked: LinkedCourse | null,
): TargetLanguageModel | undefined {
  if (!linked) return undefined
  const courses = catalogue.filter((course) => course.isOffered())
  const ofLanguage = courses.filter((course) => course.getLanguage() === linked.language)
  const isAdvanced = ['B2', 'B1', 'PIM'].some((level) => linked.title.includes(level))
  return (
    findNamedCourse(courses, linked) ??
    NEIGHBOURS.map((levels) =>
      ofLanguage.find((course) =>
        levels.some(([level, title]) => linked.title.includes(level) && course.getTitle().includes(title)),
      ),
    ).find((course) => course) ??
    (isAdvanced ? ofLanguage.find((course) => course.getCategory() === 'advanced') : undefined) ??
    ofLanguage[0]
  )
}
