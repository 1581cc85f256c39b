import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { ScreenMetrics } from '../ScreenMetrics'
import { StyleConstants } from '../StyleConstants'

/** The block of buttons at a screen's end, clear of the phone's home indicator. */
export function SafeAreaContainer({ type, children }: { type?: string; children?: ReactNode }) {
  return <View style={[styles.block, type === 'training' && styles.training]}>{children}</View>
}

const { PADDING_MEDIUM, PADDING_LARGE } = StyleConstants

const styles = StyleSheet.create({
  block: {
    alignSelf: 'stretch',
    alignItems: 'center',
    justifyContent: 'flex-end',
    paddingTop: PADDING_MEDIUM,
    paddingBottom: ScreenMetrics.paddingBottomHeight + PADDING_MEDIUM,
    paddingHorizontal: PADDING_LARGE,
  },
  training: { paddingHorizontal: PADDING_MEDIUM },
})
