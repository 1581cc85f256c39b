import { ScrollView, StyleSheet, View } from 'react-native'
import type { ScreenProps } from '#/core/routes'
import { useStore } from '#/core/useStore'
import { t } from '#/texts/texts'
import { BadgeInfoComponent } from '#/training/badges/BadgeInfoComponent'
import { Header } from '#/ui/layout/Header'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { badgeLevels } from './badgeLevels'

/** All ranks of a course, and how far the user is. */
export function BadgesInformation({ navigation, route }: ScreenProps<'BadgesInformation'>) {
  const { sponsor } = useStore()
  const colorPrimary = useStore((store) => store.colorPrimary)
  const { rankingValues, currRank, gainedPoints } = route.params
  return (
    <View style={styles.screen}>
      <Header title={t('TITLE__BADGES_RANKS')} onBack={navigation.goBack} sponsorRight={sponsor} />
      <ScrollView contentContainerStyle={styles.content}>
        {badgeLevels(rankingValues, currRank, gainedPoints).map(({ points, length }, index) => {
          const rank = index + 1
          const isAhead = rank > currRank
          return (
            <BadgeInfoComponent
              key={rank}
              currRank={rank}
              levelLength={length}
              gainedPointsLevel={points}
              textColor={isAhead ? COLORS.DARK_GREY_2 : '#000'}
              pointsColor={isAhead ? COLORS.DARK_GREY_1 : COLORS.DARK_GREY_2}
              opacity={isAhead ? 0.5 : 1}
              backgroundColor={COLORS.LIGHT_GREY_1}
              progressBarBackgroundColor={COLORS.WHITE}
              colorPrimary={colorPrimary}
            />
          )
        })}
      </ScrollView>
    </View>
  )
}

const { COLORS } = StyleConstants

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: COLORS.LIGHT_GREY_1 },
  content: { paddingBottom: ScreenMetrics.paddingBottomHeight },
})
