import documents from '../../../local-cloud/content/documents.json'
import { catalogueRows } from '../commons/catalogueRows'
import { SEEDED_COURSES } from '../commons/seeding'
import displayNames from './SeedCoursesDisplayNamesTranslations.json'
import titles from './SeedCoursesTitlesTranslations.json'
import sponsors from './SeedSponsors.json'
import jerseys from './SeedSponsorTrikots.json'
import catalogue from './SeedTargetLanguages.json'
import topics from './SeedTargetLanguagesTopics.json'

test('every course of the shipped catalogue is in the local cloud and has a name', () => {
  for (const course of catalogue) {
    const key = `${course.language}${course.title}`
    expect((documents.Courses as Record<string, object>)[key]).toMatchObject({
      ...course,
      available: expect.arrayContaining(course.available),
    })
    expect(Object.keys(displayNames)).toContain(key)
    expect(Object.keys(titles)).toContain(course.title)
  }
  expect(catalogue[0]).toMatchObject({ language: 'Deutsch', title: 'Beginner', items: 372, version: 3.7 })
  expect(catalogue[0].available).toHaveLength(36)
  expect(catalogueRows(catalogue as object[])).toHaveLength(SEEDED_COURSES)
})

test('the shipped list of topics is complete', () => {
  const { Version, ...courses } = topics
  const counts = Object.values(courses).map((course) => Object.keys(course).length)
  const ofLanguage = (name: string) => Object.keys(courses).filter((key) => key.startsWith(name)).length
  expect([Version, ofLanguage('English'), ofLanguage('Deutsch'), ofLanguage('Japanese')]).toEqual([91, 41, 18, 1])
  expect([Math.min(...counts), Math.max(...counts), counts.reduce((sum, count) => sum + count)]).toEqual([1, 84, 598])
})

test('every shipped sponsor has jerseys, and the default one hasn’t expired', () => {
  expect(Object.keys(jerseys)).toEqual(Object.keys(sponsors))
  expect(Object.keys(sponsors)).toEqual(expect.arrayContaining(['0', '114', '99999', '100005']))
  expect(sponsors[0].ExpirationDate).toBeGreaterThan(Date.now())
  expect([jerseys[0].m.length, jerseys[0].w.length, jerseys[114].w.length]).toEqual([7, 4, 6])
})
