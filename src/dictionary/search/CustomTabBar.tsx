/*
 * Draws a page without state or input: a heading, a text and a wide picture in one scrolling
 * column.
 */
import { Image, ScrollView, StyleSheet } from 'react-native'
import { t } from '#/texts/texts'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText, NATURAL_ALIGN } from '#/ui/texts/FixedText'

/** How words of the dictionary come into the learner's practice. */
export function CustomTabBar() {
  return (
    <ScrollView contentContainerStyle={styles.content}>
      <FixedText role="heading" style={styles.heading}>
        {t('SUBTITILE_DICTIONARY_EXPL__ADD_WORDS')}
      </FixedText>
      <FixedText style={styles.text}>{t('TEXT_DICTIONARY_EXPL__ADD_WORDS')}</FixedText>
      <Image
        source={require('../../../assets/img/dictionary/expl-dict-4.jpg')}
        resizeMode="cover"
        style={styles.picture}
      />
    </ScrollView>
  )
}

/**
 * These constants may stand below the component, because it reads the styles only when it renders,
 * after the whole module has run.
 */
const { COLORS, FONT_FAMILIES, FONT_SIZES, PADDING_MEDIUM, WINDOW_WIDTH } = StyleConstants
/**
 * Leaves the content's padding free on both sides. In a window 360 wide with a padding of 15, the
 * picture is 330 wide and about 169 high.
 */
const PICTURE_WIDTH = WINDOW_WIDTH - 2 * PADDING_MEDIUM

const styles = StyleSheet.create({
  content: { padding: PADDING_MEDIUM, paddingTop: 2 * PADDING_MEDIUM },
  heading: { ...StyleConstants.SUBTITLE, textAlign: NATURAL_ALIGN },
  text: {
    marginVertical: PADDING_MEDIUM,
    fontFamily: FONT_FAMILIES.NORMAL,
    fontSize: FONT_SIZES.NORMAL,
    color: COLORS.DARK_GREY_3,
  },
  picture: { width: PICTURE_WIDTH, height: PICTURE_WIDTH / 1.95 },
})
