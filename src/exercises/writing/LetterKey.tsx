import { memo, type RefObject } from 'react'
import { Animated, StyleSheet, View } from 'react-native'
import { t } from '#/texts/texts'
import { Touchable } from '#/ui/buttons/Touchable'
import { Icon } from '#/ui/pictures/Icon'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'
import { useLoop } from '#/ui/useLoop'

export const BACKSPACE = 'Backspace'

/** For screen readers. */
const nameOf = (char: string) => {
  if (char === BACKSPACE) return t('GLOBAL__DELETE')
  return char === ' ' ? t('KEYBOARD__SPACE') : char
}

interface Props {
  char: string
  onPress(char: string): void
  isHighlighted?: boolean
  /** A key of the computer holds it down. */
  isPressed?: boolean
  /** The key that a finger rests on. All keys of a keyboard share it. */
  held: RefObject<string | null>
}

/** Types at the touch, not at its end. */
export const LetterKey = memo(function LetterKey({ char, onPress, isHighlighted, isPressed, held }: Props) {
  const bounce = useLoop(isHighlighted, 350, 1)
  const press = () => onPress(char)
  const letGo = () => {
    if (held.current === char) held.current = null
  }
  return (
    <Animated.View style={[styles.place, { transform: [{ translateY: Animated.multiply(bounce, -1.2 * vh) }] }]}>
      <Touchable
        aria-label={nameOf(char)}
        onPressIn={press}
        accessibilityActions={[{ name: 'activate' }]}
        onAccessibilityAction={press}
        // Quick fingers overlap: while one key is held, another one is touched but never pressed.
        onTouchStart={() => {
          if (held.current === null) held.current = char
          else if (held.current !== char) press()
        }}
        onTouchEnd={letGo}
        onTouchCancel={letGo}
        style={styles.touchable}
      >
        {({ pressed }) => (
          <View style={[styles.key, char !== BACKSPACE && styles.letter, (pressed || isPressed) && styles.pressed]}>
            {char === BACKSPACE ? (
              <Icon name="backspace" size={4 * vh} color={COLORS.GRAY_700} />
            ) : char === ' ' ? (
              <View style={styles.blank} />
            ) : (
              <FixedText style={styles.char}>{char}</FixedText>
            )}
          </View>
        )}
      </Touchable>
    </Animated.View>
  )
})

const { AllArea } = ScreenMetrics
const { BORDER_RADIUS_LARGE, COLORS, FONT_FAMILIES_REDESIGN } = StyleConstants
const { vw } = AllArea
/** What the keyboard measures heights in. */
export const vh = AllArea.vh - 0.2
export const ROW_HEIGHT = 8 * vh

const styles = StyleSheet.create({
  place: { flexShrink: 1, width: 12 * vw },
  // The gaps between the keys belong to them.
  touchable: { paddingHorizontal: vw, paddingTop: vh },
  key: {
    height: 7 * vh,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: BORDER_RADIUS_LARGE,
  },
  letter: {
    marginHorizontal: 1,
    borderWidth: 1,
    borderBottomWidth: 3,
    borderColor: COLORS.GRAY_200,
    backgroundColor: COLORS.WHITE,
  },
  pressed: { borderBottomWidth: 1, borderColor: COLORS.GRAY_300, backgroundColor: COLORS.GRAY_200 },
  char: { fontSize: 3 * vh, fontFamily: FONT_FAMILIES_REDESIGN.EXCERCISE, color: COLORS.GRAY_700 },
  blank: { width: '50%', height: 6, borderWidth: 2, borderTopWidth: 0, borderColor: COLORS.GRAY_700 },
})
