import { act, fireEvent, render, screen } from '@testing-library/react-native'
import type { ComponentProps } from 'react'
import { StoreContext } from '#/core/useStore'
import { testStore } from '#/ui/testing/testStore'
import { MatchPopups } from './MatchPopups'

test('the popup about new stickers can be closed after another popup has left', async () => {
  jest.useFakeTimers()
  let view: object = { popUpType: 'noVolume', showNewStickerPopUp: true, friendIds: [] }
  const live = {
    update(changes: object) {
      view = { ...view, ...changes }
      screen.rerender(popups())
    },
  }
  const popups = () => (
    <StoreContext value={testStore()}>
      <MatchPopups {...({ view, live } as unknown as ComponentProps<typeof MatchPopups>)} />
    </StoreContext>
  )
  const closePopup = async () => {
    await act(() => jest.advanceTimersByTimeAsync(1500))
    fireEvent.press(screen.getByLabelText('Close'))
    await act(() => jest.advanceTimersByTimeAsync(1500))
  }
  render(popups())
  await closePopup()
  expect(view).toMatchObject({ popUpType: '', showNewStickerPopUp: true })
  await closePopup()
  expect(view).toMatchObject({ showNewStickerPopUp: false })
})
