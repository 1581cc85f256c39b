import { ExpoSpeechRecognitionModule as recognizer } from 'expo-speech-recognition'
import { Platform } from 'react-native'
import { setAudioMode } from './audioMode'
import { getLocaleTag } from './device'

/** Whether the device can write down what the user says. */
export const isAvailable = (): boolean => recognizer.isRecognitionAvailable()

/**
 * Some Android phones can listen, but none of their services was ever chosen for it: the system gives up then, and up to
 * Android 11 it ends the app. So such a phone is told to take the first.
 */
function findFallbackService(): string | undefined {
  if (Platform.OS !== 'android' || recognizer.getDefaultRecognitionService().packageName) return undefined
  const [first] = recognizer.getSpeechRecognitionServices()
  if (!first) throw new Error('The device has nothing that recognises speech')
  return first
}

/** The end follows an error at once, except on an iPhone that can't make a recogniser at all. */
const END_PATIENCE_MS = 1000

/**
 * Listens until the user pauses, and returns what was said; '' when nothing was understood, the user refuses the
 * microphone or `cancel` is called. Without a language the device takes its own.
 */
export async function recognize(localeTag = getLocaleTag()): Promise<string> {
  const androidRecognitionServicePackage = findFallbackService()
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
    recognizer.start({ lang: localeTag, interimResults: false, androidRecognitionServicePackage })
  })
}

export const cancel = (): void => recognizer.abort()
