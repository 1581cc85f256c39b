import type { ReactNode } from 'react'
import { View } from 'react-native'
import { isLeftOver } from '#/ui/secondTap'

/** Goes around all screens: the second tap on what has led to another one reaches nothing there. */
export const SecondTaps = ({ children }: { children: ReactNode }) => (
  <View
    onStartShouldSetResponderCapture={({ nativeEvent: tap }) => isLeftOver(tap.pageX, tap.pageY, tap.timestamp)}
    style={{ flex: 1 }}
  >
    {children}
  </View>
)
