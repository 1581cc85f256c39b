import {
  AudioModule,
  getRecordingPermissionsAsync,
  RecordingPresets,
  requestRecordingPermissionsAsync,
} from 'expo-audio'
import { Platform } from 'react-native'
import { setAudioMode } from './audioMode'
import { remove } from './files'

export type MicrophonePermission = 'granted' | 'denied' | 'undetermined'

/** What the user has decided so far; never asks. */
export const getMicrophonePermission = async (): Promise<MicrophonePermission> =>
  (await getRecordingPermissionsAsync()).status

/** Asks the user when first called; a refusal is false. */
export const requestMicrophone = async (): Promise<boolean> => (await requestRecordingPermissionsAsync()).granted

/** The device keeps each recording as a file of its own. */
export const deleteRecordings = (): Promise<void> => remove(Platform.OS === 'ios' ? 'cache:/ExpoAudio' : 'cache:/Audio')

/**
 * Deletes earlier recordings, and records until `stop`, which returns the address. Rejects without the user's permission.
 */
export async function startRecording(): Promise<{ stop(): Promise<string> }> {
  if (!(await requestMicrophone())) throw new Error('The microphone may not be used')
  await deleteRecordings().catch((error) => console.warn('A recording could not be deleted', error))
  const { android, ios, web, ...preset } = RecordingPresets.HIGH_QUALITY
  const recorder = new AudioModule.AudioRecorder({ ...preset, ...(Platform.OS === 'ios' ? ios : android) })
  try {
    await setAudioMode({ allowsRecording: true })
    await recorder.prepareToRecordAsync()
    recorder.record()
  } catch (error) {
    await setAudioMode()
    throw error
  }
  return {
    async stop() {
      try {
        await recorder.stop()
      } finally {
        await setAudioMode()
      }
      if (!recorder.uri) throw new Error('Nothing was recorded')
      return recorder.uri
    },
  }
}
