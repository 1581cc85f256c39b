import { useState } from 'react'
import { ScrollView, StyleSheet, View } from 'react-native'
import type { ScreenProps } from '#/core/routes'
import { setActiveChallenge } from '#/core/state/actions'
import { useStore } from '#/core/useStore'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { t } from '#/texts/texts'
import { Touchable } from '#/ui/buttons/Touchable'
import { Header } from '#/ui/layout/Header'
import { Icon } from '#/ui/pictures/Icon'
import { goBackFrom } from '#/ui/popups/popupRoute'
import { StyleConstants } from '#/ui/StyleConstants'
import { BoldText } from '#/ui/texts/BoldText'
import { HeadingSmall } from '#/ui/texts/HeadingSmall'
import { RegularText } from '#/ui/texts/RegularText'
import { ChallengeCards } from './ChallengeCard'
import { nameOf, useChallenges } from './useChallenges'

const DAY = 86_400_000

const timeLeft = (endTime: number) => {
  const left = endTime - Date.now()
  return left > 0 ? t('CHALLENGE_OVERVIEW_DAYS_LEFT', { number: Math.round(left / DAY) }) : t('CHALLENGE_COMPLETED')
}

/** The learner's own challenges, to switch between them, and all others to sign up to. */
export function ChangeChallenge({ navigation, route }: ScreenProps<'ChangeChallenge'>) {
  const { user, logger, stateContainer } = useStore()
  const { allChallenges, userChallenges, activeChallengeId } = useChallenges()
  const [own] = useState(() => Object.keys(userChallenges).filter((id) => allChallenges[id]?.data))

  async function choose(id: string) {
    stateContainer.dispatch(setActiveChallenge(user, id))
    await new AsyncStorageService().setActiveChallengeId(user.getId(), id).catch((error) => logger.logWarning(error))
    goBackFrom({ navigation, route })
  }

  return (
    <View style={styles.screen}>
      <Header title={t('CHALLENGES__TITLE')} onBack={() => goBackFrom({ navigation, route })} />
      <ScrollView contentContainerStyle={styles.content}>
        <View>
          <HeadingSmall text={t('USER_CHALLENGES_HEADLINE')} />
          <RegularText text={t('USER_CHALLENGES_SUBLINE')} />
        </View>
        {own.map((id) => {
          const { userCount: count = 0, endTime = 0 } = allChallenges[id].data ?? {}
          return (
            <Touchable
              key={id}
              aria-selected={id === activeChallengeId}
              onPress={() => void choose(id)}
              style={[styles.own, id === activeChallengeId && styles.active]}
            >
              <View style={styles.texts}>
                <BoldText text={nameOf(allChallenges[id])} />
                <RegularText text={t('OWN_CHALLENGES_TEAMCOUNT', { count })} />
                <RegularText text={timeLeft(endTime)} />
              </View>
              <Icon name="angle-right" size={20} color={StyleConstants.COLORS.DARK_GREY_1} />
            </Touchable>
          )
        })}
        <ChallengeCards navigation={navigation} />
      </ScrollView>
    </View>
  )
}

const { COLORS, PADDING_LARGE, PADDING_MEDIUM } = StyleConstants

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: COLORS.WHITE },
  content: { gap: PADDING_LARGE, padding: PADDING_LARGE },
  own: {
    flexDirection: 'row',
    alignItems: 'center',
    padding: PADDING_MEDIUM,
    borderRadius: 8,
    backgroundColor: COLORS.LIGHT_GREY_2,
  },
  active: { backgroundColor: '#dddddd' },
  texts: { flex: 1 },
})
