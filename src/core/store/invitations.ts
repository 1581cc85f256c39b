import { randomOf } from '#/basics/random'
import { AppConfig } from '../AppConfig'
import type { Snapshot, Streak } from '../ApplicationServices'
import type { ApplicationStore } from '../ApplicationStore'
import { BOT_ID, GameConstants } from '../GameConstants'
import { isCurrentUser } from '../isCurrentUser'
import { EventModel } from '../records/EventModel'
import { MatchInviteModel } from '../records/MatchInviteModel'
import { isOnShow, withdraw } from '../waitingPopups'
import { makePostponedEvent } from './postponedEvent'

export type InviteMap = Record<string, MatchInviteModel>

/**
 * The invitations by their keys. Other users write them: what isn't one is left out, and the match gets the key under
 * which its invitation can be answered.
 */
function readInvites(records: unknown): InviteMap {
  const entries = Object.entries((records ?? {}) as Record<string, { match?: object } | null>)
  return Object.fromEntries(
    entries
      .filter(([, record]) => record?.match)
      .map(([eventPairKey, record]) => [
        eventPairKey,
        MatchInviteModel.createFromObject({ ...record, match: { ...record?.match, eventPairKey } }),
      ]),
  )
}

const without = (invites: InviteMap, isLeftOut: (invite: MatchInviteModel) => boolean): InviteMap =>
  Object.fromEntries(Object.entries(invites).filter(([, invite]) => !isLeftOut(invite)))

