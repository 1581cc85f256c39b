import { type ComponentProps, type ReactNode, type Ref, useRef, useState } from 'react'
import { Animated, Easing, PanResponder, type StyleProp, StyleSheet, type View, type ViewStyle } from 'react-native'
import { getAppPlace } from '#/ui/appPlace'
import { NATIVE_DRIVER } from '#/ui/nativeDriver'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import type { Point } from './dropZones'

interface Props {
  ref?: Ref<View>
  /** What a screen reader says. */
  label: string
  /** Whether it is picked up or placed, for screen readers. */
  isPressed: boolean
  /** Returns whether it was dropped in its place. If so, it is back at its start at once, otherwise it springs back. */
  onDrop(at: Point): boolean
  /** A touch that (almost) doesn't move. */
  onTap(): void
  /** A key or a screen reader, which can't drag. */
  onPress(): void
  /** Its place. */
  style?: StyleProp<ViewStyle>
  /** Its look. */
  faceStyle?: ComponentProps<typeof Animated.View>['style']
  /**
   * A wide one in the middle of the screen hides less if it shrinks around the finger that holds it. With more content
   * than fits that width, it is drawn smaller, too.
   */
  widths?: { resting: number; held: number; content: number }
  children: ReactNode
}

const { androidStatusBarHeight, SafeAreaWithHeader } = ScreenMetrics
const { vw, vh } = SafeAreaWithHeader

/** Follows the finger, without a render while it moves. */
export function Draggable({ ref, label, isPressed, onPress, style, faceStyle, widths, children, ...handlers }: Props) {
  const latest = useRef(handlers)
  latest.current = handlers
  const [isHeld, setIsHeld] = useState(false)
  const [drag] = useState(() => makeDrag(latest, setIsHeld))
  return (
    <Animated.View
      ref={ref}
      {...drag.panHandlers}
      {...drag.touchHandlers}
      {...pressedWithoutTouch(onPress)}
      role="button"
      aria-label={label}
      aria-pressed={isPressed}
      accessibilityState={{ selected: isPressed }}
      style={[
        onlyForUs,
        style,
        isHeld && styles.inFront,
        { transform: [...drag.offset.getTranslateTransform(), { scale: drag.scale }] },
      ]}
    >
      <Animated.View style={[faceStyle, isHeld && styles.raised, widths && shrink(drag, widths)]}>
        {children}
      </Animated.View>
    </Animated.View>
  )
}

/** Browsers turn a touch that was handled already into a click. Only clicks by keys and screen readers have `detail` 0. */
const pressedWithoutTouch = (press: () => void) => ({
  accessible: true,
  tabIndex: 0 as const,
  onClick: (event: { detail?: number }) => void (event.detail || press()),
  onAccessibilityTap: press,
})

function shrink({ grip, reach }: ReturnType<typeof makeDrag>, widths: NonNullable<Props['widths']>) {
  const { resting, held, content } = widths
  const between = (atRest: number, inHand: number) =>
    grip.interpolate({ inputRange: [0, 1], outputRange: [atRest, inHand] })
  return {
    minWidth: between(resting, held),
    transform: [{ translateX: reach }, { scale: between(1, Math.min(1, held / content)) }],
  }
}

/** The tap of what the first finger rests on. */
let resting: (() => void) | undefined

