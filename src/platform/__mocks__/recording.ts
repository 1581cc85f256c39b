import type { MicrophonePermission } from '../recording'

export const getMicrophonePermission = jest.fn(async (): Promise<MicrophonePermission> => 'granted')
export const requestMicrophone = jest.fn(async () => true)
export const deleteRecordings = jest.fn(async () => {})
export const startRecording = jest.fn(async () => ({ stop: async () => 'file:///cache/recording.m4a' }))
