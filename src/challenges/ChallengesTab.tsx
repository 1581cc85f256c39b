import { useEffect, useRef } from 'react'
import { ScrollView, StyleSheet, View } from 'react-native'
import { AppConfig } from '#/core/AppConfig'
import type { ScreenProps } from '#/core/routes'
import { loadChallengesData } from '#/core/state/actions'
import { useStore } from '#/core/useStore'
import { t } from '#/texts/texts'
import { FlexContainerWithPadding } from '#/ui/layout/FlexContainerWithPadding'
import { Header } from '#/ui/layout/Header'
import { Icon } from '#/ui/pictures/Icon'
import { Loading } from '#/ui/progress/Loading'
import { StyleConstants } from '#/ui/StyleConstants'
import { RegularText } from '#/ui/texts/RegularText'
import { useOnce } from '#/ui/useOnce'
import { ChallengeCards } from './ChallengeCard'
import { ChallengeView } from './ChallengeView'
import { useChallenges } from './useChallenges'

/** Where a learner without a challenge finds one. Without an overview, the first one's sign-up opens by itself. */
function FeaturedChallengeOverview({ navigation }: Pick<ScreenProps, 'navigation'>) {
  const { allChallenges } = useChallenges()
  const [challengeId] = Object.keys(allChallenges)
  useEffect(() => {
    if (!AppConfig.SHOW_CHALLENGES_OVERVIEW_SCREEN && challengeId)
      navigation.navigate('ChallengeSignUp', { challengeId })
  }, [navigation, challengeId])
  return (
    <View style={styles.screen}>
      <Header title={t('CHALLENGES__TITLE')} />
      <ScrollView contentContainerStyle={styles.list}>
        <ChallengeCards navigation={navigation} />
      </ScrollView>
    </View>
  )
}

/** The sponsored challenges: the page of the active one, or else all there are. */
export function ChallengesTab({ navigation }: ScreenProps<'ChallengesTab'>) {
  const { user, stateContainer } = useStore()
  const isConnected = useStore((store) => store.isConnected)
  const { activeChallengeId, loading } = useChallenges()
  const isFirstLoad = useRef(true)

  useOnce(() => {
    stateContainer.dispatch(loadChallengesData(user, !activeChallengeId))
    isFirstLoad.current = false
    let wasLeft = false
    const listeners = [
      navigation.addListener('blur', () => {
        wasLeft = true
      }),
      navigation.addListener('focus', () => {
        if (wasLeft) stateContainer.dispatch(loadChallengesData(user, false))
      }),
    ]
    return () => {
      for (const remove of listeners) remove()
    }
  })

  if (!isConnected)
    return (
      <View style={styles.screen}>
        <Header title={t('CHALLENGES__TITLE')} />
        <FlexContainerWithPadding center>
          <Icon name="md-cloud-download" size={50} color={StyleConstants.COLORS.LIGHT_GREY_3} />
          <RegularText center text={t('MESSAGE__NO_CONNECTION')} />
        </FlexContainerWithPadding>
      </View>
    )
  // Until the user's challenges are known, the list would open a sign-up.
  if (loading || isFirstLoad.current) return <Loading loadingText={t('LOADING__LOADING_ELLIPSIS')} />
  return activeChallengeId ? (
    <ChallengeView navigation={navigation} />
  ) : (
    <FeaturedChallengeOverview navigation={navigation} />
  )
}

const { PADDING_LARGE } = StyleConstants

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: StyleConstants.COLORS.WHITE },
  list: { gap: PADDING_LARGE, padding: PADDING_LARGE },
})