function makeDrag(handlers: { readonly current: Pick<Props, 'onDrop' | 'onTap'> }, setIsHeld: (held: boolean) => void) {
  const offset = new Animated.ValueXY()
  const lift = new Animated.Value(0)
  /** From 0 at rest to 1 in the hand. */
  const grip = new Animated.Value(0)
  /** How far the finger is from the middle of what it holds. */
  const reach = new Animated.Value(0)
  let hasMoved = false
  let scale = 1
  // The finger that holds it: where it began, and where it is. Others may rest on the screen, and React Native itself
  // goes by the middle of all.
  let start = { identifier: '', pageX: 0, pageY: 0 }
  let finger = start
  /** How far to the side of its place it was caught. */
  let caughtAt = 0
  let ignoredTouches = 0

  function tap() {
    if (resting !== tap) return
    resting = undefined
    handlers.current.onTap()
  }

  const springTo = (toValue: number) =>
    Animated.spring(lift, { toValue, speed: 40, bounciness: 8, useNativeDriver: NATIVE_DRIVER }).start()

  // The native driver can't change widths.
  const gripTo = (toValue: number) =>
    Animated.timing(grip, { toValue, duration: 200, easing: Easing.out(Easing.quad), useNativeDriver: false }).start()

  function springBack() {
    gripTo(0)
    offset.flattenOffset()
    Animated.spring(offset, {
      toValue: { x: 0, y: 0 },
      speed: 16,
      bounciness: 6,
      // By default, it counts as moving, and keeps its shadow, long after it seems to rest.
      restDisplacementThreshold: 0.5,
      restSpeedThreshold: 10,
      useNativeDriver: NATIVE_DRIVER,
    }).start(({ finished }) => finished && setIsHeld(false))
  }

  function settle() {
    offset.flattenOffset()
    offset.setValue({ x: 0, y: 0 })
    grip.setValue(0)
    setIsHeld(false)
  }

  const { panHandlers } = PanResponder.create({
    onStartShouldSetPanResponder: () => true,
    onPanResponderTerminationRequest: () => false,
    onPanResponderGrant({ nativeEvent: { identifier, pageX, pageY } }) {
      start = finger = { identifier, pageX, pageY }
      hasMoved = false
      scale = getAppPlace().scale
      resting = tap
      ignoredTouches--
      // Caught while it springs back, it goes on from where it is. Ask `x` itself: only single values know what the native
      // driver has done.
      offset.y.stopAnimation()
      offset.x.stopAnimation((x) => {
        caughtAt = x
      })
      offset.extractOffset()
      springTo(1)
    },
    onPanResponderMove({ nativeEvent: { touches } }) {
      finger = touches.find(({ identifier }) => identifier === start.identifier) ?? finger
      const moved = { x: (finger.pageX - start.pageX) / scale, y: (finger.pageY - start.pageY) / scale }
      if (!hasMoved && (Math.abs(moved.x) >= 2 * vw || Math.abs(moved.y) >= vh)) {
        hasMoved = true
        setIsHeld(true)
        reach.setValue((start.pageX - getAppPlace().left) / scale - StyleConstants.WINDOW_WIDTH / 2 - caughtAt)
        gripTo(1)
      }
      if (hasMoved && resting === tap) resting = undefined
      offset.setValue(moved)
    },
    onPanResponderRelease() {
      ignoredTouches = 0
      springTo(0)
      if (!hasMoved) {
        springBack()
        tap()
        return
      }
      const { left, top } = getAppPlace()
      const point = { x: (finger.pageX - left) / scale, y: (finger.pageY - top) / scale - androidStatusBarHeight }
      if (handlers.current.onDrop(point)) settle()
      else springBack()
    },
    onPanResponderTerminate() {
      ignoredTouches = 0
      if (resting === tap) resting = undefined
      springTo(0)
      springBack()
    },
  })

  // Quick fingers overlap: while one of them holds something, what another one touches is never handed to it. That is a
  // tap, too, and comes after the tap of the first.
  const touchHandlers = {
    onTouchStart() {
      ignoredTouches++
    },
    onTouchEnd() {
      if (ignoredTouches > 0) {
        resting?.()
        handlers.current.onTap()
      }
      ignoredTouches = 0
    },
    onTouchCancel() {
      ignoredTouches = 0
    },
  }
  const scaleOf = lift.interpolate({ inputRange: [0, 1], outputRange: [1, 1.05] })
  return { panHandlers, touchHandlers, offset, scale: scaleOf, grip, reach: Animated.multiply(grip, reach) }
}

/** Otherwise a browser would scroll, or zoom with a finger that rests beside it. */
const onlyForUs = { touchAction: 'none' } as ViewStyle

const styles = StyleSheet.create({
  inFront: { zIndex: 1 },
  raised: { boxShadow: '0 6px 16px rgba(33, 33, 33, 0.2)' },
})
