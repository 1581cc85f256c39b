import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { TimeoutHelper } from '#/basics/TimeoutHelper'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { activeCourseOf } from '#/core/activeCourse'
import { bestEffort } from '#/core/bestEffort'
import { whenIdle } from '#/core/busy'
import type { BranchInput } from '#/core/DefaultBranchInput'
import { GameConstants } from '#/core/GameConstants'
import { isCurrentUser } from '#/core/isCurrentUser'
import { EventModel, makeEvent } from '#/core/records/EventModel'
import { MatchInviteModel } from '#/core/records/MatchInviteModel'
import { MatchModel } from '#/core/records/MatchModel'
import type { UserModel } from '#/core/records/UserModel'
import type { ScreenParameters } from '#/core/routes'
import { showMessage } from '#/core/showMessage'
import type { Friend } from '#/core/untrusted'
import { allAnswered, popUp } from '#/core/waitingPopups'
import { inviteNewFriend } from '#/match/inviteToMatch'
import { isCalledOff } from '#/match/settling'
import { becomeFriends, matchOffer } from '#/people/friendship'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { t } from '#/texts/texts'
import { TrikotComponent } from '#/ui/people/TrikotComponent'
import { showFailure } from '#/ui/popups/showFailure'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import type { HomeStart } from './useHomeStart'

const { REGISTERED, FRIEND_REQUEST_RECEIVED } = EventModel.EVENT_IDS
const { REGISTRATION } = EventModel.TRIGGER_IDS

interface FriendLink {
  userId: string
  friendData: Friend
  eventPairKey: string
  sponsorId: number
  matchInvite: boolean
  matchId: string | null
}

/** The start's popups and listeners come first. */
const MATCH_DELAY = 1000
const MATCH_PATIENCE = 5000

/** Acts once on the invitation that the app was opened with. */
export function followLink(start: HomeStart) {
  const { store } = start
  const link: BranchInput = { ...store.branchParameters }
  store.resetBranchParameters()
  const { userId, friendData, eventPairKey, sponsorId, matchId, matchInvite } = link
  const log = (error: unknown) => store.logger.logWarning(error)
  if (userId && friendData && eventPairKey && sponsorId)
    void handleOpenURLFriend(start, {
      userId,
      friendData,
      eventPairKey,
      matchId,
      sponsorId: Number(sponsorId),
      matchInvite: !!matchInvite,
    }).catch(log)
  else if (matchId && eventPairKey) void handleOpenURLMatch(start, matchId, eventPairKey).catch(log)
}

/** The event that asks for an account: until then, the link's offer waits. `id` is 1 for a friend, 2 for a match. */
const askToRegister = (id: number, pairKey: string, eventValues: string[] = []) =>
  makeEvent({
    eventId: REGISTERED,
    eventValues,
    eventOptions: [{ id }],
    outsideTriggerValues: [{ id: REGISTRATION, value: {} }],
    pairKey,
  })

async function handleOpenURLMatch({ store }: HomeStart, matchId: string, eventPairKey: string) {
  const { user, logger } = store
  await TimeoutHelper.timeout(MATCH_DELAY)
  await allAnswered()
  await whenIdle()
  // One of the answers may have been to leave.
  if (!isCurrentUser(store, user)) return
  if (user.getFirebaseId()) {
    const course = activeCourseOf(store)
    if (!course) return showMessage('ALERT__NEED_TO_CHOOSE_LANGUAGE_TITLE', 'ALERT__NEED_TO_CHOOSE_LANGUAGE_MESSAGE')
    const join = store.matchService.joinMatchAfterInvite(matchId, eventPairKey, user, course)
    // The match may be over, or another player has joined it. It was logged there.
    return join.catch((error) => showFailure(undefined, error))
  }
  const database = new LocalDatabaseService(logger)
  await database.addEvent(user, askToRegister(2, eventPairKey))
  await database.addInvitation(user, 'MATCH', matchId, { eventPairKey })
}

/**
 * Invites the user to the match that comes with a friend's link. Returns false when they can't play it any more: links are
 * opened again later, and by several people.
 */
