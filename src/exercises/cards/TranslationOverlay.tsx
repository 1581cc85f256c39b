import { useState } from 'react'
import { ActivityIndicator, Pressable, StyleSheet, View } from 'react-native'
import { isRightToLeft } from '#/texts/texts'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'
import { Directed } from './Directed'

interface Props {
  /** Where it points at, from the left and top of the block that it lies over. */
  anchor: { x: number; y: number }
  /** How wide that block is. The overlay never leaves it. */
  width: number
  /** None while it is being looked up. */
  text?: string
  onPress: () => void
  /** Tells how far down it reaches. */
  onPlace?: (top: number, bottom: number) => void
}

/** A speech bubble under a word. Its places are counted from the left in every language. */
export const TranslationOverlay = (props: Props) => (
  <Directed isMeaning direction="ltr" style={styles.area}>
    <Bubble key={`${props.text}`} {...props} />
  </Directed>
)

/** It appears once its own size is known, so that it never jumps. */
function Bubble({ anchor, width, text, onPress, onPlace }: Props) {
  const [ownWidth, setOwnWidth] = useState(0)
  const left = Math.max(0, Math.min(anchor.x - ownWidth / 2, width - ownWidth))
  return (
    <Pressable
      role="button"
      onPress={onPress}
      onLayout={({ nativeEvent: { layout } }) => {
        setOwnWidth(layout.width)
        onPlace?.(anchor.y, anchor.y + layout.height)
      }}
      style={[
        styles.overlay,
        {
          top: anchor.y,
          maxWidth: 0.7 * width,
          opacity: ownWidth ? 1 : 0,
          // Unlike `left`, this leaves the width alone.
          transform: [{ translateX: left }],
        },
      ]}
    >
      <View style={[styles.tip, { left: Math.max(RADIUS, Math.min(anchor.x - left, ownWidth - RADIUS)) - TIP }]} />
      <View style={styles.box}>
        {text === undefined ? (
          <ActivityIndicator color={StyleConstants.COLORS.WHITE} />
        ) : (
          <Directed isMeaning direction={isRightToLeft() ? 'rtl' : 'ltr'}>
            <FixedText style={styles.text}>{text || '–'}</FixedText>
          </Directed>
        )}
      </View>
    </Pressable>
  )
}

const RADIUS = StyleConstants.BORDER_RADIUS_SMALL + 6
const TIP = 6
const COLOR = '#616161'

const styles = StyleSheet.create({
  area: { position: 'absolute', inset: 0, zIndex: 1000, pointerEvents: 'box-none' },
  overlay: { position: 'absolute', left: 0 },
  tip: {
    width: 0,
    height: 0,
    borderStartWidth: TIP,
    borderEndWidth: TIP,
    borderBottomWidth: 8,
    borderStartColor: 'transparent',
    borderEndColor: 'transparent',
    borderBottomColor: COLOR,
  },
  box: {
    minHeight: 36,
    justifyContent: 'center',
    paddingHorizontal: 16,
    paddingVertical: 8,
    borderRadius: StyleConstants.BORDER_RADIUS_SMALL,
    backgroundColor: COLOR,
  },
  text: { fontSize: 14, fontFamily: StyleConstants.FONT_FAMILIES.NORMAL, color: StyleConstants.COLORS.WHITE },
})
