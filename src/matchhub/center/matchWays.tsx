import { useNavigation } from '@react-navigation/native'
import { GameConstants } from '#/core/GameConstants'
import { navigateToMatchStack, notePlace } from '#/core/navigationRef'
import { MatchInviteModel } from '#/core/records/MatchInviteModel'
import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import { useStore } from '#/core/useStore'
import { sendInvitation } from '#/match/inviteToMatch'
import { requireConnection, requireEnoughWords } from '#/match/matchConditions'
import { openBotMatch } from '#/match/openBotMatch'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { t } from '#/texts/texts'
import { pickBotCourse } from '../startBotMatch'
import { ChosenOpponent } from './ChosenOpponent'
import { leaveAfterInvitation } from './leaveAfterInvitation'
import type { CenterContent } from './loadCenter'
import type { MatchCenterParameters } from './stages'
import type { Work } from './useWork'

interface Props {
  parameters: MatchCenterParameters
  content: CenterContent
  /** The user plays in this one. */
  course: UserLanguageModel
  work: Work
}

/** Joins a match in which the opponent waits. */
export function JoinMatch({ parameters, content, course, work }: Props) {
  const store = useStore()
  const { matchID = '', eventPairKey = '' } = parameters
  const { match, opponent } = content
  async function accept() {
    if (!match || !(await requireEnoughWords(store, course)) || !(await requireConnection(store))) return
    const { INVITE_TYPES, PLAYER_TYPE } = GameConstants
    const invitation = MatchInviteModel.createFromParams(match, matchID, Date.now(), PLAYER_TYPE.HOME_USER)
    await work(async () => {
      await store.matchService.acceptMatchInvite(invitation, INVITE_TYPES.INVITES, course)
      // It may have been put off before.
      await new LocalDatabaseService(store.logger).deleteInvitationEvent(store.user, eventPairKey)
    })
  }
  return (
    <ChosenOpponent
      character={opponent?.getUserCharacter()}
      name={opponent?.getUserName()}
      action={t('BUTTON__ACCEPT_MATCH_INVITE')}
      onPress={accept}
    />
  )
}

/** Invites `userID`, or starts against a bot. */
export function InviteUser({ parameters, course, work, ...ways }: Props & Parameters<typeof leaveAfterInvitation>[1]) {
  const store = useStore()
  const { userID = '', userName = '', userCharacter, bot } = parameters
  async function invite() {
    if (bot) await work(async () => openBotMatch(store, course, bot, await pickBotCourse(store)))
    else if (await work(() => sendInvitation(store, course, userName, userID))) await leaveAfterInvitation(store, ways)
  }
  return (
    <ChosenOpponent character={userCharacter} name={userName} action={t('BUTTON_TITLE__INVITE')} onPress={invite} />
  )
}

/** Continues a match whose course the user no longer has, in another one. */
export function StartMatch({ parameters, content, course, work }: Props) {
  const store = useStore()
  const navigation = useNavigation()
  const { matchID = '', eventPairKey = '', userType } = parameters
  async function start() {
    if (!userType || !(await requireEnoughWords(store, course)) || !(await requireConnection(store))) return
    const isStillThere = notePlace()
    await work(async () => {
      await store.matchService.changeMatchCourse(matchID, userType, course)
      if (isStillThere()) navigateToMatchStack(navigation, { matchID, eventPairKey })
    })
  }
  return (
    <ChosenOpponent
      character={content.opponent?.getUserCharacter()}
      name={content.opponent?.getUserName()}
      action={t('BUTTON__START')}
      onPress={start}
    />
  )
}
