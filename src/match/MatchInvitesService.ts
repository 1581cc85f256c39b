import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import type { ApplicationStore, MatchInvites } from '#/core/ApplicationStore'
import { bestEffort } from '#/core/bestEffort'
import { isOffline, noConnection } from '#/core/ErrorModel'
import { GameConstants, type InviteType } from '#/core/GameConstants'
import type { MatchInviteModel } from '#/core/records/MatchInviteModel'
import { makePostponedEvent } from '#/core/store/postponedEvent'
import { isOnShow, popUp } from '#/core/waitingPopups'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { t } from '#/texts/texts'
import { ProfilePictureHelper } from '#/ui/people/ProfilePictureHelper'
import { showFailure } from '#/ui/popups/showFailure'
import { courseForInvite, requireConnection } from './matchConditions'

const { INVITES, NOW_READY } = GameConstants.INVITE_TYPES

interface InvitationQueueEntry {
  matchInvite: MatchInviteModel
  type: InviteType
}

const inviterOf = (invite: MatchInviteModel) => {
  const isHome = invite.getInviterUserType() === GameConstants.PLAYER_TYPE.HOME_USER
  return isHome ? invite.getMatch().getHomeUser() : invite.getMatch().getGuestUser()
}

/** The newest is last. Open invitations are left out while an opponent waits in a match. */
function sortInvitations({ invites, nowReady }: MatchInvites): InvitationQueueEntry[] {
  const type = Object.keys(nowReady).length > 0 ? NOW_READY : INVITES
  return Object.values(type === NOW_READY ? nowReady : invites)
    .map((matchInvite) => ({ matchInvite, type }))
    .reverse()
    .sort((one, other) => one.matchInvite.getInviteTime() - other.matchInvite.getInviteTime())
}

function textsOf({ matchInvite, type }: InvitationQueueEntry, friendName: string) {
  if (matchInvite.isRematch())
    return {
      header: t('BUTTON__REPLAY_MATCH'),
      infoText: t('POPOVER__INVITE_REMATCH_DESC'),
      primaryButtonText: t('BUTTON__ACCEPT_MATCH_INVITE'),
      secondaryButtonText: t('ALERT_BUTTON__DECLINE'),
    }
  const secondaryButtonText = t('BUTTON__NO_NOT_NOW')
  if (type === NOW_READY)
    return {
      header: t('POPOVER__INVITE_TEXT'),
      infoText: t('POPUP_INFOTEXT__CHALLENGE_ACCEPTED', { friendName }),
      primaryButtonText: t('BUTTON__LETS_GO'),
      secondaryButtonText,
    }
  return {
    header: t('POPOVER__INVITE_TITLE'),
    infoText: t('POPUP_INFOTEXT__CHALLENGE_ISSUED', { friendName }),
    primaryButtonText: t('BUTTON__ACCEPT'),
    secondaryButtonText,
  }
}

/** Joins the match of an invitation. Returns false without a course for it. Tells the user of a failure, and rejects. */
export async function joinByInvitation(
  store: ApplicationStore,
  invite: MatchInviteModel,
  type: InviteType,
): Promise<boolean> {
  if (!(await requireConnection(store))) throw noConnection()
  try {
    const course = await courseForInvite(store, invite, type)
    if (!course) return false
    if (type === NOW_READY) store.setRefreshMatchInviteFunction(() => {})
    else store.setInMatchCenter(true)
    await store.matchService.acceptMatchInvite(invite, type, course)
    return true
  } catch (error) {
    store.logger.logWarning(error)
    store.setInMatchCenter(false)
    showFailure(undefined, error)
    throw error
  }
}

/** Shows pending invitations to matches, one at a time. */
export class MatchInvitesService {
  private readonly database: LocalDatabaseService
  private readonly cloud: FirebaseDatabaseService
  /** The invited user, even after another user has signed in. */
  private readonly user

  constructor(
    private readonly store: ApplicationStore,
    private readonly isGoodTime = () => store.canShowInvites(),
  ) {
    this.user = store.user
    this.database = new LocalDatabaseService(store.logger)
    this.cloud = new FirebaseDatabaseService(store.user, store.logger)
  }

