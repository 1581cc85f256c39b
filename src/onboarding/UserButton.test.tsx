import { fireEvent, render, screen, waitFor } from '@testing-library/react-native'
import { Alert } from 'react-native'
import { logger } from '#/core/Logger'
import { UserModel } from '#/core/records/UserModel'
import { StoreContext } from '#/core/useStore'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { testStore } from '#/ui/testing/testStore'
import { UserList } from './UserList'

jest.mock('#/ui/people/TrikotComponent', () => ({ TrikotComponent: () => null }))

test('only the first tap on a user counts, and a tap on a deleted user reloads the list', async () => {
  const database = new LocalDatabaseService(logger)
  const make = (name: string) => database.createNewUser(UserModel.createFromObject({ Name: name, Locale: 'en' }))
  const users = [await make('Ada'), await make('Bob')]
  const props = { users, colorPrimary: '#000', start: jest.fn(), reloadUsers: jest.fn() }
  const alert = jest.spyOn(Alert, 'alert').mockReturnValue()
  const list = () => (
    <StoreContext value={testStore({ logger })}>
      <UserList {...props} goToStartScreen={() => {}} goToDemo={() => {}} />
    </StoreContext>
  )
  const { unmount } = render(list())
  for (const name of ['Ada', 'Bob']) fireEvent.press(screen.getByText(name))
  await waitFor(() => expect(props.start).toHaveBeenCalled())
  expect((await database.getActiveUser()).getName()).toBe('Ada')
  unmount()

  render(list())
  await database.deleteUser(users[0].getId())
  fireEvent.press(screen.getByText('Ada'))
  await waitFor(() => expect(props.reloadUsers).toHaveBeenCalled())
  expect(alert.mock.calls[0][1]).toBe('User not found')
  expect(props.start.mock.calls.map(([user]) => user.getName())).toEqual(['Ada'])
  fireEvent.press(screen.getByText('Bob'))
  await waitFor(() => expect(props.start).toHaveBeenCalledTimes(2))
})
