import { NavigationContainer } from '@react-navigation/native'
import { createStackNavigator } from '@react-navigation/stack'
import { fireEvent, render, screen, waitFor } from '@testing-library/react-native'
import type { ComponentType } from 'react'
import { StoreContext } from '#/core/useStore'
import { TrainingSuccess, withoutLevel } from './TrainingSuccess'
import { LocalDatabaseService, makeLearner, service } from './testing/testLearner'

jest.mock('#/platform/keyValueStore', () => jest.requireActual('#/storage/testing/deviceDouble'))
jest.mock('#/ui/pictures/Animation', () => ({ Animation: () => null }))

const Stack = createStackNavigator()

test.each([
  ['German 1 - Beginner', 'German - Beginner'],
  ['English B2', 'English B2'],
  ['English B2 - Advanced', 'English B2 - Advanced'],
  ['French: 1,300 words', 'French: 1,300 words'],
])('withoutLevel turns "%s" into "%s"', (name, shown) => expect(withoutLevel(name)).toBe(shown))

test('the success screen shows and can be left even if some of its data can’t be read', async () => {
  const { store, course, words } = await makeLearner()
  for (const word of words.slice(0, 4)) await service.setWordProgress(1, 'English', 'Basic', word, true, true)
  await service.setDeactivatedForWords(1, 'EnglishBasic', words.slice(0, 1), true, false)
  const broken = () => Promise.reject(new Error('broken'))
  jest.spyOn(LocalDatabaseService.prototype, 'getSkills').mockImplementation(broken)
  jest.spyOn(LocalDatabaseService.prototype, 'getNumberAllWords').mockImplementation(broken)
  const logEvent = jest.spyOn(store.logger, 'logEvent')
  const backToStartScreen = jest.fn()
  render(
    <StoreContext value={store}>
      <NavigationContainer>
        <Stack.Navigator>
          <Stack.Screen
            name="TrainingSuccess"
            component={TrainingSuccess as ComponentType}
            initialParams={{
              ...{ course: course.userLanguage, correctAnswers: 3, rankingPoints: 0 },
              ...{ showTrainingReminder: false, backToStartScreen },
            }}
          />
        </Stack.Navigator>
      </NavigationContainer>
    </StoreContext>,
  )
  await screen.findByText(/tomorrow: 3\./)
  expect(screen.getAllByText(/^\+/).map(({ props }) => props.children)).toEqual(['+3'])
  const events = () => logEvent.mock.calls.map(([name]) => name)
  await waitFor(() => expect(events()).toContain('v2_training_session_completed'))
  fireEvent.press(screen.getByText('Finish training'))
  expect(backToStartScreen).toHaveBeenCalledTimes(1)
})
