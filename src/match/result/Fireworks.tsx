import { useEffect, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { Animation } from '#/ui/pictures/Animation'
import { ScreenMetrics } from '#/ui/ScreenMetrics'

const fireworks = () => import('../../../assets/animations/fireworks.json')

/** For a winner. Two begin at once, the third when the eye has found them. */
export function Fireworks() {
  const [isComplete, setIsComplete] = useState(false)
  useEffect(() => {
    const timer = setTimeout(setIsComplete, 1000, true)
    return () => clearTimeout(timer)
  }, [])
  return (
    <View style={[StyleSheet.absoluteFill, styles.sky]}>
      {isComplete && <Animation loop source={fireworks} style={styles.first} />}
      <Animation loop source={fireworks} style={styles.second} />
      <Animation loop source={fireworks} style={styles.third} />
    </View>
  )
}

const { vw } = ScreenMetrics.SafeArea
const square = (side: number) => ({ position: 'absolute', width: side, height: side }) as const

const styles = StyleSheet.create({
  sky: { overflow: 'hidden', pointerEvents: 'none' },
  first: { ...square(50 * vw), top: 0, start: 0 },
  second: { ...square(40 * vw), top: 0, end: 0 },
  third: { ...square(60 * vw), top: 50, start: 10 * vw },
})
