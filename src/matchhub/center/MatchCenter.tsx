import { useState } from 'react'
import { ScrollView, StyleSheet, View } from 'react-native'
import { GameConstants } from '#/core/GameConstants'
import type { ScreenProps } from '#/core/routes'
import { useStore } from '#/core/useStore'
import { MatchService } from '#/match/MatchService'
import { t } from '#/texts/texts'
import { AD_SPACES } from '#/ui/courses/adSpaces'
import { Header } from '#/ui/layout/Header'
import { goBackFrom } from '#/ui/popups/popupRoute'
import { Loading } from '#/ui/progress/Loading'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { ChooseOpponent } from './ChooseOpponent'
import { CourseRow } from './CourseRow'
import { InviteAnimation } from './InviteAnimation'
import { InviteUser, JoinMatch, StartMatch } from './matchWays'
import { SearchOverlay } from './SearchOverlay'
import { type MatchCenterParameters, stageOf } from './stages'
import { useCenterContent } from './useCenterContent'
import { useOpponentSearch } from './useOpponentSearch'
import { useWork } from './useWork'

/** Live matches in any course of the user: against whom, or for which match, the parameters say. */
export function MatchCenter({ navigation, route }: ScreenProps<'MatchCenter'>) {
  const parameters = route.params ?? noParameters
  const store = useStore()
  const colorPrimary = useStore((current) => current.colorPrimary)
  const leave = () => goBackFrom({ navigation, route })
  const { content, course, setCourse } = useCenterContent(parameters, { navigation, leave })
  const { isWorking, work } = useWork()
  const search = useOpponentSearch()
  const [isInvited, setIsInvited] = useState(false)

  function back() {
    if (parameters.matchInvite)
      new MatchService(store)
        .declineSingleMatchInvite(parameters.matchInvite, GameConstants.INVITE_TYPES.INVITES)
        .catch((error) => store.logger.logWarning(error))
    leave()
  }

  if (!content || !course || isWorking) return <Loading loadingText={t('LOADING__LOADING_ELLIPSIS')} />

  const stage = stageOf(parameters)
  const hasChoice = !parameters.language || !parameters.title
  const shared = { parameters, content, course, work }
  return (
    <View style={styles.screen}>
      <Header
        title={t('TITLE__PLAY_NOW')}
        onBack={back}
        colorPrimary={colorPrimary}
        sponsorRight={store.sponsor}
        adSpace={AD_SPACES.MATCH_CENTER}
      />
      <ScrollView contentContainerStyle={[styles.content, !hasChoice && styles.centered]}>
        {hasChoice && (
          <CourseRow catalogue={content.catalogue} courses={content.courses} chosen={course} onChoose={setCourse} />
        )}
        <View style={styles.body}>
          {stage === 'chooseOpponent' && (
            <ChooseOpponent course={course} share={hasChoice ? 0.35 : 0.5} search={search.start} back={back} />
          )}
          {stage === 'joinMatch' && <JoinMatch {...shared} />}
          {stage === 'inviteUser' && <InviteUser {...shared} back={back} celebrate={() => setIsInvited(true)} />}
          {stage === 'startMatch' && <StartMatch {...shared} />}
        </View>
      </ScrollView>
      {search.waiting && <SearchOverlay {...search.waiting} onCancel={search.cancel} />}
      {isInvited && <InviteAnimation onEnd={back} />}
    </View>
  )
}

const noParameters: MatchCenterParameters = {}
const { COLORS, PADDING_LARGE, PADDING_MEDIUM } = StyleConstants

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: COLORS.LIGHT_GREY_1 },
  content: { flexGrow: 1, paddingBottom: ScreenMetrics.paddingBottomHeight },
  centered: { justifyContent: 'center' },
  body: { gap: PADDING_MEDIUM, padding: PADDING_MEDIUM, paddingBottom: PADDING_LARGE },
})
