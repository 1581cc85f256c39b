import { act, renderHook } from '@testing-library/react-native'
import { SponsorModel } from '#/core/records/SponsorModel'
import { TargetLanguageModel } from '#/core/records/TargetLanguageModel'
import { makeStore } from '#/core/testing/makeStore'
import { StoreContext } from '#/core/useStore'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { storeCourse } from '../addCourse'
import { useFirstCourse } from './useFirstCourse'
import { useStages } from './useStages'

jest.mock('../addCourse', () => ({ storeCourse: jest.fn(async () => {}), announceCourse: jest.fn(async () => {}) }))
jest.mock('#/placement/offerLanguageTest', () => ({ offerLanguageTest: async () => undefined }))

const courses = (titles: string[]) =>
  titles.map((title) => TargetLanguageModel.createFromObject({ language: 'English', title, available: ['de'] }))

test.each([
  ['its own course', 'Welcome', ['PIM', 'B2', 'Beginner'], 'B2'],
  ['the nearest course if that is gone', 'Welcome', ['B1', 'PIM', 'Beginner'], 'PIM'],
  ['the nearest course if the catalogue can’t be read', 'Welcome', undefined, 'PIM'],
  ['the choice of courses if it names no challenge', undefined, ['PIM', 'B2', 'Beginner'], undefined],
])('a course link leads to %s, whatever the sponsor offers', async (_, challengeWelcomeText, catalogue, taken) => {
  jest.mocked(storeCourse).mockClear()
  const read = jest.spyOn(LocalDatabaseService.prototype, 'getTargetLanguages')
  if (catalogue) read.mockResolvedValue(courses(catalogue))
  else read.mockRejectedValue(new Error('unreadable'))
  const { store } = makeStore({ content: { resetProgressAllWords: jest.fn() } })
  Object.assign(store.branchParameters, { course: { language: 'English', title: 'B2' }, challengeWelcomeText })
  const goTo = jest.fn()
  const others = { replaceBy: jest.fn(), pickAnotherCourse: jest.fn(), back: jest.fn() }
  const stages = { stage: 'PROFILE' as const, goTo, ...others }
  const offer = {
    ...{ sponsor: SponsorModel.createDummySponsor(), chosenTrikot: 0, displayLanguages: [] },
    targetLanguages: courses(['Beginner', 'PIM']),
  }
  const { result } = renderHook(() => useFirstCourse(stages, offer), {
    wrapper: ({ children }) => <StoreContext value={store}>{children}</StoreContext>,
  })
  await act(() => result.current.chooseWay('English'))
  expect(jest.mocked(storeCourse).mock.calls.map(([, course]) => course.title)).toEqual(taken ? [taken] : [])
  expect(goTo).toHaveBeenCalledWith(taken ? 'CONTENT_LOADING' : 'COURSE')
})

test('a course that can’t be loaded leads to the choice, from where going back skips the language test', () => {
  const { result } = renderHook(() => useStages(() => {}))
  const visited = ['PROFILE', 'LANGUAGE_TEST_INFO', 'LANGUAGE_TEST', 'CONTENT_LOADING'] as const
  for (const stage of visited) act(() => result.current.goTo(stage))
  act(() => result.current.pickAnotherCourse())
  expect(result.current.stage).toBe('COURSE')
  act(() => result.current.back())
  expect(result.current.stage).toBe('LANGUAGE_TEST_INFO')
})
