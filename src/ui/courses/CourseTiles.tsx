import { Image, StyleSheet, View } from 'react-native'
import type { ScreenProps } from '#/core/routes'
import { openLink } from '#/platform/links'
import { t } from '#/texts/texts'
import { Button } from '../buttons/Button'
import { Touchable } from '../buttons/Touchable'
import { ScreenMetrics } from '../ScreenMetrics'
import { StyleConstants } from '../StyleConstants'
import { FixedText } from '../texts/FixedText'
import { CourseImage, type CoursePicture } from './CourseImage'

interface Props extends Partial<ScreenProps> {
  title: string
  /** Keep one promise for each course: with a new one, the picture loads again. */
  image: CoursePicture
}

function Content({ title, image, navigation, route }: Props) {
  return (
    <>
      <CourseImage imageSrc={image} navigation={navigation} route={route} style={styles.picture} />
      <View style={styles.titleBox}>
        <FixedText style={styles.title}>{title}</FixedText>
      </View>
    </>
  )
}

/** A course to look at. */
export function CourseInformation({ title, ...others }: Props) {
  return (
    <View style={styles.tile}>
      <Content {...others} title={` ${title} `} />
    </View>
  )
}

/** A course to choose. */
export function CourseInformationShop({ onPress, ...content }: Props & { onPress: () => void }) {
  return (
    <Button onPress={onPress} innerContainerStyle={[styles.tile, styles.framed]}>
      <Content {...content} />
    </Button>
  )
}

/** The way to the partner's app, for those who learn with a textbook. */
export function LinkToT8App({ link }: { link: string }) {
  return (
    <Touchable role="link" onPress={() => void openLink(link)} style={styles.partner}>
      <View style={styles.partnerLogoBox}>
        <Image source={require('../../../assets/img/qv_t8_logo.png')} resizeMode="contain" style={styles.partnerLogo} />
      </View>
      <View style={styles.partnerTextBox}>
        <FixedText style={styles.partnerText}>{t('LINK_COURSE_SELECTION__LINK_TO_T8_CLASSIC')}</FixedText>
      </View>
    </Touchable>
  )
}

const {
  BORDER_RADIUS_LARGE,
  COLORS,
  FONT_FAMILIES,
  FONT_FAMILIES_REDESIGN,
  FONT_SIZES,
  FONT_SIZES_REDESIGN,
  PADDING_MEDIUM,
} = StyleConstants
const { vw, vh } = ScreenMetrics.SafeAreaWithHeader

const styles = StyleSheet.create({
  tile: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'stretch',
    minHeight: 90,
    backgroundColor: COLORS.WHITE,
    borderRadius: BORDER_RADIUS_LARGE,
  },
  framed: { borderWidth: 1, borderBottomWidth: 2, borderColor: COLORS.LIGHT_GREY_2 },
  picture: {
    width: 90,
    height: 90,
    overflow: 'hidden',
    borderTopStartRadius: BORDER_RADIUS_LARGE,
    borderBottomStartRadius: BORDER_RADIUS_LARGE,
  },
  titleBox: { flex: 1, justifyContent: 'center', padding: PADDING_MEDIUM },
  title: { fontFamily: FONT_FAMILIES_REDESIGN.TEXT_IMPORTANT, fontSize: FONT_SIZES_REDESIGN.TEXT_IMPORTANT },
  partner: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    width: 100 * vw - 32,
    minHeight: 15 * vh,
    marginVertical: PADDING_MEDIUM,
    overflow: 'hidden',
    borderWidth: 1,
    borderColor: COLORS.LIGHT_GREY_1,
    borderRadius: BORDER_RADIUS_LARGE,
    backgroundColor: COLORS.LIGHT_GREY_1,
  },
  partnerLogoBox: {
    width: 40 * vw - 18,
    alignSelf: 'stretch',
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: COLORS.WHITE,
  },
  partnerLogo: { width: 12 * vh, height: 12 * vh },
  partnerTextBox: { flex: 1, padding: PADDING_MEDIUM },
  partnerText: { fontFamily: FONT_FAMILIES.LARGE, fontSize: FONT_SIZES.NORMAL },
})
