import { NavigationContext } from '@react-navigation/native'
import { act, fireEvent, render, screen } from '@testing-library/react-native'
import { Provider } from 'react-redux'
import { TargetLanguageModel } from '#/core/records/TargetLanguageModel'
import { UserLanguageModel } from '#/core/records/UserLanguageModel'
import { makeStore, makeUser } from '#/core/testing/makeStore'
import { StoreContext } from '#/core/useStore'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { service } from '#/storage/testing/testService'
import { CourseOverview } from './CourseOverview'

jest.mock('#/platform/files')
jest.mock('#/ui/useBackKey', () => ({ useBackKey: () => {} }))
jest.mock('./useHomeStart', () => ({ useHomeStart: () => {} }))
jest.mock('./CourseHeader', () => ({ CourseHeader: () => null, NoActiveCourse: () => null }))
jest.useFakeTimers()

const settle = () => act(async () => jest.advanceTimersByTimeAsync(1500))
const common = { languageTitle: 'EnglishBasic', lastModified: 1, ordering: 1 }

const storeTopics = (name = 'Food') =>
  service.updateTopics([{ ...common, id: 'food', name: { default: name } } as never])

/** The home of a user whose only course has so many words, by the catalogue. */
async function open(items = 0, content: object = {}) {
  const { store } = makeStore({ content })
  store.user = makeUser(1)
  const { dispatch } = store.stateContainer
  const setLoading = (loadingCourses: boolean) =>
    act(() => dispatch({ type: 'SET_LOADING_COURSES_ASYNC', loadingCourses } as never))
  const loadCourse = () => {
    setLoading(true)
    act(takeNews)
    setLoading(false)
  }
  const takeNews = () => {
    const userLanguage = UserLanguageModel.createFromObject({ Language: 'English', Title: 'Basic' })
    const course = { language: 'English', title: 'Basic', topics: true, subtopics: true, items }
    const activeUserCourse = { userLanguage, targetLanguage: TargetLanguageModel.createFromObject(course) }
    dispatch({ type: 'SET_ACTIVE_USER_COURSE_ASYNC', activeUserCourse } as never)
  }
  loadCourse()
  const navigation = { isFocused: () => true, addListener: () => () => {} } as never
  render(
    <StoreContext value={store}>
      <NavigationContext value={navigation}>
        <Provider store={store.stateContainer}>
          <CourseOverview navigation={navigation} route={undefined as never} />
        </Provider>
      </NavigationContext>
    </StoreContext>,
  )
  await settle()
  return { store, loadCourse, takeNews }
}

test('after a training, the home shows the subtopics around it, and going back leads to the topics', async () => {
  await storeTopics()
  await service.updateSubtopics([{ ...common, id: 'fruit', topicId: 'food', name: { default: 'Fruit' } } as never])
  const { store, loadCourse, takeNews } = await open()
  expect(screen.getByText('Food')).toBeTruthy()
  expect(screen.queryByText('Fruit')).toBeNull()

  await new AsyncStorageService().setCurrentSubtopicForCourse(1, 'English', 'Basic', 'fruit')
  loadCourse()
  await settle()
  expect(screen.getByText('Fruit')).toBeTruthy()
  // A newer version of the course has another name for the topic.
  await storeTopics('Meals')
  act(takeNews)
  await settle()
  expect(screen.getByText('Meals')).toBeTruthy()
  expect(screen.getByText('Fruit')).toBeTruthy()
  // A jersey or a league makes a new record of the same learner.
  store.user = makeUser(1)
  fireEvent.press(screen.getByRole('button', { name: 'Back' }))
  await settle()
  expect(screen.queryByText('Fruit')).toBeNull()
  expect(screen.getByText('Meals')).toBeTruthy()

  act(takeNews)
  await settle()
  expect(screen.queryByText('Fruit')).toBeNull()
})

test('a course whose download was interrupted can be loaded again on the home, and then shows', async () => {
  const loadCoursesInitially = jest.fn().mockRejectedValueOnce(new Error('no connection'))
  const { store, takeNews } = await open(1, {
    loadCoursesInitially,
    loadMilestones: async () => {},
    syncTopicsAndSubtopics: () => storeTopics(),
    addProgressAllWordsWatcher: () => {},
    removeProgressAllWordsWatcher: () => {},
    removeErrorWatcher: () => {},
  })
  const showCourses = jest.spyOn(store, 'showCourses').mockImplementation(() => act(takeNews))
  expect(screen.getByText('Loading course')).toBeTruthy()
  expect(screen.queryByText('Start training')).toBeNull()

  loadCoursesInitially.mockImplementation(() => service.updateWords('English', 'Basic', [{ ID: 1, Word: 'apple' }]))
  fireEvent.press(screen.getByRole('button', { name: 'Tap to try again' }))
  await settle()
  await settle()
  expect(showCourses).toHaveBeenCalledTimes(1)
  expect(screen.getByText('Food')).toBeTruthy()
})
