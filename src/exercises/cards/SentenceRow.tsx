import { Pressable, StyleSheet, type View } from 'react-native'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'
import { cutSentence, directionOf } from './cutSentence'
import { Directed } from './Directed'

interface Props {
  sentence: string
  /** Makes each piece a button. */
  onPress?(piece: { text: string; index: number; element: View }): void
  /** The piece that is being looked up. */
  chosen?: number
  chosenColor?: string
}

export function SentenceRow({ sentence, onPress, chosen, chosenColor }: Props) {
  return (
    <Directed direction={directionOf(sentence)} style={styles.row}>
      {cutSentence(sentence).map((text, index) => {
        const style = [styles.text, !!onPress && styles.touchable, index === chosen && { color: chosenColor }]
        return (
          <Pressable
            // biome-ignore lint/suspicious/noArrayIndexKey: a word can stand in a sentence twice
            key={index}
            disabled={!onPress || !text}
            role={onPress && 'button'}
            style={styles.piece}
            onPress={({ currentTarget }) => onPress?.({ text, index, element: currentTarget as unknown as View })}
          >
            <FixedText style={style}>{text}</FixedText>
          </Pressable>
        )
      })}
    </Directed>
  )
}

const { COLORS, FONT_FAMILIES, FONT_SIZES_REDESIGN } = StyleConstants

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', columnGap: 5 },
  /** A sentence without blanks is one, and takes several lines. */
  piece: { maxWidth: '100%' },
  text: {
    fontFamily: FONT_FAMILIES.COND,
    fontSize: FONT_SIZES_REDESIGN.EXCERCISE,
    lineHeight: 26,
    textAlign: 'center',
    color: COLORS.GRAY_700,
  },
  touchable: { textDecorationLine: 'underline', textDecorationStyle: 'dotted', textDecorationColor: COLORS.GRAY_400 },
})