  /**
   * Shows the newest invitation in a popup. Returns the older open ones, for the feed; other matches with a waiting
   * opponent stay.
   */
  async sortAndShowInvitations(matchInvites: MatchInvites): Promise<readonly InvitationQueueEntry[]> {
    // Skip those that the user is about to answer, or has just postponed.
    const entries = sortInvitations(matchInvites).filter(
      ({ matchInvite }) => !isOnShow(matchInvite.getMatchId()) && !matchInvite.hasBeenPostponed(),
    )
    const newest = entries.pop()
    if (newest) await this.showInvitationPopup(newest)
    return newest?.type === INVITES ? entries : []
  }

  /** Postpones the first `count` ones, each even if others fail. The inviters aren't told. */
  async writeInvitationEvents(entries: readonly InvitationQueueEntry[], count: number): Promise<void> {
    for (const { matchInvite } of entries.slice(0, count))
      await this.postpone(matchInvite).catch((error) => this.store.logger.logWarning(error))
  }

  private async postpone(matchInvite: MatchInviteModel): Promise<void> {
    const { user, cloud } = this
    matchInvite.postponeInvitation()
    // One entry for each match, however often this is tried.
    await this.database.insertOrUpdateDuzuDuverEvent(user, makePostponedEvent(matchInvite))
    const pairKey = matchInvite.getMatch().getEventPairKey()
    await cloud.updateDuzuDuverInvite(user.getFirebaseId(), matchInvite, pairKey)
  }

  async showInvitationPopup(entry: InvitationQueueEntry): Promise<void> {
    const { store } = this
    const inviter = inviterOf(entry.matchInvite)
    const findPicture = () => ProfilePictureHelper.getFriendAvatarPath(inviter.getUserCharacter(), store)
    const uri = await bestEffort(store.logger, findPicture, 3000)
    const matchId = entry.matchInvite.getMatchId()
    if (!store.isInvitedTo(matchId)) return
    let isDeclined = false
    const tell = (error: unknown) => {
      store.logger.logWarning(error)
      showFailure(undefined, error)
    }
    popUp({
      kind: 'invitation',
      key: matchId,
      isGoodTime: this.isGoodTime,
      route: 'NavigateablePopupBottom',
      parameters: {
        ...textsOf(entry, inviter.getUserName()),
        cancelable: false,
        ...(uri && { picturePath: { uri } }),
        stretchImage: true,
        // The popup stays while the match is being joined.
        primaryButtonBeforeClose: () => this.acceptInvitation(entry),
        secondaryButtonStyle: 'flat',
        secondaryButtonBeforeClose: () => {
          isDeclined = true
        },
        primaryColoredButton: 2,
      },
      // Not before: a popup closes at once when its invitation is gone.
      whenClosed: () => {
        if (isDeclined) this.declineInvitation(entry).catch(tell)
      },
    })
  }

  /** Fails without a connection, and the invitation stays where it is. */
  async acceptInvitation({ matchInvite, type }: InvitationQueueEntry): Promise<void> {
    await joinByInvitation(this.store, matchInvite, type).catch((error) => {
      if (isOffline(error)) throw error
    })
  }

  /** "Not now": an open invitation waits in the feed, a match in which an opponent waits is declined. */
  async declineInvitation(entry: InvitationQueueEntry): Promise<void> {
    if (entry.type === INVITES) {
      await this.writeInvitationEvents([entry], 1)
      // The inviter may have renewed it while the popup closed, and waits in the match.
      return this.store.openInvitePopup()
    }
    await this.store.matchService.declineSingleMatchInvite(entry.matchInvite, NOW_READY)
    await this.database.deleteInvitationEvent(this.user, entry.matchInvite.getMatch().getEventPairKey())
  }
}

let isRunning = false
let hasNews = false

/**
 * Shows the newest invitation, and then postpones the others. Resolves when its popup waits for its turn. Runs once at a
 * time: each run changes the invitations, and the store calls this with every change.
 */
export async function showMatchInvites(
  store: ApplicationStore,
  invites: MatchInvites,
  isGoodTime?: () => boolean,
): Promise<void> {
  if (isRunning) {
    hasNews = true
    return
  }
  isRunning = true
  hasNews = false
  const service = new MatchInvitesService(store, isGoodTime)
  const shown = service.sortAndShowInvitations(invites)
  const endRun = () => {
    isRunning = false
    if (hasNews) store.openInvitePopup()
  }
  shown.then((older) => service.writeInvitationEvents(older, older.length)).then(endRun, endRun)
  await shown
}
