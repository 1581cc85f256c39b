import { getStoredTokens } from '#/backend/areas/pushTokens'
import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { sendOnlineOnly } from '#/backend/sendOnlineOnly'
import { codeOf } from '#/basics/codeOf'
import { AppConfig } from '#/core/AppConfig'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { ErrorConstants } from '#/core/ErrorConstants'
import { ErrorModel } from '#/core/ErrorModel'
import { BOT_ID } from '#/core/GameConstants'
import { isCurrentUser } from '#/core/isCurrentUser'
import { EventModel, makeEvent } from '#/core/records/EventModel'
import { showMessage } from '#/core/showMessage'
import { type Friend, readFriend } from '#/core/untrusted'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { ownCard, type UserContext } from './friendCard'
import { pushNews } from './pushNews'

const { FRIEND_REQUEST_RECEIVED, FRIEND_REQUEST_SENT } = EventModel.EVENT_IDS
const { ACCEPT_FRIEND_REQUEST, INVITE_TO_DUZUDUVER } = EventModel.TRIGGER_IDS

export interface Person {
  id: string
  /** The two met in a match that the app had arranged. */
  isRandomFriend?: boolean
}

/**
 * Sends a friend request, or rejects. The device notes it first, for the screens that offer this, and calls
 * `whenNoted`; a failure takes the note back.
 */
export async function sendFriendRequest(store: ApplicationStore, person: Person, whenNoted = () => {}): Promise<void> {
  const entries = new AsyncStorageService()
  const ownId = store.user.getFirebaseId()
  const wasInvited = await entries.getInvitedUser(person.id, ownId)
  await entries.setInvitedUser(person.id, ownId, true)
  whenNoted()
  try {
    if (person.id !== BOT_ID) await writeRequest(store, person)
  } catch (error) {
    await entries.setInvitedUser(person.id, ownId, wasInvited).catch((failure) => store.logger.logWarning(failure))
    throw error
  }
}

async function writeRequest(store: ApplicationStore, { id, isRandomFriend = false }: Person) {
  const { user, logger, sponsor } = store
  const cloud = new FirebaseDatabaseService(user, logger)
  const ownData = await ownCard(store)
  const ownId = user.getFirebaseId()
  const friendData = { ...ownData, sponsorId: sponsor.getSponsorID(), isRandomFriend }
  const request = makeEvent({
    eventId: FRIEND_REQUEST_RECEIVED,
    eventValues: [ownData.name, ownId, ownData.character],
    eventOptions: [
      { mode: EventModel.MODES.FRIEND_REQUEST.OPEN },
      { notifications: await getStoredTokens(user.getId()), inviteDate: Date.now() },
    ],
    // Accepting it makes this user a friend.
    outsideTriggerValues: [{ id: ACCEPT_FRIEND_REQUEST, value: { friendId: ownId, friendData } }],
    pairKey: cloud.getEventPairKey() ?? '',
  })
  await sendOnlineOnly(user, `friendship of ${id}`, () => cloud.addForeignEvent(id, request))
  pushNews(cloud, id, request)
}

interface Answer {
  pairKey: string
  /** With it, the friend is offered a match at once. */
  sponsorId?: number
  /** The friend's devices, when they are known already. */
  tokens?: string[]
}

/**
 * Puts each user into the other's list of friends, and tells the friend that the request, or the link, was accepted.
 * False when they were friends already, which is no news. Rejects when there is no connection, the friend has no
 * account any more, or the cloud refuses.
 */
export async function becomeFriends(
  learner: UserContext,
  friendId: string,
  friendData: Friend,
  { pairKey, sponsorId, tokens }: Answer,
): Promise<boolean> {
  const { user, logger } = learner
  const ownData = await ownCard(learner)
  const cloud = new FirebaseDatabaseService(user, logger)
  const [name, id, character] = [user.getName(), user.getFirebaseId(), user.getCharacter()]
  const offersMatch = sponsorId !== undefined
  const news = makeEvent({
    eventId: FRIEND_REQUEST_SENT,
    eventValues: offersMatch ? [name] : [name, id, character],
    eventOptions: [{ mode: EventModel.MODES.FRIEND_REQUEST.ACCEPTED }],
    outsideTriggerValues: offersMatch ? [matchOffer(name, id, character, sponsorId)] : [],
    pairKey,
  })
  const isNew = await sendOnlineOnly(user, `friend ${friendId}`, async (goOn) => {
    if (await cloud.isFriend(id, friendId)) return false
    // A link or a request may be older than the end of its sender's account.
    if ((await cloud.getUserLocale(friendId)) === null)
      throw ErrorModel.createFromErrorJson(ErrorConstants.FIREBASE.USER_NOT_FOUND)
    goOn()
    await cloud.addFriend(id, friendId, friendData, ownData, EventModel.serialize(news))
    return true
  })
  if (isNew) pushNews(cloud, friendId, news, tokens)
  return isNew
}

