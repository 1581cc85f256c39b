import { act, render, screen } from '@testing-library/react-native'
import { Image } from 'react-native'
import { StoreContext } from '#/core/useStore'
import { testStore } from '../testing/testStore'
import { TrikotComponent } from './TrikotComponent'

const mockFiles = new Set<string>()
jest.mock('#/platform/files', () => ({
  exists: async (path: string) => mockFiles.has(path),
  addressOf: (path: string) => `file:///${path}`,
}))
jest.mock('#/platform/device', () => ({}))

test('a jersey that can’t be downloaded is tried four times before a warning is logged', async () => {
  jest.useFakeTimers()
  const download = jest.fn().mockRejectedValue(new Error('offline'))
  const logWarning = jest.fn()
  render(
    <StoreContext value={testStore({ logger: { logWarning }, downloader: { downloadTrikot: download } })}>
      <TrikotComponent character="red.png" size="Small" userSponsorId={0} />
    </StoreContext>,
  )
  await act(() => jest.advanceTimersByTimeAsync(7000))
  expect(download).toHaveBeenCalledTimes(3)
  expect(logWarning).not.toHaveBeenCalled()
  await act(() => jest.advanceTimersByTimeAsync(10_000))
  expect(download).toHaveBeenCalledTimes(4)
  expect(download).toHaveBeenCalledWith('SponsorTrikots', 'red.png', 'Small')
  expect(logWarning).toHaveBeenCalledTimes(1)
})

test('a jersey on the device shows without a download', async () => {
  mockFiles.add('SponsorTrikotsLarge/blue.png')
  render(
    <StoreContext value={testStore()}>
      <TrikotComponent character="blue.png" size="Large" userSponsorId={0} />
    </StoreContext>,
  )
  await act(async () => {})
  expect(screen.UNSAFE_getByType(Image).props.source).toEqual({ uri: 'file:///SponsorTrikotsLarge/blue.png' })
})
