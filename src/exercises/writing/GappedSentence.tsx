import { StyleSheet } from 'react-native'
import type { WordModel } from '#/core/records/WordModel'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'
import { fitWords } from '#/ui/texts/fitWords'
import { directionOf } from '../cards/cutSentence'
import { Directed } from '../cards/Directed'
import { splitSentence } from './sentenceGap'

interface Props {
  word: WordModel
  isFilled: boolean
  /** Lets the word stand out when it is put in. */
  isEmphasised?: boolean
}

/** The word's sentence, with a bar where the word belongs. */
export function GappedSentence({ word, isFilled, isEmphasised }: Props) {
  const [before, after] = splitSentence(word.getPhrase() ?? '')
  const missing = word.getPhraseWord() ?? ''
  // A long gap can go on in the next line.
  const gap = '__\u200b'.repeat(missing.length)
  return (
    <Directed direction={directionOf(before + after)} style={styles.place}>
      <FixedText style={styles.sentence}>
        {before}
        {isFilled ? (
          <FixedText
            style={[
              styles.filled,
              isEmphasised && [styles.emphasised, { fontSize: fitWords(missing, 4 * vh, WIDTH, true) }],
            ]}
          >
            {missing}
          </FixedText>
        ) : (
          <FixedText style={styles.gap}>{gap}</FixedText>
        )}
        {after}
      </FixedText>
    </Directed>
  )
}

const { vw, vh } = ScreenMetrics.SafeAreaWithHeader
const { COLORS, FONT_FAMILIES, HORIZONTAL_PADDING } = StyleConstants
const WIDTH = 100 * vw - 4 * HORIZONTAL_PADDING

const styles = StyleSheet.create({
  place: { paddingTop: 4, paddingHorizontal: HORIZONTAL_PADDING },
  sentence: {
    textAlign: 'center',
    fontFamily: FONT_FAMILIES.COND,
    fontSize: 3 * vh,
    lineHeight: Math.round(4 * vh),
    color: COLORS.GRAY_700,
  },
  gap: { color: 'transparent', backgroundColor: 'rgba(0,0,0,0.3)' },
  filled: { color: '#000000' },
  emphasised: { lineHeight: Math.round(5 * vh) },
})
