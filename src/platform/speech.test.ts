import { Platform } from 'react-native'
import { recognize } from './speech'

jest.unmock('./speech')
jest.mock('./audioMode', () => ({ setAudioMode: async () => {} }))
jest.mock('./device', () => ({ getLocaleTag: () => 'de-DE' }))

const mockListeners: Record<string, (event?: object) => void> = {}
const mockStart = jest.fn()
jest.mock('expo-speech-recognition', () => ({
  ExpoSpeechRecognitionModule: {
    requestPermissionsAsync: async () => ({ granted: true }),
    addListener(name: string, listener: () => void) {
      mockListeners[name] = listener
      return { remove: () => delete mockListeners[name] }
    },
    getDefaultRecognitionService: () => ({ packageName: '' }),
    getSpeechRecognitionServices: () => ['first', 'second'],
    start: (options: object) => mockStart(options),
  },
}))

test.each([
  ['what was heard until the end', ['result', 'error', 'end'], 'Hallo'],
  ['nothing if the device reports only an error', ['error'], ''],
])('recognize returns %s', async (_, events, heard) => {
  jest.useFakeTimers()
  mockStart.mockImplementationOnce(() => {
    for (const name of events) mockListeners[name]({ results: [{ transcript: 'Hallo' }] })
  })
  const answer = recognize()
  await jest.runAllTimersAsync()
  expect(await answer).toBe(heard)
  expect(mockListeners).toEqual({})
})

test('recognize uses the first service on Android if none was chosen', async () => {
  jest.replaceProperty(Platform, 'OS', 'android')
  mockStart.mockImplementationOnce(() => mockListeners.end())
  await recognize()
  expect(mockStart).toHaveBeenLastCalledWith(expect.objectContaining({ androidRecognitionServicePackage: 'first' }))
})
