import { cleanCourseTitle } from '../courseTitle'
import { defineRecord, field, nested, optional } from '../record'
import { SkillsModel } from './SkillsModel'

/** One side of a live match: a player or the bot, whose user id is "0". */
export class MatchUserModel extends defineRecord(
  field('correctAnswers', 'correctAnswers', 0),
  field('errors', 'errors', 0),
  field('fitness', 'fitness', 0),
  field('language', 'language', ''),
  field('result', 'result', 0),
  field('score', 'score', 0),
  nested('skills', 'skills', SkillsModel, () => SkillsModel.createFromParams(0, 1)),
  optional('sticker', 'sticker', 0),
  optional('emojiName', 'emojiName', ''),
  field('title', 'title', ''),
  field('userCharacter', 'userCharacter', '0-w-1'),
  field('userId', 'userID', ''),
  field('userName', 'userName', ''),
  field('userScore', 'userScore', 0),
  field('userState', 'userState', 0),
  field('userRejoinState', 'userRejoinState', 0),
  field('pointsToCollect', 'pointsToCollect', 0),
  { ...field('collectedPoints', 'collectedPoints', false), getter: 'has' },
  optional('notificationTokens', 'notificationTokens', () => [] as string[]),
  { ...field('ready', 'ready', false), getter: 'is' },
  optional('sponsorId', 'sponsorId', 0),
  /** The common start on this side's own clock. */
  optional('userDeviceStartTime', 'userDeviceStartTime', undefined as number | undefined),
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
