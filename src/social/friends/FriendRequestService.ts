import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { SendinBlueService } from '#/backend/SendinBlueService'
import { sendOnlineOnly } from '#/backend/sendOnlineOnly'
import { AppConfig } from '#/core/AppConfig'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { activeCourseOf } from '#/core/activeCourse'
import { isOffline } from '#/core/ErrorModel'
import { EventModel, makeEvent } from '#/core/records/EventModel'
import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import { ownCard, type UserContext } from '#/people/friendCard'
import { alert } from '#/platform/alerts'
import { base64Encode } from '#/platform/crypto'
import { createInvitationLink, share } from '#/platform/links'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { getCurrentLocale, type TextKey, t } from '#/texts/texts'
import { showFailure } from '#/ui/popups/showFailure'

const { FORK, FORKS, FORK_NAME, ENABLE_SENDINBLUE, WEB_MATCH_SITE } = AppConfig
const forkName = FORK_NAME

/** Invites people by a link that the user shares with them. */
export class FriendRequestService {
  /** The user who began: another one may sign in while the match is created. */
  private readonly learner: UserContext

  constructor(private readonly store: ApplicationStore) {
    this.learner = { user: store.user, logger: store.logger }
  }

  /** `withMatch`: the link also leads into a match. The link names the course, by default the active one. */
  async onAddFriend(userLanguage?: UserLanguageModel, withMatch = false): Promise<void> {
    const course = userLanguage ?? activeCourseOf(this.store)
    const pairKey = this.createPairKey()
    const matchId = withMatch && course ? await this.createMatch(pairKey, course) : undefined
    const link =
      FORK === FORKS.QUORVO
        ? await this.createShortLinkToWebDuzuDuver(pairKey, withMatch, course?.getLanguage() ?? '', matchId)
        : await this.createShortLink(pairKey, withMatch, matchId)
    await this.shareInvitation(pairKey, link)
  }

  async onAddFriendChallenge(_challengeId: string, challengeName: string): Promise<void> {
    const pairKey = this.createPairKey()
    await this.shareInvitation(pairKey, await this.createShortLinkChallenge(pairKey, challengeName))
  }

  async createShortLink(eventPairKey: string, matchInvite = false, matchID?: string): Promise<string> {
    return this.createLink(messageOf(matchInvite), {
      ...this.sender(eventPairKey),
      friendData: await this.encodeCard(),
      matchInvite: `${matchInvite}`,
      ...(matchID && { matchID }),
      sponsorID: this.sponsorId(),
    })
  }

  /** Without the app, the link opens the match's own site. */
  async createShortLinkToWebDuzuDuver(
    eventPairKey: string,
    matchInvite: boolean,
    invitorTargetLanguage: string,
    invitorMatchID?: string,
  ): Promise<string> {
    const parameters = {
      ...this.sender(eventPairKey),
      invitorData: await this.encodeCard(),
      displayLanguage: this.learner.user.getLocale() || getCurrentLocale(),
      matchInvite: `${matchInvite}`,
      ...(invitorMatchID && { invitorMatchID }),
      sponsorID: this.sponsorId(),
      // Last, as only the match site reads it: links can lose their last letter.
      invitorTargetLanguage,
    }
    return this.createLink(messageOf(matchInvite), parameters, WEB_MATCH_SITE)
  }

  async createShortLinkChallenge(eventPairKey: string, challengeName: string): Promise<string> {
    return this.createLink(t('BRANCH_LINK__ADD_FRIEND_TO_CHALLENGE_MESSAGE', { forkName, challengeName }), {
      ...this.sender(eventPairKey),
      friendData: await this.encodeCard(),
      challengeCourseLanguage: 'English',
      challengeCourseTitle: 'Football',
      challengeSponsor: this.sponsorId(),
      challengeWelcomeText: 'EM_CHALLENGE_WELCOME_TEXT',
    })
  }

  /** Offers the link to the user's other apps. */
  async addFriend(link: string): Promise<void> {
    if (!link) return alert('Error creating share link. Please try again in a few seconds.')
    const { user, logger } = this.learner
    const title = t('BRANCH_LINK__ADD_FRIEND_TITLE', { forkName })
    try {
      logger.logEvent('invite_friend', { userId: user.getFirebaseId() })
      const text = `${t('BRANCH_LINK__ADD_FRIEND_MESSAGE', { forkName })}\n${link}`
      const { outcome, activityType } = await share(text, title)
      if (outcome === 'copied') alert(t('BRANCH_LINK__LINK_COPIED'), t('BRANCH_LINK__PASTE_LINK'))
      if (outcome === 'unavailable') alert('', text)
      if (outcome === 'dismissed') logger.logEvent('invite_friend_link_share_dismissed')
      else logger.logEvent('invite_friend_link_share_shared', { activityType })
      if (user.getAcceptedOptInInfo() && ENABLE_SENDINBLUE) void new SendinBlueService(this.store).updateFriendInvited()
    } catch (error) {
      logger.logWarning(error)
      alert('Error sharing link. Please try again in a few seconds.')
      logger.logEvent('invite_friend_link_share_error')
    }
  }

  private createPairKey() {
    return new FirebaseDatabaseService(this.learner.user, this.learner.logger).getEventPairKey() ?? ''
  }

  private async createMatch(pairKey: string, course: UserLanguageModel): Promise<string> {
    try {
      const { user } = this.learner
      const { matchService } = this.store
      return await sendOnlineOnly(user, `match ${pairKey}`, () => matchService.createDuzuDuver(pairKey, user, course))
    } catch (error) {
      if (isOffline(error)) showFailure(undefined, error)
      else alert(`Error. Please try again! Error: ${JSON.stringify(error)}`)
      throw error
    }
  }

  /** The device notes the invitation, even if sharing fails; a friend who accepts it replaces the note. */
  private async shareInvitation(pairKey: string, link: string) {
    const { user, logger } = this.learner
    const event = makeEvent({
      eventId: EventModel.EVENT_IDS.FRIEND_REQUEST_SENT,
      eventOptions: [{ mode: EventModel.MODES.FRIEND_REQUEST.LINK_SENT }],
      pairKey,
    })
    await new LocalDatabaseService(logger).addEvent(user, event).catch((error) => logger.logWarning(error))
    await this.addFriend(link)
  }

  private readonly sponsorId = () => `${this.store.sponsor.getSponsorID()}`
  private readonly sender = (eventPairKey: string) => ({ userId: this.learner.user.getFirebaseId(), eventPairKey })
  private readonly encodeCard = async () => base64Encode(JSON.stringify(await ownCard(this.learner)))

  private createLink(description: string, parameters: Record<string, string>, fallbackUrl?: string) {
    return createInvitationLink(parameters, {
      identifier: 'addFriendLink',
      title: t('BRANCH_LINK__ADD_FRIEND_TITLE', { forkName }),
      description,
      feature: 'share',
      channel: 'RNApp',
      fallbackUrl,
    })
  }
}

const messageOf = (matchInvite: boolean) => {
  const key: TextKey = matchInvite
    ? 'BRANCH_LINK__ADD_FRIEND_AND_START_MATCH_MESSAGE'
    : 'BRANCH_LINK__ADD_FRIEND_MESSAGE'
  return t(key, { forkName })
}
