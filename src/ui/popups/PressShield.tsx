import { StyleSheet, View } from 'react-native'

/**
 * Lies over a popup that has come by itself, as long as nobody could notice it: a press was meant for what had been there
 * before, and goes nowhere.
 */
export const PressShield = ({ isNoticed }: { isNoticed: boolean }) =>
  // Android would leave out a view that shows nothing.
  !isNoticed && <View collapsable={false} style={StyleSheet.absoluteFill} />
