import { StyleSheet, View } from 'react-native'
import { useSelector } from 'react-redux'
import type { AppState } from '#/core/state/stateContainer'
import { useStore } from '#/core/useStore'
import { t } from '#/texts/texts'
import { ProgressBar } from '#/ui/progress/ProgressBar'
import { StyleConstants } from '#/ui/StyleConstants'
import { RegularText } from '#/ui/texts/RegularText'

/** How much of the challenge's month is over. */
export function Countdown() {
  const colorPrimary = useStore((store) => store.colorPrimary)
  const { daysLeft, daysInMonth } = useSelector((state: AppState) => state.challenge)
  return (
    <View style={styles.countdown}>
      <RegularText text={t('INFO__CHALLENGE_COUNTDOWN', { daysLeft })} />
      <ProgressBar fill={(daysInMonth - daysLeft) / daysInMonth} color={colorPrimary} />
    </View>
  )
}

const styles = StyleSheet.create({ countdown: { gap: StyleConstants.PADDING_SMALL } })
