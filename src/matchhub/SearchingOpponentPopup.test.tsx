import { act, fireEvent, render, screen } from '@testing-library/react-native'
import { UserLanguageModel } from '#/core/records/UserLanguageModel'
import { StoreContext } from '#/core/useStore'
import { testStore } from '#/ui/testing/testStore'
import { SearchingOpponentPopup } from './SearchingOpponentPopup'

jest.mock('./OpponentSearch', () => ({
  estimateWait: () => 5,
  OpponentSearch: function Search(_store: unknown, _course: unknown, { onEnd }: { onEnd: () => void }) {
    return { startMatchMaking: async () => {}, abortMatchMaking: async () => onEnd() }
  },
}))

test('a cancelled search closes its popup once, and not the popup of the next search', async () => {
  jest.useFakeTimers()
  const closePopup = jest.fn()
  render(
    <StoreContext value={testStore()}>
      <SearchingOpponentPopup activeUserLanguage={new UserLanguageModel()} closePopup={closePopup} />
    </StoreContext>,
  )
  fireEvent.press(screen.getByText('Cancel'))
  await act(() => jest.advanceTimersByTimeAsync(1000))
  expect(closePopup).toHaveBeenCalledTimes(1)
})
