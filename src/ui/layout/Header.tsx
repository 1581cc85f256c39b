import { Image, Platform, Pressable, StyleSheet, View } from 'react-native'
import type { SponsorModel } from '#/core/records/SponsorModel'
import { getCurrentLocale, t } from '#/texts/texts'
import { goBackOnce } from '../buttons/goBackOnce'
import { AD_SPACES, type AdSpace } from '../courses/adSpaces'
import { FlagImages } from '../courses/FlagImages'
import { flagOfLanguage } from '../courses/flagOfLanguage'
import { SponsorComponent } from '../courses/SponsorComponent'
import { Icon } from '../pictures/Icon'
import { iconLabel } from '../pictures/iconLabel'
import type { IconName } from '../pictures/icons'
import { ProgressBar } from '../progress/ProgressBar'
import { ScreenMetrics } from '../ScreenMetrics'
import { StyleConstants } from '../StyleConstants'
import { FixedText } from '../texts/FixedText'
import { fits, fitText, sized } from '../texts/fitWords'
import { HeadingSmall } from '../texts/HeadingSmall'
import { HeaderButton } from './HeaderButton'
import { cutTitle, HeaderTitle, HeaderTitleList } from './HeaderTitle'
import { ScreenStatusBarLook } from './ScreenStatusBarLook'

/** Empty texts, false and 0 count as not given. */
interface Props {
  /** A list makes the title a choice. */
  title?: string | string[]
  titleDropdownOnSelect?: (index: number, title: string) => void
  titleDropdownDefaultIndex?: number
  /** Shown when there is no title. */
  stars?: number
  /** Colours the title's bar, and makes the back arrow white. */
  backgroundColor?: string

  /** 0 to 1. */
  progress?: number
  colorPrimary?: string

  userLanguageTitle?: string
  userLanguageImage?: string
  headerPressed?: () => void

  drawerTitle?: string

  onBack?: () => void
  onCloseLeft?: () => void
  onClose?: () => void
  settings?: () => void
  buttonRight?: IconName
  buttonRightPressed?: () => void

  sponsorLeft?: SponsorModel
  sponsorRight?: SponsorModel
  adSpace?: AdSpace
  /** The logo stands on the bar's colour, not on its sponsor's. */
  transparentLogo?: boolean
  preventLogging?: boolean

  /** The flags of the languages in which a text can be read, first that of its translations. One alone is no switch. */
  flagSwitch?: string[]
  flagSwitchShowsTranslation?: boolean
  flagSwitchClicked?: () => void
}

const isFilled = (title: Props['title']) => !!title && title.length > 0

/** The bar at the top of a screen: a title, a progress, a course, a drawer's title, or nothing. */
export function Header(props: Props) {
  const isTitled = isFilled(props.title) || !!props.stars
  const background = (isTitled && props.backgroundColor) || StyleConstants.COLORS.WHITE
  return (
    <View style={[styles.bar, { backgroundColor: background }]}>
      <ScreenStatusBarLook color={background} />
      <View style={styles.row}>
        {isTitled ? (
          <TitleRow {...props} />
        ) : props.progress ? (
          <ProgressRow {...props} />
        ) : props.userLanguageTitle ? (
          <CourseRow {...props} />
        ) : (
          !!props.drawerTitle && <DrawerRow {...props} />
        )}
      </View>
    </View>
  )
}

function BackButtons({ onBack, onCloseLeft, backgroundColor }: Props) {
  const color = StyleConstants.COLORS.GRAY_400
  return (
    <>
      {onBack && (
        <HeaderButton
          icon="ios-arrow-back"
          label={t('GLOBAL__BACK')}
          color={backgroundColor ? StyleConstants.COLORS.WHITE : color}
          onPress={() => goBackOnce(onBack)}
          testID="BACK_BUTTON"
        />
      )}
      {onCloseLeft && (
        <HeaderButton
          icon="md-close"
          label={t('BUTTON_BADGES__CLOSE')}
          color={color}
          onPress={() => goBackOnce(onCloseLeft)}
          testID="CLOSE_LEFT_BUTTON"
        />
      )}
    </>
  )
}

