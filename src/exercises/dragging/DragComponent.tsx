import { type Ref, useEffect, useEffectEvent, useRef, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import type { Logger } from '#/core/Logger'
import type { WordModel } from '#/core/records/WordModel'
import { useAutoplay } from '#/core/useUserSettings'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'
import { fitText, sized } from '#/ui/texts/fitWords'
import { untranslated } from '#/ui/untranslated'
import {
  AudioPlayContainerInvisible,
  type AudioPlayContainerInvisibleControls,
} from '../cards/AudioPlayContainerInvisible'
import { withTransliteration } from '../cards/wordTexts'
import { Draggable } from './Draggable'
import { type Point, ZONE } from './dropZones'

interface Props {
  ref?: Ref<View>
  word: WordModel
  isPlaced: boolean
  /** Returns whether this place on the screen is the word's own. */
  onDrop(at: Point): boolean
  onTap(): void
  /** It waits to be put on a zone. */
  isHeld: boolean
  onHold(): void
  useJapaneseTransliterations?: boolean
  logger: Logger
}

/** A word to drag onto its zone. It stays behind as a faint label. */
export function DragComponent({ ref, word, isPlaced, onDrop, onTap, logger, ...props }: Props) {
  const audio = useRef<AudioPlayContainerInvisibleControls>(null)
  const autoplay = useAutoplay()
  const text = withTransliteration(word, props.useJapaneseTransliterations)
  const [textWidth, setTextWidth] = useState(0)

  const playWord = useEffectEvent(() => {
    if (autoplay) audio.current?.playWord()
  })
  useEffect(() => {
    if (isPlaced) playWord()
  }, [isPlaced])

  const label = (
    <FixedText
      ref={untranslated}
      onLayout={({ nativeEvent }) => setTextWidth(nativeEvent.layout.width)}
      style={[styles.text, sized(fitText(text, FONT_SIZES.LARGE, TEXT_BOX)), isPlaced && styles.placedText]}
    >
      {text}
    </FixedText>
  )
  return (
    <>
      {isPlaced ? (
        <View style={styles.place}>
          <View style={[styles.card, styles.placed]}>{label}</View>
        </View>
      ) : (
        <Draggable
          ref={ref}
          label={text}
          isPressed={props.isHeld}
          onDrop={onDrop}
          onTap={onTap}
          onPress={props.onHold}
          widths={{ resting: DRAG_CARD.width, held: ZONE.width, content: textWidth + SIDES }}
          style={styles.place}
          faceStyle={[styles.card, props.isHeld && styles.held]}
        >
          {label}
        </Draggable>
      )}
      <AudioPlayContainerInvisible ref={audio} word={word} logger={logger} />
    </>
  )
}

const { BORDER_RADIUS_LARGE, COLORS, FONT_FAMILIES, FONT_SIZES, PADDING_MEDIUM, PADDING_SMALL } = StyleConstants

export const DRAG_CARD = {
  width: StyleConstants.WINDOW_WIDTH - 4 * PADDING_MEDIUM,
  height: Math.min(50, 8 * ScreenMetrics.SafeArea.vh),
}

/** What stands beside the text: padding and borders. */
const SIDES = 2 * PADDING_SMALL + 2
const TEXT_BOX = { width: DRAG_CARD.width - SIDES, height: DRAG_CARD.height - 4 }

const styles = StyleSheet.create({
  place: { ...DRAG_CARD, marginTop: PADDING_SMALL, alignItems: 'center', borderRadius: BORDER_RADIUS_LARGE },
  card: {
    minWidth: DRAG_CARD.width,
    maxWidth: DRAG_CARD.width,
    height: DRAG_CARD.height,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: PADDING_SMALL,
    backgroundColor: COLORS.WHITE,
    borderRadius: BORDER_RADIUS_LARGE,
    borderWidth: 1,
    borderBottomWidth: 3,
    borderColor: COLORS.GRAY_200,
  },
  text: { textAlign: 'center', fontFamily: FONT_FAMILIES.NORMAL, color: COLORS.GRAY_700 },
  held: { borderColor: COLORS.DARK_GREY_2, backgroundColor: COLORS.LIGHT_GREY_1 },
  placed: { borderColor: COLORS.LIGHT_GREY_2 },
  placedText: { color: COLORS.LIGHT_GREY_2 },
})
