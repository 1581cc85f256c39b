import { act, render, screen } from '@testing-library/react-native'
import { Provider } from 'react-redux'
import { UserLanguageModel } from '#/core/records/UserLanguageModel'
import { makeStore } from '#/core/store/testStore'
import { StoreContext } from '#/core/useStore'
import { HomePopups } from './HomePopups'

jest.mock('#/training/MilestonePopup', () => {
  const { Text } = jest.requireActual('react-native')
  return { MilestonePopup: ({ milestone }: { milestone: string }) => <Text>{milestone}</Text> }
})

test('goals are looked for in courses that come after the home', async () => {
  const { store } = makeStore()
  const reached: string[] = []
  const milestonesService = {
    checkAndSetReachedMilestones: async (_: string, title: string) => void reached.push(title),
    getReachedMilestoneByAction: async () => reached[0],
  }
  Object.assign(store, { milestonesService })
  const { dispatch } = store.stateContainer
  dispatch({ type: 'SET_LOADING_COURSES_ASYNC', loadingCourses: true })
  render(
    <StoreContext value={store}>
      <Provider store={store.stateContainer}>
        <HomePopups navigation={{} as never} />
      </Provider>
    </StoreContext>,
  )
  await act(async () => {})
  const course = UserLanguageModel.createFromObject({ Language: 'English', Title: 'Basic' })
  await act(async () => {
    dispatch({ type: 'SET_USER_COURSES_ASYNC', userCourses: [course] })
    dispatch({ type: 'SET_LOADING_COURSES_ASYNC', loadingCourses: false })
  })
  expect(screen.getByText('Basic')).toBeTruthy()
})
