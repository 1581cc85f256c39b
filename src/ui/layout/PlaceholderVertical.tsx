import { View } from 'react-native'

export function PlaceholderVertical({ height }: { height?: number }) {
  return <View style={{ alignSelf: 'stretch', height }} />
}
