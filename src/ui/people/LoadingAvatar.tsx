import { ActivityIndicator, ImageBackground, type ImageResizeMode, type ImageStyle, type StyleProp } from 'react-native'
import { AppConfig } from '#/core/AppConfig'

const isConsumerEdition = AppConfig.FORK === AppConfig.FORKS.QUORVO
const loadingPicture = isConsumerEdition
  ? {
      w: require('../../../assets/img/avatar-placeholder-w.png'),
      others: require('../../../assets/img/avatar-placeholder.png'),
    }
  : { others: require('../../../assets/img/default-feldor.png') }

/** Shown when a user's picture can't be loaded. */
export const errorPicture = isConsumerEdition
  ? require('../../../assets/img/trikot-m-1.png')
  : require('../../../assets/img/avatar_male1.png')

interface Props {
  gender?: string
  resizeMode?: ImageResizeMode
  style?: StyleProp<ImageStyle>
}

/** Stands in for a user's picture while it loads. */
export function LoadingAvatar({ gender, resizeMode, style }: Props) {
  return (
    <ImageBackground
      source={(gender === 'w' && loadingPicture.w) || loadingPicture.others}
      resizeMode={resizeMode}
      style={[{ alignItems: 'center', justifyContent: 'center' }, style]}
    >
      <ActivityIndicator color="rgba(255,255,255,0.8)" />
    </ImageBackground>
  )
}