function EndButtons({ onClose, buttonRight, buttonRightPressed, colorPrimary }: Props) {
  return (
    <>
      {onClose && (
        <HeaderButton
          atEnd
          icon="md-close"
          label={t('BUTTON_BADGES__CLOSE')}
          color={StyleConstants.COLORS.GRAY_400}
          onPress={onClose}
          testID="CLOSE_BUTTON"
        />
      )}
      {buttonRight && buttonRightPressed && (
        <HeaderButton
          atEnd
          icon={buttonRight}
          label={iconLabel(buttonRight)}
          color={colorPrimary}
          onPress={buttonRightPressed}
          testID="CLOSE_BUTTON"
        />
      )}
    </>
  )
}

function Logo({ sponsor, atEnd, ...props }: Props & { sponsor?: SponsorModel; atEnd?: boolean }) {
  if (!sponsor) return null
  return (
    <SponsorComponent
      key={sponsor.getSponsorID()}
      sponsor={sponsor}
      adSpace={props.adSpace || AD_SPACES.HEADER}
      resizeMode="contain"
      preventLogging={props.preventLogging}
      transparentBackground={props.transparentLogo}
      style={styles.logo}
      styleContainer={[styles.logo, atEnd ? styles.logoAtEnd : styles.logoAtStart]}
    />
  )
}

function TitleRow(props: Props) {
  const { title, stars = 0, backgroundColor, settings, flagSwitch = [], flagSwitchClicked } = props
  const color = backgroundColor && StyleConstants.COLORS.WHITE
  return (
    <>
      <View style={styles.startBox}>
        <BackButtons {...props} />
        {settings && (
          <HeaderButton
            icon="md-settings"
            label={t('TITLE_SETTINGS')}
            size={30}
            color={StyleConstants.COLORS.GRAY_700}
            onPress={settings}
          />
        )}
        <Logo {...props} sponsor={props.sponsorLeft} />
      </View>
      <View style={styles.middle}>
        {!isFilled(title) ? (
          <View style={styles.starsLine}>
            <Image source={require('../../../assets/img/category_stars.png')} style={styles.stars} />
            <FixedText style={styles.starsText}>{t('TITLE__TRAIN_STARS', { count: stars })}</FixedText>
          </View>
        ) : typeof title === 'string' ? (
          <HeaderTitle title={title} color={color} />
        ) : (
          <HeaderTitleList
            titles={title ?? []}
            current={props.titleDropdownDefaultIndex ?? 0}
            color={color}
            onSelect={props.titleDropdownOnSelect}
          />
        )}
      </View>
      <View style={styles.endBox}>
        <Logo {...props} sponsor={props.sponsorRight} atEnd />
        <EndButtons {...props} />
        {flagSwitch.length === 1 && <Flag name={flagSwitch[0]} />}
        {flagSwitch.length > 1 && flagSwitchClicked && <FlagSwitch {...props} />}
      </View>
    </>
  )
}

const Flag = ({ name, opacity = 1 }: { name: string; opacity?: number }) => (
  <Image source={FlagImages[name]} resizeMode="cover" style={[styles.flag, { opacity }]} />
)

function FlagSwitch({ flagSwitch = [], flagSwitchShowsTranslation = false, flagSwitchClicked }: Props) {
  const isOwnLanguageFirst = flagSwitch[0] === flagOfLanguage(getCurrentLocale())
  return (
    <Pressable
      role="switch"
      aria-label={t('INFO__VERBARO_TRANSLATIONS')}
      aria-checked={flagSwitchShowsTranslation === isOwnLanguageFirst}
      onPress={flagSwitchClicked}
      style={styles.flags}
    >
      <Flag name={flagSwitch[0]} opacity={flagSwitchShowsTranslation ? 1 : 0.5} />
      <Flag name={flagSwitch[1]} opacity={flagSwitchShowsTranslation ? 0.5 : 1} />
    </Pressable>
  )
}

function ProgressRow(props: Props) {
  const { progress, colorPrimary = '#000', onBack, onCloseLeft, sponsorRight } = props
  return (
    <>
      <BackButtons {...props} />
      <View
        style={[styles.progress, !onBack && !onCloseLeft && styles.firstInRow, !!sponsorRight && styles.besideLogo]}
      >
        <ProgressBar fill={progress} color={colorPrimary} />
      </View>
      <Logo {...props} sponsor={sponsorRight} atEnd />
    </>
  )
}

