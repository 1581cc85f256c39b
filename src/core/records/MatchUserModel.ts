import { cleanCourseTitle } from '../courseTitle'
import { defineRecord, field, nested, optional } from '../record'
import { readTexts, shared } from '../untrusted'
import { SkillsModel } from './SkillsModel'

/** One side of a live match: a player or the bot, whose user id is "0". */
export class MatchUserModel extends defineRecord(
  shared(field('correctAnswers', 'correctAnswers', 0)),
  shared(field('errors', 'errors', 0)),
  shared(field('fitness', 'fitness', 0)),
  shared(field('language', 'language', '')),
  shared(field('result', 'result', 0)),
  shared(field('score', 'score', 0)),
  nested('skills', 'skills', SkillsModel, () => SkillsModel.createFromParams(0, 1)),
  shared(optional('sticker', 'sticker', 0)),
  shared(optional('emojiName', 'emojiName', '')),
  shared(field('title', 'title', '')),
  shared(field('userCharacter', 'userCharacter', '0-w-1')),
  shared(field('userId', 'userID', '')),
  shared(field('userName', 'userName', '')),
  shared(field('userScore', 'userScore', 0)),
  shared(field('userState', 'userState', 0)),
  shared(field('userRejoinState', 'userRejoinState', 0)),
  shared(field('pointsToCollect', 'pointsToCollect', 0)),
  { ...shared(field('collectedPoints', 'collectedPoints', false)), getter: 'has' },
  { ...optional('notificationTokens', 'notificationTokens', () => [] as string[]), parse: readTexts },
  { ...shared(field('ready', 'ready', false)), getter: 'is' },
  shared(optional('sponsorId', 'sponsorId', 0)),
  /** The common start on this side's own clock. */
  shared(optional('userDeviceStartTime', 'userDeviceStartTime', undefined as number | undefined), 0),
) {
  addError() {
    this.setErrors(this.getErrors() + 1)
    return this.getErrors()
  }

  addScore() {
    this.setScore(this.getScore() + 1)
    return this.getScore()
  }

  getCleanedTitle() {
    return cleanCourseTitle(this.getTitle())
  }
}
