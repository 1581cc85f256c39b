import { useEffect, useRef, useState } from 'react'
import { Animated, FlatList, StyleSheet } from 'react-native'
import type { DisplayLanguage } from '#/profile/language/languageOffer'
import { t } from '#/texts/texts'
import { Header } from '#/ui/layout/Header'
import { NATIVE_DRIVER } from '#/ui/nativeDriver'
import { useDialog } from '#/ui/popups/useDialog'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { useBackKey } from '#/ui/useBackKey'
import { LanguageEntry } from '../LanguageEntry'

interface Props {
  languages: readonly DisplayLanguage[]
  selected?: DisplayLanguage
  onChoose: (language: DisplayLanguage) => void
  /** It has left the screen. */
  onClosed: () => void
}

const MOTION_MS = 400

/** The languages that the app speaks. The list rises over the screen. */
export function DisplayLanguageList({ languages, selected, onChoose, onClosed }: Props) {
  const [shown] = useState(() => new Animated.Value(0))
  const isLeaving = useRef(false)
  useEffect(() => {
    Animated.timing(shown, { toValue: 1, duration: MOTION_MS, useNativeDriver: NATIVE_DRIVER }).start()
  }, [shown])

  function close() {
    if (isLeaving.current) return
    isLeaving.current = true
    Animated.timing(shown, { toValue: 0, duration: MOTION_MS, useNativeDriver: NATIVE_DRIVER }).start(onClosed)
  }
  useBackKey(close)
  const dialog = useDialog(close)

  const translateY = shown.interpolate({ inputRange: [0, 1], outputRange: [100 * ScreenMetrics.SafeArea.vh, 0] })
  return (
    <Animated.View
      ref={dialog}
      role="dialog"
      aria-label={t('TITLE__NATIVE_LANGUAGE')}
      style={[styles.screen, { opacity: shown, transform: [{ translateY }] }]}
    >
      <Header title={t('TITLE__NATIVE_LANGUAGE')} onClose={close} />
      <FlatList
        data={languages}
        keyExtractor={({ langCode }) => langCode}
        contentContainerStyle={styles.list}
        renderItem={({ item }) => (
          <LanguageEntry
            name={item.label}
            flag={item.image}
            isSelected={item.langCode === selected?.langCode}
            onPress={() => {
              if (isLeaving.current) return
              onChoose(item)
              close()
            }}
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
