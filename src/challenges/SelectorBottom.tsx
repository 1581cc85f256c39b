import { useEffect, useRef } from 'react'
import { Animated, FlatList, Pressable, StyleSheet, View } from 'react-native'
import type { SelectorItem } from '#/core/records/challenges'
import { localized } from '#/texts/localized'
import { t } from '#/texts/texts'
import { Touchable } from '#/ui/buttons/Touchable'
import { Modal } from '#/ui/layout/Modal'
import { NATIVE_DRIVER } from '#/ui/nativeDriver'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'
import { CountryFlag } from './CountryFlag'

interface Props {
  /** The list never hides by itself. */
  visible: boolean
  items: readonly SelectorItem[]
  infoText?: string
  onSelect(item: SelectorItem): void
  onCancel?(): void
}

/** A list that rises from the bottom of the screen, to choose from. */
export function SelectorBottom({ visible, items, infoText, onSelect, onCancel }: Props) {
  const shown = useRef(new Animated.Value(0)).current
  useEffect(() => {
    shown.setValue(0)
    if (visible) Animated.timing(shown, { toValue: 1, duration: 400, useNativeDriver: NATIVE_DRIVER }).start()
  }, [visible, shown])

  const rise = { translateY: shown.interpolate({ inputRange: [0, 1], outputRange: [100 * vh, 0] }) }
  return (
    <Modal transparent visible={visible} animationType="none" onRequestClose={onCancel}>
      <Animated.View style={[styles.backdrop, { opacity: shown }]}>
        <Pressable aria-hidden tabIndex={-1} onPress={onCancel} style={StyleSheet.absoluteFill} />
        <Animated.View style={[styles.card, { transform: [rise] }]}>
          {!!infoText && <FixedText style={styles.info}>{infoText}</FixedText>}
          <FlatList
            data={items}
            keyExtractor={({ value }) => value}
            style={styles.list}
            renderItem={({ item }) => (
              <Touchable onPress={() => onSelect(item)} style={styles.row}>
                {!!item.imagePath && <CountryFlag country={item.value} />}
                <FixedText style={styles.name}>{localized(item.name)}</FixedText>
              </Touchable>
            )}
          />
        </Animated.View>
        {onCancel && (
          <View style={styles.card}>
            <Touchable onPress={onCancel} style={[styles.row, styles.cancel]}>
              <FixedText style={styles.cancelText}>{t('GLOBAL__CANCEL')}</FixedText>
            </Touchable>
          </View>
        )}
      </Animated.View>
    </Modal>
  )
}

const { COLORS, FONT_FAMILIES_REDESIGN, FONT_SIZES_REDESIGN, PADDING_MEDIUM, PADDING_SMALL } = StyleConstants
const { vw, vh } = ScreenMetrics.AllArea

const styles = StyleSheet.create({
  backdrop: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'flex-end',
    gap: PADDING_SMALL,
    paddingBottom: PADDING_MEDIUM + ScreenMetrics.paddingBottomHeight + ScreenMetrics.androidNavigationBarHeight,
    backgroundColor: 'rgba(0, 0, 0, 0.6)',
  },
  card: {
    width: Math.min(500, 100 * vw - 32),
    overflow: 'hidden',
    borderRadius: 10,
    backgroundColor: COLORS.WHITE,
  },
  info: {
    padding: PADDING_MEDIUM,
    textAlign: 'center',
    color: COLORS.DARK_GREY_2,
    fontFamily: FONT_FAMILIES_REDESIGN.SMALL,
    fontSize: FONT_SIZES_REDESIGN.SMALL,
  },
  list: { maxHeight: 60 * vh },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: PADDING_MEDIUM,
    minHeight: 50,
    paddingHorizontal: PADDING_MEDIUM,
    borderBottomWidth: 1,
    borderColor: COLORS.LIGHT_GREY_2,
  },
  name: { flex: 1, fontFamily: FONT_FAMILIES_REDESIGN.TEXT, fontSize: FONT_SIZES_REDESIGN.TEXT },
  cancel: { justifyContent: 'center', borderBottomWidth: 0 },
  cancelText: { color: '#ff3b30', fontFamily: FONT_FAMILIES_REDESIGN.BUTTON, fontSize: FONT_SIZES_REDESIGN.BUTTON },
})
