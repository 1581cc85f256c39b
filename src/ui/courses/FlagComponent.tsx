import { Image, type StyleProp, View, type ViewStyle } from 'react-native'
import { FlagImages } from './FlagImages'

interface Props {
  /** A key of `FlagImages`; an unknown one leaves the place empty. */
  imgName: string
  width: number
  height: number
  style?: StyleProp<ViewStyle>
}

export function FlagComponent({ imgName, width, height, style }: Props) {
  return (
    <View style={style}>
      <Image source={FlagImages[imgName]} resizeMode="cover" style={{ width, height }} />
    </View>
  )
}
