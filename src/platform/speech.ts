import { ExpoSpeechRecognitionModule as recognizer } from 'expo-speech-recognition'
import { setAudioMode } from './audioMode'
import { getLocaleTag } from './device'

/** Whether the device can write down what the user says. */
export const isAvailable = (): boolean => recognizer.isRecognitionAvailable()

/** The end follows an error at once, except on an iPhone that can't make a recogniser at all. */
const END_PATIENCE_MS = 1000

/**
 * Listens until the user pauses and gives what was said; '' when nothing was understood, the user refuses the
 * microphone or `cancel` is called. Without a language the device takes its own.
 */
export async function recognize(localeTag = getLocaleTag()): Promise<string> {
  if (!(await recognizer.requestPermissionsAsync()).granted) return ''
  return new Promise((resolve) => {
    let heard = ''
    let patience: ReturnType<typeof setTimeout>
    const end = () => {
      clearTimeout(patience)
      for (const subscription of subscriptions) subscription.remove()
      setAudioMode()
        .catch(() => {})
        .then(() => resolve(heard))
    }
    const subscriptions = [
      recognizer.addListener('result', ({ results }) => {
        heard = results[0]?.transcript ?? ''
      }),
      recognizer.addListener('error', () => {
        patience = setTimeout(end, END_PATIENCE_MS)
      }),
      recognizer.addListener('end', end),
    ]
    recognizer.start({ lang: localeTag, interimResults: false })
  })
}

export const cancel = (): void => recognizer.abort()
