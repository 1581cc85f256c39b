import { NavigationContainer } from '@react-navigation/native'
import { createStackNavigator } from '@react-navigation/stack'
import { act, fireEvent, render, screen } from '@testing-library/react-native'
import type { ComponentType } from 'react'
import { View } from 'react-native'
import { UserLanguageModel } from '#/core/records/UserLanguageModel'
import { makeStore } from '#/core/testing/makeStore'
import { StoreContext } from '#/core/useStore'
import { alert } from '#/platform/alerts'
import { MatchCenter } from './MatchCenter'

const mockCourse = UserLanguageModel.createFromObject({ Language: 'English', Title: 'Beginner' })
jest.mock('#/backend/sendOnlineOnly')
jest.mock('#/backend/database')
jest.mock('#/platform/alerts', () => ({ alert: jest.fn() }))
jest.mock('#/ui/people/TrikotComponent', () => ({ TrikotComponent: () => null }))
jest.mock('#/ui/pictures/Animation', () => ({ Animation: () => null }))
jest.mock('./loadCenter', () => ({ loadCenter: async () => ({ courses: [mockCourse], catalogue: [] }) }))
jest.useFakeTimers()

const Stack = createStackNavigator()
const settle = () => act(async () => jest.advanceTimersByTimeAsync(3000))
const invite = async () => {
  fireEvent.press(screen.getByRole('button', { name: 'Invite' }))
  await settle()
}

test('a failed invitation can be sent again, and a successful one closes the match centre', async () => {
  const { store } = makeStore()
  const createMatchAndInviteUser = jest.fn(async () => true)
  createMatchAndInviteUser.mockRejectedValueOnce(new Error('offline'))
  Object.assign(store, { matchService: { createMatchAndInviteUser }, isConnected: true })
  const person = { inviteUser: true, userID: 'ben', userName: 'Ben', userCharacter: '0-m-1' }
  const params = { ...person, language: 'English', title: 'Beginner' }
  render(
    <StoreContext value={store}>
      <NavigationContainer initialState={{ routes: [{ name: 'Beneath' }, { name: 'MatchCenter', params }] }}>
        <Stack.Navigator>
          <Stack.Screen name="Beneath" component={View} />
          <Stack.Screen name="MatchCenter" component={MatchCenter as ComponentType} />
        </Stack.Navigator>
      </NavigationContainer>
    </StoreContext>,
  )
  await settle()
  await invite()
  expect(alert).toHaveBeenCalledWith('Challenge failed', expect.stringContaining('Ben'), expect.anything())
  expect(store._inMatchCenter).toBe(true)

  await invite()
  expect(createMatchAndInviteUser).toHaveBeenLastCalledWith(store.user, mockCourse, 'Ben', 'ben', false)
  await settle()
  expect(alert).toHaveBeenCalledTimes(1)
  expect(screen.queryByText('Ben')).toBeNull()
  expect(store._inMatchCenter).toBe(false)
})
