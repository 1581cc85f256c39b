import { View } from 'react-native'
import { type ContainerProps, containerStyles as styles } from './containerStyles'

/** Touches reach its children and what lies under it. */
export function FlowContainerWithPadding({ center, style, children }: ContainerProps) {
  return (
    <View style={[{ pointerEvents: 'box-none' }, styles.flow, styles.padding, center && styles.center, style]}>
      {children}
    </View>
  )
}
