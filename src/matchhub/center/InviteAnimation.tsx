import { useState } from 'react'
import { Animated, StyleSheet } from 'react-native'
import { NATIVE_DRIVER } from '#/ui/nativeDriver'
import { Animation } from '#/ui/pictures/Animation'
import { StyleConstants } from '#/ui/StyleConstants'
import { useOnce } from '#/ui/useOnce'

const SHOWN_MS = 1000
const FADE_MS = 800

const invitation = () => import('../../../assets/animations/invitation.json')

/** An invitation goes on its way. It ends by itself. */
export function InviteAnimation({ onEnd }: { onEnd: () => void }) {
  const [opacity] = useState(() => new Animated.Value(1))
  useOnce(() => {
    const settings = { toValue: 0, delay: SHOWN_MS, duration: FADE_MS, useNativeDriver: NATIVE_DRIVER }
    const fading = Animated.timing(opacity, settings)
    fading.start(({ finished }) => finished && onEnd())
    return () => fading.stop()
  })
  return (
    <Animated.View style={[StyleSheet.absoluteFill, styles.layer, { opacity }]}>
      <Animation source={invitation} style={styles.animation} />
    </Animated.View>
  )
}

const SIZE = 0.3 * StyleConstants.WINDOW_WIDTH

const styles = StyleSheet.create({
  layer: {
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(0,0,0,0.9)',
  },
  animation: { width: SIZE, height: SIZE },
})
