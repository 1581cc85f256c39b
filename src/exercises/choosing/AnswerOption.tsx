import { type ReactNode, useRef, useState } from 'react'
import { Animated, Easing, type StyleProp, StyleSheet, type ViewStyle } from 'react-native'
import type { WordModel } from '#/core/records/WordModel'
import { Button } from '#/ui/buttons/Button'
import { NATIVE_DRIVER } from '#/ui/nativeDriver'
import { StyleConstants } from '#/ui/StyleConstants'
import { usePop } from '../cards/usePop'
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
  const shake = useRef(new Animated.Value(0)).current
  const [jumps, setJumps] = useState(0)
  const jump = usePop(jumps)

  function choose() {
    const verdict = grid.choose(word)
    if (verdict === 'right') setJumps(jumps + 1)
    if (verdict !== 'wrong') return
    setIsWrong(true)
    Animated.timing(shake, { toValue: 1, duration: 500, easing: Easing.linear, useNativeDriver: NATIVE_DRIVER }).start()
  }

  return (
    <Animated.View style={[style, isWrong && styles.wrong, { transform: [...wobble(shake), { scale: jump }] }]}>
      <Button onPress={choose} disabled={isWrong} aria-label={label} containerStyle={styles.fill} style={styles.face}>
        <Animated.View style={[styles.light, lightStyle, { opacity: grid.isRight(word) ? grid.light : 0 }]} />
        {children}
      </Button>
    </Animated.View>
  )
}

const inputRange = [0, 0.15, 0.35, 0.55, 0.75, 1]
const wobble = (shake: Animated.Value) => [
  { translateX: shake.interpolate({ inputRange, outputRange: [0, -12, 12, -8, 4, 0] }) },
  { rotate: shake.interpolate({ inputRange, outputRange: ['0deg', '-3deg', '3deg', '-2deg', '1deg', '0deg'] }) },
  { scale: shake.interpolate({ inputRange, outputRange: [1, 0.96, 1.03, 1.02, 1.01, 1] }) },
]

const { COLORS } = StyleConstants

const styles = StyleSheet.create({
  wrong: { backgroundColor: COLORS.LIGHT_GREY_2, opacity: 0.5 },
  fill: { flexGrow: 1 },
  face: { overflow: 'hidden' },
  light: { ...StyleSheet.absoluteFill, backgroundColor: COLORS.CORRECT_ANSWER_GREEN },
})
