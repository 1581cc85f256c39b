import { useNavigation } from '@react-navigation/native'
import { StyleSheet, View } from 'react-native'
import { BRIEFLY, whileConnected } from '#/backend/database'
import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { activeCourseOf } from '#/core/activeCourse'
import { BOT_ID, GameConstants } from '#/core/GameConstants'
import { type Navigation, navigateToMatchStack, notePlace } from '#/core/navigationRef'
import { MatchInviteModel } from '#/core/records/MatchInviteModel'
import { MatchModel } from '#/core/records/MatchModel'
import { SkillsModel } from '#/core/records/SkillsModel'
import { useStore } from '#/core/useStore'
import { inviteToMatch } from '#/match/inviteToMatch'
import { joinByInvitation } from '#/match/MatchInvitesService'
import { requireConnection, requireEnoughWords } from '#/match/matchConditions'
import { openBotMatch } from '#/match/openBotMatch'
import { createBotFromParams } from '#/match/opponents'
import { alert } from '#/platform/alerts'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { t } from '#/texts/texts'
import { ButtonSecondary } from '#/ui/buttons/ButtonSecondary'
import { showFailure } from '#/ui/popups/showFailure'
import { StyleConstants } from '#/ui/StyleConstants'
import { usePress } from '#/ui/usePress'
import { TriggerButton, TriggerLink, type TriggerProps, textOf } from './triggerViews'

const { INVITE_TYPES, PLAYER_TYPE } = GameConstants

export function DuzuduverTrigger() {
  const navigation = useNavigation()
  return <TriggerButton text={t('BUTTON_TITLE__DUZUDUVER')} onPress={() => navigation.navigate('DuzuDuverOverview')} />
}

/** The device knows the matches that the user hasn't finished. */
async function findMatch({ user, logger }: ApplicationStore, matchID: string): Promise<MatchModel | undefined> {
  const stored = await new AsyncStorageService().getAsyncDuzuduver(user.getId(), matchID)
  if (Object.keys(stored).length > 0) return MatchModel.createFromObject(stored)
  const request = new FirebaseDatabaseService(user, logger).getMatch(matchID)
  const match = await whileConnected(request, BRIEFLY).catch((error) => logger.logWarning(error))
  return match ? MatchModel.createFromObject(match) : undefined
}

async function goBackToMatch(store: ApplicationStore, navigation: Navigation, matchID: string, eventPairKey: string) {
  const isStillThere = notePlace()
  const match = await findMatch(store, matchID)
  if (!isStillThere()) return
  if (!match) return requireConnection(store)
  const isGuest = match.getHomeUser().getUserId() !== store.user.getFirebaseId()
  const userType = isGuest ? PLAYER_TYPE.GUEST_USER : PLAYER_TYPE.HOME_USER
  const side = match.getUserByType(userType)
  const database = new LocalDatabaseService(store.logger)
  if (await database.userLanguageExists(store.user, side.getLanguage(), side.getTitle()))
    navigateToMatchStack(navigation, { matchID, eventPairKey })
  // The course of this match is gone: the user chooses another for it.
  else navigation.navigate('MatchCenter', { matchID, eventPairKey, resetLanguage: true, userType })
}

export function BackToDuzuduverTrigger({ value, event }: TriggerProps) {
  const store = useStore()
  const navigation = useNavigation()
  return (
    <TriggerButton
      text={t('BUTTON_EVENT__GO_TO_DUZUDUVER')}
      onPress={() => goBackToMatch(store, navigation, textOf(value.matchID), event.getPairKey())}
    />
  )
}

async function playBotAgain(store: ApplicationStore, value: TriggerProps['value']) {
  const course = activeCourseOf(store)
  if (!course) return
  // Results in the history have no skills.
  const skills = value.userSkills ? SkillsModel.createFromObject(value.userSkills) : SkillsModel.createFromParams(0, 1)
  const bot = createBotFromParams(
    textOf(value.userName),
    textOf(value.userCharacter),
    Number(value.userScore) || 0,
    Number(value.userFitness) || 0,
    skills,
  )
  const played = { language: course.getLanguage(), title: course.getTitle() }
  await openBotMatch(store, course, bot, played).catch((error) => {
    store.logger.logWarning(error)
    showFailure(undefined, error)
  })
}

/** Shown only where the list has asked for it. */
export function RematchTrigger({ value }: TriggerProps) {
  const store = useStore()
  const isBot = value.userID === BOT_ID
  if (value.showRematchTrigger !== true || (isBot && !value.userScore)) return null
  async function play() {
    if (!isBot) await inviteToMatch(store, textOf(value.userID), textOf(value.userName))
    else if (await requireEnoughWords(store)) await playBotAgain(store, value)
  }
  return <TriggerButton text={t('BUTTON__REMATCH')} onPress={play} />
}

export function BackToBotmatchTrigger({ isInside }: TriggerProps) {
  const explain = () => alert('Your botmatch has expired. Please start a new match')
  return <TriggerLink isInside={isInside} text={t('BUTTON_EVENT__GO_TO_BOTMATCH')} onPress={explain} />
}

export function FriendDuzuDuverTrigger({ value, isInside }: TriggerProps) {
  const store = useStore()
  const invite = () => inviteToMatch(store, textOf(value.userId), textOf(value.userName))
  return <TriggerLink isInside={isInside} text={t('BUTTON_TITLE__DUZUDUVER')} onPress={invite} />
}

/** Answers an invitation that the user has put off. */
export function AcceptMatchInvitationTrigger({ value }: TriggerProps) {
  const store = useStore()

  const invitation = MatchInviteModel.createFromObject((value.matchInvite ?? {}) as object)
  async function forget() {
    const { user, logger } = store
    await new LocalDatabaseService(logger).deleteInvitationEvent(user, invitation.getMatch().getEventPairKey())
  }
  const [decline, isDeclining] = usePress(async () => {
    try {
      await store.matchService.declineSingleMatchInvite(invitation, INVITE_TYPES.INVITES)
      await forget()
    } catch (error) {
      store.logger.logWarning(error)
      showFailure(undefined, error)
    }
  })
  const [accept, isAccepting] = usePress(async () => {
    if (await joinByInvitation(store, invitation, INVITE_TYPES.INVITES)) await forget()
  })
  const isBusy = isDeclining || isAccepting
  return (
    <View style={styles.row}>
      <View style={styles.decline}>
        <ButtonSecondary icon="close" buttonPressed={decline} disabled={isBusy} />
      </View>
      <View style={styles.accept}>
        <ButtonSecondary icon="trophy" text={t('BUTTON__ACCEPT_NOW')} buttonPressed={accept} disabled={isBusy} />
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    marginHorizontal: StyleConstants.PADDING_MEDIUM,
    marginBottom: StyleConstants.PADDING_SMALL,
  },
  decline: { flex: 1, marginEnd: StyleConstants.PADDING_SMALL },
  accept: { flex: 4 },
})
