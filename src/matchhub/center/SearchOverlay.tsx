import { StyleSheet, View } from 'react-native'
import { type TextKey, t } from '#/texts/texts'
import { ButtonFlat } from '#/ui/buttons/ButtonFlat'
import { useDialog } from '#/ui/popups/useDialog'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'
import { HeadingSmall } from '#/ui/texts/HeadingSmall'
import { RegularText } from '#/ui/texts/RegularText'

interface Props {
  /** What the search is doing. */
  phase: TextKey
  seconds: number
  /** In seconds. */
  estimatedWaitingTime: number
  onCancel: () => void
}

/** Covers the match centre while it looks for an opponent. */
export function SearchOverlay({ phase, seconds, estimatedWaitingTime, onCancel }: Props) {
  const dialog = useDialog(onCancel)
  return (
    <View accessibilityViewIsModal style={[StyleSheet.absoluteFill, styles.layer]}>
      <View ref={dialog} role="dialog" aria-modal style={styles.card}>
        <HeadingSmall text={t(phase)} style={styles.centered} />
        <RegularText center text={t('MATCH_CENTER__ESTIMATED_WAITING_TIME', { time: estimatedWaitingTime })} />
        <FixedText style={styles.seconds}>{seconds}</FixedText>
        <ButtonFlat text={t('GLOBAL__CANCEL')} buttonPressed={onCancel} />
      </View>
    </View>
  )
}

const { BORDER_RADIUS_LARGE, COLORS, FONT_FAMILIES, PADDING_MEDIUM } = StyleConstants
const { vh } = ScreenMetrics.SafeArea

const styles = StyleSheet.create({
  layer: {
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(0,0,0,0.6)',
  },
  card: {
    width: '80%',
    minHeight: 50 * vh,
    alignItems: 'center',
    justifyContent: 'space-between',
    padding: PADDING_MEDIUM,
    borderRadius: BORDER_RADIUS_LARGE,
    backgroundColor: COLORS.WHITE,
  },
  centered: { textAlign: 'center' },
  seconds: { fontSize: 64, fontFamily: FONT_FAMILIES.LARGE, color: COLORS.DARK_GREY_3 },
})
