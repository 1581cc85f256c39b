import { type ReactNode, useState } from 'react'
import { Animated, ScrollView, type ScrollViewProps, StyleSheet, View } from 'react-native'
import { t } from '#/texts/texts'
import { BackButton } from '#/ui/buttons/BackButton'
import { Touchable } from '#/ui/buttons/Touchable'
import { FlagComponent } from '#/ui/courses/FlagComponent'
import { Icon } from '#/ui/pictures/Icon'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { NATURAL_ALIGN } from '#/ui/texts/FixedText'
import { fitWords } from '#/ui/texts/fitWords'
import { untranslated } from '#/ui/untranslated'
import { headerFontSizes } from '../senses'

interface Props {
  word: string
  flag: string
  /** In small letters below the word: they go away when the page is scrolled. */
  details: string
  colorPrimary: string
  back: () => void
  close: () => void
  /** Stands beside the word, and shrinks when the page is scrolled. */
  beside?: (scale: Animated.AnimatedInterpolation<number>) => ReactNode
  /** Stands in the lower corner, and goes away when the page is scrolled. */
  below?: ReactNode
  /** Hand `onScroll` to the scrolled view. */
  children: (onScroll: ScrollViewProps['onScroll']) => ReactNode
}

/** The room that the header takes below the title bar until the page is scrolled. */
export const HEADER_ROOM = 150
const { topAreaHeight } = ScreenMetrics

/** A page about a word, under a header that grows when it is pulled and shrinks to a title bar when it is scrolled. */
export function WordPage(props: Props) {
  const { word, flag, details, colorPrimary, back, close, beside, below, children } = props
  const [scrollY] = useState(() => new Animated.Value(0))
  const byScroll = <Value extends string | number>(outputRange: Value[], inputRange = [0, HEADER_ROOM]) =>
    scrollY.interpolate({ inputRange, outputRange: outputRange as number[], extrapolate: 'clamp' })
  const whole = [-200, 0, HEADER_ROOM]
  const width = beside ? WORD_WIDTH - BESIDE : WORD_WIDTH
  const sizes = headerFontSizes(word).map((size) => fitWords(word, size, width))
  return (
    <View style={styles.page}>
      <View style={styles.content}>
        {children(Animated.event([{ nativeEvent: { contentOffset: { y: scrollY } } }], { useNativeDriver: false }))}
      </View>
      <Animated.View
        style={[
          styles.header,
          {
            height: byScroll([topAreaHeight + 350, topAreaHeight + HEADER_ROOM, topAreaHeight], whole),
            borderBottomColor: byScroll(['#ffffff', '#f2f2f2'], [HEADER_ROOM - 1, HEADER_ROOM]),
          },
        ]}
      >
        <View style={styles.line}>
          <FlagComponent imgName={flag} width={FLAG} height={15} />
          <ScrollView style={styles.wordBox} contentContainerStyle={styles.wordPlace}>
            <Animated.Text
              ref={untranslated}
              role="heading"
              allowFontScaling={false}
              style={[styles.word, { fontSize: byScroll(sizes, whole) }]}
            >
              {word}
            </Animated.Text>
          </ScrollView>
          {beside?.(byScroll([1, 0.6]))}
        </View>
        {!!details && (
          <Animated.Text
            allowFontScaling={false}
            numberOfLines={1}
            style={[
              styles.details,
              // Android ends the app over letters of size 0.
              { fontSize: byScroll([14, 1]), lineHeight: byScroll([20, 1]), height: byScroll([20, 0]) },
            ]}
          >
            {details}
          </Animated.Text>
        )}
        {below && (
          <Animated.View style={[styles.below, { transform: [{ scale: byScroll([1, 0]) }] }]}>{below}</Animated.View>
        )}
      </Animated.View>
      <Touchable aria-label={t('BUTTON_BADGES__CLOSE')} onPress={close} style={styles.close}>
        <Icon name="md-close" size={26} color={StyleConstants.COLORS.GRAY_400} />
      </Touchable>
      <BackButton backFunction={back} color={colorPrimary} />
    </View>
  )
}

const { COLORS, FONT_FAMILIES, PADDING_SMALL, WINDOW_WIDTH } = StyleConstants
/** The back button and the cross stand at both ends. */
const SIDE = 52
const FLAG = 20
const WORD_WIDTH = WINDOW_WIDTH - 2 * SIDE - FLAG - PADDING_SMALL
/** What stands beside the word is about as wide as a button. */
const BESIDE = 44 + PADDING_SMALL

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: COLORS.WHITE },
  content: { flex: 1, marginTop: topAreaHeight },
  header: {
    position: 'absolute',
    top: 0,
    start: 0,
    end: 0,
    justifyContent: 'center',
    paddingTop: ScreenMetrics.statusBarHeight,
    paddingHorizontal: SIDE,
    borderBottomWidth: 1,
    backgroundColor: COLORS.WHITE,
    overflow: 'hidden',
  },
  line: { flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: PADDING_SMALL },
  wordBox: { flex: 1, flexGrow: 1, maxHeight: '100%' },
  wordPlace: { flexGrow: 1, justifyContent: 'center' },
  word: { textAlign: NATURAL_ALIGN, fontFamily: FONT_FAMILIES.LARGE, color: COLORS.DARK_GREY_3 },
  details: {
    textAlign: NATURAL_ALIGN,
    marginStart: FLAG + PADDING_SMALL,
    fontFamily: FONT_FAMILIES.NORMAL,
    color: COLORS.DARK_GREY_2,
  },
  below: { position: 'absolute', bottom: 0, end: PADDING_SMALL },
  close: {
    position: 'absolute',
    top: ScreenMetrics.statusBarHeight,
    end: 0,
    width: ScreenMetrics.headerHeight,
    height: ScreenMetrics.headerHeight,
    alignItems: 'center',
    justifyContent: 'center',
    zIndex: 1000,
  },
})
