import { HttpError } from '../http'
import * as synthesiser from './synthesiser'

const VOICES = ['de', 'en', 'es', 'fr', 'it', 'ja', 'ko', 'pl', 'pt', 'ro', 'ru', 'tr']
const MAX_LENGTH = 500

/** Returns the spoken text as mp3. */
export async function speak(language: string, text: string): Promise<Uint8Array> {
  // Chinese characters, which Japanese words have too, would all sound the same.
  const canSpeak = VOICES.includes(language) && text.length <= MAX_LENGTH && !/\p{Script=Han}/u.test(text)
  if (!canSpeak) throw new HttpError(400, 'There is no voice for this text')
  // The blank keeps a text that begins with "-" from being taken for an option.
  return synthesiser.speak(language, ` ${text}`)
}
