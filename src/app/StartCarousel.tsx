import { type ComponentType, useState } from 'react'
import { Image, type ImageSourcePropType, StyleSheet, View } from 'react-native'
import { type TextKey, t } from '#/texts/texts'
import { BackButton } from '#/ui/buttons/BackButton'
import { ButtonFlat } from '#/ui/buttons/ButtonFlat'
import { ButtonPrimary } from '#/ui/buttons/ButtonPrimary'
import { PlaceholderVertical } from '#/ui/layout/PlaceholderVertical'
import { SafeAreaContainer } from '#/ui/layout/SafeAreaContainer'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { ReplaceTextHelper } from '#/ui/texts/ReplaceTextHelper'
import type { CarouselProps } from './Carousel'

interface Props {
  /** What turns the pages. It takes long to load, so the first look does without: one page stands still. */
  Carousel?: ComponentType<CarouselProps>
  colorPrimary: string
  /** Missing where there is nothing to go back to. */
  onBack?: () => void
  backColor?: string
  navigateToOnboarding: () => void
  navigateToLogin: () => void
}

const { vh, vw } = ScreenMetrics.SafeArea

const PAGES: { text: TextKey; picture: ImageSourcePropType; width: number }[] = [
  {
    text: 'MESSAGE_ONBOARDING__LEARN_LANGUAGES_WITH_RUFO_NEW',
    picture: require('../../assets/img/onboarding/start-learn.png'),
    width: 100 * vw,
  },
  {
    text: 'MESSAGE_ONBOARDING__LIVE_MATCH',
    picture: require('../../assets/img/onboarding/start-match.png'),
    width: 65 * vw,
  },
  {
    text: 'MESSAGE_ONBOARDING__DICTIONARY',
    picture: require('../../assets/img/onboarding/start-languages.png'),
    width: 70 * vw,
  },
]

/** What the app is for, and the two ways into it. */
export function StartCarousel(props: Props) {
  const { Carousel, colorPrimary, onBack, backColor, navigateToOnboarding, navigateToLogin } = props
  const [activeSlide, setActiveSlide] = useState(0)
  const slides = PAGES.map(({ text, picture, width }) => (
    <View key={text} style={styles.slide}>
      <View style={styles.text}>{ReplaceTextHelper.setBoldPart(t(text), true)}</View>
      <View style={styles.pictureArea}>
        <Image source={picture} resizeMode="contain" style={[styles.picture, { width }]} />
      </View>
    </View>
  ))
  return (
    <View style={styles.screen}>
      <View style={styles.logoArea}>
        <Image
          source={require('../../assets/img/onboarding/start-logo.png')}
          resizeMode="contain"
          style={styles.logo}
        />
      </View>
      <View style={styles.carousel}>
        {Carousel ? <Carousel pageWidth={100 * vw} onRest={setActiveSlide} pages={slides} /> : slides[0]}
        <View style={styles.dots}>
          {PAGES.map(({ text }, index) => (
            <View
              key={text}
              style={[styles.dot, index === activeSlide && { backgroundColor: colorPrimary, opacity: 1 }]}
            />
          ))}
        </View>
      </View>
      {onBack && <BackButton backFunction={onBack} color={backColor} />}
      <SafeAreaContainer>
        <ButtonPrimary
          text={t('BUTTON_ONBOARDING__I_AM_NEW_HERE')}
          buttonPressed={navigateToOnboarding}
          testID="I_AM_NEW_HERE_BUTTON"
        />
        <PlaceholderVertical height={8} />
        <ButtonFlat text={t('BUTTON_ONBOARDING__I_HAVE_BEEN_HERE_BEFORE')} buttonPressed={navigateToLogin} />
      </SafeAreaContainer>
    </View>
  )
}

const { COLORS, PADDING_LARGE } = StyleConstants

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: COLORS.LIGHT_GREY_1 },
  logoArea: {
    flex: 4,
    marginTop: ScreenMetrics.statusBarHeight,
    alignItems: 'center',
    justifyContent: 'center',
  },
  logo: { width: 8 * vh, height: 8 * vh },
  carousel: { flex: 14 },
  // The text keeps its place below the logo when the pages turn, the dots have their own.
  slide: { flex: 1, paddingBottom: 28, gap: PADDING_LARGE },
  text: { paddingHorizontal: PADDING_LARGE },
  pictureArea: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  picture: { height: 70 * vw, maxHeight: '100%' },
  dots: {
    position: 'absolute',
    bottom: 0,
    start: 0,
    end: 0,
    flexDirection: 'row',
    justifyContent: 'center',
    pointerEvents: 'none',
  },
  dot: {
    width: 10,
    height: 10,
    borderRadius: 5,
    marginHorizontal: 4,
    backgroundColor: COLORS.GRAY_300,
    opacity: 0.4,
  },
})
