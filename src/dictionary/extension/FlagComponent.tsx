import { Image, type StyleProp, View, type ViewStyle } from 'react-native'
import { FlagImages } from '#/ui/courses/FlagImages'

interface Props {
  /** An unknown one leaves the place empty. */
  imgName: string
  width: number
  height: number
  style?: StyleProp<ViewStyle>
}

/** A whole flag, however wide it is. */
export const FlagComponent = ({ imgName, width, height, style }: Props) => (
  <View style={style}>
    <Image source={FlagImages[imgName]} resizeMode="contain" style={{ width, height }} />
  </View>
)
