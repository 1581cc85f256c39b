import { StyleSheet } from 'react-native'
import type { WordModel } from '#/core/records/WordModel'
import { FixedText } from '#/ui/FixedText'
import { StyleConstants } from '#/ui/StyleConstants'

/** A text of a word with the note on its use, as "Bank [finance]". */
export function withContext(text: string, word: WordModel): string {
  const context = word.getLinguistikContext()
  return context ? `${text} [${context}]` : text
}

/** The word as cards show it, with its transliteration. */
export function WordHeading({ word, colorPrimary }: { word: WordModel; colorPrimary: string }) {
  const transliteration = word.getWordTransliteration()
  return (
    <>
      <FixedText style={[styles.word, { color: colorPrimary }]}>{withContext(word.getWord(), word)}</FixedText>
      {!!transliteration && <FixedText style={styles.transliteration}>{transliteration}</FixedText>}
    </>
  )
}

const { COLORS, FONT_FAMILIES, FONT_FAMILIES_REDESIGN, FONT_SIZES_REDESIGN, PADDING_MEDIUM } = StyleConstants

const styles = StyleSheet.create({
  word: {
    textAlign: 'center',
    fontFamily: FONT_FAMILIES_REDESIGN.HEADLINE_LARGE,
    fontSize: FONT_SIZES_REDESIGN.HEADLINE_LARGE,
  },
  transliteration: {
    marginBottom: PADDING_MEDIUM,
    textAlign: 'center',
    fontFamily: FONT_FAMILIES.NORMAL,
    fontSize: FONT_SIZES_REDESIGN.TEXT,
    color: COLORS.DARK_GREY_2,
  },
})
