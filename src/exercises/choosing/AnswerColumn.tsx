import type { ReactNode } from 'react'
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import type { WordModel } from '#/core/records/WordModel'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'
import { fitText, sized } from '#/ui/texts/fitWords'
import { untranslated } from '#/ui/untranslated'
import { AnswerOption } from './AnswerOption'
import { type AnswerGridProps, useAnswerGrid } from './useAnswerGrid'

interface Props extends AnswerGridProps {
  /** Of each option, within its frame. */
  height: number
  style?: StyleProp<ViewStyle>
  render(word: WordModel): ReactNode
}

/** Options below one another. */
export function AnswerColumn({ height, style, render, ...others }: Props) {
  const grid = useAnswerGrid(others)
  return (
    <View style={[styles.column, style]}>
      {others.words.map((word, place) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a match may ask its next question in the same places
        <AnswerOption key={place} grid={grid} word={word} style={styles.option}>
          <View style={[styles.content, { height }]}>{render(word)}</View>
        </AnswerOption>
      ))}
    </View>
  )
}

interface TextProps {
  /** Of the option. */
  height: number
  isSmall?: boolean
  /** In the learner's language, not the course's. */
  isMeaning?: boolean
  /** The width that is taken by content beside it. */
  beside?: number
  children: string
}

/** What an option says. */
export function OptionText({ height, isSmall, isMeaning, beside = 0, children }: TextProps) {
  const size = isSmall ? FONT_SIZES_REDESIGN.TEXT : FONT_SIZES_REDESIGN.EXCERCISE
  const width = WIDTH - 2 * PADDING_SMALL - 2 - beside
  return (
    <FixedText
      ref={isMeaning ? undefined : untranslated}
      style={[styles.text, sized(fitText(children, size, { width, height }))]}
    >
      {children}
    </FixedText>
  )
}

const { COLORS, FONT_FAMILIES_REDESIGN, FONT_SIZES_REDESIGN } = StyleConstants
const { BORDER_RADIUS_LARGE, HORIZONTAL_PADDING, PADDING_SMALL } = StyleConstants
const WIDTH = 100 * ScreenMetrics.SafeArea.vw - 4 * HORIZONTAL_PADDING

const styles = StyleSheet.create({
  column: { alignItems: 'center', marginBottom: PADDING_SMALL },
  option: {
    width: WIDTH,
    marginBottom: PADDING_SMALL,
    borderWidth: 1,
    borderBottomWidth: 3,
    borderColor: COLORS.LIGHT_GREY_2,
    borderRadius: BORDER_RADIUS_LARGE,
  },
  content: { flex: 1, flexDirection: 'row', alignItems: 'center', justifyContent: 'center' },
  text: {
    flex: 1,
    paddingHorizontal: PADDING_SMALL,
    textAlign: 'center',
    fontFamily: FONT_FAMILIES_REDESIGN.EXCERCISE,
    color: COLORS.GRAY_700,
  },
})
