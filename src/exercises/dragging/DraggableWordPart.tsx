import { type Ref, useImperativeHandle, useRef } from 'react'
import { Animated, StyleSheet } from 'react-native'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'
import { untranslated } from '#/ui/untranslated'
import { Draggable } from './Draggable'
import { isInside } from './dropZones'

export interface DraggableWordPartControls {
  /** Points to this part; done when that is over. */
  animateHelp(): Promise<void>
}

interface Props {
  ref?: Ref<DraggableWordPartControls>
  partId: number
  /** Its text. */
  card: string
  /** Where parts are put, on the screen: the corner, as [[top, left]], and the size. */
  dest: readonly (readonly [top: number, left: number])[]
  destDimensions: { width: number; height: number }
  /** The part was put there, or tapped. */
  dragnDropSuccess(partId: number): void
  /** False once the part is placed: then it is faint. */
  visible: boolean
  partMargin?: number
  /** Many parts are smaller. */
  partsCount?: number
  markDownColor?: string
}

/** A part of a word, to drag or tap to its place. */
export function DraggableWordPart({ ref, partId, card, dest, destDimensions, visible, ...props }: Props) {
  const glow = useRef(new Animated.Value(0)).current
  const { height, fontSize } = SIZES[(props.partsCount ?? 0) > 5 ? 'small' : 'large']

  useImperativeHandle(ref, () => ({
    animateHelp: () =>
      new Promise((resolve) => {
        const fade = (toValue: number) => Animated.timing(glow, { toValue, duration: 500, useNativeDriver: false })
        Animated.sequence([fade(1), fade(0)]).start(() => resolve())
      }),
  }))

  const place = () => props.dragnDropSuccess(partId)
  return (
    <Draggable
      label={card}
      isPressed={!visible}
      onTap={place}
      onPress={place}
      onDrop={(point) => {
        const [top, left] = dest[0]
        const isThere = isInside(point, { top, left, ...destDimensions })
        if (isThere) place()
        return isThere
      }}
      style={[styles.tile, { height, margin: props.partMargin }]}
      faceStyle={[
        styles.face,
        {
          paddingHorizontal: height / 2,
          borderColor: visible ? COLORS.GRAY_200 : COLORS.LIGHT_GREY_2,
          backgroundColor:
            (visible && props.markDownColor) ||
            glow.interpolate({ inputRange: [0, 1], outputRange: [COLORS.LIGHT_GREY_2, COLORS.CORRECT_ANSWER_GREEN] }),
        },
      ]}
    >
      <FixedText ref={untranslated} style={[styles.text, { fontSize }, !visible && styles.placed]}>
        {card}
      </FixedText>
    </Draggable>
  )
}

const { BORDER_RADIUS_LARGE, COLORS, FONT_FAMILIES } = StyleConstants
const { vw, vh } = ScreenMetrics.SafeAreaWithHeader

const SIZES =
  vw >= 7.68
    ? { large: { height: 8 * vh, fontSize: 3 * vh }, small: { height: 6 * vh, fontSize: 2 * vh } }
    : { large: { height: 40, fontSize: 22 }, small: { height: 32, fontSize: 18 } }

const styles = StyleSheet.create({
  tile: { borderRadius: BORDER_RADIUS_LARGE },
  face: { flex: 1, justifyContent: 'center', borderBottomWidth: 3, borderRadius: BORDER_RADIUS_LARGE },
  text: { fontFamily: FONT_FAMILIES.COND, color: COLORS.DARK_GREY_2 },
  placed: { color: 'rgba(0,0,0,0.1)' },
})
