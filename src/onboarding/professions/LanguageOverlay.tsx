import { Animated, FlatList, Pressable, StyleSheet, View } from 'react-native'
import type { DisplayLanguage } from '#/profile/language/languageOffer'
import { t } from '#/texts/texts'
import { ButtonSecondary } from '#/ui/buttons/ButtonSecondary'
import { LanguageEntry } from '#/ui/courses/LanguageEntry'
import { useSheet } from '#/ui/popups/useSheet'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { HeadingSmall } from '#/ui/texts/HeadingSmall'

interface Props {
  languages: readonly DisplayLanguage[]
  selected: number
  onSelect: (index: number) => void
  /** It has left the screen. */
  onClosed: () => void
}

/** The languages of the app, on a sheet that slides over the page. */
export function LanguageOverlay({ languages, selected, onSelect, onClosed }: Props) {
  const { shown, close, cancel, dialog } = useSheet(onClosed)
  const height = 100 * ScreenMetrics.SafeArea.vh + ScreenMetrics.paddingBottomHeight
  const translateY = shown.interpolate({ inputRange: [0, 1], outputRange: [height, 0] })
  return (
    <View accessibilityViewIsModal style={StyleSheet.absoluteFill}>
      <Animated.View style={[StyleSheet.absoluteFill, styles.backdrop, { opacity: shown }]}>
        <Pressable aria-hidden tabIndex={-1} onPress={cancel} style={StyleSheet.absoluteFill} />
      </Animated.View>
      <Animated.View
        ref={dialog}
        role="dialog"
        aria-label={t('BUTTON_TITLE__CHOOSE_YOUR_FIRST_LANGUAGE')}
        style={[styles.sheet, { transform: [{ translateY }] }]}
      >
        <View style={styles.box}>
          <HeadingSmall center text={t('BUTTON_TITLE__CHOOSE_YOUR_FIRST_LANGUAGE')} style={styles.title} />
          <FlatList
            data={languages}
            keyExtractor={({ langCode }) => langCode}
            contentContainerStyle={styles.list}
            renderItem={({ item, index }) => (
              <LanguageEntry
                name={item.label}
                flag={item.image}
                isSelected={index === selected}
                onPress={() => close(() => onSelect(index))}
              />
            )}
          />
        </View>
        <ButtonSecondary text={t('GLOBAL__CANCEL')} buttonPressed={cancel} colorPrimary={CANCEL_COLOR} />
      </Animated.View>
    </View>
  )
}

const CANCEL_COLOR = '#ff3b30'
const { BORDER_RADIUS_LARGE, COLORS, PADDING_MEDIUM, PADDING_SMALL } = StyleConstants

const styles = StyleSheet.create({
  backdrop: { backgroundColor: 'rgba(0, 0, 0, 0.6)' },
  sheet: {
    position: 'absolute',
    bottom: 0,
    width: '100%',
    maxWidth: 500,
    height: '90%',
    alignSelf: 'center',
    justifyContent: 'flex-end',
    gap: PADDING_SMALL,
    padding: PADDING_SMALL,
    paddingBottom: PADDING_SMALL + ScreenMetrics.paddingBottomHeight,
    pointerEvents: 'box-none',
  },
  box: {
    flexShrink: 1,
    height: '88%',
    gap: PADDING_MEDIUM,
    paddingTop: PADDING_MEDIUM,
    borderRadius: BORDER_RADIUS_LARGE,
    backgroundColor: COLORS.WHITE,
  },
  title: { alignSelf: 'center' },
  list: { gap: PADDING_SMALL, padding: PADDING_MEDIUM, paddingTop: 0 },
})
