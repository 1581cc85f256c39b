import { cleanCourseTitle } from '../courseTitle'
import { defineRecord, field, memory } from '../record'
import { SkillsModel } from './SkillsModel'

/** A course that the user takes. */
export class UserLanguageModel extends defineRecord(
  field('id', 'ID', 1),
  field('language', 'Language', ''),
  field('title', 'Title', ''),
  memory('fitness', 1),
  memory('skills', () => SkillsModel.createFromParams(0, 1)),
  field('sessionCount', 'SessionCount', 1),
  field('newSetsCount', 'NewSetsCount', 1),
  memory('availableLanguages', () => [] as string[]),
) {
  getCleanedTitle() {
    return cleanCourseTitle(this.getTitle())
  }

  static createMultipleFromObject(rows: readonly object[]) {
    return UserLanguageModel.createFromObjectMultiple(rows)
  }
}
