import type { MicrophonePermission } from './recording'

const openMicrophone = () => navigator.mediaDevices.getUserMedia({ audio: true })

const close = (stream: MediaStream) => {
  for (const track of stream.getTracks()) track.stop()
}

export async function getMicrophonePermission(): Promise<MicrophonePermission> {
  // Not every browser tells.
  const state = await navigator.permissions.query({ name: 'microphone' as PermissionName }).then(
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
    // Where there is no microphone, nobody has refused it.
    ({ name }) => name !== 'NotAllowedError',
  )

export async function startRecording(): Promise<{ stop(): Promise<string> }> {
  const stream = await openMicrophone()
  const recorder = new MediaRecorder(stream)
  const pieces: Blob[] = []
  recorder.ondataavailable = ({ data }) => pieces.push(data)
  recorder.start()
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
