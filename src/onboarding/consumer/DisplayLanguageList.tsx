import { Animated, FlatList, StyleSheet } from 'react-native'
import type { DisplayLanguage } from '#/profile/language/languageOffer'
import { t } from '#/texts/texts'
import { LanguageEntry } from '#/ui/courses/LanguageEntry'
import { Header } from '#/ui/layout/Header'
import { useSheet } from '#/ui/popups/useSheet'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'

interface Props {
  languages: readonly DisplayLanguage[]
  selected?: DisplayLanguage
  onChoose: (language: DisplayLanguage) => void
  /** It has left the screen. */
  onClosed: () => void
}

/** The languages that the app speaks. The list rises over the screen. */
export function DisplayLanguageList({ languages, selected, onChoose, onClosed }: Props) {
  const { shown, close, cancel, dialog } = useSheet(onClosed)
  const translateY = shown.interpolate({ inputRange: [0, 1], outputRange: [100 * ScreenMetrics.SafeArea.vh, 0] })
  return (
    <Animated.View
      ref={dialog}
      role="dialog"
      accessibilityViewIsModal
      aria-label={t('TITLE__NATIVE_LANGUAGE')}
      style={[styles.screen, { opacity: shown, transform: [{ translateY }] }]}
    >
      <Header title={t('TITLE__NATIVE_LANGUAGE')} onClose={cancel} />
      <FlatList
        data={languages}
        keyExtractor={({ langCode }) => langCode}
        contentContainerStyle={styles.list}
        renderItem={({ item }) => (
          <LanguageEntry
            name={item.label}
            flag={item.image}
            isSelected={item.langCode === selected?.langCode}
            onPress={() => close(() => onChoose(item))}
          />
        )}
      />
    </Animated.View>
  )
}

const styles = StyleSheet.create({
  screen: { ...StyleSheet.absoluteFill, backgroundColor: StyleConstants.COLORS.WHITE },
  list: { gap: 8, padding: StyleConstants.PADDING_LARGE },
})
