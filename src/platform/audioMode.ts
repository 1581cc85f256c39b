import { setAudioModeAsync } from 'expo-audio'

/**
 * Words are heard on a silenced phone, too, and beside the user's music. Call it again after whatever used the
 * microphone: an iPhone would go on playing as if for a phone call.
 */
export const setAudioMode = ({ allowsRecording = false } = {}): Promise<void> =>
  setAudioModeAsync({ playsInSilentMode: true, interruptionMode: 'mixWithOthers', allowsRecording })
