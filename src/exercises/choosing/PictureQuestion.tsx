import { StyleSheet, View } from 'react-native'
import type { WordModel } from '#/core/records/WordModel'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'
import { ImageComponent } from '../cards/ImageComponent'
import { meaningOf, withContext } from '../cards/wordTexts'
import { nearlySquare } from './nearlySquare'
import { QuestionText } from './QuestionText'

interface Props {
  word: WordModel
  /** Its meaning, over the picture's lower edge, or by itself where there is no picture. "-" is none. */
  text: string
  hasCaption?: boolean
}

/** Asks with the word's picture. */
export function PictureQuestion({ word, text, hasCaption = true }: Props) {
  const hasText = text !== '' && text !== '-'
  if (!word.getPicture())
    return hasText ? (
      <QuestionText isMeaning text={withContext(text, word)} size={6 * vh} />
    ) : (
      <View style={styles.space} />
    )
  const showsText = hasCaption && hasText
  const name = showsText ? undefined : meaningOf(word)
  return (
    <View style={styles.space}>
      <View accessible={!!name} role={name ? 'img' : undefined} aria-label={name} style={styles.frame}>
        <ImageComponent word={word} borderRadius={BORDER_RADIUS_LARGE} style={styles.ground} />
        <ImageComponent word={word} borderRadius={BORDER_RADIUS_LARGE} style={styles.picture} />
        {showsText && (
          <View style={styles.caption}>
            <FixedText style={styles.text}>{withContext(text, word)}</FixedText>
          </View>
        )}
      </View>
    </View>
  )
}

const { BORDER_RADIUS_LARGE, COLORS, FONT_FAMILIES, FONT_SIZES_REDESIGN, HORIZONTAL_PADDING, PADDING_SMALL } =
  StyleConstants
const { vw, vh } = ScreenMetrics.SafeAreaWithHeader
const WIDTH = 100 * vw - 2 * HORIZONTAL_PADDING

const styles = StyleSheet.create({
  space: { flex: 1, width: WIDTH, paddingBottom: PADDING_SMALL },
  frame: { flex: 1, maxHeight: Math.min(62 * vh - 4 * HORIZONTAL_PADDING, WIDTH), alignItems: 'center' },
  /** Fills both sides of the picture on low screens. */
  ground: { position: 'absolute', width: WIDTH, height: '100%' },
  picture: nearlySquare(WIDTH),
  caption: {
    position: 'absolute',
    bottom: 0,
    width: WIDTH,
    minHeight: 7 * vh,
    borderBottomStartRadius: BORDER_RADIUS_LARGE,
    borderBottomEndRadius: BORDER_RADIUS_LARGE,
    alignItems: 'center',
    justifyContent: 'center',
    padding: 4,
    backgroundColor: 'rgba(0,0,0,0.6)',
  },
  text: {
    textAlign: 'center',
    fontFamily: FONT_FAMILIES.COND,
    fontSize: FONT_SIZES_REDESIGN.TEXT,
    color: COLORS.WHITE,
  },
})
