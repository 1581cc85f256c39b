import type { ReactNode } from 'react'
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native'
import { StyleConstants } from '../StyleConstants'

export interface ContainerProps {
  /** Centres the children on both axes. */
  center?: boolean
  style?: StyleProp<ViewStyle>
  children?: ReactNode
}

export const containerStyles = StyleSheet.create({
  flex: { flex: 1, alignSelf: 'stretch' },
  flow: { width: '100%', alignSelf: 'stretch' },
  padding: { paddingHorizontal: StyleConstants.PADDING_LARGE, paddingVertical: StyleConstants.PADDING_SMALL },
  center: { alignItems: 'center', justifyContent: 'center' },
  horizontal: { flexDirection: 'row' },
})
