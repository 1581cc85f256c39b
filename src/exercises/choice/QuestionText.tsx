import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import type { WordModel } from '#/core/records/WordModel'
import { FixedText } from '#/ui/FixedText'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { directionOf } from '../cards/cutSentence'
import { Directed } from '../cards/Directed'

const { FONT_FAMILIES, COLORS, HORIZONTAL_PADDING, PADDING_SMALL } = StyleConstants
const WIDTH = 100 * ScreenMetrics.SafeAreaWithHeader.vw - 4 * HORIZONTAL_PADDING

// Words of these scripts can be broken anywhere.
const UNBROKEN = /[^\s\u3000-\u9fff\uac00-\ud7af]+/g
const WIDTH_OF_LETTER = 0.56

/** The size itself, or what lets the longest word stand in one line. */
export function fitWords(text: string, size: number, width = WIDTH): number {
  const longest = Math.max(1, ...(text.match(UNBROKEN) ?? []).map((word) => word.length))
  return Math.min(size, Math.floor(width / longest / WIDTH_OF_LETTER))
}

interface Props {
  text: string
  size: number
  /** Its note on the use follows the text, in this size. */
  word?: WordModel
  noteSize?: number
  /** Beneath the text. */
  children?: ReactNode
}

/** What is asked for in writing, in the middle of the free space. */
export function QuestionText({ text, size, word, noteSize, children }: Props) {
  const context = word?.getLinguistikContext()
  const note = context && ` [${context}]`
  return (
    <View style={styles.space}>
      <Directed direction={directionOf(text)}>
        <FixedText style={[styles.text, sized(fitWords(text, size))]}>
          {text}
          {!!note && <FixedText style={[styles.note, { fontSize: noteSize }]}>{note}</FixedText>}
        </FixedText>
      </Directed>
      {children}
    </View>
  )
}

interface LineProps {
  size: number
  children: string
}

/** The word in its sentence. */
export function QuestionSentence({ size, children }: LineProps) {
  return (
    <Directed direction={directionOf(children)}>
      <FixedText style={[styles.sentence, sized(size)]}>{children}</FixedText>
    </Directed>
  )
}

export function Transliteration({ size, children }: LineProps) {
  return children ? <FixedText style={[styles.transliteration, sized(size)]}>{children}</FixedText> : null
}

const sized = (fontSize: number) => ({ fontSize, lineHeight: Math.round(fontSize * 1.25) })

const styles = StyleSheet.create({
  space: { flex: 1, width: WIDTH, alignItems: 'center', justifyContent: 'center' },
  text: { textAlign: 'center', fontFamily: FONT_FAMILIES.COND_BOLD, color: COLORS.DARK_GREY_3 },
  sentence: { marginTop: PADDING_SMALL, textAlign: 'center', fontFamily: FONT_FAMILIES.COND, color: COLORS.GRAY_700 },
  transliteration: { textAlign: 'center', fontFamily: FONT_FAMILIES.NORMAL, color: COLORS.DARK_GREY_2 },
  note: { fontFamily: FONT_FAMILIES.NORMAL, color: COLORS.DARK_GREY_2 },
})
