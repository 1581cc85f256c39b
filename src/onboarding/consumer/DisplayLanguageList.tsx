import { useEffect, useState } from 'react'
import { Animated, FlatList, StyleSheet } from 'react-native'
import type { DisplayLanguage } from '#/profile/language/languageOffer'
import { t } from '#/texts/texts'
import { Header } from '#/ui/layout/Header'
import { NATIVE_DRIVER } from '#/ui/nativeDriver'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { LanguageEntry } from '../LanguageEntry'

interface Props {
  languages: readonly DisplayLanguage[]
  selected?: DisplayLanguage
  onChoose: (language: DisplayLanguage) => void
  onClose: () => void
}

/** The languages that the app speaks. The list rises over the screen. */
export function DisplayLanguageList({ languages, selected, onChoose, onClose }: Props) {
  const [shown] = useState(() => new Animated.Value(0))
  useEffect(() => {
    Animated.timing(shown, { toValue: 1, duration: 400, useNativeDriver: NATIVE_DRIVER }).start()
  }, [shown])
  const translateY = shown.interpolate({ inputRange: [0, 1], outputRange: [100 * ScreenMetrics.SafeArea.vh, 0] })
  return (
    <Animated.View style={[styles.screen, { opacity: shown, transform: [{ translateY }] }]}>
      <Header title={t('TITLE__NATIVE_LANGUAGE')} onClose={onClose} />
      <FlatList
        data={languages}
        keyExtractor={({ langCode }) => langCode}
        contentContainerStyle={styles.list}
        renderItem={({ item }) => (
          <LanguageEntry
            name={item.label}
            flag={item.image}
            isSelected={item.langCode === selected?.langCode}
            onPress={() => onChoose(item)}
          />
        )}
      />
    </Animated.View>
  )
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: StyleConstants.COLORS.WHITE },
  list: { gap: 8, padding: StyleConstants.PADDING_LARGE },
})
