import { act, fireEvent, render, screen } from '@testing-library/react-native'
import type { ComponentProps } from 'react'
import { StoreContext } from '#/core/useStore'
import { testStore } from '#/ui/testing/testStore'
import { MatchPopups } from './MatchPopups'

const wait = (ms = 1500) => act(() => jest.advanceTimersByTimeAsync(ms))

/** Draws the popups of a match, and again after each change of its view. */
async function open(changes: object) {
  jest.useFakeTimers()
  const live = {
    view: { friendIds: [], match: { getServerStartTime: () => undefined }, ...changes },
    update(changes: object) {
      live.view = { ...live.view, ...changes }
      screen.rerender(popups())
    },
  }
  const popups = () => (
    <StoreContext value={testStore()}>
      <MatchPopups {...({ view: live.view, live } as unknown as ComponentProps<typeof MatchPopups>)} />
    </StoreContext>
  )
  render(popups())
  await wait()
  return live
}

test('the popup about new stickers can be closed after another popup has left', async () => {
  const live = await open({ popUpType: 'noVolume', showNewStickerPopUp: true })
  fireEvent.press(screen.getByLabelText('Close'))
  await wait()
  expect(live.view).toMatchObject({ popUpType: '', showNewStickerPopUp: true })
  await wait()
  fireEvent.press(screen.getByLabelText('Close'))
  await wait()
  expect(live.view).toMatchObject({ showNewStickerPopUp: false })
})

test('the popup about a declined match stays if it opens while another popup leaves', async () => {
  const live = await open({ popUpType: 'afterStart' })
  fireEvent.press(screen.getByText('Stay'))
  await wait(200)
  live.update({ popUpType: 'checkDeclined' })
  await wait()
  expect(live.view).toMatchObject({ popUpType: 'checkDeclined' })
})
