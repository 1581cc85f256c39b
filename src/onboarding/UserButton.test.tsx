import { fireEvent, render, screen, waitFor } from '@testing-library/react-native'
import { Alert } from 'react-native'
import { logger } from '#/core/Logger'
import { UserModel } from '#/core/records/UserModel'
import { StoreContext } from '#/core/useStore'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { testStore } from '#/ui/testing/testStore'
import { UserButton } from './UserButton'

jest.mock('#/ui/people/TrikotComponent', () => ({ TrikotComponent: () => null }))

test('whoever taps on a learner that another window has deleted is told so, and gets the list as it is now', async () => {
  const user = await new LocalDatabaseService(logger).createNewUser(
    UserModel.createFromObject({ Name: 'Ada', Locale: 'en' }),
  )
  const props = { user, colorPrimary: '#000', start: jest.fn(), reloadUsers: jest.fn() }
  const alert = jest.spyOn(Alert, 'alert').mockReturnValue()
  render(
    <StoreContext value={testStore({ logger })}>
      <UserButton {...props} />
    </StoreContext>,
  )
  fireEvent.press(screen.getByText('Ada'))
  await waitFor(() => expect(props.start).toHaveBeenCalledTimes(1))

  await new LocalDatabaseService(logger).deleteUser(user.getId())
  fireEvent.press(screen.getByText('Ada'))
  await waitFor(() => expect(props.reloadUsers).toHaveBeenCalled())
  expect(alert.mock.calls[0][1]).toBe('User not found')
  expect(props.start).toHaveBeenCalledTimes(1)
})
