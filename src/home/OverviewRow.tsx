import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { t } from '#/texts/texts'
import { Button } from '#/ui/buttons/Button'
import { Icon } from '#/ui/pictures/Icon'
import { ProgressCircle } from '#/ui/progress/ProgressCircle'
import { StyleConstants } from '#/ui/StyleConstants'
import { fitText, sized } from '#/ui/texts/fitWords'
import { HeadingSmall } from '#/ui/texts/HeadingSmall'

interface Props {
  name: string
  /** In percent. */
  fill: number
  color: string
  /** Its address; undefined while it is fetched. */
  picture?: string
  isLocked?: boolean
  /** Its ring is pale, too. */
  isDimmed?: boolean
  /** Grey, as what was never started. */
  isFaint?: boolean
  isFirst: boolean
  disabled?: boolean
  onPress: () => void
  /** What it holds. */
  children?: ReactNode
}

/** A part of a course with the learner's progress in it. */
export function OverviewRow({ name, fill, color, picture, isLocked, isFaint, isFirst, ...others }: Props) {
  const { disabled, isDimmed, onPress, children } = others
  return (
    <Button
      // On Android, a view keeps the label that it had.
      key={`${!!isLocked}`}
      onPress={onPress}
      disabled={disabled}
      aria-label={isLocked ? `${name}. ${t('TITLE__CONTENT_LOCKED')}` : undefined}
    >
      <View style={[styles.row, isDimmed && styles.faint]}>
        <View style={styles.ring}>
          <ProgressCircle
            size={RING}
            lineWidth={8}
            fill={fill}
            color={color}
            locked={isLocked}
            loading={picture === undefined}
            imagePath={picture || undefined}
            text={`${fill}%`}
            fontSize={FONT_SIZES_REDESIGN.HEADLINE_SMALL}
          />
        </View>
        <View style={[styles.texts, !isFirst && styles.line, (isLocked || isFaint) && styles.faint]}>
          <View style={styles.names}>
            <HeadingSmall
              text={name}
              style={[styles.name, sized(fitText(name, FONT_SIZES_REDESIGN.HEADLINE_SMALL, NAME))]}
            />
            <View style={styles.details}>{children}</View>
          </View>
          <Icon name="ios-arrow-forward" size={ARROW} color={COLORS.LIGHT_GREY_3} />
        </View>
      </View>
    </Button>
  )
}

const { COLORS, FONT_SIZES_REDESIGN, PADDING_LARGE, PADDING_MEDIUM, PADDING_SMALL, WINDOW_WIDTH } = StyleConstants
const [RING, ARROW, DETAILS, GAP] = [70, 20, 20, 12]

export const ROW_HEIGHT = RING + 2 * PADDING_MEDIUM
/** Between the ring and the arrow, and above the details. */
const NAME = {
  width: WINDOW_WIDTH - 2 * PADDING_LARGE - RING - PADDING_MEDIUM - ARROW,
  height: ROW_HEIGHT - GAP - DETAILS - PADDING_SMALL,
}

const styles = StyleSheet.create({
  row: { width: '100%', height: ROW_HEIGHT, flexDirection: 'row', paddingHorizontal: PADDING_LARGE },
  ring: { width: RING, justifyContent: 'center' },
  texts: { flex: 1, flexDirection: 'row', alignItems: 'center', marginStart: PADDING_MEDIUM },
  line: { borderTopWidth: 1, borderTopColor: COLORS.LIGHT_GREY_2 },
  faint: { opacity: 0.5 },
  names: { flex: 1, gap: GAP },
  name: { marginVertical: 0 },
  details: { flexDirection: 'row', alignItems: 'center', gap: 6, minHeight: DETAILS },
})
