import { defineFields, field, memory } from '../record'
import type { WordModel } from './WordModel'

/** The words of one word set of a course, with the user's points in it. */
export class SubtopicModel extends defineFields(
  'set',
  field('name', 'name', ''),
  field('skill', 'skill', 0),
  field('maxSkill', 'maxSkill', 1),
  { ...memory('wordIds', () => [] as number[]), setter: '' },
  memory('words', () => [] as WordModel[]),
) {
  addWordId(id: number) {
    this.getWordIds().push(id)
  }

  addWord(word: WordModel) {
    this.getWords().push(word)
  }
}
