import { View } from 'react-native'
import { type ContainerProps, containerStyles as styles } from './containerStyles'

/** Full width and as high as its content. */
export function FlowContainer({ center, horizontal, style, children }: ContainerProps & { horizontal?: boolean }) {
  return <View style={[styles.flow, center && styles.center, horizontal && styles.horizontal, style]}>{children}</View>
}
