import { makeUser } from '#/core/testing/makeStore'
import { alert } from '#/platform/alerts'
import { makeSession } from '#/training/session/Session'
import { endSession } from '#/training/session/sessionSteps'
import { makeLearner } from '#/training/testing/testLearner'
import type { LiveMatch } from './LiveMatch'
import { back } from './leaving'

jest.mock('#/platform/keyValueStore', () => jest.requireActual('#/storage/testing/deviceDouble'))
jest.mock('#/platform/alerts', () => ({ alert: jest.fn() }))
jest.mock('#/platform/persistentStorage', () => ({ mayLoseStorage: async () => true }))

test('a browser that may lose its storage asks once to register, after own words and after a finished match', async () => {
  const { store, course } = await makeLearner()
  const navigation = { navigate: jest.fn(), getState: jest.fn() } as never
  const questionsAfter = async (end: () => Promise<void>) => {
    jest.mocked(alert).mockClear()
    for (const _ of ['once', 'again']) {
      await end()
      await new Promise((resolve) => setTimeout(resolve, 50))
    }
    return jest.mocked(alert).mock.calls.length
  }
  const finish = { noMoreReady: () => {}, callOff: async () => {}, params: {}, store }
  const leaveMatch = (hasEnded: boolean, isForRematch: boolean) => () =>
    back({ ...finish, hasEnded } as unknown as LiveMatch, navigation, isForRematch)
  const words = { course, personalCourse: true, correctAnswersSession: 5 }

  expect(await questionsAfter(() => endSession(Object.assign(makeSession(store, navigation, {}), words)))).toBe(1)
  await store.setUser(makeUser(2))
  expect(await questionsAfter(leaveMatch(false, false))).toBe(0)
  expect(await questionsAfter(leaveMatch(true, true))).toBe(0)
  expect(await questionsAfter(leaveMatch(true, false))).toBe(1)
})
