import { View } from 'react-native'
import { type ContainerProps, containerStyles as styles } from './containerStyles'

/** Takes the free space of its parent. */
export function FlexContainer({ center, horizontal, style, children }: ContainerProps & { horizontal?: boolean }) {
  return <View style={[styles.flex, center && styles.center, horizontal && styles.horizontal, style]}>{children}</View>
}
