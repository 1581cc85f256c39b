import { StyleSheet, View } from 'react-native'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'

/** Stands over the senses of one part of speech. */
export const SectionHeader = ({ title }: { title: string }) => (
  <View style={styles.bar}>
    <FixedText role="heading" style={styles.title}>
      {title}
    </FixedText>
  </View>
)

const { COLORS, FONT_FAMILIES, FONT_SIZES, PADDING_MEDIUM, PADDING_SMALL } = StyleConstants

const styles = StyleSheet.create({
  bar: {
    height: 35,
    justifyContent: 'center',
    marginBottom: PADDING_SMALL,
    paddingHorizontal: PADDING_MEDIUM,
    backgroundColor: COLORS.LIGHT_GREY_2,
  },
  title: { fontFamily: FONT_FAMILIES.LARGE, fontSize: FONT_SIZES.NORMAL, color: COLORS.DARK_GREY_2 },
})
