import { StyleSheet, Text } from 'react-native'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'

const LINK = '@link@'

interface Props {
  /** Each pair of "@link@" makes a link to the next address. */
  text: string
  urls: readonly string[]
  open: (url: string) => void
}

/** What the user agrees to. One text, so that it also wraps in languages without blanks. */
export function ConsentLine({ text, urls, open }: Props) {
  // A text without `LINK` is a link as a whole.
  const marked = text.includes(LINK) ? text : `${LINK}${text}${LINK}`
  return (
    <FixedText style={styles.line}>
      {marked.split(LINK).map((part, index) => {
        const url = index % 2 === 1 ? urls[(index - 1) / 2] : undefined
        return url ? (
          <Text key={url} role="link" onPress={() => open(url)} style={styles.link}>
            {part}
          </Text>
        ) : (
          part
        )
      })}
    </FixedText>
  )
}

const { COLORS, FONT_FAMILIES_REDESIGN, FONT_SIZES_REDESIGN } = StyleConstants

const styles = StyleSheet.create({
  line: {
    textAlign: 'center',
    color: COLORS.GRAY_600,
    fontFamily: FONT_FAMILIES_REDESIGN.TEXT,
    fontSize: FONT_SIZES_REDESIGN.SMALL,
  },
  link: { textDecorationLine: 'underline' },
})