export const matchOffer = (userName: string, userID: string, userCharacter: unknown, userSponsorID: unknown) => ({
  id: INVITE_TO_DUZUDUVER,
  value: { userName, userID, userCharacter, userSponsorID },
})

/** The sender of a request. */
export function readRequest(request: EventModel) {
  const { friendId, friendData } = request.getOutsideTriggerValues()[0]?.value ?? {}
  return { friendId: String(friendId ?? ''), friendData: readFriend(friendData) }
}

/** The new friend, whom an acceptance names in its trigger or in its values. */
export function readAnswer(answer: EventModel) {
  const {
    userName,
    userID,
    userCharacter = AppConfig.DEFAULT_AVATAR,
  } = answer.getOutsideTriggerValues()[0]?.value ?? {}
  const [name = '', id = '', character = AppConfig.DEFAULT_AVATAR] = answer.getEventValues()
  return userID
    ? { name: String(userName), id: String(userID), character: String(userCharacter) }
    : { name: String(name), id: String(id), character: String(character) }
}

/**
 * Accepts a friend request, or deletes it if its sender has no account any more. Rejects when something else fails: the
 * request can be accepted again. Accepted in its popup, the answer offers the sender a match.
 */
export async function acceptFriendRequest(store: ApplicationStore, request: EventModel, inPopup = false) {
  const { user, logger } = store
  const { friendId, friendData } = readRequest(request)
  const { name = '', character = '', isRandomFriend } = friendData
  const pairKey = request.getPairKey()
  const tokens = (request.getEventOptions()[1]?.notifications ?? []) as string[]
  const answer = inPopup ? { pairKey, sponsorId: store.sponsor.getSponsorID() } : { pairKey, tokens }
  try {
    await becomeFriends(store, friendId, friendData, answer)
  } catch (error) {
    if (codeOf(error) !== ErrorConstants.FIREBASE.USER_NOT_FOUND.Code) throw error
    await new LocalDatabaseService(logger).deleteInvitationEvent(user, pairKey)
    if (isCurrentUser(store, user)) showMessage('ALERT__ERROR_TITLE', 'ALERT__ERROR_USER_NOT_FOUND_TITLE')
    return
  }
  if (isCurrentUser(store, user)) store.friends = { ...store.friends, [friendId]: friendData }

  if (inPopup) logger.logEvent('friend_request_accepted', { inviterId: friendId, userId: user.getFirebaseId() })
  else if (isRandomFriend) logger.logEvent('accepted-random-player-friend-request')
  const accepted = makeEvent({
    eventId: FRIEND_REQUEST_RECEIVED,
    eventValues: [name, friendId, character],
    eventOptions: [{ mode: EventModel.MODES.FRIEND_REQUEST.ACCEPTED }],
    pairKey,
  })
  // The sender's clock may be ahead, and an older answer wouldn't replace the request.
  accepted.setTimestamp(Math.max(accepted.getTimestamp(), request.getTimestamp() + 1))
  await new LocalDatabaseService(logger).updateOrAddEventByPairKey(user, accepted).catch((error) => {
    logger.logWarning(error)
  })
}

/** Takes each user out of the other's list of friends. */
export async function endFriendship({ user, logger }: UserContext, friendId: string): Promise<void> {
  const cloud = new FirebaseDatabaseService(user, logger)
  const ownId = user.getFirebaseId()
  await sendOnlineOnly(user, `end with ${friendId}`, () => cloud.unfriend(ownId, friendId))
  await new AsyncStorageService().setInvitedUser(friendId, ownId, false)
}
