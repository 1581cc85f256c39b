/*
 * Lays out the page that stands in for hits while there is no search: the language selector, a row
 * that opens an explanation, and a credit picture. It has no state of its own. The selector's
 * props pass straight through it, and a tap on the row calls showExplanation, so the host decides
 * what follows.
 */
import type { ComponentProps } from 'react'
import { Image, Keyboard, Pressable, ScrollView, StyleSheet, View } from 'react-native'
import { t } from '#/texts/texts'
import { Touchable } from '#/ui/buttons/Touchable'
import { Icon } from '#/ui/pictures/Icon'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { HeadingSmall } from '#/ui/texts/HeadingSmall'
import { RegularText } from '#/ui/texts/RegularText'
import { VerbaroDictionaryLanguageSelector } from '../languages/VerbaroDictionaryLanguageSelector'

/**
 * Takes over the selector's props, so a prop that becomes required there is required of this
 * page's host too.
 */
interface Props extends ComponentProps<typeof VerbaroDictionaryLanguageSelector> {
  showExplanation: () => void
}

/** While nothing is searched: the languages, how words come into practice, and whose dictionary this is. */
export function StartPage({ showExplanation, ...languages }: Props) {
  // With "handled", a button works at the first tap while the keyboard is open. The Pressable
  // round the selector takes the taps between its buttons, so it has to dismiss the keyboard
  // itself.
  return (
    <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.content}>
      {/* As one element, it would keep its buttons from screen readers. */}
      <Pressable accessible={false} onPress={Keyboard.dismiss}>
        <VerbaroDictionaryLanguageSelector {...languages} />
      </Pressable>
      <View>
        <HeadingSmall text={t('TITLE__ADD_TO_DICTIONARY')} />
        <Touchable onPress={showExplanation} style={({ pressed }) => [styles.button, pressed && styles.pressed]}>
          <RegularText text={t('DICTIONARY_EXPLANATION__ADD_WORDS_TO_PRACTISE')} style={styles.text} />
          <Icon name="angle-right" size={20} color={StyleConstants.COLORS.LIGHT_GREY_3} />
        </Touchable>
      </View>
      <Image
        source={require('../../../assets/img/dictionary/with-content-from-KBP.png')}
        alt="KBP"
        resizeMode="contain"
        style={styles.credit}
      />
    </ScrollView>
  )
}

const { COLORS, PADDING_LARGE, PADDING_MEDIUM, PADDING_SMALL } = StyleConstants
const { vw } = ScreenMetrics.AllArea

/**
 * The row's negative margin cancels the content's padding, so its background reaches both edges,
 * while its own padding keeps the text in line with the heading. The credit stays twice as wide as
 * high: at a vw of 4 it is 200 by 100, and from 8 upwards the limits hold it at 400 by 200.
 */
const styles = StyleSheet.create({
  content: { padding: PADDING_MEDIUM, paddingTop: PADDING_LARGE, gap: PADDING_LARGE },
  button: {
    minHeight: 50,
    flexDirection: 'row',
    alignItems: 'center',
    marginTop: PADDING_MEDIUM,
    marginHorizontal: -PADDING_MEDIUM,
    paddingHorizontal: PADDING_MEDIUM,
    paddingVertical: PADDING_SMALL,
    backgroundColor: COLORS.WHITE,
  },
  pressed: { backgroundColor: COLORS.LIGHT_GREY_2 },
  text: { flex: 1 },
  credit: { width: 50 * vw, height: 25 * vw, maxWidth: 400, maxHeight: 200, alignSelf: 'center' },
})
