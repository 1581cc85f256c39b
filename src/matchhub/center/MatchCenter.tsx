import { useFocusEffect } from '@react-navigation/native'
import { useCallback, useEffect, useRef, useState } from 'react'
import { ScrollView, StyleSheet, View } from 'react-native'
import { canLogIn } from '#/accounts/canLogIn'
import { GameConstants } from '#/core/GameConstants'
import { navigateToMatchStack } from '#/core/navigationRef'
import { MatchInviteModel } from '#/core/records/MatchInviteModel'
import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import type { ScreenProps } from '#/core/routes'
import { useStore } from '#/core/useStore'
import { sendInvitation } from '#/match/inviteToMatch'
import { MatchService } from '#/match/MatchService'
import { hasConnection, hasEnoughWords } from '#/match/matchConditions'
import { alert } from '#/platform/alerts'
import { useTapLock } from '#/social/friends/useTapLock'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { t } from '#/texts/texts'
import { AD_SPACES } from '#/ui/courses/adSpaces'
import { Header } from '#/ui/layout/Header'
import { goBackFrom } from '#/ui/popups/popupRoute'
import { tellFailure } from '#/ui/popups/tellFailure'
import { Loading } from '#/ui/progress/Loading'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { estimateWait } from '../OpponentSearch'
import { startBotMatch } from '../startBotMatch'
import { ChosenOpponent } from './ChosenOpponent'
import { CourseRow } from './CourseRow'
import { InviteAnimation } from './InviteAnimation'
import { leaveAfterInvitation } from './leaveAfterInvitation'
import { type CenterContent, loadCenter } from './loadCenter'
import { OpponentTiles } from './OpponentTiles'
import { SearchOverlay } from './SearchOverlay'
import { type MatchCenterParameters, stageOf } from './stages'
import { useOpponentSearch } from './useOpponentSearch'

