import { act, fireEvent, render, screen } from '@testing-library/react-native'
import type { Logger } from '#/core/Logger'
import { WordModel } from '#/core/records/WordModel'
import { alert } from '#/platform/alerts'
import { getMicrophonePermission, requestMicrophone, startRecording } from '#/platform/recording'
import { AudioContainer } from './AudioContainer'

let sendToBackground = () => {}
jest.mock('#/platform/device', () => ({
  isLayoutRightToLeft: () => false,
  onAppStateChange: (listener: (state: string) => void) => {
    sendToBackground = () => listener('background')
    return () => {}
  },
}))
jest.mock('#/platform/alerts', () => ({ alert: jest.fn() }))

const wait = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms))
const press = async (label: string) => {
  fireEvent.press(screen.getByLabelText(label))
  await wait(0)
}
const stop = jest.fn(async () => 'file:///voice.m4a')

beforeEach(() => {
  jest.useFakeTimers()
  jest.clearAllMocks()
  jest.mocked(startRecording).mockImplementation(async () => ({ stop }))
  const logger = { logEvent() {}, logInfo() {}, logWarning() {} } as unknown as Logger
  const word = WordModel.createFromObject({ Word: 'dog', Soundfile: '/dog.mp3' }, 'de')
  render(<AudioContainer word={word} audio="" colorPrimary="#64d950" logger={logger} />)
})

test('recording the user’s voice stops on "Finished", in the background, and when the card closes', async () => {
  await press('Record')
  await wait(3000)
  expect(screen.getByText('3')).toBeTruthy()
  await press('Finished')
  expect(stop).not.toHaveBeenCalled()
  await wait(100)
  expect(stop).toHaveBeenCalledTimes(1)
  await press('Play recording')

  await press('Record')
  act(sendToBackground)
  await wait(100)
  expect(stop).toHaveBeenCalledTimes(2)
  expect(screen.queryByLabelText('Play recording')).toBeNull()

  await press('Record')
  screen.unmount()
  await wait(100)
  expect(stop).toHaveBeenCalledTimes(3)
})

test('the microphone is explained before the system asks, and never opens after the card has left', async () => {
  jest.mocked(getMicrophonePermission).mockResolvedValue('undetermined')
  const answer = () => jest.mocked(alert).mock.lastCall?.[2]?.[0].onPress?.()
  await press('Record')
  expect(requestMicrophone).not.toHaveBeenCalled()
  jest.mocked(requestMicrophone).mockResolvedValueOnce(false)
  answer()
  await wait(0)
  expect(jest.mocked(alert).mock.lastCall?.[0]).toBe('No permission')
  expect(startRecording).not.toHaveBeenCalled()

  // The system's question puts the app into the background.
  jest.mocked(requestMicrophone).mockImplementationOnce(async () => {
    sendToBackground()
    return true
  })
  await press('Record')
  answer()
  await wait(0)
  expect(startRecording).toHaveBeenCalledTimes(1)
  await press('Finished')

  await press('Record')
  screen.unmount()
  answer()
  await wait(0)
  expect(requestMicrophone).toHaveBeenCalledTimes(3)
  expect(startRecording).toHaveBeenCalledTimes(1)
})

test('a microphone that is missing or lost while recording shows an error, and leaves nothing to play', async () => {
  jest.mocked(getMicrophonePermission).mockResolvedValue('granted')
  jest.mocked(startRecording).mockRejectedValueOnce(new Error())
  await press('Record')
  expect(jest.mocked(alert).mock.lastCall?.[1]).toBe('The microphone is not available.')

  stop.mockRejectedValueOnce(new Error())
  await press('Record')
  await press('Finished')
  await press('Play recording')
  await wait(100)
  expect(alert).toHaveBeenCalledTimes(2)
  expect(screen.queryByLabelText('Play recording')).toBeNull()
})
