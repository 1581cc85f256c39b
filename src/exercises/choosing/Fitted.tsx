import { type ReactNode, useState } from 'react'
import { type LayoutChangeEvent, StyleSheet, View } from 'react-native'
import { StyleConstants } from '#/ui/StyleConstants'

/** Stands in the middle of the free space, and shrinks when that is too low. */
export function Fitted({ children }: { children: ReactNode }) {
  const [space, setSpace] = useState(0)
  const [height, setHeight] = useState(0)
  const isTooHigh = space > 0 && height > space
  const measure = (set: (height: number) => void) => (event: LayoutChangeEvent) => set(event.nativeEvent.layout.height)
  return (
    <View style={styles.space} onLayout={measure(setSpace)}>
      <View
        style={[styles.content, isTooHigh && { transform: [{ scale: space / height }] }]}
        onLayout={measure(setHeight)}
      >
        {children}
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  space: { flex: 1, alignItems: 'center', justifyContent: 'center', marginVertical: StyleConstants.PADDING_SMALL },
  content: { alignItems: 'center' },
})
