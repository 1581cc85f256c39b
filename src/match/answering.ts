import { sendOnlineOnly } from '#/backend/sendOnlineOnly'
import { AppConfig } from '#/core/AppConfig'
import { daysSinceFirstUse } from '#/core/daysSinceFirstUse'
import { isOffline } from '#/core/ErrorModel'
import { EVENT_NAMES } from '#/core/eventNames'
import { GameConstants, type InviteType, type PlayerType } from '#/core/GameConstants'
import { isCurrentUser } from '#/core/isCurrentUser'
import { EventModel, makeEvent } from '#/core/records/EventModel'
import { MatchInviteModel } from '#/core/records/MatchInviteModel'
import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import type { UserModel } from '#/core/records/UserModel'
import { pushNews } from '#/people/pushNews'
import type { MatchService } from './MatchService'
import { findOwnMatch } from './mutualInvites'
import { tellOfNewMatch } from './newMatch'
import { makeUserSide, otherSide } from './sides'

const { INVITE_TYPES } = GameConstants
const { LIVE_MATCH } = EventModel.EVENT_IDS

/** Opens the match, unless another user has signed in. */
function enter({ store, user }: MatchService, matchId: string, pairKey: string) {
  if (isCurrentUser(store, user)) store.navigateToMatch(matchId, pairKey)
}

/** Accepting and declining invitations to matches. */
export const answering = {
  /** Fails when another guest has joined before, or the match is over. */
  async joinMatchAfterInvite(
    this: MatchService,
    matchId: string,
    eventPairKey: string,
    user: UserModel,
    userLanguage: UserLanguageModel,
  ): Promise<void> {
    const { store, firebaseDatabaseService } = this
    tellOfNewMatch()
    try {
      const side = makeUserSide(store, user, userLanguage)
      await sendOnlineOnly(user, `guest in ${matchId}`, (goOn) =>
        firebaseDatabaseService.joinDuzuDuver(matchId, user.getId(), side, goOn),
      )
    } catch (error) {
      store.logger.logError(error)
      throw error
    }
    void store.logger.logDuzuDuverEvent(AppConfig.MATCH_TYPES.DEFAULT, EVENT_NAMES.LIVE_MATCH_STARTED, {
      daysSinceFirstUse: daysSinceFirstUse(user),
    })
    enter(this, matchId, eventPairKey)
  },

  async acceptMatchInvite(
    this: MatchService,
    invitation: MatchInviteModel,
    type: InviteType,
    userLanguage: UserLanguageModel,
  ): Promise<void> {
    const { store, user, firebaseDatabaseService: cloud } = this
    const match = invitation.getMatch()
    const matchId = invitation.getMatchId()
    const pairKey = match.getEventPairKey()
    const remove = () => cloud.removeDuzuDuverInvite(user.getFirebaseId(), type, pairKey)
    const warn = (error: unknown) => store.logger.logWarning(error)
    tellOfNewMatch()
    if (type === INVITE_TYPES.INVITES) {
      try {
        const ownMatch = await findOwnMatch(this, match.getHomeUser().getUserId(), matchId)
        if (ownMatch) enter(this, ownMatch.matchId, ownMatch.eventPairKey)
        else await this.joinMatchAfterInvite(matchId, pairKey, user, userLanguage)
      } catch (error) {
        // Drop the invitation to a match that can't be joined. Offline, it may still be open.
        if (!isOffline(error)) remove().catch(warn)
        throw error
      }
      remove().catch(warn)
      return
    }

    await sendOnlineOnly(user, `yes to ${matchId}`, remove)
    // Tell the waiting opponent that the user is coming.
    const waiting = invitation.getInviterUserType()
    const answer = MatchInviteModel.createFromParams(match, matchId, Date.now(), otherSide(waiting))
    const tellThatUserComes = () =>
      cloud.addDuzuDuverInvite(match.getUserByType(waiting).getUserId(), type, answer, pairKey)
    sendOnlineOnly(user, `coming to ${matchId}`, tellThatUserComes).catch(warn)
    enter(this, matchId, pairKey)
  },

  /** Another course for the user's side of a match that hasn't begun. */
  async changeMatchCourse(
    this: MatchService,
    matchId: string,
    userType: PlayerType,
    course: UserLanguageModel,
  ): Promise<void> {
    const { user, firebaseDatabaseService: cloud, asyncStorageService: entries } = this
    const [language, title] = [course.getLanguage(), course.getTitle()]
    await sendOnlineOnly(user, `${language} ${title} in ${matchId}`, () =>
      cloud.changeDuzuDuverUserCourse(matchId, userType, language, title),
    )
    // The match opens with the device's own copy, if there is one.
    const copy = (await entries.getAsyncDuzuduveres(user.getId()))?.[matchId] as Record<string, object> | undefined
    const changed = copy && { ...copy, [userType]: { ...copy[userType], language, title } }
    if (changed) await entries.saveAsyncDuzuduver(user.getId(), matchId, changed)
  },

  /** Declines an invitation without an event or a push. An inviter who is in the match sees it there. */
  async declineSingleMatchInvite(this: MatchService, invitation: MatchInviteModel, type: InviteType): Promise<void> {
    const { user, firebaseDatabaseService: cloud } = this
    const pairKey = invitation.getMatch().getEventPairKey()
    const matchId = invitation.getMatchId()
    await sendOnlineOnly(user, `no to ${matchId}`, () =>
      Promise.all([cloud.removeDuzuDuverInvite(user.getFirebaseId(), type, pairKey), cloud.setMatchDeclined(matchId)]),
    )
  },

  async declineAllFromThisType(
    this: MatchService,
    items: readonly { matchInvite: MatchInviteModel }[],
    type: InviteType,
  ): Promise<void> {
    await this.firebaseDatabaseService.removeDuzuDuverInviteByType(this.user.getFirebaseId(), type)
    for (const { matchInvite } of items)
      await this._declineMatchInvite(matchInvite).catch((error) => this.store.logger.logWarning(error))
  },

  /** Declines an invitation, and says so in both players' feeds. */
  async _declineMatchInvite(this: MatchService, invitation: MatchInviteModel): Promise<void> {
    const { user, firebaseDatabaseService: cloud, localDatabaseService } = this
    const match = invitation.getMatch()
    const inviter = match.getUserByType(invitation.getInviterUserType())
    const declined = (name: string, option: object) =>
      makeEvent({
        eventId: LIVE_MATCH,
        eventValues: [name],
        eventOptions: [{ mode: EventModel.MODES.MATCH.CALLED_OFF, ...option }],
        pairKey: match.getEventPairKey(),
      })
    await cloud.setMatchDeclined(invitation.getMatchId())
    await localDatabaseService.insertOrUpdateDuzuDuverEvent(user, declined(inviter.getUserName(), { decline: 'self' }))
    const news = declined(user.getName(), {})
    await cloud.addForeignEvent(inviter.getUserId(), news)
    pushNews(cloud, inviter.getUserId(), news)
  },
}
