import type { CreatedMatch } from '#/backend/areas/matchInvites'
import type { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { sendOnlineOnly } from '#/backend/sendOnlineOnly'
import { randomOf } from '#/basics/random'
import type { BotProfile } from '#/core/ApplicationServices'
import { GameConstants } from '#/core/GameConstants'
import { MatchInviteModel } from '#/core/records/MatchInviteModel'
import { MatchModel } from '#/core/records/MatchModel'
import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import type { UserModel } from '#/core/records/UserModel'
import type { MatchService } from './MatchService'
import { playableOf, requireEnoughWords, showTooFewWords } from './matchConditions'
import { sendInvite } from './mutualInvites'
import { type BotName, createRandomBot } from './opponents'
import { pushTo } from './pushTo'
import { makeBotSide, makeUserSide } from './sides'

const { INVITE_TYPES, PLAYER_TYPE } = GameConstants

/** Invites the user to a match in which a bot waits. The listener of invitations then shows it. */
export async function inviteFromBot(
  cloud: FirebaseDatabaseService,
  userId: string,
  { matchId, eventPairKey }: CreatedMatch,
): Promise<void> {
  const match = MatchModel.createFromObject((await cloud.getMatch(matchId)) ?? {})
  const invite = MatchInviteModel.createFromParams(match, matchId, Date.now(), PLAYER_TYPE.GUEST_USER)
  await cloud.addDuzuDuverInvite(userId, INVITE_TYPES.NOW_READY, invite, eventPairKey)
}

async function warnOfFailure<Result>({ store }: MatchService, work: () => Promise<Result>): Promise<Result> {
  try {
    return await work()
  } catch (error) {
    store.logger.logWarning(error)
    throw error
  }
}

/** New matches, which begin when both sides are ready. */
export const creating = {
  /** Creates a match without a guest. Returns its id. */
  async createDuzuDuver(
    this: MatchService,
    eventPairKey: string,
    user: UserModel,
    userLanguage: UserLanguageModel,
  ): Promise<string> {
    const side = makeUserSide(this.store, user, userLanguage)
    const { key } = await this.firebaseDatabaseService.createDuzuDuver(user.getId(), side, eventPairKey)
    return key
  },

  /**
   * Creates a match and sends a friend an invitation to it. Returns false, and shows a popup, when the course has too few
   * words.
   */
  async createMatchAndInviteUser(
    this: MatchService,
    user: UserModel,
    userLanguage: UserLanguageModel,
    _friendName: string,
    friendId: string,
    rematch = false,
  ): Promise<boolean> {
    const { firebaseDatabaseService: cloud, store } = this
    const warn = (error: unknown) => store.logger.logWarning(error)
    const invite = async (goOn: () => void) => {
      const eventPairKey = cloud.getEventPairKey()
      const matchId = await this.createDuzuDuver(eventPairKey, user, userLanguage)
      // Before the invitation: the friend may be inviting the user at this moment.
      await cloud.setLastInvitation(user.getFirebaseId(), friendId, { matchId, eventPairKey }).catch(warn)
      await sendInvite(this, friendId, matchId, goOn, rematch)
      const name = { 0: user.getName() }
      pushTo(cloud, friendId, 'EVENTTEXT__LIVE_MATCH_INVITED_TITLE', 'EVENTTEXT__LIVE_MATCH_INVITED', name).catch(warn)
    }
    const course = `${userLanguage.getLanguage()} ${userLanguage.getTitle()}`
    return warnOfFailure(this, async () => {
      if (!(await requireEnoughWords(store, userLanguage))) return false
      await sendOnlineOnly(user, `match in ${course} with ${friendId}`, invite)
      return true
    })
  },

  /** The bot plays the course `language` and `title`. */
  createBotMatch(
    this: MatchService,
    user: UserModel,
    userLanguage: UserLanguageModel,
    bot: BotProfile,
    language: string,
    title: string,
  ): Promise<CreatedMatch> {
    return warnOfFailure(this, async () => {
      const eventPairKey = this.firebaseDatabaseService.getEventPairKey()
      const matchId = await this.createDuzuDuver(eventPairKey, user, userLanguage)
      await this.firebaseDatabaseService.joinDuzuDuver(matchId, 0, makeBotSide(bot, language, title))
      return { matchId, eventPairKey }
    })
  },

  /** Creates a match against a bot, and invites the user to it. */
  async offerBotMatch(this: MatchService, courses: UserLanguageModel[], botData?: BotName): Promise<void> {
    const { store, user, localDatabaseService, firebaseDatabaseService: cloud } = this
    const playable = await playableOf(store, courses)
    if (playable.length === 0) return showTooFewWords(store)
    const { sponsor, deviceCountry } = store
    const bot = await createRandomBot(deviceCountry, sponsor, botData)
    const catalogue = await localDatabaseService.getTargetLanguages()
    const userCourse = randomOf(playable)
    // Users keep courses that have been withdrawn, so the catalogue may offer none.
    const botCourse = randomOf(catalogue.filter((course) => course.isOffered())) ?? userCourse
    const match = await this.createBotMatch(user, userCourse, bot, botCourse.getLanguage(), botCourse.getTitle())
    await inviteFromBot(cloud, user.getFirebaseId(), match)
  },

  /** Creates a match against a new bot, and begins it at once. */
  createTestMatch(
    this: MatchService,
    user: UserModel,
    userLanguage: UserLanguageModel,
    language: string,
    title: string,
  ): Promise<CreatedMatch> {
    const { store, firebaseDatabaseService: cloud } = this
    return warnOfFailure(this, async () => {
      const bot = await createRandomBot(store.deviceCountry, store.sponsor)
      const eventPairKey = cloud.getEventPairKey()
      const sides = [makeUserSide(store, user, userLanguage), makeBotSide(bot, language, title)] as const
      for (const side of sides) {
        side.setReady(true)
        side.setUserDeviceStartTime(Date.now())
      }
      const { key: matchId } = await cloud.createTestMatch(user.getId(), ...sides, eventPairKey)
      return { matchId, eventPairKey }
    })
  },
}
