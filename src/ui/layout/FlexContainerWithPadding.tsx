import { View } from 'react-native'
import { type ContainerProps, containerStyles as styles } from './containerStyles'

export function FlexContainerWithPadding({ center, style, children }: ContainerProps) {
  return <View style={[styles.flex, styles.padding, center && styles.center, style]}>{children}</View>
}
