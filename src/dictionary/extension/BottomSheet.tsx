import { useRef, useState } from 'react'
import { Animated, Pressable, ScrollView, StyleSheet, View } from 'react-native'
import { t } from '#/texts/texts'
import { Touchable } from '#/ui/buttons/Touchable'
import { Modal } from '#/ui/layout/Modal'
import { NATIVE_DRIVER } from '#/ui/nativeDriver'
import { useDialogKeys } from '#/ui/popups/useDialogKeys'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'
import { useOnce } from '#/ui/useOnce'
import { getWindowSize } from '#/ui/windowMetrics'

interface Props {
  title: string
  /** `onPress` gets a promise that resolves once the sheet has left. */
  rows: { text: string; onPress: (hidden: Promise<void>) => void }[]
  /** Called when the sheet has left, after a choice too. */
  onGone: () => void
  /** Called when it has left without a choice. */
  onCancel?: () => void
}

const ROW_HEIGHT = 50
const MOST_HEIGHT = 225

/** A choice that slides up from below. */
export function BottomSheet({ title, rows, onGone, onCancel }: Props) {
  const { height } = getWindowSize()
  const [shown] = useState(() => new Animated.Value(0))
  const isLeaving = useRef(false)
  const move = (toValue: number, then?: () => void) =>
    Animated.timing(shown, { toValue, duration: 200, useNativeDriver: NATIVE_DRIVER }).start(then)
  useOnce(() => move(1))

  /** Only the first call counts: what is pressed while the sheet leaves is ignored. */
  function hide(then: (hidden: Promise<void>) => void) {
    if (isLeaving.current) return
    isLeaving.current = true
    then(
      new Promise((resolve) =>
        move(0, () => {
          onGone()
          resolve()
        }),
      ),
    )
  }
  const cancel = () => hide((hidden) => void hidden.then(onCancel))
  const dialog = useDialogKeys(cancel)

  return (
    <Modal transparent visible statusBarTranslucent onRequestClose={cancel}>
      <View ref={dialog} role="dialog" aria-modal aria-label={title} style={styles.place}>
        <Animated.View style={[StyleSheet.absoluteFill, styles.veil, { opacity: shown }]} />
        <Pressable aria-hidden tabIndex={-1} onPress={cancel} style={StyleSheet.absoluteFill} />
        <Animated.View
          style={[
            styles.sheet,
            { transform: [{ translateY: shown.interpolate({ inputRange: [0, 1], outputRange: [height, 0] }) }] },
          ]}
        >
          <View style={styles.card}>
            <FixedText role="heading" style={styles.title}>
              {title}
            </FixedText>
            <ScrollView style={{ height: Math.min(MOST_HEIGHT, ROW_HEIGHT * rows.length) }}>
              {rows.map(({ text, onPress }, index) => (
                <Touchable
                  key={text}
                  onPress={() => hide(onPress)}
                  style={({ pressed }) => [styles.row, index > 0 && styles.line, pressed && styles.pressed]}
                >
                  <FixedText numberOfLines={1} style={styles.text}>
                    {text}
                  </FixedText>
                </Touchable>
              ))}
            </ScrollView>
          </View>
          <View style={styles.card}>
            <Touchable onPress={cancel} style={({ pressed }) => [styles.row, pressed && styles.pressed]}>
              <FixedText style={[styles.text, styles.cancel]}>{t('GLOBAL__CANCEL')}</FixedText>
            </Touchable>
          </View>
        </Animated.View>
      </View>
    </Modal>
  )
}

const { COLORS, FONT_FAMILIES, FONT_SIZES, PADDING_MEDIUM, PADDING_SMALL } = StyleConstants

const styles = StyleSheet.create({
  place: { flex: 1, alignItems: 'center', justifyContent: 'flex-end' },
  veil: { backgroundColor: 'rgba(0,0,0,0.6)' },
  sheet: {
    width: '100%',
    maxWidth: 500,
    gap: PADDING_SMALL,
    padding: PADDING_SMALL,
    paddingBottom: PADDING_SMALL + ScreenMetrics.paddingBottomHeight + ScreenMetrics.androidNavigationBarHeight,
  },
  card: { borderRadius: 12, backgroundColor: COLORS.WHITE, overflow: 'hidden' },
  title: {
    padding: PADDING_MEDIUM,
    textAlign: 'center',
    fontFamily: FONT_FAMILIES.NORMAL,
    fontSize: FONT_SIZES.NORMAL,
    color: COLORS.DARK_GREY_2,
    borderBottomWidth: 1,
    borderBottomColor: COLORS.LIGHT_GREY_2,
  },
  row: { height: ROW_HEIGHT, alignItems: 'center', justifyContent: 'center', paddingHorizontal: PADDING_MEDIUM },
  line: { borderTopWidth: 1, borderTopColor: COLORS.LIGHT_GREY_2 },
  pressed: { backgroundColor: COLORS.LIGHT_GREY_2 },
  text: { fontFamily: FONT_FAMILIES.NORMAL, fontSize: FONT_SIZES.XLARGE, color: COLORS.DARK_GREY_3 },
  cancel: { color: '#ff3b30' },
})
