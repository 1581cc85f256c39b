import { useEffect } from 'react'
import { AccessibilityInfo, Animated, Platform, StyleSheet, View } from 'react-native'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'
import { useLoop } from '#/ui/useLoop'

/** What has been typed, in one line. Its end stays visible. */
export function TypedText({ text, isWrong }: { text: string; isWrong: boolean }) {
  const pulse = useLoop(isWrong, 400)
  // Phones have no texts that are read out when they change.
  useEffect(() => {
    if (text && Platform.OS !== 'web') AccessibilityInfo.announceForAccessibilityWithOptions(text, { queue: true })
  }, [text])
  return (
    <View style={styles.window}>
      <View style={styles.line}>
        <Animated.View style={{ opacity: pulse.interpolate({ inputRange: [0, 1], outputRange: [1, 0.4] }) }}>
          {/* A blank at the end would have no width. */}
          <FixedText aria-live="polite" style={[styles.text, isWrong && styles.wrong]}>
            {text.replaceAll(' ', '\u00a0')}
          </FixedText>
        </Animated.View>
      </View>
    </View>
  )
}

const { COLORS, FONT_FAMILIES_REDESIGN, FONT_SIZES_REDESIGN } = StyleConstants

const styles = StyleSheet.create({
  window: { flex: 1, alignSelf: 'stretch', overflow: 'hidden' },
  line: {
    position: 'absolute',
    end: 0,
    top: 0,
    bottom: 0,
    width: 5000,
    alignItems: 'flex-end',
    justifyContent: 'center',
  },
  text: {
    fontFamily: FONT_FAMILIES_REDESIGN.HEADLINE_LARGE,
    fontSize: FONT_SIZES_REDESIGN.HEADLINE_LARGE,
    color: COLORS.GRAY_700,
  },
  wrong: { color: '#ff0000' },
})
