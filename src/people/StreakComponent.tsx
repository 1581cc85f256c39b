import { StyleSheet } from 'react-native'
import type { Streak } from '#/core/ApplicationServices'
import { showMessage } from '#/core/showMessage'
import { t } from '#/texts/texts'
import { Touchable } from '#/ui/buttons/Touchable'
import { Icon } from '#/ui/pictures/Icon'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'
import { isStreakAlive } from './streak'

/** Days in a row on which the user has played this opponent. */
export function StreakComponent({ streak }: { streak?: Streak }) {
  if (!isStreakAlive(streak)) return null
  const { daysPlayed: count, opponentName: opponent } = streak
  const explain = () => showMessage('ALERT_STREAK__TITLE', 'ALERT_STREAK__INFO', { opponent, count })
  return (
    <Touchable
      aria-label={`${t('ALERT_STREAK__TITLE')}: ${count}`}
      hitSlop={8}
      onPress={explain}
      style={({ pressed }) => [styles.badge, pressed && { opacity: 0.7 }]}
    >
      <Icon name="md-flame" size={22} color="#db3901" />
      <FixedText style={styles.count}>{count}</FixedText>
    </Touchable>
  )
}

const styles = StyleSheet.create({
  badge: {
    height: 30,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    paddingHorizontal: 8,
    borderRadius: 15,
    backgroundColor: '#f8f8f8',
  },
  count: { fontFamily: StyleConstants.FONT_FAMILIES_REDESIGN.TEXT, fontSize: 14, color: '#666666' },
})
