import { useEffect, useRef } from 'react'
import { Animated, Image, StyleSheet, View } from 'react-native'
import { NATIVE_DRIVER } from '../nativeDriver'
import { ScreenMetrics } from '../ScreenMetrics'
import { StyleConstants } from '../StyleConstants'
import { FixedText } from '../texts/FixedText'
import { fitWords, sized } from '../texts/fitWords'
import { useReducedMotion } from '../useReducedMotion'
import { ProgressRing } from './ProgressRing'

interface Props {
  /** The share that was right, in percent. */
  fill: number
  /** The points, beside their star. */
  label: string
  color: string
}

/** What a round has brought: an arc fills itself, and its points burst into the middle. */
export function ScoreGauge({ fill, label, color }: Props) {
  const isStill = useReducedMotion()
  const scale = useRef(new Animated.Value(isStill ? 1 : 0)).current
  useEffect(() => {
    if (isStill) return scale.setValue(1)
    const burst = { toValue: 1, delay: 700, speed: 10, bounciness: 18, useNativeDriver: NATIVE_DRIVER }
    Animated.spring(scale, burst).start()
  }, [scale, isStill])
  return (
    <View style={styles.gauge}>
      <ProgressRing
        size={SIZE}
        lineWidth={RING}
        trackWidth={18}
        sweep={260}
        fill={fill}
        color={color}
        trackColor={StyleConstants.COLORS.LIGHT_GREY_3}
      />
      <Animated.View style={[StyleSheet.absoluteFill, styles.score, { transform: [{ scale }] }]}>
        <Image source={require('../../../assets/img/category_stars.png')} resizeMode="contain" style={styles.star} />
        <FixedText style={[styles.label, sized(fitWords(label, 36, LABEL_WIDTH))]}>{label}</FixedText>
      </Animated.View>
    </View>
  )
}

const SIZE = 50 * ScreenMetrics.SafeAreaWithHeader.vw
const RING = 20
const STAR = 40
const GAP = 6
const LABEL_WIDTH = SIZE - 2 * (RING + GAP) - STAR - GAP

const styles = StyleSheet.create({
  gauge: { width: SIZE, height: SIZE },
  score: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: GAP },
  star: { width: STAR, height: STAR },
  label: { fontFamily: StyleConstants.FONT_FAMILIES.TITLE, color: StyleConstants.COLORS.DARK_GREY_3 },
})
