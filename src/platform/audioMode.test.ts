import { AudioModule, setAudioModeAsync } from 'expo-audio'
import { getVolume } from './device'
import { exists, writeText } from './files'
import { startRecording } from './recording'

jest.unmock('./recording')
jest.mock('expo-audio', () => ({
  AudioModule: { AudioRecorder: jest.fn() },
  RecordingPresets: { HIGH_QUALITY: {} },
  requestRecordingPermissionsAsync: async () => ({ granted: true }),
  setAudioModeAsync: jest.fn(async () => {}),
}))

const fail = async () => Promise.reject(new Error('Interrupted by a call'))
const recorder = { prepareToRecordAsync: async () => {}, record() {}, stop: async () => {}, uri: 'voice.m4a' }
const record = async (faults: object) => {
  jest.mocked(AudioModule.AudioRecorder).mockImplementation(() => ({ ...recorder, ...faults }) as never)
  return (await startRecording()).stop()
}

test.each<[string, () => Promise<unknown>]>([
  ['the volume was read for the first time', getVolume],
  ['a recording', () => record({})],
  ['a recording that can’t begin', () => expect(record({ prepareToRecordAsync: fail })).rejects.toThrow()],
  ['a recording that can’t end', () => expect(record({ stop: fail })).rejects.toThrow()],
])('a silenced phone plays words after %s', async (_, work) => {
  jest.mocked(setAudioModeAsync).mockClear()
  await work()
  expect(jest.mocked(setAudioModeAsync).mock.lastCall?.[0]).toMatchObject({
    playsInSilentMode: true,
    allowsRecording: false,
  })
})

test('a new recording deletes the earlier ones', async () => {
  await writeText('cache:/Audio/recording-1.m4a', 'Hello')
  await record({})
  expect(await exists('cache:/Audio/recording-1.m4a')).toBe(false)
})
