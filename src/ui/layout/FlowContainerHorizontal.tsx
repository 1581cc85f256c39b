import { StyleSheet, View } from 'react-native'
import { type ContainerProps, containerStyles } from './containerStyles'

/** A row that wraps onto further lines. */
export function FlowContainerHorizontal({ center, style, children }: ContainerProps) {
  return <View style={[containerStyles.flow, styles.row, center && styles.center, style]}>{children}</View>
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-start', alignContent: 'flex-start' },
  center: { alignItems: 'center', alignContent: 'center', justifyContent: 'center' },
})
