import type { Ref } from 'react'
import { Animated, StyleSheet, View } from 'react-native'
import type { WordModel } from '#/core/records/WordModel'
import { Touchable } from '#/ui/buttons/Touchable'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'
import { fitText, sized } from '#/ui/texts/fitWords'
import { untranslated } from '#/ui/untranslated'
import { ImageComponent } from '../cards/ImageComponent'
import { SuccessAnimation } from '../cards/SuccessAnimation'
import { usePop } from '../cards/usePop'
import { useShake } from '../cards/useShake'
import { meaningOf } from '../cards/wordTexts'
import { nearlySquare } from '../choosing/nearlySquare'
import { ZONE } from './dropZones'

interface Props {
  word: WordModel
  /** Its word lies on it now. */
  isFilled: boolean
  /** How many wrong words were put on it. */
  mistakes: number
  colorPrimary: string
  /** Shows nothing in the learner's language. */
  monolingual?: boolean
  /** What is held by a key or a screen reader, to be put here. */
  held?: string
  onPut(): void
  /** The button for that. */
  ref?: Ref<View>
}

/** What a word is dropped on: its picture, or its translation for want of one. */
export function DropZone({ word, isFilled, mistakes, colorPrimary, monolingual, held, onPut, ref }: Props) {
  const scale = usePop(isFilled)
  const shake = useShake(mistakes)
  const translation = word.getTranslation()
  const hasPicture = monolingual || !!word.getPicture()
  const caption = isFilled ? word.getWord() : hasPicture && !monolingual && translation !== '-' ? translation : ''
  const name = meaningOf(word) ?? word.getWord()
  return (
    <Animated.View style={[styles.zone, { transform: [...shake.transform, { scale }] }]}>
      {hasPicture ? (
        <>
          <ImageComponent word={word} style={[styles.ground, !!caption && { bottom: HIDDEN }]} />
          <ImageComponent word={word} style={[styles.picture, !!caption && styles.aboveBar]} />
        </>
      ) : (
        <FixedText style={[styles.translation, sized(fitText(translation, FONT_SIZES.XLARGE, TEXT_BOX, true))]}>
          {translation}
        </FixedText>
      )}
      {!!caption && (
        <View style={[styles.bar, isFilled && { backgroundColor: colorPrimary, opacity: 0.9 }]}>
          <FixedText
            ref={isFilled ? untranslated : undefined}
            style={[styles.caption, sized(fitText(caption, FONT_SIZES.NORMAL, CAPTION_BOX, true))]}
          >
            {caption}
          </FixedText>
        </View>
      )}
      {isFilled && hasPicture && <SuccessAnimation />}
      <Animated.View style={[styles.mistake, { opacity: shake.progress.interpolate(MISTAKE) }]} />
      {held !== undefined && !isFilled && (
        <Touchable ref={ref} aria-label={`${held} → ${name}`} onPress={onPut} style={styles.target} />
      )}
    </Animated.View>
  )
}

const { BORDER_RADIUS_LARGE, COLORS, FONT_FAMILIES, FONT_SIZES, PADDING_SMALL } = StyleConstants

const BAR_HEIGHT = 7 * ScreenMetrics.SafeAreaWithHeader.vh
const CAPTION_BOX = { width: ZONE.width - 8, height: BAR_HEIGHT }
const HIDDEN = 0.75 * BAR_HEIGHT
/** Leaves room for the bar that comes when the word is placed. */
const TEXT_BOX = { width: ZONE.width - 2 * PADDING_SMALL, height: ZONE.height - 2 * BAR_HEIGHT }

/** How a zone reddens while it shakes. */
const MISTAKE = { inputRange: [0, 0.1, 0.7, 1], outputRange: [0, 1, 1, 0] }

const styles = StyleSheet.create({
  zone: {
    width: ZONE.width,
    height: ZONE.height,
    marginHorizontal: ZONE.sideGap,
    marginBottom: ZONE.gap,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: COLORS.LIGHT_GREY_2,
    borderRadius: BORDER_RADIUS_LARGE,
    overflow: 'hidden',
  },
  /** Fills both sides of the picture on low screens. */
  ground: { position: 'absolute', top: 0, bottom: 0, start: 0, end: 0 },
  picture: nearlySquare(ZONE.width),
  /** Pictures are drawn a little above their middle, so the bar may hide some of their ground. */
  aboveBar: { height: ZONE.height - HIDDEN, aspectRatio: 1.45, marginBottom: HIDDEN },
  translation: {
    padding: PADDING_SMALL,
    textAlign: 'center',
    fontFamily: FONT_FAMILIES.COND,
    color: COLORS.GRAY_700,
  },
  bar: {
    position: 'absolute',
    bottom: 0,
    start: 0,
    end: 0,
    minHeight: BAR_HEIGHT,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 4,
    backgroundColor: COLORS.GRAY_700,
  },
  // Otherwise, the zone would cut off the outline that shows the focus.
  target: { ...StyleSheet.absoluteFill, outlineOffset: -4 },
  mistake: {
    ...StyleSheet.absoluteFill,
    borderWidth: 4,
    borderRadius: BORDER_RADIUS_LARGE,
    borderColor: COLORS.WRONG_ANSWER_RED,
    backgroundColor: `${COLORS.WRONG_ANSWER_RED}40`,
    pointerEvents: 'none',
  },
  caption: { textAlign: 'center', fontFamily: FONT_FAMILIES.COND, color: COLORS.WHITE },
})
