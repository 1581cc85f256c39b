import { CommonActions } from '@react-navigation/native'
import { ActivityIndicator, Image, type ImageStyle, Pressable, type StyleProp, StyleSheet, View } from 'react-native'
import type { ScreenProps } from '#/core/routes'
import { t } from '#/texts/texts'
import { Icon } from '../pictures/Icon'
import { StyleConstants } from '../StyleConstants'
import { useLoaded } from '../useLoaded'
import { FlagComponent } from './FlagComponent'

/** The address of a course's picture, once it is on the device; for a course without one, the file name of its flag. */
export type CoursePicture = Promise<string> | string

interface Props extends Partial<ScreenProps> {
  imageSrc: CoursePicture
  style?: StyleProp<ImageStyle>
  /** Storage path of a preview: adds a play button to the course's own picture. */
  video?: string
  courseName?: string
}

/** A course's picture, or the flag of one that has none. */
export function CourseImage({ imageSrc, style, video, courseName, navigation, route }: Props) {
  const { value: image, failure } = useLoaded(async () => (await imageSrc) ?? '', [imageSrc])

  function openVideo() {
    const isOnboarding = route?.name === 'Onboarding'
    const popup = isOnboarding ? 'OnboardingNavigateableVideoPopup' : 'NavigateableVideoPopup'
    if (video)
      navigation?.dispatch(
        CommonActions.navigate(popup, { cancelable: true, isOnboarding, courseName, videoURI: video }),
      )
  }

  if (image === undefined && !failure)
    return (
      <View style={[style, styles.centered, styles.waiting]}>
        <ActivityIndicator color={StyleConstants.COLORS.WHITE} />
      </View>
    )
  if (!image || failure) return <View style={style} />
  if (typeof imageSrc === 'string')
    return (
      <View style={style}>
        <Image source={require('../../../assets/img/example_dict.jpg')} resizeMode="cover" style={styles.fill} />
        <FlagComponent imgName={image} width={40} height={30} style={styles.flag} />
      </View>
    )
  if (!video) return <Image source={{ uri: image }} resizeMode="cover" style={style} />
  return (
    <View style={[style, styles.cut]}>
      <Image source={{ uri: image }} resizeMode="cover" style={styles.fill} />
      <View style={[StyleSheet.absoluteFill, styles.centered, styles.shade]}>
        <Pressable role="button" aria-label={t('BUTTON__PLAY')} onPress={openVideo}>
          <Icon name="play-circle" size={70} color={StyleConstants.COLORS.WHITE} />
        </Pressable>
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  centered: { alignItems: 'center', justifyContent: 'center' },
  waiting: { backgroundColor: StyleConstants.COLORS.LIGHT_GREY_3 },
  fill: { width: '100%', height: '100%' },
  cut: { overflow: 'hidden' },
  shade: { backgroundColor: 'rgba(0,0,0,0.3)' },
  flag: { position: 'absolute', start: 8, top: 8 },
})
