import type { ReactNode } from 'react'
import { Platform, type StyleProp, View, type ViewStyle } from 'react-native'

interface Props {
  direction: 'ltr' | 'rtl'
  style?: StyleProp<ViewStyle>
  children?: ReactNode
}

/** Lays its children out in this direction, whatever direction the screen has. */
export function Directed({ direction, style, children }: Props) {
  const isWeb = Platform.OS === 'web'
  return (
    <View {...(isWeb && { dir: direction })} style={[style, !isWeb && { direction }]}>
      {children}
    </View>
  )
}
