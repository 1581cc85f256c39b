import { render, waitFor } from '@testing-library/react-native'
import { StoreContext } from '#/core/useStore'
import { TrainingSessionManager } from './TrainingSessionManager'
import { makeLearner, makeSubtopic } from './testing/testLearner'

jest.mock('#/platform/keyValueStore', () => jest.requireActual('#/storage/testing/deviceDouble'))

test('a training that is left while its words are being chosen doesn’t open later', async () => {
  const { store } = await makeLearner([makeSubtopic('a', [1, 20])])
  function open() {
    const navigate = jest.fn()
    const listeners: Record<string, () => void> = {}
    const addListener = (event: string, listener: () => void) => {
      listeners[event] = listener
      return () => {}
    }
    const navigation = { navigate, addListener }
    render(
      <StoreContext value={store}>
        <TrainingSessionManager navigation={navigation as never} route={{ params: {} } as never} />
      </StoreContext>,
    )
    return { navigate, goBack: () => listeners.beforeRemove() }
  }
  const left = open()
  left.goBack()
  const { navigate } = open()
  await waitFor(() => expect(navigate).toHaveBeenCalledWith('IntroTraining', expect.anything()))
  expect(left.navigate).not.toHaveBeenCalled()
})
