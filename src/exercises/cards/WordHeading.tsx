import { StyleSheet } from 'react-native'
import type { WordModel } from '#/core/records/WordModel'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'
import { fitWords } from '#/ui/texts/fitWords'
import { untranslated } from '#/ui/untranslated'
import { withContext } from './wordTexts'

/** The word as cards show it, with its transliteration. */
export function WordHeading({ word, colorPrimary }: { word: WordModel; colorPrimary: string }) {
  const text = withContext(word.getWord(), word)
  const transliteration = word.getWordTransliteration()
  const size = text.length > LONG ? 20 : FONT_SIZES_REDESIGN.HEADLINE_LARGE
  const isTooWide = fitWords(text, size, WIDTH) < size
  return (
    <>
      <FixedText
        ref={untranslated}
        style={[
          styles.word,
          { color: colorPrimary, fontSize: fitWords(text, size, WIDTH, isTooWide) },
          isTooWide && { fontFamily: FONT_FAMILIES.COND_BOLD },
        ]}
      >
        {text}
      </FixedText>
      {!!transliteration && (
        <FixedText ref={untranslated} style={styles.transliteration}>
          {transliteration}
        </FixedText>
      )}
    </>
  )
}

const { COLORS, FONT_FAMILIES, FONT_FAMILIES_REDESIGN, FONT_SIZES_REDESIGN, HORIZONTAL_PADDING, PADDING_MEDIUM } =
  StyleConstants
/** Between the corners, where a card may have its buttons. */
const WIDTH = 100 * ScreenMetrics.SafeAreaWithHeader.vw - 4 * HORIZONTAL_PADDING - 2 * 28

/** Longer texts would take more than two lines. */
const LONG = 32

const styles = StyleSheet.create({
  word: {
    maxWidth: WIDTH,
    textAlign: 'center',
    fontFamily: FONT_FAMILIES_REDESIGN.HEADLINE_LARGE,
  },
  transliteration: {
    marginBottom: PADDING_MEDIUM,
    textAlign: 'center',
    fontFamily: FONT_FAMILIES.NORMAL,
    fontSize: FONT_SIZES_REDESIGN.TEXT,
    color: COLORS.DARK_GREY_2,
  },
})
