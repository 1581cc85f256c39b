import type { MicrophonePermission } from './recording'

/** Rejects also in a browser that knows of no microphones. */
const openMicrophone = async () => navigator.mediaDevices.getUserMedia({ audio: true })

const close = (stream: MediaStream) => {
  for (const track of stream.getTracks()) track.stop()
}

export async function getMicrophonePermission(): Promise<MicrophonePermission> {
  // Not every browser tells.
  const state = await navigator.permissions?.query({ name: 'microphone' as PermissionName }).then(
    ({ state }) => state,
    () => 'prompt',
  )
  return state === 'granted' || state === 'denied' ? state : 'undetermined'
}

export const requestMicrophone = (): Promise<boolean> =>
  openMicrophone().then(
    (stream) => {
      close(stream)
      return true
    },
    // A missing microphone is no refusal.
    ({ name }) => name !== 'NotAllowedError',
  )

/** They go with the page. */
export async function deleteRecordings(): Promise<void> {}

export async function startRecording(): Promise<{ stop(): Promise<string> }> {
  const stream = await openMicrophone()
  const pieces: Blob[] = []
  let recorder: MediaRecorder
  try {
    recorder = new MediaRecorder(stream)
    recorder.ondataavailable = ({ data }) => pieces.push(data)
    recorder.start()
  } catch (error) {
    close(stream)
    throw error
  }
  return {
    async stop() {
      if (recorder.state === 'inactive') throw new Error('The microphone was taken away')
      await new Promise((resolve) => {
        recorder.onstop = resolve
        recorder.stop()
      })
      close(stream)
      return URL.createObjectURL(new Blob(pieces, { type: recorder.mimeType }))
    },
  }
}