async function offerMatch(
  store: ApplicationStore,
  user: UserModel,
  matchId: string,
  eventPairKey: string,
): Promise<boolean> {
  const { logger } = store
  const cloud = new FirebaseDatabaseService(user, logger)
  const match = await cloud.getMatch(matchId)
  const guestId = match?.guestUser?.userID
  const isTaken = !!guestId && guestId !== user.getFirebaseId()
  if (!match || match.serverStartTime || isTaken) return false
  const record = MatchModel.createFromObject(match)
  if (isCalledOff(record)) return false
  const { INVITE_TYPES, PLAYER_TYPE } = GameConstants
  const invite = MatchInviteModel.createFromParams(record, matchId, Date.now(), PLAYER_TYPE.HOME_USER)
  await cloud.addDuzuDuverInvite(user.getFirebaseId(), INVITE_TYPES.INVITES, invite, eventPairKey)
  store.openInvitePopup()
  return true
}

const tellOfLink = (content: ScreenParameters['NavigateablePopupCenter']) =>
  popUp({
    kind: 'request',
    key: 'link',
    route: 'NavigateablePopupCenter',
    parameters: { cancelable: true, primaryColoredButton: 1, primaryButtonText: t('GLOBAL__OK'), ...content },
  })

async function handleOpenURLFriend(start: HomeStart, link: FriendLink) {
  const { store } = start
  const { user, logger } = store
  const { userId, friendData, eventPairKey, sponsorId, matchInvite, matchId } = link
  const name = friendData.name ?? ''
  const ownId = user.getFirebaseId()
  const database = new LocalDatabaseService(logger)
  if (!ownId) {
    await database.addEvent(user, askToRegister(1, eventPairKey, [name]))
    const data = { friendData, eventPairKey, friendUserId: userId, matchInvite, friendSponsorId: sponsorId }
    return database.addInvitation(user, 'FRIEND', userId, data)
  }
  if (ownId === userId)
    return tellOfLink({
      header: t('ALERT_TICKER__FRIEND_REQUEST_SELF_ERROR_TITLE'),
      infoText: t('ALERT_TICKER__FRIEND_REQUEST_SELF_ERROR_DESC'),
    })

  logger.logEvent('friend_request_accepted', { inviterId: userId, userId: ownId })
  const answer = { pairKey: eventPairKey, sponsorId: store.sponsor.getSponsorID() }
  const isNew = await becomeFriends(store, userId, friendData, answer).catch((error) => {
    showFailure('FRIEND_COULD_NOT_BE_ADDED', error)
    throw error
  })
  const invitedTo = matchInvite ? matchId : null
  const offer = invitedTo && bestEffort(logger, () => offerMatch(store, user, invitedTo, eventPairKey), MATCH_PATIENCE)
  const accepted = makeEvent({
    eventId: FRIEND_REQUEST_RECEIVED,
    eventValues: [name],
    eventOptions: [{ mode: EventModel.MODES.FRIEND_REQUEST.ACCEPTED }],
    outsideTriggerValues: [matchOffer(name, userId, friendData.character, sponsorId)],
    pairKey: eventPairKey,
  })
  if (isNew) await database.updateOrAddEventByPairKey(user, accepted, true)

  // One question at a time, and none to the next learner.
  if ((await offer) || !isCurrentUser(store, user)) return
  tellOfLink({
    primaryButtonText: t('BUTTON__CHALLENGE'),
    primaryButtonBeforeClose: () => inviteNewFriend(store, userId, name),
    secondaryButtonText: t('BUTTON__DO_NOT_INVITE'),
    header: t('ALERT_TICKER__ADDED_NEW_FRIEND_TITLE'),
    infoText: t('ALERT_TICKER__ADDED_NEW_FRIEND_MESSAGE', { name }),
    component: (
      <TrikotComponent
        character={friendData.character}
        size="Large"
        resizeMode="contain"
        userSponsorId={sponsorId}
        style={{ alignSelf: 'center', width: 35 * ScreenMetrics.SafeArea.vw, height: 25 * ScreenMetrics.SafeArea.vh }}
      />
    ),
  })
}
