import { UserLanguageModel } from '#/core/records/UserLanguageModel'
import { makeStore } from '#/core/testing/makeStore'
import { popUp } from '#/core/waitingPopups'
import { showReachedGoal } from './showReachedGoal'

jest.mock('#/core/waitingPopups', () => ({ popUp: jest.fn(), withdraw: jest.fn() }))

test('showReachedGoal waits until the courses are loaded before it looks for reached goals', async () => {
  const { store } = makeStore()
  const reached: string[] = []
  const milestonesService = {
    checkAndSetReachedMilestones: async (_: string, title: string) => void reached.push(title),
    getReachedMilestoneByAction: async () => reached[0],
  }
  Object.assign(store, { milestonesService })
  const { dispatch } = store.stateContainer
  dispatch({ type: 'SET_LOADING_COURSES_ASYNC', loadingCourses: true })
  const isDone = showReachedGoal({ store })
  const course = UserLanguageModel.createFromObject({ Language: 'English', Title: 'Basic' })
  dispatch({ type: 'SET_USER_COURSES_ASYNC', userCourses: [course] })
  dispatch({ type: 'SET_LOADING_COURSES_ASYNC', loadingCourses: false })
  await isDone
  expect(popUp).toHaveBeenCalledWith(expect.objectContaining({ parameters: { milestone: 'Basic' } }))
})
