import fs from 'node:fs'
import path from 'node:path'
import { pathToFileURL } from 'node:url'

const COURSES = path.join(__dirname, '..', '..', 'courses')
const TONE = path.join(__dirname, 'tone.mp3')
const VOICES = ['de', 'en', 'es', 'fr', 'it', 'ja', 'ko', 'pl', 'pt', 'ro', 'ru', 'tr']
const MAX_LENGTH = 500

/** A text as mp3. Without the synthesiser, which only those who make courses have installed, it is a short tone. */
export async function speak(language: string, text: string): Promise<Uint8Array> {
  const canSpeak = fs.existsSync(path.join(COURSES, 'node_modules', 'espeak-ng'))
  if (canSpeak && VOICES.includes(language) && text.length <= MAX_LENGTH) {
    try {
      const synthesiser: { speak(voice: string, text: string): Promise<Uint8Array> } = await import(
        pathToFileURL(path.join(COURSES, 'lib', 'speech.mts')).href
      )
      // The blank keeps a text that begins with "-" from being taken for an option.
      return await synthesiser.speak(language, ` ${text}`)
    } catch (error) {
      console.warn(`"${text}" becomes a tone:`, error instanceof Error ? error.message : error)
    }
  }
  return fs.readFileSync(TONE)
}
