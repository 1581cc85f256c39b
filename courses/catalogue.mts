import type { Entry } from './courseFiles.mts'
import type { Course } from './courses.mts'
import { describeFilm } from './films.mts'
import { sizeOf } from './lib/output.mts'
import { coursePicture, logoOfPublisher } from './sponsors.mts'

/** A course as the catalogue lists it: a document of the cloud and a row of the app's seed data. */
export function catalogueEntry(
  course: Course,
  entries: Entry[],
  files: Record<'WordsPath' | 'ImagesPath' | 'SoundsPath', string>,
) {
  const { WordsPath, ImagesPath, SoundsPath } = files
  const megabytes = [WordsPath, ImagesPath, SoundsPath].reduce((sum, path) => sum + sizeOf(path), 0) / 1e6
  return {
    language: course.language,
    title: course.title,
    available: course.available,
    version: course.version,
    lastModified: course.lastModified,
    category: course.category,
    items: entries.length,
    ordering: course.ordering,
    image: coursePicture(course),
    size: course.size ?? `${megabytes.toFixed(1)} MB`,
    community: course.category !== 'business',
    feldor: course.feldor,
    topics: course.inTopics,
    subtopics: true,
    topicImages: course.inTopics,
    subtopicImages: true,
    description: course.description,
    ...(course.publisher && { publisherLogo: logoOfPublisher(course) }),
  }
}

export const documentOf = ({ code, monoLingual, choosesWords, preview }: Course, entry: object) => ({
  ...entry,
  ...(preview && { videoURI: describeFilm(code).path }),
  ...(monoLingual && { monoLingual }),
  ...(choosesWords && { manualWordsSelection: true }),
})
