import type { ReactNode } from 'react'
import { Animated, Pressable, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import { t } from '#/texts/texts'
import { KeyboardRoom } from '#/ui/layout/KeyboardRoom'
import { Modal } from '#/ui/layout/Modal'
import { Icon } from '#/ui/pictures/Icon'
import { useDialog } from '#/ui/popups/useDialog'
import { usePopupMotion } from '#/ui/popups/usePopupMotion'
import { StyleConstants } from '#/ui/StyleConstants'

interface Props {
  label: string
  /** Called when the card has left. */
  onGone: () => void
  cardStyle?: StyleProp<ViewStyle>
  /** It is a screen of its own, which only its own buttons close. */
  isStrict?: boolean
  children: (close: (then?: () => void) => void) => ReactNode
}

/** A card over the dimmed screen. It stands above the keyboard; on Android, the whole app does. */
export function Overlay({ label, onGone, cardStyle, isStrict, children }: Props) {
  const motion = usePopupMotion('bounceInDown')
  const close = (then?: () => void) =>
    motion.leave({ effect: 'slideOutUp', layerDelay: 200, after: 500 }, () => {
      onGone()
      then?.()
    })
  const leave = isStrict ? undefined : () => close()
  const dialog = useDialog(leave)
  const page = (
    <View ref={dialog} role="dialog" aria-modal aria-label={label} style={[StyleSheet.absoluteFill, styles.page]}>
      <Animated.View style={[StyleSheet.absoluteFill, styles.veil, motion.layerStyle]}>
        {leave && <Pressable aria-hidden tabIndex={-1} onPress={leave} style={StyleSheet.absoluteFill} />}
      </Animated.View>
      <KeyboardRoom style={styles.place}>
        <Animated.View style={[styles.card, cardStyle, motion.cardStyle]}>
          {children(close)}
          {leave && (
            <Pressable role="button" aria-label={t('BUTTON_BADGES__CLOSE')} onPress={leave} style={styles.x}>
              <Icon name="ios-close" size={30} color={StyleConstants.COLORS.DARK_GREY_2} />
            </Pressable>
          )}
        </Animated.View>
      </KeyboardRoom>
    </View>
  )
  if (isStrict) return page
  return (
    <Modal transparent visible statusBarTranslucent onRequestClose={leave}>
      {page}
    </Modal>
  )
}

const styles = StyleSheet.create({
  page: { zIndex: 1001 },
  place: { flex: 1, alignItems: 'center', justifyContent: 'center', pointerEvents: 'box-none' },
  veil: { backgroundColor: 'rgba(0,0,0,0.8)' },
  card: {
    width: '90%',
    maxHeight: '90%',
    borderRadius: StyleConstants.BORDER_RADIUS_LARGE,
    backgroundColor: StyleConstants.COLORS.LIGHT_GREY_1,
    overflow: 'hidden',
  },
  x: { position: 'absolute', top: 0, end: 0, width: 46, height: 46, alignItems: 'center', justifyContent: 'center' },
})
