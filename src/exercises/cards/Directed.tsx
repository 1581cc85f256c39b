import type { ReactNode } from 'react'
import { Platform, type StyleProp, View, type ViewStyle } from 'react-native'
import { untranslated } from '#/ui/untranslated'

interface Props {
  direction: 'ltr' | 'rtl'
  style?: StyleProp<ViewStyle>
  children?: ReactNode
}

/** Words of a course: lays its children out in this direction, whatever direction the screen has. */
export function Directed({ direction, style, children }: Props) {
  const isWeb = Platform.OS === 'web'
  return (
    <View ref={untranslated} {...(isWeb && { dir: direction })} style={[style, !isWeb && { direction }]}>
      {children}
    </View>
  )
}
