import { useMemo, useRef } from 'react'
import { Animated, Keyboard, PanResponder, Pressable, StyleSheet, View } from 'react-native'
import { isLayoutRightToLeft } from '#/platform/device'
import { t } from '#/texts/texts'
import { getAppPlace } from '#/ui/appPlace'
import { NATIVE_DRIVER } from '#/ui/nativeDriver'
import { TrikotComponent } from '#/ui/people/TrikotComponent'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'

interface Props {
  /** Their codes. */
  jerseys: readonly string[]
  sponsorId: number
  chosen: number
  onChoose: (index: number) => void
}

/** Jerseys in a row, of which the middle one is chosen: by a swipe, or by a tap on another one. */
export function JerseyCarousel({ jerseys, sponsorId, chosen, onChoose }: Props) {
  const middle = chosen < jerseys.length ? chosen : 0
  const position = useRef(new Animated.Value(middle)).current
  const direction = isLayoutRightToLeft() ? -1 : 1
  const last = jerseys.length - 1
  const report = useRef(onChoose)
  report.current = onChoose
  const isSwiped = useRef(false)

  const { handlers, turnTo } = useMemo(() => {
    const turnTo = (target: number) => {
      const toValue = Math.max(0, Math.min(last, target))
      Animated.spring(position, { toValue, bounciness: 0, useNativeDriver: NATIVE_DRIVER }).start()
      report.current(toValue)
    }
    const endSwipe = (target: number) => {
      turnTo(target)
      // A mouse still sends a click after the swipe.
      setTimeout(() => {
        isSwiped.current = false
      })
    }
    let item = ITEM
    const { panHandlers } = PanResponder.create({
      onMoveShouldSetPanResponder: (_, { dx, dy }) => Math.abs(dx) > 8 && Math.abs(dx) > Math.abs(dy),
      onPanResponderGrant: () => {
        Keyboard.dismiss()
        item = ITEM * getAppPlace().scale
        position.stopAnimation()
        isSwiped.current = true
      },
      onPanResponderMove: (_, { dx }) => position.setValue(middle - (direction * dx) / item),
      onPanResponderRelease: (_, { dx, vx }) =>
        endSwipe(Math.round(middle - (direction * (dx + vx * GLIDE_MS)) / item)),
      onPanResponderTerminate: () => endSwipe(middle),
    })
    return { handlers: panHandlers, turnTo }
  }, [position, direction, last, middle])

  return (
    <View role="radiogroup" style={styles.window} {...handlers}>
      <Animated.View
        style={[styles.row, { transform: [{ translateX: Animated.multiply(position, -direction * ITEM) }] }]}
      >
        {jerseys.map((character, index) => {
          const aside = (outputRange: number[]) =>
            position.interpolate({ inputRange: [index - 1, index, index + 1], outputRange, extrapolate: 'clamp' })
          return (
            <Animated.View
              key={character}
              style={{ opacity: aside([0.4, 1, 0.4]), transform: [{ scale: aside([0.9, 1, 0.9]) }] }}
            >
              <Pressable
                role="radio"
                aria-label={`${t('TITLE__AVATAR')} ${index + 1}`}
                aria-checked={index === middle}
                onPress={() => isSwiped.current || turnTo(index)}
              >
                <TrikotComponent
                  character={character}
                  size="Large"
                  resizeMode="contain"
                  userSponsorId={sponsorId}
                  style={styles.jersey}
                />
              </Pressable>
            </Animated.View>
          )
        })}
      </Animated.View>
    </View>
  )
}

/** How far a swipe goes on by itself. */
const GLIDE_MS = 150
const { vw } = ScreenMetrics.SafeArea
const ITEM = 40 * vw

/** On computers with a touch screen, a swipe to the right would be the browser's way back. */
const swipedByUs = { touchAction: 'pan-y pinch-zoom' }

const styles = StyleSheet.create({
  window: {
    ...swipedByUs,
    flexGrow: 1,
    minHeight: ITEM,
    justifyContent: 'center',
    marginHorizontal: -StyleConstants.PADDING_LARGE,
    overflow: 'hidden',
    userSelect: 'none',
  },
  row: { flexDirection: 'row', marginStart: 30 * vw },
  jersey: { width: ITEM, height: ITEM },
})
