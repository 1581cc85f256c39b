import { Animated, FlatList, StyleSheet } from 'react-native'
import { alert } from '#/platform/alerts'
import { t } from '#/texts/texts'
import { LanguageEntry } from '#/ui/courses/LanguageEntry'
import { Header } from '#/ui/layout/Header'
import { useSheet } from '#/ui/popups/useSheet'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import type { DisplayLanguages } from './displayLanguages'

interface Props extends DisplayLanguages {
  onClose: () => void
  onLanguageSelect: (code: string, name: string) => void
}

/** All languages of the app, over the screen that opens it. */
export function DisplayLangOverlay({ offered, notChooseable, onClose, onLanguageSelect }: Props) {
  const { shown, close, cancel, dialog } = useSheet(onClose)

  function choose(code: string, label: string) {
    const courses = notChooseable.get(code)
    if (courses)
      return alert(
        t('INFO__SETTINGS_NO_LANGUAGE_TRANSLATION_TITLE'),
        t('INFO__SETTINGS_NO_LANGUAGE_TRANSLATION_DESC', { courses }),
      )
    const change = () => close(() => onLanguageSelect(code, label))
    alert(
      t('ALERT_SETTINGS__CHANGE_FIRST_LANGUAGE_TITLE'),
      t('ALERT_SETTINGS__CHANGE_FIRST_LANGUAGE_MESSAGE', { language: label }),
      [{ text: t('GLOBAL__YES'), onPress: change, isPreferred: true }, { text: t('GLOBAL__NO') }],
    )
  }

  const translateY = shown.interpolate({ inputRange: [0, 1], outputRange: [100 * ScreenMetrics.AllArea.vh, 0] })
  return (
    <Animated.View
      ref={dialog}
      role="dialog"
      accessibilityViewIsModal
      aria-label={t('TITLE__NATIVE_LANGUAGE')}
      style={[styles.layer, { opacity: shown, transform: [{ translateY }] }]}
    >
      <Header title={t('TITLE__NATIVE_LANGUAGE')} onClose={cancel} />
      <FlatList
        data={offered}
        keyExtractor={({ langCode }) => langCode}
        contentContainerStyle={styles.list}
        renderItem={({ item: { langCode, label, image } }) => (
          <LanguageEntry
            name={label}
            flag={image}
            isBlocked={notChooseable.has(langCode)}
            onPress={() => choose(langCode, label)}
          />
        )}
      />
    </Animated.View>
  )
}

const { COLORS, PADDING_LARGE, PADDING_MEDIUM, PADDING_SMALL } = StyleConstants

const styles = StyleSheet.create({
  layer: { position: 'absolute', inset: 0, backgroundColor: COLORS.LIGHT_GREY_1 },
  list: {
    gap: PADDING_SMALL,
    padding: PADDING_MEDIUM,
    paddingBottom: ScreenMetrics.paddingBottomHeight + PADDING_LARGE,
  },
})