/** Live matches with friends: pending invitations, streaks, and whom to invite. */
export const invitationOperations = {
  getCloudService(this: ApplicationStore) {
    return this.services.createCloudService(this.user, this.logger)
  },

  setMatchInviteHandler(this: ApplicationStore): void {
    this.removeMatchInviteHandler()
    const firebaseId = this.user.getFirebaseId()
    if (!firebaseId) return
    this.firstInvitesTaken = new Promise((resolve) => {
      this._matchInviteHandler = this.getCloudService().addDuzuDuverInviteHandler(firebaseId, (snapshot) =>
        resolve(this.takeMatchInvites(snapshot)),
      )
    })
  },

  /** Takes in the cloud's invitations. Resolves when the popup for one of them waits for its turn. */
  takeMatchInvites(this: ApplicationStore, snapshot: Snapshot): Promise<void> {
    const stored = snapshot.val() as { invites?: unknown; nowReady?: unknown } | null
    const invites = readInvites(stored?.invites)
    this.matchInvites = {
      invites: without(invites, (invite) => invite.hasBeenPostponed()),
      nowReady: readInvites(stored?.nowReady),
    }
    this.removeInvitesToRunningMatch()
    this.inMatchInviteHandler()
    this.closeAnsweredInvites()
    this.followPostponedInvites(invites).catch((error) => this.logger.logWarning(error))
    const popupQueued = this.openInvitePopup()
    this.callRefreshMatchInviteFunction()
    return popupQueued
  },

  /** Closes popups whose invitation is gone: another device of the user has answered, or the inviter has left. */
  closeAnsweredInvites(this: ApplicationStore): void {
    // The popup of one that is accepted here stays until its match opens.
    const isJoining = (matchId: string) => this._inMatchCenter && isOnShow(matchId)
    withdraw(({ kind, key }) => kind === 'invitation' && !this.isInvitedTo(key) && !isJoining(key))
  },

  /** Adds postponed invitations to the feed, whichever device has postponed them, and removes answered ones. */
  async followPostponedInvites(this: ApplicationStore, invites: InviteMap): Promise<void> {
    const { user, logger } = this
    const database = this.services.createLocalDatabaseService(logger)
    const matchEvents = (await database.getEvents(user)).filter(
      (event) => event.getEventId() === EventModel.EVENT_IDS.LIVE_MATCH,
    )
    const answeredEvents = matchEvents.filter(
      (event) => event.getMode() === EventModel.MODES.MATCH.INVITATION && !Object.hasOwn(invites, event.getPairKey()),
    )
    const isKnown = (pairKey: string) => matchEvents.some((event) => event.getPairKey() === pairKey)
    const newInvites = Object.entries(invites).filter(
      ([pairKey, invite]) => invite.hasBeenPostponed() && !isKnown(pairKey),
    )
    if (answeredEvents.length === 0 && newInvites.length === 0) return
    for (const event of answeredEvents) await database.deleteInvitationEvent(user, event.getPairKey())
    for (const [, invite] of newInvites) await database.insertOrUpdateDuzuDuverEvent(user, makePostponedEvent(invite))
  },

  isInvitedTo(this: ApplicationStore, matchId: string): boolean {
    const { invites, nowReady } = this.matchInvites
    return [invites, nowReady].some((each) => Object.values(each).some((invite) => invite.getMatchId() === matchId))
  },

  removeInvitesToRunningMatch(this: ApplicationStore): void {
    const { invites, nowReady } = this.matchInvites
    const isRunning = (invite: MatchInviteModel) => invite.getMatchId() === this._runningMatchId
    const { INVITES, NOW_READY } = GameConstants.INVITE_TYPES
    const answered = [
      ...Object.values(invites).map((invite) => ({ invite, type: INVITES })),
      ...Object.values(nowReady).map((invite) => ({ invite, type: NOW_READY })),
    ].filter(({ invite }) => isRunning(invite))
    if (answered.length === 0) return
    this.matchInvites = { invites: without(invites, isRunning), nowReady: without(nowReady, isRunning) }
    for (const { invite, type } of answered)
      this.getCloudService()
        .removeDuzuDuverInvite(this.user.getFirebaseId(), type, invite.getMatch().getEventPairKey())
        .catch((error) => this.logger.logWarning(error))
  },

  removeMatchInviteHandler(this: ApplicationStore): void {
    const firebaseId = this.user.getFirebaseId()
    if (!this._matchInviteHandler || !firebaseId) return
    this.getCloudService().removeDuzuDuverInviteHandler(firebaseId)
    this._matchInviteHandler = undefined
  },

  canShowInvites(this: ApplicationStore): boolean {
    return !this._inMatchCenter && !this._runningMatchId && !this._popupOpen
  },

  async openInvitePopup(this: ApplicationStore): Promise<void> {
    const { invites, nowReady } = this.matchInvites
    const hasInvites = Object.keys(invites).length > 0 || Object.keys(nowReady).length > 0
    const { activeUserCourse } = this.stateContainer.getState().userCourses
    if (!hasInvites || !activeUserCourse || !this.canShowInvites()) return
    await this.services.showMatchInvites(this, this.matchInvites).catch((error) => this.logger.logWarning(error))
  },

  addStreaksHandler(this: ApplicationStore, isRenewal = false): void {
    const { user } = this
    const firebaseId = user.getFirebaseId()
    if (!firebaseId || this._streaksHandler) return
    this._streaksHandler = this.getCloudService().addStreaksHandler(
      firebaseId,
      (snapshot) => this.handleStreaksChange(snapshot),
      () => {
        this._streaksHandler = undefined
        if (!isRenewal && isCurrentUser(this, user)) this.addStreaksHandler(true)
      },
    )
    this.reloadFriends().catch((error) => this.logger.logWarning(error))
  },

  removeStreaksHandler(this: ApplicationStore): void {
    const firebaseId = this.user.getFirebaseId()
    if (!firebaseId) return
    this.getCloudService().removeStreaksHandler(firebaseId)
    this._streaksHandler = undefined
  },

  handleStreaksChange(this: ApplicationStore, snapshot: Snapshot): void {
    this.streaks = (snapshot.val() as Record<string, Streak> | null) ?? {}
  },

  async reloadFriends(this: ApplicationStore): Promise<void> {
    const { user } = this
    const friends = await this.getCloudService().getFriends(user.getFirebaseId())
    if (isCurrentUser(this, user)) this.friends = friends ?? {}
  },

  /** Whom to invite: any friend, or an opponent with whom the user has a streak of matches; 0 without friends. */
  async getFriendIdForFriendInvite(this: ApplicationStore, friendType?: string): Promise<string | 0> {
    const { user } = this
    await this.reloadFriends()
    const anyFriend = randomOf(Object.keys(this.friends))
    if (!anyFriend) return 0
    if (friendType !== 'friendWithLongestStreak' && friendType !== 'friendWithStreak') return anyFriend

    const streaks = (await this.getCloudService().getAllStreaks(user.getFirebaseId())) ?? {}
    // The streaks also have the name of an opponent who is no friend.
    if (isCurrentUser(this, user)) this.streaks = streaks
    const begin = Date.now() - 2 * AppConfig.STREAK_LENGTH
    const running = Object.keys(streaks).filter((id) => id !== BOT_ID && streaks[id].lastTimePlayedDate > begin)
    if (friendType === 'friendWithLongestStreak') {
      const longest = Math.max(...running.map((id) => streaks[id].daysPlayed))
      const partner = running.find((id) => streaks[id].daysPlayed === longest && longest > 0)
      if (partner) return partner
    }
    return randomOf(running) ?? anyFriend
  },
}
