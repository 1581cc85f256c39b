import { SponsorModel } from '#/core/records/SponsorModel'
import { type CatalogueRow, TargetLanguageModel } from '#/core/records/TargetLanguageModel'
import { UserLanguageModel } from '#/core/records/UserLanguageModel'
import { SeedLocales } from '#/core/seeds/SeedLocales'
import { spaceFor } from './CourseDetailComponent'
import { arrangeCourses, flagOfCourseLanguage, keyOf, offerCourses } from './courseOffer'

const course = (language: string, title: string, more: Partial<CatalogueRow> = {}) =>
  TargetLanguageModel.createFromObject({ language, title, available: ['en'], community: true, version: 1, ...more })

const nothing = { locale: 'en', userLanguages: [], catalogueTopics: {}, activatedTopics: {}, fork: 'quorvo' }
const offered = (courses: TargetLanguageModel[], circumstances: object) =>
  offerCourses(courses, { ...nothing, ...circumstances }).map(keyOf)

test('offerCourses follows the sponsor’s list and the versions, or the edition if there is no list', () => {
  const courses = [
    course('Deutsch', 'Open', { version: 0 }),
    course('Deutsch', 'Professions', { community: false, feldor: true, version: 0.9 }),
    course('Deutsch', 'Turkish', { available: ['tr'] }),
    course('Deutsch', 'Unavailable', { available: undefined }),
    course('Deutsch', 'First', { ordering: -1 }),
  ]
  const list = ['Professions', 'First', 'Turkish'].map((Title) => ({ Language: 'Deutsch', Title }))
  const sponsor = (CoursesV2: typeof list) => SponsorModel.createFromObject({ SponsorID: 1, CoursesV2 }, 'en')
  expect(offered(courses, {})).toEqual(['DeutschFirst', 'DeutschOpen'])
  expect(offered(courses, { sponsor: sponsor([]) })).toEqual(['DeutschFirst', 'DeutschOpen'])
  expect(offered(courses, { fork: 't8feldor' })).toEqual(['DeutschProfessions'])
  expect(offered(courses, { sponsor: sponsor(list) })).toEqual(['DeutschFirst'])
})

test.each([
  ['no topic taken yet', {}, true],
  ['one of two topics', { Deutsch: { Trip: { a: true } } }, true],
  ['both topics', { Deutsch: { Trip: { a: true, b: true } } }, false],
  ['all at once', { Deutsch: { Trip: { __ALL__: true } } }, false],
])('a course that the user has is offered again only while it has more topics: %s', (_, activatedTopics, isOffered) => {
  const userLanguages = ['Trip', 'Whole'].map((title) => UserLanguageModel.createFromParams(1, 'Deutsch', title, 0, 0))
  const courses = [course('Deutsch', 'Trip', { category: 'topics' }), course('Deutsch', 'Whole')]
  const catalogueTopics = { DeutschTrip: { a: {}, b: {} }, DeutschWhole: { a: {} } }
  const keys = offered(courses, { userLanguages, catalogueTopics, activatedTopics })
  expect(keys).toEqual(isOffered ? ['DeutschTrip'] : [])
})

test('arrangeCourses returns one recommended course at a time, and those not recommended by level', () => {
  const sponsor = SponsorModel.createFromObject({ RecommendedCourses: ['DeutschB', 'DeutschC'] }, 'en')
  const offer = [
    course('Deutsch', 'A', { category: 'topics' }),
    course('Deutsch', 'B', { category: 'beginner' }),
    course('Deutsch', 'C', { category: 'beginner' }),
    course('Deutsch', 'D', { category: 'beginner' }),
    course('English', 'E', { category: 'beginner' }),
  ]
  const { recommendation, sections } = arrangeCourses(offer, 'Deutsch', sponsor)
  expect(recommendation).toBe(offer[1])
  expect(sections.map(({ courses }) => courses.map(keyOf))).toEqual([['DeutschD'], ['DeutschA']])
  const withoutFirst = offer.filter((each) => each !== recommendation)
  expect(arrangeCourses(withoutFirst, 'Deutsch', sponsor).recommendation).toBe(offer[2])
})

test.each([
  ['48.0 MB', 98],
  ['1.2 GB', 4],
  ['', 2],
  ['.5 MB', 2],
])('a course with the size "%s" needs %d MB of space', (size, megabytes) =>
  expect(spaceFor(size)).toBe(megabytes * 1e6),
)

test('flagOfCourseLanguage returns a flag even if the cloud has no name for the language', () => {
  const names = { Deutsch: { en: 'German' } }
  expect(['Deutsch', 'Dutch', 'Klingon'].map((name) => flagOfCourseLanguage(name, names))).toEqual([
    ...[SeedLocales.de?.image, SeedLocales.nl?.image, ''],
  ])
})
