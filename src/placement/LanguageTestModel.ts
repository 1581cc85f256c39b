import { capitalised } from '#/basics/capitalised'
import { defineRecord, field } from '#/core/record'

const keys = ['language', 'title', 'available', 'courseTitles', 'startpoints', 'duration'] as const

/** A placement test as the cloud defines it. Course titles and start points are parallel lists. */
export class LanguageTestModel extends defineRecord(
  /** With the title, the tested course: it names the word list, and the folder of pictures and sounds. */
  field('language', 'Language', undefined as string | undefined),
  field('title', 'Title', undefined as string | undefined),
  /** Codes of the interface languages for which it is offered. */
  field('available', 'Available', undefined as string[] | undefined),
  /** What is recommended from each start point on. */
  field('courseTitles', 'CourseTitles', undefined as string[] | undefined),
  /** Numbers of right answers. */
  field('startpoints', 'Startpoints', undefined as number[] | undefined),
  /** Seconds of play, without those to get ready. */
  field('duration', 'Duration', undefined as number | undefined),
) {
  static createFromServerObject(entry: object): LanguageTestModel {
    const row = entry as Record<string, unknown>
    const named = keys.map((key) => [capitalised(key), row[key]])
    return LanguageTestModel.createFromObject(Object.fromEntries(named))
  }

  static createFromServerObjectMultiple(entries: readonly object[]): LanguageTestModel[] {
    return entries.map(LanguageTestModel.createFromServerObject)
  }

  getKey(): string {
    return `${this.getLanguage()}${this.getTitle()}`
  }
}
