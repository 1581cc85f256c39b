import type { ReactNode } from 'react'
import { View } from 'react-native'
import { isLeftOver } from '#/ui/secondTap'

/** Wraps all screens. Ignores the second tap of a double tap whose first one has opened another screen. */
export const SecondTaps = ({ children }: { children: ReactNode }) => (
  <View
    onStartShouldSetResponderCapture={({ nativeEvent: tap }) => isLeftOver(tap.pageX, tap.pageY, tap.timestamp)}
    style={{ flex: 1 }}
  >
    {children}
  </View>
)