function CourseRow(props: Props) {
  const { userLanguageTitle = '', userLanguageImage, headerPressed } = props
  const isLong = !fits(userLanguageTitle, FONT_SIZES_REDESIGN.HEADLINE_SMALL, COURSE_LINE)
  return (
    <>
      <Pressable role="button" onPress={headerPressed} style={styles.course}>
        {!!userLanguageImage && <Flag name={userLanguageImage} />}
        <HeadingSmall
          text={userLanguageTitle}
          numberOfLines={3}
          style={[styles.courseTitle, isLong && sized(fitText(userLanguageTitle, FONT_SIZES.MEDIUM, COURSE_LINES))]}
        />
        <Icon name="angle-right" size={20} color={StyleConstants.COLORS.DARK_GREY_3} style={styles.arrow} />
      </Pressable>
      <Logo {...props} sponsor={props.sponsorRight} atEnd />
    </>
  )
}

function DrawerRow(props: Props) {
  return (
    <>
      <HeadingSmall
        text={cutTitle(props.drawerTitle ?? '', DRAWER_KEPT)}
        numberOfLines={1}
        style={[styles.courseTitle, styles.drawerTitle]}
      />
      <View style={styles.endBox}>
        <Logo {...props} sponsor={props.sponsorRight} atEnd />
        <EndButtons {...props} />
      </View>
    </>
  )
}

const {
  COLORS,
  FONT_FAMILIES,
  FONT_SIZES,
  FONT_SIZES_REDESIGN,
  PADDING_LARGE,
  PADDING_MEDIUM,
  PADDING_SMALL,
  WINDOW_WIDTH,
} = StyleConstants
const { headerHeight, topAreaHeight } = ScreenMetrics
const DRAWER_KEPT = Platform.OS === 'ios' ? 32 : 28
/** Between a course's flag and the logo. */
const COURSE_LINE = { width: WINDOW_WIDTH - 184, height: 23 }
/** As high as the lowest header, so that a name isn't cut: its end tells the course's level. */
const COURSE_LINES = { ...COURSE_LINE, height: 42 }

const styles = StyleSheet.create({
  bar: {
    alignSelf: 'stretch',
    height: topAreaHeight,
    justifyContent: 'flex-end',
    borderBottomWidth: 1,
    borderBottomColor: COLORS.IOS_TITLE_BORDER,
  },
  row: { height: headerHeight, flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  startBox: { width: 70, flexDirection: 'row', alignItems: 'center' },
  middle: { flex: 1, alignItems: 'center', justifyContent: 'center', marginHorizontal: PADDING_SMALL / 2 },
  endBox: { minWidth: 70, flexDirection: 'row', alignItems: 'center', justifyContent: 'flex-end' },

  starsLine: { flexDirection: 'row', alignItems: 'center' },
  stars: { width: 31, height: 25, marginEnd: PADDING_SMALL },
  starsText: { fontFamily: FONT_FAMILIES.NORMAL, fontSize: FONT_SIZES.LARGE, color: COLORS.GRAY_700 },

  logo: { width: 54, height: headerHeight },
  logoAtStart: { marginStart: PADDING_MEDIUM },
  logoAtEnd: { marginEnd: PADDING_MEDIUM },

  flags: { minHeight: 44, flexDirection: 'row', alignItems: 'center', marginEnd: PADDING_SMALL },
  flag: { width: 24, height: 24, borderRadius: 12, marginEnd: PADDING_SMALL },

  progress: { flex: 1, marginEnd: PADDING_MEDIUM },
  firstInRow: { marginStart: PADDING_MEDIUM },
  besideLogo: { marginHorizontal: PADDING_MEDIUM / 2 },

  course: {
    flex: 1,
    height: headerHeight,
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: PADDING_LARGE,
  },
  courseTitle: { flexShrink: 1, color: COLORS.GRAY_700 },
  arrow: { marginStart: PADDING_SMALL },
  drawerTitle: { marginStart: PADDING_LARGE },
})
