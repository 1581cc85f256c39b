import type { WordModel } from '#/core/records/WordModel'
import { addressOf, exists } from '#/platform/files'

/** The address of a word's picture or sound; '' when the word names none, or a path outside the app's files. */
export function fileAddress(path: string | undefined): string {
  try {
    return path ? addressOf(path) : ''
  } catch {
    return ''
  }
}

/** Whether a picture or a sound that a word names can be shown or played. */
export const isOnDevice = async (path: string): Promise<boolean> => fileAddress(path) !== '' && exists(path)

/** The sounds to play: the word, its sentence, or for "both" the one after the other, as far as there is a sentence. */
export function soundsOf(word: WordModel, audio: 'word' | 'sentence' | 'both'): string[] {
  const ofSentence = fileAddress(word.getSoundfileSentence())
  if (audio === 'sentence') return [ofSentence]
  const ofWord = fileAddress(word.getSoundfile())
  return audio === 'both' && ofSentence ? [ofWord, ofSentence] : [ofWord]
}
