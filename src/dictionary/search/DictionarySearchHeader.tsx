/*
 * Draws the search field with one button at its end, and reports each new text to the host through
 * textChanged. Typed, cleared and spoken texts all take this way, and the field shows a text only
 * once the host has passed it back as filter. The newest callback is also kept in a ref, for calls
 * that come later than the render they started in.
 */
import { useRef } from 'react'
import { Platform, StyleSheet, View } from 'react-native'
import { recognize } from '#/platform/speech'
import { t } from '#/texts/texts'
import { Touchable } from '#/ui/buttons/Touchable'
import { Icon } from '#/ui/pictures/Icon'
import { iconLabel } from '#/ui/pictures/iconLabel'
import { StyleConstants } from '#/ui/StyleConstants'
import { useOnce } from '#/ui/useOnce'
import { SearchInput } from './SearchInput'

interface Props {
  filter: string
  textChanged: (text: string) => void
  colorPrimary: string
}

/** The search field over the dictionary and the glossaries. Its host owns the text. */
export function DictionarySearchHeader({ filter, textChanged, colorPrimary }: Props) {
  // Renewed in each render, so that a late call reaches the host's present callback and not one
  // that still holds old state.
  const latest = useRef(textChanged)
  latest.current = textChanged
  // Reports the text when the field is mounted, but not when the host has changed it.
  useOnce(() => latest.current(filter))

  // Listening can outlast several renders, so the result goes through the ref. An empty result is
  // dropped and leaves the text as it was; a failure is only logged.
  const listen = () =>
    recognize().then(
      (heard) => heard && latest.current(heard),
      (error) => console.warn('The device could not listen', error),
    )

  // With a text, the button clears it on every platform. Without one, Android gets the microphone
  // and other platforms get no button.
  return (
    <View style={styles.bar}>
      <View style={[styles.box, !!filter && { borderColor: colorPrimary }]}>
        <Icon name="ios-search" size={24} color={GREY} style={styles.lens} />
        <SearchInput filter={filter} textChanged={textChanged} />
        {filter ? (
          <Touchable aria-label={t('BUTTON_BADGES__CLOSE')} onPress={() => textChanged('')} style={styles.button}>
            <Icon name="ios-close" size={24} color={GREY} />
          </Touchable>
        ) : (
          Platform.OS === 'android' && (
            <Touchable aria-label={iconLabel('ios-mic')} onPress={listen} style={styles.button}>
              <Icon name="ios-mic" size={24} color={GREY} />
            </Touchable>
          )
        )}
      </View>
    </View>
  )
}

const GREY = '#aaa'
const { BORDER_RADIUS_SMALL, COLORS, PADDING_SMALL } = StyleConstants

const styles = StyleSheet.create({
  bar: { height: 66, padding: PADDING_SMALL, backgroundColor: COLORS.WHITE },
  box: {
    height: 50,
    flexDirection: 'row',
    alignItems: 'center',
    borderWidth: 1,
    borderColor: COLORS.LIGHT_GREY_2,
    borderRadius: BORDER_RADIUS_SMALL,
    backgroundColor: COLORS.WHITE,
  },
  lens: { width: 40, textAlign: 'center' },
  button: { width: 44, height: 48, alignItems: 'center', justifyContent: 'center' },
})
