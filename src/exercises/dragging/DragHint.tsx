import { type Ref, useImperativeHandle, useRef, useState } from 'react'
import { Animated, Easing, type StyleProp, StyleSheet, type ViewStyle } from 'react-native'
import { NATIVE_DRIVER } from '#/ui/nativeDriver'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import type { HintProps } from '../cards/ExerciseContract'

export interface DragHintControls {
  show(): void
  /** Only to learners who haven't seen it. */
  introduce(): void
}

interface Props extends HintProps {
  ref?: Ref<DragHintControls>
  id: string
  /** Where the hand takes something from, and its size. */
  style: StyleProp<ViewStyle>
}

const { vw, vh } = ScreenMetrics.SafeAreaWithHeader

const move = (value: Animated.Value, toValue: number, duration: number) =>
  Animated.timing(value, { toValue, duration, easing: Easing.inOut(Easing.ease), useNativeDriver: NATIVE_DRIVER })

/** A hand comes and carries a box upwards. */
export function DragHint({ ref, id, style, hints, saveHintToDB }: Props) {
  const [isShown, setIsShown] = useState(false)
  const { hand, box, opacity } = useRef({
    hand: new Animated.Value(0),
    box: new Animated.Value(0),
    opacity: new Animated.Value(1),
  }).current

  function show() {
    hand.setValue(10 * vh)
    box.setValue(0)
    opacity.setValue(1)
    setIsShown(true)
    Animated.sequence([
      Animated.delay(500),
      move(hand, -2 * vh, 250),
      Animated.delay(250),
      Animated.parallel([move(hand, -20 * vh, 750), move(box, -18 * vh, 750)]),
      move(opacity, 0, 250),
    ]).start(({ finished }) => {
      if (!finished) return
      setIsShown(false)
      // The host may have added the hint to its list meanwhile.
      if (!hints.includes(id)) saveHintToDB(id)
    })
  }

  useImperativeHandle(ref, () => ({
    show,
    introduce() {
      if (!hints.includes(id)) show()
    },
  }))

  if (!isShown) return null
  return (
    <Animated.View style={[styles.place, style, { opacity }]}>
      <Animated.View style={[styles.box, { transform: [{ translateY: box }] }]} />
      <Animated.Image
        source={require('../../../assets/img/swipe_dark.png')}
        style={[styles.hand, { transform: [{ translateY: hand }] }]}
      />
    </Animated.View>
  )
}

const HAND = Math.floor(15 * vw)

const styles = StyleSheet.create({
  place: { position: 'absolute', zIndex: 2, pointerEvents: 'none' },
  box: {
    flex: 1,
    borderWidth: 2,
    borderStyle: 'dotted',
    borderRadius: 5,
    borderColor: StyleConstants.COLORS.WHITE,
    backgroundColor: 'rgba(0,0,0,0.4)',
  },
  hand: { position: 'absolute', top: 5 * vh, start: 10 * vw, width: HAND, height: HAND },
})
