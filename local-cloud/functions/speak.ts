import fs from 'node:fs'
import path from 'node:path'

const SYNTHESISER = path.join(__dirname, '..', '..', 'courses', 'lib', 'speech.mts')
const TONE = path.join(__dirname, 'tone.mp3')
const VOICES = ['de', 'en', 'es', 'fr', 'it', 'ja', 'ko', 'pl', 'pt', 'ro', 'ru', 'tr']
const MAX_LENGTH = 500

/** A text as mp3. Without the synthesiser, which only those who make courses have installed, it is a short tone. */
export async function speak(language: string, text: string): Promise<Uint8Array> {
  if (VOICES.includes(language) && text.length <= MAX_LENGTH) {
    try {
      const synthesiser: { speak(voice: string, text: string): Promise<Uint8Array> } = await import(SYNTHESISER)
      // The blank keeps a text that begins with "-" from being taken for an option.
      return await synthesiser.speak(language, ` ${text}`)
    } catch {}
  }
  return fs.readFileSync(TONE)
}