/** Live matches in any course of the user: against whom, or for which match, the parameters say. */
export function MatchCenter({ navigation, route }: ScreenProps<'MatchCenter'>) {
  const parameters = route.params ?? noParameters
  const { language, title, matchID = '', eventPairKey = '', userType } = parameters
  const stage = stageOf(parameters)
  const store = useStore()
  const { sponsor, logger } = store
  const colorPrimary = useStore((current) => current.colorPrimary)
  const [content, setContent] = useState<CenterContent>()
  const [course, setCourse] = useState<UserLanguageModel>()
  const [isWorking, setIsWorking] = useState(false)
  const [isInvited, setIsInvited] = useState(false)
  const [estimatedWaitingTime] = useState(() => estimateWait())
  const search = useOpponentSearch()
  const onTap = useTapLock()

  const latest = useRef({ navigation, route })
  latest.current = { navigation, route }
  const leave = useCallback(() => goBackFrom(latest.current), [])

  // Each time the user comes here, also back from the friends or the registration.
  useFocusEffect(
    useCallback(() => {
      let isCurrent = true
      store.setInMatchCenter(true)
      setContent(undefined)
      loadCenter(store, parameters)
        .then((loaded) => {
          if (!isCurrent) return
          if (loaded.courses.length === 0) return latest.current.navigation.navigate('AddCourse')
          const isWanted = (own: UserLanguageModel) => own.getLanguage() === language && own.getTitle() === title
          setCourse(loaded.courses.find(isWanted) ?? loaded.courses[0])
          setContent(loaded)
        })
        .catch((error) => {
          logger.logWarning(error)
          if (!isCurrent) return
          leave()
          tellFailure()
        })
      return () => {
        isCurrent = false
      }
    }, [store, logger, parameters, language, title, leave]),
  )

  useEffect(() => () => store.setInMatchCenter(false), [store])

  function back() {
    if (parameters.matchInvite)
      new MatchService(store)
        .declineSingleMatchInvite(parameters.matchInvite, GameConstants.INVITE_TYPES.INVITES)
        .catch((error) => logger.logWarning(error))
    leave()
  }

  if (!content || !course || isWorking) return <Loading loadingText={t('LOADING__LOADING_ELLIPSIS')} />

  /** The page waits, and stays when the work fails. */
  async function work(step: () => Promise<unknown>) {
    setIsWorking(true)
    try {
      await step()
    } catch (error) {
      logger.logWarning(error)
      tellFailure(undefined, error)
    } finally {
      setIsWorking(false)
    }
  }

  const askToRegister = () =>
    alert(
      t('ALERT_MATCHCENTER__NOT_REGISTERED_ONLY_BOT_TITLE'),
      t('ALERT_MATCHCENTER__NOT_REGISTERED_ONLY_BOT_MESSAGE'),
      [
        { text: t('ALERT_BUTTON__REGISTER_NOW'), onPress: () => navigation.navigate('Registration') },
        { text: t('ALERT_BUTTON__REGISTER_LATER') },
      ],
    )
  const hasAccount = !!store.user.getFirebaseId()

  function showFriendsList() {
    if (canLogIn(store.user)) navigation.navigate('MatchCenterFriendsList', { userLanguage: course })
    else askToRegister()
  }

  async function findOpponent(played: UserLanguageModel) {
    if (!(await hasEnoughWords(store, played))) return
    if (!hasAccount) return askToRegister()
    if (!(await hasConnection(store, back))) return
    await search.start(played)
  }

  async function invite(played: UserLanguageModel) {
    const { userName = '', userID = '', bot } = parameters
    if (bot) return work(() => startBotMatch(store, played, bot))
    setIsWorking(true)
    const isSent = await sendInvitation(store, played, userName, userID)
    setIsWorking(false)
    if (isSent) await leaveAfterInvitation(store, { back, celebrate: () => setIsInvited(true) })
  }

  const accept = async (played: UserLanguageModel) => {
    if (!content?.match || !(await hasEnoughWords(store, played)) || !(await hasConnection(store))) return
    const { HOME_USER } = GameConstants.PLAYER_TYPE
    const invitation = MatchInviteModel.createFromParams(content.match, matchID, Date.now(), HOME_USER)
    await work(async () => {
      await store.matchService.acceptMatchInvite(invitation, GameConstants.INVITE_TYPES.INVITES, played)
      // It may have been put off before.
      await new LocalDatabaseService(logger).deleteInvitationEvent(store.user, eventPairKey)
    })
  }

  async function start(played: UserLanguageModel) {
    if (!userType || !(await hasEnoughWords(store, played)) || !(await hasConnection(store))) return
    await work(async () => {
      await store.matchService.changeMatchCourse(matchID, userType, played)
      navigateToMatchStack(navigation, { matchID, eventPairKey })
    })
  }

  const hasChoice = !language || !title
  const { opponent } = content
  return (
    <View style={styles.screen}>
      <Header
        title={t('TITLE__PLAY_NOW')}
        onBack={back}
        colorPrimary={colorPrimary}
        sponsorRight={sponsor}
        adSpace={AD_SPACES.MATCH_CENTER}
      />
      <ScrollView contentContainerStyle={[styles.content, !hasChoice && styles.centered]}>
        {hasChoice && (
          <CourseRow catalogue={content.catalogue} courses={content.courses} chosen={course} onChoose={setCourse} />
        )}
        <View style={styles.body}>
          {stage === 'chooseOpponent' && (
            <OpponentTiles
              colorPrimary={colorPrimary}
              share={hasChoice ? 0.35 : 0.5}
              isLocked={!hasAccount}
              onFriend={() => onTap(showFriendsList)}
              onRandom={() => onTap(() => void findOpponent(course).catch((error) => logger.logWarning(error)))}
            />
          )}
          {stage === 'joinMatch' && opponent && (
            <ChosenOpponent
              character={opponent.getUserCharacter()}
              name={opponent.getUserName()}
              action={t('BUTTON__ACCEPT_MATCH_INVITE')}
              onPress={() => onTap(() => void accept(course))}
            />
          )}
          {stage === 'inviteUser' && (
            <ChosenOpponent
              character={parameters.userCharacter}
              name={parameters.userName ?? ''}
              action={t('BUTTON_TITLE__INVITE')}
              onPress={() => onTap(() => void invite(course))}
            />
          )}
          {stage === 'startMatch' && opponent && (
            <ChosenOpponent
              character={opponent.getUserCharacter()}
              name={opponent.getUserName()}
              action={t('BUTTON__START')}
              onPress={() => onTap(() => void start(course))}
            />
          )}
        </View>
      </ScrollView>
      {search.waiting && (
        <SearchOverlay
          {...search.waiting}
          estimatedWaitingTime={estimatedWaitingTime}
          colorPrimary={colorPrimary}
          onCancel={search.cancel}
        />
      )}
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
