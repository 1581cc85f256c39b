import { act, fireEvent, render, screen } from '@testing-library/react-native'
import { Provider } from 'react-redux'
import { TargetLanguageModel } from '#/core/records/TargetLanguageModel'
import { UserLanguageModel } from '#/core/records/UserLanguageModel'
import { makeStore, makeUser } from '#/core/store/testStore'
import { StoreContext } from '#/core/useStore'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { service } from '#/storage/testService'
import { CourseOverview } from './CourseOverview'

jest.mock('#/platform/files')
jest.mock('#/ui/useBackKey', () => ({ useBackKey: () => {} }))
jest.mock('./useHomeStart', () => ({ useHomeStart: () => {} }))
jest.mock('./CourseHeader', () => ({ CourseHeader: () => null, NoActiveCourse: () => null }))
jest.useFakeTimers()

const settle = () => act(async () => jest.advanceTimersByTimeAsync(1500))
const common = { languageTitle: 'EnglishBasic', lastModified: 1, ordering: 1 }

test('after a training the home shows the subtopics among which it was; the way back leads to the topics, and news stay there', async () => {
  await service.updateTopics([{ ...common, id: 'food', name: { default: 'Food' } } as never])
  await service.updateSubtopics([{ ...common, id: 'fruit', topicId: 'food', name: { default: 'Fruit' } } as never])
  const { store } = makeStore()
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
    const course = { language: 'English', title: 'Basic', topics: true, subtopics: true }
    const activeUserCourse = { userLanguage, targetLanguage: TargetLanguageModel.createFromObject(course) }
    dispatch({ type: 'SET_ACTIVE_USER_COURSE_ASYNC', activeUserCourse } as never)
  }
  loadCourse()
  const navigation = { addListener: () => () => {} } as never
  render(
    <StoreContext value={store}>
      <Provider store={store.stateContainer}>
        <CourseOverview navigation={navigation} route={undefined as never} />
      </Provider>
    </StoreContext>,
  )
  await settle()
  expect(screen.getByText('Food')).toBeTruthy()
  expect(screen.queryByText('Fruit')).toBeNull()

  await new AsyncStorageService().setCurrentSubtopicForCourse(1, 'English', 'Basic', 'fruit')
  loadCourse()
  await settle()
  expect(screen.getByText('Fruit')).toBeTruthy()
  // A jersey or a league makes a new record of the same learner.
  store.user = makeUser(1)
  fireEvent.press(screen.getByRole('button', { name: 'Back' }))
  await settle()
  expect(screen.queryByText('Fruit')).toBeNull()
  expect(screen.getByText('Food')).toBeTruthy()

  act(takeNews)
  await settle()
  expect(screen.queryByText('Fruit')).toBeNull()
})
