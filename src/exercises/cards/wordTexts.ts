import type { WordModel } from '#/core/records/WordModel'

/** A text of a word with the note on its use, as "Bank [finance]". */
export function withContext(text: string, word: WordModel): string {
  const context = word.getLinguistikContext()
  return context ? `${text} [${context}]` : text
}

/** What a word means, without saying the word itself: for those who don't see its picture. "-" is no translation. */
export function meaningOf(word: WordModel): string | undefined {
  const translation = word.getTranslation()
  return (translation !== '-' && translation) || word.getDefinition() || undefined
}

/** The word, and how it is spoken where that is wanted, as "犬 - inu". */
export function withTransliteration(word: WordModel, isWanted: boolean | undefined): string {
  const transliteration = isWanted && word.getWordTransliteration()
  return transliteration ? `${word.getWord()} - ${transliteration}` : word.getWord()
}
