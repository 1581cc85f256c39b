import { StyleSheet, View } from 'react-native'

/**
 * Swallows presses on a popup that opened by itself until it can have been noticed: they were meant for the screen below.
 */
export const PressShield = ({ isNoticed }: { isNoticed: boolean }) =>
  // Android would leave out a view that shows nothing.
  !isNoticed && <View collapsable={false} style={StyleSheet.absoluteFill} />
