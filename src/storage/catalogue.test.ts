import type { CatalogueRow } from '#/core/records/TargetLanguageModel'
import type { SubtopicRow, TopicRow } from './catalogue'
import { service } from './testing/testService'

const course = (title: string, ordering: number, fields: Partial<CatalogueRow> = {}) =>
  ({ language: 'English', title, ordering, version: 1, items: 10, ...fields }) as CatalogueRow

test('updateTargetLanguages replaces only the courses that it is given', async () => {
  await service.updateTargetLanguages([course('A', 3), course('B', 1, { community: true })])
  await service.updateTargetLanguages([course('A', 2, { version: 2 })])
  const titles = async (isCommunity: boolean) =>
    (await service.getTargetLanguages(isCommunity)).map((each) => [each.getTitle(), each.getVersion()])
  expect(await titles(false)).toEqual([
    ['B', 1],
    ['A', 2],
  ])
  expect(await titles(true)).toEqual([['B', 1]])
  expect(await service.getTargetLanguageWordsCount('English', 'A')).toBe(10)

  const unknown = await service.getTargetLanguage('English', 'C')
  expect([unknown.getTitle(), unknown.getVersion(), unknown.getItems(), unknown.getOrdering()]).toEqual([
    'C',
    -1,
    -1,
    0,
  ])
  expect(unknown.getDescription('de')).toBe('')
  expect(await service.getTargetLanguageWordsCount('English', 'C')).toBe(0)
})

test('topics and subtopics are replaced by id and removed when outdated', async () => {
  const content = (id: string, ordering: number, lastModified: number, fields: object = {}) =>
    ({
      id,
      ordering,
      lastModified,
      languageTitle: 'EnglishA',
      topicId: '',
      name: { default: id },
      ...fields,
    }) as TopicRow & SubtopicRow
  expect(await service.updateTopics([])).toBe(0)
  expect(await service.updateTopics([content('t1', 2, 5), content('t2', 1, 7)])).toBe(7)
  expect(await service.updateTopics([content('t2', 0, 9, { outdated: true }), content('t1', 2, 8)])).toBe(9)
  expect(await service.getTopics('EnglishA')).toMatchObject([{ id: 't1', lastModified: 8 }])
  expect(await service.getTopic('t2')).toBeUndefined()

  await service.updateSubtopics([1, 2, 3].map((place) => content(`s${place}`, -place, 1, { topicId: `t${place % 2}` })))
  expect((await service.getSubtopics('EnglishA', 't1')).map(({ id }) => id)).toEqual(['s3', 's1'])
  expect(await service.getSubtopics('EnglishA')).toHaveLength(3)
  expect((await service.getSubtopic('s2'))?.topicId).toBe('t0')
})

test('getMilestones filters by action, course and sponsor', async () => {
  const rows = [
    { MilestoneId: 1, Action: 'Ticker', SponsorId: 0, CourseLanguage: 'English', CourseTitle: 'A' },
    { MilestoneId: 2, Action: 'Ticker', SponsorId: 4 },
  ]
  await expect(service.saveMilestones(rows)).rejects.toMatchObject({ code: 2010 })
  const find = async (...conditions: Parameters<typeof service.getMilestones>) =>
    (await service.getMilestones(...conditions)).map((milestone) => milestone.getMilestoneId())
  expect(await find()).toEqual([])
  await service.saveMilestones(rows)
  expect(await find('Ticker', '', null, 0)).toEqual([1, 2])
  expect(await find(undefined, undefined, undefined, 4)).toEqual([2])
  expect(await find('Ticker', 'English', 'A')).toEqual([1])
  await service.deleteMilestones()
  expect(await find()).toEqual([])
})

test('packages remember that they were downloaded until there is a new list', async () => {
  const save = () => service.saveAvailableCoursePackages('English', 'A', 'images', { 2: 'b', 1: 'a', 3: '' })
  const packages = async () =>
    (await service.getDownloadablePackages('English', 'A', 'images')).map((each) => [each.PackageName, each.Downloaded])
  expect(await packages()).toEqual([])
  await save()
  await service.markPackageAsDownloaded('English', 'A', '2', 'images')
  expect(await packages()).toEqual([
    ['1', false],
    ['2', true],
  ])
  await save()
  expect(await packages()).toEqual([
    ['1', false],
    ['2', false],
  ])
})
