import type { ReactNode } from 'react'
import { type Role, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import { StyleConstants } from '../StyleConstants'
import { HAS_RIPPLE, Touchable } from './Touchable'

interface Props {
  onPress?: () => void
  disabled?: boolean
  containerStyle?: StyleProp<ViewStyle>
  /** Wins over the look of the pressed face. */
  innerContainerStyle?: StyleProp<ViewStyle>
  style?: StyleProp<ViewStyle>
  children?: ReactNode
  role?: Role
  'aria-label'?: string
  'aria-selected'?: boolean
  'aria-checked'?: boolean
}

/** The bare frame that rows, answers and tiles are built on. */
export function Button({ onPress, disabled, containerStyle, innerContainerStyle, style, children, ...aria }: Props) {
  return (
    <View style={[styles.frame, containerStyle]}>
      <Touchable
        {...aria}
        disabled={disabled}
        onPress={onPress}
        ripple={StyleConstants.COLORS.LIGHT_GREY_2}
        style={({ pressed }) => [
          styles.face,
          style,
          pressed && styles.pressed,
          innerContainerStyle,
          pressed && !HAS_RIPPLE && styles.dimmed,
        ]}
      >
        {children}
      </Touchable>
    </View>
  )
}

const { BORDER_RADIUS_LARGE, COLORS } = StyleConstants

const styles = StyleSheet.create({
  frame: { alignSelf: 'stretch', borderRadius: BORDER_RADIUS_LARGE },
  face: {
    flexGrow: 1,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: BORDER_RADIUS_LARGE,
    borderColor: COLORS.LIGHT_GREY_2,
  },
  pressed: { backgroundColor: COLORS.LIGHT_GREY_2 },
  dimmed: { opacity: 0.7 },
})
