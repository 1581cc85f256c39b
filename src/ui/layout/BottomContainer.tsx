import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { ScreenMetrics } from '../ScreenMetrics'

/** Lies over its parent, at the bottom. */
export function BottomContainer({ children }: { children?: ReactNode }) {
  return <View style={styles.bottom}>{children}</View>
}

const styles = StyleSheet.create({
  bottom: {
    position: 'absolute',
    bottom: 0,
    start: 0,
    width: 100 * ScreenMetrics.SafeArea.vw,
    alignItems: 'center',
    justifyContent: 'center',
  },
})
