import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { type DiffSegment, ExerciseFunctions } from '#/core/ExerciseFunctions'
import { Icon } from '#/ui/pictures/Icon'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'
import { fitWords, sized } from '#/ui/texts/fitWords'
import { directionOf } from '../cards/cutSentence'
import { Directed } from '../cards/Directed'

const { vw, vh } = ScreenMetrics.SafeAreaWithHeader
const RED = '#ff0000'
const GREEN = '#3cbe00'

/** Long answers and long words get smaller letters. */
function sizeFor(text: string) {
  const { length } = text
  const size = (4 * vh) / (length > 30 ? Math.sqrt(Math.floor((length - 15) / 15)) : 1)
  return sized(fitWords(text, size, 75 * vw, true))
}

const styleOf = ([operation, text]: DiffSegment) => [
  operation !== 0 && styles.missing,
  operation === -1 && styles.superfluous,
  operation === 1 && text === ' ' && styles.missingBlank,
]

interface Props {
  answer: string
  compareResult: readonly DiffSegment[]
  /** Beneath the answer. */
  children?: ReactNode
}

/** A wrong answer. What is superfluous is struck through and what is missing put in, unless that is too much. */
export function TypedAnswer({ answer, compareResult, children }: Props) {
  const isWhollyWrong = ExerciseFunctions.checkCompareMode(compareResult) === 1
  return (
    <Row icon="cross" color={RED} text={answer} note={children}>
      <FixedText style={[styles.text, sizeFor(answer)]}>
        {isWhollyWrong ? (
          <FixedText style={styles.missing}>{answer}</FixedText>
        ) : (
          compareResult.map((segment, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: the segments never change places
            <FixedText key={index} style={styleOf(segment)}>
              {segment[1]}
            </FixedText>
          ))
        )}
      </FixedText>
    </Row>
  )
}

export function Solution({ text }: { text: string }) {
  return (
    <Row icon="tick" color={GREEN} text={text}>
      <FixedText style={[styles.text, sizeFor(text), { color: GREEN }]}>{text}</FixedText>
    </Row>
  )
}

interface RowProps {
  icon: 'cross' | 'tick'
  color: string
  text: string
  children: ReactNode
  note?: ReactNode
}

function Row({ icon, color, text, children, note }: RowProps) {
  return (
    <View style={styles.row}>
      <Icon name={icon} size={4 * vh} color={color} />
      <View style={styles.box}>
        <Directed direction={directionOf(text)}>{children}</Directed>
        {note}
      </View>
    </View>
  )
}

export const EmptyRow = () => <View style={styles.row} />

const styles = StyleSheet.create({
  row: { minHeight: 12 * vh, flexDirection: 'row', alignItems: 'center', justifyContent: 'center' },
  box: { width: 75 * vw, alignItems: 'center' },
  text: { textAlign: 'center', fontFamily: StyleConstants.FONT_FAMILIES.COND, color: '#000000' },
  missing: { color: RED },
  superfluous: { textDecorationLine: 'line-through' },
  // A blank would be invisible.
  missingBlank: { textDecorationLine: 'underline' },
})
