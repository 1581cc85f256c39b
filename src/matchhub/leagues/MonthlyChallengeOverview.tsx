import { Image, ScrollView, StyleSheet, View } from 'react-native'
import { AppConfig } from '#/core/AppConfig'
import type { ScreenProps } from '#/core/routes'
import { t } from '#/texts/texts'
import { ButtonSecondary } from '#/ui/buttons/ButtonSecondary'
import { StyleConstants } from '#/ui/StyleConstants'
import { HeadingSmall } from '#/ui/texts/HeadingSmall'
import { RegularText } from '#/ui/texts/RegularText'
import { LeagueHeader } from './LeagueHeader'
import { useChallengeName } from './useChallengeName'

/** What the month's challenge is, and the ways to its tables. */
export function MonthlyChallengeOverview(props: ScreenProps<'MonthlyChallengeOverview'>) {
  const { navigation } = props
  const name = useChallengeName()
  const goToRank = () => navigation.navigate('ChallengeLeagueStandings')
  const goToBestGames = () => navigation.navigate('ChallengeLeagueGames')
  const goToHallOfFame = () => navigation.navigate('ChallengeLeagueHallOfFame')
  return (
    <View style={styles.screen}>
      <LeagueHeader {...props} title="TITLE__DUZUDUVER_OVERVIEW" />
      <ScrollView contentContainerStyle={styles.content}>
        <HeadingSmall text={name} />
        <RegularText text={t('TEXT__EVERYONE_AGAINST_EVERYONE')} />
        <Image source={AppConfig.MASCOT_MAP.monthlyChallengeOverview} resizeMode="contain" style={styles.picture} />
        <RegularText text={t('TEXT__TWENTY_BEST_MATCHES')} />
        <View style={styles.buttons}>
          <ButtonSecondary text={t('BUTTON__RANK')} icon="podium" buttonPressed={goToRank} />
          <ButtonSecondary text={t('BUTTON__BEST_GAMES')} icon="trophy" buttonPressed={goToBestGames} />
          <ButtonSecondary text={t('BUTTON__HALL_OF_FAME')} icon="medal" buttonPressed={goToHallOfFame} />
        </View>
      </ScrollView>
    </View>
  )
}

const { COLORS, HORIZONTAL_PADDING, PADDING_MEDIUM, PADDING_SMALL, WINDOW_WIDTH } = StyleConstants
const width = WINDOW_WIDTH - 4 * HORIZONTAL_PADDING

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: COLORS.WHITE },
  content: { padding: HORIZONTAL_PADDING },
  picture: { width, height: (width * 9) / 16, marginVertical: HORIZONTAL_PADDING, alignSelf: 'center' },
  buttons: { marginTop: PADDING_MEDIUM, gap: PADDING_SMALL },
})
