import { Fragment, memo, type ReactNode, useRef } from 'react'
import { Pressable, StyleSheet, View } from 'react-native'
import { directionOf } from '#/exercises/cards/cutSentence'
import { Directed } from '#/exercises/cards/Directed'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'

export interface Word {
  text: string
  color: string
  beginsLine?: boolean
}

interface Props {
  words: readonly Word[]
  center?: boolean
  /** Makes each word a button. */
  onPress?: (index: number, element: View) => void
  /** Called whenever a word is laid out, with how far down it stands. */
  onPlace?: (index: number, top: number, element: View) => void
  /** Follows the words. */
  children?: ReactNode
}

/** A text whose words can be touched one by one, in its own direction. */
export function TappableWords({ words, center, onPress, onPlace, children }: Props) {
  const direction = directionOf(words.map(({ text }) => text).join(' '))
  return (
    <Directed hasManyChildren direction={direction} style={[styles.row, center && { justifyContent: 'center' }]}>
      {words.map(({ text, color, beginsLine }, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a word can stand there twice
        <Fragment key={index}>
          {beginsLine && <View style={styles.lineBreak} />}
          <TappableWord {...{ text, color, index, center, onPress, onPlace }} />
        </Fragment>
      ))}
      {children}
    </Directed>
  )
}

type WordProps = Word & Pick<Props, 'center' | 'onPress' | 'onPlace'> & { index: number }

/** There can be hundreds: one is drawn again only when it looks different. */
const TappableWord = memo(function TappableWord({ text, color, index, center, onPress, onPlace }: WordProps) {
  const own = useRef<View>(null)
  return (
    <Pressable
      ref={own}
      role={onPress && 'button'}
      disabled={!onPress || !text}
      style={styles.piece}
      onLayout={({ nativeEvent }) => own.current && onPlace?.(index, nativeEvent.layout.y, own.current)}
      onPress={() => own.current && onPress?.(index, own.current)}
    >
      <FixedText style={[styles.word, { color }, center && { textAlign: 'center' }]}>{text}</FixedText>
    </Pressable>
  )
})

const { FONT_FAMILIES_REDESIGN, FONT_SIZES_REDESIGN } = StyleConstants

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 5 },
  lineBreak: { width: '100%' },
  /** A sentence without blanks is one, and takes several lines. */
  piece: { maxWidth: '100%' },
  word: { fontFamily: FONT_FAMILIES_REDESIGN.TEXT, fontSize: FONT_SIZES_REDESIGN.TEXT, lineHeight: 24 },
})
