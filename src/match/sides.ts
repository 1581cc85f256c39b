import type { BotProfile } from '#/core/ApplicationServices'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { BOT_ID, GameConstants, type PlayerType } from '#/core/GameConstants'
import type { MatchModel } from '#/core/records/MatchModel'
import { MatchUserModel } from '#/core/records/MatchUserModel'
import { SkillsModel } from '#/core/records/SkillsModel'
import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import type { UserModel } from '#/core/records/UserModel'

const { GUEST_USER, HOME_USER } = GameConstants.PLAYER_TYPE
const MISSING_SPONSOR = 999999

export const otherSide = (side: PlayerType): PlayerType => (side === HOME_USER ? GUEST_USER : HOME_USER)

export const userTypeOf = (match: MatchModel, user: UserModel): PlayerType =>
  match.getHomeUser().getUserId() === user.getFirebaseId() ? HOME_USER : GUEST_USER

/** What a device counts and sends of its own side. */
export const countsOf = (side: MatchUserModel) =>
  [side.getScore(), side.getErrors(), side.getSticker(), side.getEmojiName()] as const

/** Counts only rise: another window or device may have counted more. */
export function takeHigherCounts(side: MatchUserModel, other: MatchUserModel): void {
  side.setScore(Math.max(side.getScore(), other.getScore()))
  side.setErrors(Math.max(side.getErrors(), other.getErrors()))
  side.setSticker(Math.max(side.getSticker(), other.getSticker()))
  side.setEmojiName(side.getEmojiName() || other.getEmojiName())
}

/** Takes over the opponent's side from the cloud. A bot's counts come from this device. */
export function updateOpponent(opponent: MatchUserModel, opponentInCloud: MatchUserModel): void {
  if (opponent.getUserId() !== BOT_ID) {
    opponent.setScore(opponentInCloud.getScore())
    opponent.setErrors(opponentInCloud.getErrors())
  }
  opponent.setSticker(Math.max(opponentInCloud.getSticker(), opponent.getSticker()))
  opponent.setEmojiName(opponentInCloud.getEmojiName())
  opponent.setReady(opponentInCloud.isReady())
  if (!opponentInCloud.hasCollectedPoints()) return
  opponent.setCollectedPoints(true)
  opponent.setResult(opponentInCloud.getResult())
}

/** A user who comes into a match. */
export function makeUserSide(store: ApplicationStore, user: UserModel, course: UserLanguageModel): MatchUserModel {
  const side = new MatchUserModel()
  side.setLanguage(course.getLanguage())
  side.setTitle(course.getTitle())
  side.setSkills(course.getSkills())
  side.setUserCharacter(user.getCharacter())
  side.setUserId(user.getFirebaseId())
  side.setUserName(user.getName())
  const sponsorId = store.sponsor.getSponsorID()
  side.setSponsorId(sponsorId >= 0 ? sponsorId : MISSING_SPONSOR)
  return side
}

export function makeBotSide(bot: BotProfile, language: string, title: string): MatchUserModel {
  const side = new MatchUserModel()
  side.setFitness(bot.fitness)
  side.setLanguage(language)
  side.setTitle(title)
  side.setSkills(SkillsModel.createFromParams(bot.gainedPoints, bot.totalPoints))
  side.setUserCharacter(bot.trikot)
  side.setUserId(BOT_ID)
  side.setUserName(bot.name)
  side.setUserScore(bot.score)
  side.setSponsorId(Number(bot.trikot.split('-')[0] || MISSING_SPONSOR))
  side.setUserDeviceStartTime(0)
  return side
}
