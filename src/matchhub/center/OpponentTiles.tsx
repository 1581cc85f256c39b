import { StyleSheet, View } from 'react-native'
import { AppConfig } from '#/core/AppConfig'
import { t } from '#/texts/texts'
import { Touchable } from '#/ui/buttons/Touchable'
import { Icon } from '#/ui/pictures/Icon'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { HeadingSmall } from '#/ui/texts/HeadingSmall'

interface Props {
  colorPrimary: string
  /** How much of the height below the header each tile takes. */
  share: number
  /** They say why when they are pressed. */
  isLocked: boolean
  onFriend: () => void
  onRandom: () => void
}

/** The two ways to an opponent. */
export function OpponentTiles({ colorPrimary, share, isLocked, onFriend, onRandom }: Props) {
  const tiles = [
    ['md-people', t('BUTTON__FRIEND_OPPONENT', { forkName: AppConfig.FORK_NAME }), onFriend],
    ['md-help', t('BUTTON__RANDOM_OPPONENT'), onRandom],
  ] as const
  return tiles.map(([icon, text, onPress]) => (
    <Touchable
      key={icon}
      aria-label={text}
      onPress={onPress}
      style={({ pressed }) => [
        styles.tile,
        { minHeight: share * 100 * vh - 3 * PADDING_MEDIUM },
        pressed && styles.pressed,
        isLocked && styles.locked,
      ]}
    >
      <View style={[styles.badge, { backgroundColor: isLocked ? COLORS.DARK_GREY_1 : colorPrimary }]}>
        <Icon name={icon} size={36} color={COLORS.WHITE} />
      </View>
      <HeadingSmall text={text} style={styles.text} />
    </Touchable>
  ))
}

const { BORDER_RADIUS_LARGE, COLORS, PADDING_MEDIUM, PADDING_SMALL } = StyleConstants
const { vh } = ScreenMetrics.SafeAreaWithHeader

const styles = StyleSheet.create({
  tile: {
    alignSelf: 'stretch',
    alignItems: 'center',
    justifyContent: 'center',
    gap: PADDING_SMALL,
    padding: PADDING_MEDIUM,
    borderWidth: 1,
    borderColor: COLORS.GRAY_100,
    borderRadius: BORDER_RADIUS_LARGE,
    backgroundColor: COLORS.WHITE,
  },
  pressed: { opacity: 0.7 },
  locked: { opacity: 0.5, backgroundColor: COLORS.LIGHT_GREY_3 },
  badge: { width: 64, height: 64, borderRadius: 32, alignItems: 'center', justifyContent: 'center' },
  text: { textAlign: 'center' },
})
