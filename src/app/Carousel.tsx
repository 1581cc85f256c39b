import { type ReactNode, useEffect, useMemo, useRef } from 'react'
import { Animated, Easing, PanResponder, StyleSheet, View } from 'react-native'
import { isLayoutRightToLeft } from '#/platform/device'
import { getAppPlace } from '#/ui/appPlace'
import { NATIVE_DRIVER } from '#/ui/nativeDriver'
import { useReducedMotion } from '#/ui/useReducedMotion'

export interface CarouselProps {
  pages: ReactNode[]
  pageWidth: number
  /** Called with the index of each page that comes to rest. */
  onRest: (index: number) => void
}

const PAUSE_MS = 5000
const TURN_MS = 450

/**
 * Pages in a ring, after the last comes the first again. They turn with a finger, and by themselves unless motion disturbs.
 */
export function Carousel({ pages, pageWidth, onRest }: CarouselProps) {
  // Counts on for ever: each page works out its place from it.
  const position = useRef(new Animated.Value(0)).current
  const direction = isLayoutRightToLeft() ? -1 : 1
  const count = pages.length
  const isReduced = useReducedMotion()
  const report = useRef(onRest)
  report.current = onRest

  const { handlers, rest } = useMemo(() => {
    let page = 0
    let pause: ReturnType<typeof setTimeout> | undefined

    const rest = () => {
      clearTimeout(pause)
      if (!isReduced) pause = setTimeout(() => turnTo(page + 1), PAUSE_MS)
      return () => clearTimeout(pause)
    }
    const turnTo = (target: number) => {
      page = target
      Animated.timing(position, {
        toValue: target,
        duration: TURN_MS,
        easing: Easing.out(Easing.cubic),
        useNativeDriver: NATIVE_DRIVER,
      }).start(({ finished }) => {
        if (!finished) return
        report.current(((page % count) + count) % count)
        rest()
      })
    }

    let dragWidth = pageWidth
    const { panHandlers } = PanResponder.create({
      onMoveShouldSetPanResponder: (_, { dx, dy }) => Math.abs(dx) > 8 && Math.abs(dx) > Math.abs(dy),
      onPanResponderGrant: () => {
        dragWidth = pageWidth * getAppPlace().scale
        clearTimeout(pause)
        position.stopAnimation()
      },
      onPanResponderMove: (_, { dx }) => position.setValue(page - (direction * dx) / dragWidth),
      onPanResponderRelease: (_, { dx, vx }) => {
        const turned = (-direction * (dx + vx * 200)) / dragWidth
        turnTo(page + Math.max(-1, Math.min(1, Math.round(turned * 1.5))))
      },
      onPanResponderTerminate: () => turnTo(page),
    })
    return { handlers: panHandlers, rest }
  }, [position, direction, count, pageWidth, isReduced])

  useEffect(rest, [rest])

  return (
    <View style={styles.window} {...handlers}>
      {pages.map((page, index) => {
        const place = Animated.subtract(Animated.modulo(Animated.subtract(index + 1, position), count), 1)
        const translateX = Animated.multiply(place, direction * pageWidth)
        return (
          // biome-ignore lint/suspicious/noArrayIndexKey: the pages never change places
          <Animated.View key={index} style={[styles.page, { width: pageWidth, transform: [{ translateX }] }]}>
            {page}
          </Animated.View>
        )
      })}
    </View>
  )
}

/** On computers with a touch screen, a swipe to the right would be the browser's way back. */
const swipedByUs = { touchAction: 'pan-y pinch-zoom' }

const styles = StyleSheet.create({
  window: { ...swipedByUs, flex: 1, alignSelf: 'stretch', overflow: 'hidden', userSelect: 'none' },
  page: { position: 'absolute', top: 0, bottom: 0, start: 0 },
})
