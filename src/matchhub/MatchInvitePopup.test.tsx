import { NavigationContainer } from '@react-navigation/native'
import { createStackNavigator } from '@react-navigation/stack'
import { act, fireEvent, render, screen } from '@testing-library/react-native'
import type { ComponentType } from 'react'
import { View } from 'react-native'
import { MatchInviteModel } from '#/core/records/MatchInviteModel'
import { UserLanguageModel } from '#/core/records/UserLanguageModel'
import { makeStore } from '#/core/testing/makeStore'
import { StoreContext } from '#/core/useStore'
import { alert } from '#/platform/alerts'
import { MatchInvitePopup } from './MatchInvitePopup'

jest.mock('#/backend/sendOnlineOnly')
jest.mock('#/backend/database')
jest.mock('#/platform/alerts', () => ({ alert: jest.fn() }))
jest.mock('#/ui/people/TrikotComponent', () => ({ TrikotComponent: () => null }))
jest.mock('#/match/matchConditions', () => ({
  courseForInvite: async () => mockCourse,
  requireConnection: async () => true,
}))
const mockCourse = new UserLanguageModel()
jest.useFakeTimers()

const inviteOf = (name: string, inviteTime: number) =>
  MatchInviteModel.createFromObject({
    match: { homeUser: { userID: name, userName: name }, eventPairKey: name },
    ...{ matchId: name, inviteTime, inviterUserType: 'homeUser' },
  })
const Stack = createStackNavigator()
const settle = () => act(async () => jest.advanceTimersByTimeAsync(1500))
const press = async (name: string) => {
  fireEvent.press(screen.getAllByRole('button', { name })[0])
  await settle()
}

test('MatchInvitePopup shows open invitations only if no opponent waits, and stays open until none is left', async () => {
  const { store } = makeStore()
  const matchService = {
    acceptMatchInvite: jest.fn(async () => Promise.reject(new Error('Somebody else was quicker'))),
    declineSingleMatchInvite: jest.fn(async () => {}),
  }
  Object.assign(store, { matchService })
  jest.spyOn(store.logger, 'logWarning').mockImplementation(() => {})
  const activeUserCourse = { userLanguage: new UserLanguageModel(), targetLanguage: {} }
  store.stateContainer.dispatch({ type: 'SET_ACTIVE_USER_COURSE_ASYNC', activeUserCourse } as never)
  const [anna, ben, cleo] = [inviteOf('Anna', 1), inviteOf('Ben', 2), inviteOf('Cleo', 3)]
  store.matchInvites = { invites: { anna, ben }, nowReady: { cleo } }
  const change = async (invites: typeof store.matchInvites) => {
    store.matchInvites = invites
    act(() => store.callRefreshMatchInviteFunction())
    await settle()
  }

  render(
    <StoreContext value={store}>
      <NavigationContainer initialState={{ routes: [{ name: 'Beneath' }, { name: 'MatchInvitePopup' }] }}>
        <Stack.Navigator>
          <Stack.Screen name="Beneath" component={View} />
          <Stack.Screen name="MatchInvitePopup" component={MatchInvitePopup as ComponentType} />
        </Stack.Navigator>
      </NavigationContainer>
    </StoreContext>,
  )
  await settle()
  expect(screen.queryByText('Anna')).toBeNull()
  await change({ invites: { anna, ben }, nowReady: {} })
  expect(screen.getAllByText(/^(Anna|Ben)$/).map(({ props }) => props.children)).toEqual(['Ben', 'Anna'])

  await press('OK')
  expect(matchService.acceptMatchInvite).toHaveBeenCalledWith(ben, 'INVITES', mockCourse)
  expect(alert).toHaveBeenCalledTimes(1)
  expect([store._inMatchCenter, store._popupOpen]).toEqual([false, true])

  await press('No, thanks!')
  expect(matchService.declineSingleMatchInvite).toHaveBeenCalledWith(ben, 'INVITES')
  await change({ invites: { anna }, nowReady: {} })
  expect(screen.getByText('Anna')).toBeTruthy()
  await change({ invites: {}, nowReady: {} })
  expect(screen.queryByText('DuzuDuver invitation')).toBeNull()
  expect(store._popupOpen).toBe(false)
})
