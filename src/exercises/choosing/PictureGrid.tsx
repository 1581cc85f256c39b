import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { t } from '#/texts/texts'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'
import { AnswerFourImagesMonolingual } from './AnswerFourImagesMonolingual'
import type { AnswerGridProps } from './useAnswerGrid'

/** A question above four bare pictures, and what to do beneath them. */
export function PictureGrid({ question, grid }: { question: ReactNode; grid: AnswerGridProps }) {
  const instruction = `${t('INSTRUCTION_EXERCISE__CHOOSE_THE_CORRECT_PICTURE')}!`
  return (
    <>
      <View style={[styles.centered, { flex: 1 }]}>{question}</View>
      <View style={{ flex: 2, alignSelf: 'stretch' }}>
        <AnswerFourImagesMonolingual {...grid} />
      </View>
      <View style={[styles.centered, { flex: 0.5 }]}>
        <FixedText style={styles.instruction}>{instruction}</FixedText>
      </View>
    </>
  )
}

const styles = StyleSheet.create({
  centered: { alignItems: 'center', justifyContent: 'center' },
  instruction: {
    padding: StyleConstants.PADDING_MEDIUM,
    textAlign: 'center',
    fontFamily: StyleConstants.FONT_FAMILIES.COND,
    fontSize: 4 * ScreenMetrics.SafeAreaWithHeader.vh,
    color: StyleConstants.COLORS.GRAY_700,
  },
})
