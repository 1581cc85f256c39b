import type { ReactNode } from 'react'
import { Platform, type StyleProp, View, type ViewStyle } from 'react-native'
import { untranslated } from '#/ui/untranslated'

interface Props {
  direction: 'ltr' | 'rtl'
  /** In the learner's language, not the course's. */
  isMeaning?: boolean
  style?: StyleProp<ViewStyle>
  children?: ReactNode
}

/** Mostly words of a course: lays its children out in this direction, whatever direction the screen has. */
export function Directed({ direction, isMeaning, style, children }: Props) {
  const isWeb = Platform.OS === 'web'
  return (
    <View
      ref={isMeaning ? undefined : untranslated}
      {...(isWeb && { dir: direction })}
      style={[style, !isWeb && { direction }]}
    >
      {children}
    </View>
  )
}
