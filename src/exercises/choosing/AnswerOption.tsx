import { type ReactNode, useState } from 'react'
import { Animated, type StyleProp, StyleSheet, type ViewStyle } from 'react-native'
import type { WordModel } from '#/core/records/WordModel'
import { Button } from '#/ui/buttons/Button'
import { StyleConstants } from '#/ui/StyleConstants'
import { usePop } from '../cards/usePop'
import { useShake } from '../cards/useShake'
import type { AnswerGrid } from './useAnswerGrid'

interface Props {
  grid: AnswerGrid
  word: WordModel
  /** What a screen reader says for a picture. */
  label?: string
  style?: StyleProp<ViewStyle>
  lightStyle?: StyleProp<ViewStyle>
  children?: ReactNode
}

/** One option of an answer grid. The right one gives a little jump; a wrong one shakes its head and steps back. */
export function AnswerOption({ grid, word, label, style, lightStyle, children }: Props) {
  const [isWrong, setIsWrong] = useState(false)
  const shake = useShake(isWrong)
  const [jumps, setJumps] = useState(0)
  const jump = usePop(jumps)

  function choose() {
    const verdict = grid.choose(word)
    if (verdict === 'right') setJumps(jumps + 1)
    if (verdict === 'wrong') setIsWrong(true)
  }

  return (
    <Animated.View style={[style, isWrong && styles.wrong, { transform: [...shake.transform, { scale: jump }] }]}>
      <Button onPress={choose} disabled={isWrong} aria-label={label} containerStyle={styles.fill} style={styles.face}>
        <Animated.View style={[styles.light, lightStyle, { opacity: grid.isRight(word) ? grid.light : 0 }]} />
        {children}
      </Button>
    </Animated.View>
  )
}

const { COLORS } = StyleConstants

const styles = StyleSheet.create({
  wrong: { backgroundColor: COLORS.LIGHT_GREY_2, opacity: 0.5 },
  fill: { flexGrow: 1 },
  face: { overflow: 'hidden' },
  light: { ...StyleSheet.absoluteFill, backgroundColor: COLORS.CORRECT_ANSWER_GREEN },
})
