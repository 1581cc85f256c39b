import type { ReactNode } from 'react'
import { Platform, type StyleProp, View, type ViewStyle } from 'react-native'
import { untranslated } from '#/ui/untranslated'

interface Props {
  direction: 'ltr' | 'rtl'
  /** In the learner's language, not the course's. */
  isMeaning?: boolean
  /** For hundreds of children without start or end in their styles. The prop `dir` would have browsers redraw them all. */
  hasManyChildren?: boolean
  style?: StyleProp<ViewStyle>
  children?: ReactNode
}

const marked = (direction: string) => (element: unknown) => {
  untranslated(element)
  if (Platform.OS === 'web') (element as HTMLElement | null)?.setAttribute('dir', direction)
}
const MARKED = { ltr: marked('ltr'), rtl: marked('rtl') }

/** Lays its children out in this direction, whatever direction the screen has. Most are words of a course. */
export function Directed({ direction, isMeaning, hasManyChildren, style, children }: Props) {
  const isWeb = Platform.OS === 'web'
  return (
    <View
      ref={hasManyChildren ? MARKED[direction] : isMeaning ? undefined : untranslated}
      {...(isWeb && !hasManyChildren && { dir: direction })}
      style={[style, !isWeb && { direction }]}
    >
      {children}
    </View>
  )
}
