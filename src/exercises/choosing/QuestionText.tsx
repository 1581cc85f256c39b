import type { ReactNode } from 'react'
import { StyleSheet } from 'react-native'
import type { WordModel } from '#/core/records/WordModel'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'
import { fitWords, sized } from '#/ui/texts/fitWords'
import { untranslated } from '#/ui/untranslated'
import { directionOf } from '../cards/cutSentence'
import { Directed } from '../cards/Directed'
import { Fitted } from './Fitted'

const { FONT_FAMILIES, COLORS, HORIZONTAL_PADDING, PADDING_SMALL } = StyleConstants
const WIDTH = 100 * ScreenMetrics.SafeAreaWithHeader.vw - 4 * HORIZONTAL_PADDING

interface Props {
  text: string
  /** It is in the learner's language, not the course's. */
  isMeaning?: boolean
  /** Long texts are smaller. */
  size: number
  width?: number
  /** The note on this word's use follows the text, in `noteSize`. */
  word?: WordModel
  noteSize?: number
  /** Beneath the text. */
  children?: ReactNode
}

/** A written question, in the middle of the free space. */
export function QuestionText({ text, isMeaning, size, width = WIDTH, word, noteSize = size, children }: Props) {
  const context = word?.getLinguistikContext()
  const note = context && ` [${context}]`
  const fontSize = fitWords(text, text.length > 45 ? (size * 2) / 3 : size, width, true)
  return (
    <Fitted>
      <Directed direction={directionOf(text)} isMeaning={isMeaning} style={{ width }}>
        <FixedText style={[styles.text, sized(fontSize)]}>
          {text}
          {!!note && <FixedText style={[styles.note, sized((noteSize * fontSize) / size)]}>{note}</FixedText>}
        </FixedText>
      </Directed>
      {children}
    </Fitted>
  )
}

interface LineProps {
  isMeaning?: boolean
  size: number
  children: string
}

/** The word in its sentence. */
export function QuestionSentence({ isMeaning, size, children }: LineProps) {
  return (
    <Directed direction={directionOf(children)} isMeaning={isMeaning} style={{ width: WIDTH }}>
      <FixedText style={[styles.sentence, sized(fitWords(children, size, WIDTH, true))]}>{children}</FixedText>
    </Directed>
  )
}

export function Transliteration({ size, children }: LineProps) {
  return children ? (
    <FixedText ref={untranslated} style={[styles.transliteration, sized(size)]}>
      {children}
    </FixedText>
  ) : null
}

const styles = StyleSheet.create({
  text: { textAlign: 'center', fontFamily: FONT_FAMILIES.COND_BOLD, color: COLORS.DARK_GREY_3 },
  sentence: { marginTop: PADDING_SMALL, textAlign: 'center', fontFamily: FONT_FAMILIES.COND, color: COLORS.GRAY_700 },
  transliteration: { textAlign: 'center', fontFamily: FONT_FAMILIES.NORMAL, color: COLORS.DARK_GREY_2 },
  note: { fontFamily: FONT_FAMILIES.NORMAL, color: COLORS.DARK_GREY_2 },
})
