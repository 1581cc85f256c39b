import { Component, type ReactNode } from 'react'
import {
  Animated,
  Easing,
  type EasingFunction,
  type GestureResponderEvent,
  Platform,
  StyleSheet,
  View,
} from 'react-native'
import { getAppPlace } from '#/ui/appPlace'
import { NATIVE_DRIVER } from '#/ui/nativeDriver'
import { neverScrolls } from '#/ui/neverScrolls'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { grown } from '#/ui/windowMetrics'

type CardSize = 'nosponsor' | 'drag' | 'match' | 'testmatch'

interface Props {
  front?: ReactNode
  back?: ReactNode
  /** "nosponsor" is as high as the screen until the card turns; then there is room for a button beneath. */
  size?: CardSize
  /** Leaves that room from the start. */
  trainingSmall?: boolean
  cardSwipedIn?(): void
  cardSwipedOut?(): void
  /** The learner has thrown the card out; it is still flying. */
  cardReleased?(): void
  cardFlipped?(): void
}

interface State {
  cardFlipped: boolean
  moveAvailable: boolean
}

const { SafeArea, SafeAreaWithHeader, topAreaHeight } = ScreenMetrics
const { BORDER_RADIUS_LARGE, COLORS, HORIZONTAL_PADDING } = StyleConstants
const { vw, vh } = SafeAreaWithHeader

const BUTTON_HEIGHT = 54
const STANDARD_HEIGHT = 100 * vh - HORIZONTAL_PADDING - BUTTON_HEIGHT - 32
const HEIGHTS: Record<CardSize, number> = {
  nosponsor: 100 * vh - 2 * HORIZONTAL_PADDING,
  drag: 90 * vh - HORIZONTAL_PADDING,
  match: 80 * SafeArea.vh - 2 * HORIZONTAL_PADDING,
  testmatch: 80 * SafeArea.vh - 2 * HORIZONTAL_PADDING - topAreaHeight,
}

/** Just beside the screen. */
const BESIDE = Math.round(130 * vw)
/** A card that is released further to the left than this leaves. */
const THROWN = -50

const accelerate = Easing.in(Easing.ease)
const decelerate = Easing.out(Easing.ease)

/** Calls `then` unless the animation was cut off. */
function move(value: Animated.Value, toValue: number, duration: number, easing: EasingFunction, then: () => void) {
  Animated.timing(value, { toValue, duration, easing, useNativeDriver: NATIVE_DRIVER }).start(({ finished }) => {
    if (finished) then()
  })
}

/** The white card of every exercise: it comes from the right, can turn over, and leaves to the left. */
export class AnimatableCard extends Component<Props, State> {
  state: State = { cardFlipped: false, moveAvailable: false }
  private offset = new Animated.Value(140 * vw)
  /** 0 is the front, 1 the back. */
  private readonly turn = new Animated.Value(0)
  private dragged = 0
  /** The id of the finger that holds the card. */
  private finger = ''
  private touchedAt = 0
  private scale = 1
  private isLeaving = false

  componentWillUnmount() {
    this.offset.stopAnimation()
    this.turn.stopAnimation()
  }

  swipeCardIn() {
    this.isLeaving = false
    this.offset.setValue(BESIDE)
    move(this.offset, 0, 300, decelerate, () => {
      this.dragged = 0
      // React doesn't know where a native animation has moved a view, and phones would go on measuring it at its old place.
      // A fresh value tells React. By then, the learner may have sent the card away.
      this.offset = new Animated.Value(0)
      this.forceUpdate(() => !this.isLeaving && this.props.cardSwipedIn?.())
    })
  }

  swipeCardOut() {
    this.leave(300)
  }

  flipCard() {
    const cardFlipped = !this.state.cardFlipped
    move(this.turn, 0.5, 150, accelerate, () =>
      this.setState({ cardFlipped }, () =>
        move(this.turn, cardFlipped ? 1 : 0, 150, decelerate, () => this.props.cardFlipped?.()),
      ),
    )
  }

  /** Shows the front at once. */
  resetFlip() {
    this.turn.setValue(0)
    this.setState({ cardFlipped: false })
  }

  /** Whether the learner can drag the card out. */
  setMoveAvailable(moveAvailable: boolean, then?: () => void) {
    this.setState({ moveAvailable }, then)
  }

  private leave(duration: number) {
    if (this.isLeaving) return
    this.isLeaving = true
    move(this.offset, -BESIDE, duration, accelerate, () =>
      this.setMoveAvailable(false, () => this.props.cardSwipedOut?.()),
    )
  }

  private readonly touch = ({ nativeEvent }: GestureResponderEvent) => {
    this.finger = nativeEvent.identifier
    this.touchedAt = nativeEvent.pageX
    this.scale = getAppPlace().scale
    return this.state.moveAvailable && !this.isLeaving
  }

  private readonly drag = ({ nativeEvent: { touches } }: GestureResponderEvent) => {
    const finger = touches.find(({ identifier }) => identifier === this.finger)
    // Two fingers zoom a browser's page. On a phone, others may just rest on the screen.
    if (this.isLeaving || !finger || (Platform.OS === 'web' && touches.length > 1)) return
    const dragged = this.dragged + (finger.pageX - this.touchedAt) / this.scale
    if (dragged >= 0) return
    this.touchedAt = finger.pageX
    this.place(dragged)
  }

  private readonly release = () => {
    if (this.isLeaving) return
    if (this.dragged >= THROWN) return this.place(0)
    this.props.cardReleased?.()
    this.leave(200)
  }

  private place(offset: number) {
    this.dragged = offset
    this.offset.setValue(offset)
  }

  render() {
    const { front, back, size, trainingSmall } = this.props
    const { cardFlipped } = this.state
    const isLow = !size || (size === 'nosponsor' && (cardFlipped || trainingSmall))
    // The sides change places while the card stands on its edge, so that neither is ever seen mirrored.
    const rotateY = this.turn.interpolate(
      cardFlipped
        ? { inputRange: [0.5, 1], outputRange: ['-90deg', '0deg'] }
        : { inputRange: [0, 0.5], outputRange: ['0deg', '90deg'] },
    )
    return (
      <View style={styles.area}>
        <Animated.View
          onStartShouldSetResponder={this.touch}
          onResponderMove={this.drag}
          onResponderRelease={this.release}
          onResponderTerminate={() => !this.isLeaving && this.place(0)}
          style={[
            styles.card,
            {
              height: grown(isLow ? STANDARD_HEIGHT : HEIGHTS[size]),
              transform: [{ perspective: 5000 }, { translateX: this.offset }, { rotateY }],
            },
          ]}
        >
          {cardFlipped ? back : front}
        </Animated.View>
      </View>
    )
  }
}

/**
 * Otherwise a browser takes an upward swipe for scrolling, and the card gets few of its moves. Two fingers still zoom,
 * also back to the whole card.
 */
const onlyForUs = { touchAction: 'pinch-zoom' }

const styles = StyleSheet.create({
  area: { ...StyleSheet.absoluteFill, pointerEvents: 'box-none', ...neverScrolls },
  card: {
    ...onlyForUs,
    position: 'absolute',
    top: HORIZONTAL_PADDING,
    start: HORIZONTAL_PADDING,
    width: 100 * vw - 2 * HORIZONTAL_PADDING,
    alignItems: 'center',
    backgroundColor: COLORS.WHITE,
    borderRadius: BORDER_RADIUS_LARGE,
    boxShadow: '0 1px 4px rgba(57, 62, 65, 0.12)',
    userSelect: 'none',
  },
})
