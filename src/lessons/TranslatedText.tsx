import { type ReactNode, useState } from 'react'
import { type StyleProp, View, type ViewStyle } from 'react-native'
import { TranslationOverlay } from '#/exercises/cards/TranslationOverlay'
import type { useLookUp } from '#/exercises/cards/useLookUp'

interface Props extends Pick<ReturnType<typeof useLookUp>, 'block' | 'lookUp'> {
  /** Tells where the translation stands, once there is room for it. */
  onTranslation?: (top: number, bottom: number) => void
  onClose: () => void
  style?: StyleProp<ViewStyle>
  children: ReactNode
}

/** A text that scrolls, with the translation of a word. It grows when that reaches beyond its last line. */
export function TranslatedText({ block, lookUp, onTranslation, onClose, style, children }: Props) {
  const [width, setWidth] = useState(0)
  const [end, setEnd] = useState(0)
  return (
    <View
      ref={block}
      onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
      style={[style, !!lookUp && { minHeight: end }]}
    >
      {children}
      {lookUp?.anchor && (
        <TranslationOverlay
          anchor={lookUp.anchor}
          width={width}
          text={lookUp.translations}
          onPlace={(top, bottom) => {
            setEnd(bottom)
            onTranslation?.(top, bottom)
          }}
          onPress={onClose}
        />
      )}
    </View>
  )
}
