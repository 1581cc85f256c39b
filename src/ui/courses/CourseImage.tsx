import { CommonActions } from '@react-navigation/native'
import { ActivityIndicator, Image, type ImageStyle, Pressable, type StyleProp, StyleSheet, View } from 'react-native'
import { t } from '#/texts/texts'
import { PromiseComponent } from '../PromiseComponent'
import { Icon } from '../pictures/Icon'
import { StyleConstants } from '../StyleConstants'
import { FlagComponent } from './FlagComponent'

/** A picture that is on its way to the device, or the flag of a course without one. */
export type CoursePicture = Promise<string> | string

interface Props {
  imageSrc: CoursePicture
  style?: StyleProp<ImageStyle>
  /** Storage path of a preview: adds a play button to the course's own picture. */
  video?: string
  courseName?: string
}

interface State {
  loading: boolean
  /** The address of the picture, or the name of the flag. */
  imageSrc: string
}

export class CourseImage extends PromiseComponent<Props, State> {
  state = { loading: true, imageSrc: '' }

  componentDidMount() {
    void this.load()
  }

  componentDidUpdate({ imageSrc }: Props) {
    if (imageSrc !== this.props.imageSrc) void this.load()
  }

  private async load() {
    const wanted = this.props.imageSrc
    const imageSrc = await Promise.resolve(wanted).catch(() => '')
    if (wanted === this.props.imageSrc) this.setState({ loading: false, imageSrc: imageSrc ?? '' })
  }

  private openVideo = () => {
    const { video, courseName, navigation, route } = this.props
    const isOnboarding = route?.name === 'Onboarding'
    const popup = isOnboarding ? 'OnboardingNavigateableVideoPopup' : 'NavigateableVideoPopup'
    if (video)
      navigation?.dispatch(
        CommonActions.navigate(popup, { cancelable: true, isOnboarding, courseName, videoURI: video }),
      )
  }

  render() {
    const { style, video } = this.props
    const { loading, imageSrc } = this.state
    if (loading)
      return (
        <View style={[style, styles.centered, styles.waiting]}>
          <ActivityIndicator color={StyleConstants.COLORS.WHITE} />
        </View>
      )
    if (!imageSrc) return <View style={style} />
    if (typeof this.props.imageSrc === 'string')
      return (
        <View style={style}>
          <Image source={require('../../../assets/img/example_dict.jpg')} resizeMode="cover" style={styles.fill} />
          <FlagComponent imgName={imageSrc} width={40} height={30} style={styles.flag} />
        </View>
      )
    if (!video) return <Image source={{ uri: imageSrc }} resizeMode="cover" style={style} />
    return (
      <View style={[style, styles.cut]}>
        <Image source={{ uri: imageSrc }} resizeMode="cover" style={styles.fill} />
        <View style={[StyleSheet.absoluteFill, styles.centered, styles.shade]}>
          <Pressable role="button" aria-label={t('BUTTON__PLAY')} onPress={this.openVideo}>
            <Icon name="play-circle" size={70} color={StyleConstants.COLORS.WHITE} />
          </Pressable>
        </View>
      </View>
    )
  }
}

const styles = StyleSheet.create({
  centered: { alignItems: 'center', justifyContent: 'center' },
  waiting: { backgroundColor: StyleConstants.COLORS.LIGHT_GREY_3 },
  fill: { width: '100%', height: '100%' },
  cut: { overflow: 'hidden' },
  shade: { backgroundColor: 'rgba(0,0,0,0.3)' },
  flag: { position: 'absolute', start: 8, top: 8 },
})
