import { AppConfig } from '#/core/AppConfig'
import type { WordModel } from '#/core/records/WordModel'

export const WORD_ARRAY_TYPES = { TRAINING: 'training', DEACTIVATE: 'deactivate', REACTIVATE: 'reactivate' } as const
type WordArrayType = (typeof WORD_ARRAY_TYPES)[keyof typeof WORD_ARRAY_TYPES]

/** The words of a subtopic as a list shows them. */
export interface WordSection {
  id: string
  title: string
  progress: number
  maxProgress: number
  data: readonly WordModel[]
}

/** Picked words by their subtopic's id. All are of one kind, which the first one sets. */
export interface WordChoice {
  kind?: WordArrayType
  picked: ReadonlyMap<string, readonly WordModel[]>
}

export const noChoice: WordChoice = { picked: new Map() }

/** What can be done with a word. */
const kindOf = (word: WordModel): WordArrayType =>
  word.getPhase() <= 1 ? 'training' : word.getDisabled() ? 'reactivate' : 'deactivate'

export const wordsOfChoice = ({ picked }: WordChoice): WordModel[] => [...picked.values()].flat()

const isIn = (words: readonly WordModel[], word: WordModel) => words.some((other) => other.getId() === word.getId())
export const isPicked = (choice: WordChoice, word: WordModel) => isIn(wordsOfChoice(choice), word)

function withSection(choice: WordChoice, kind: WordArrayType, id: string, words: readonly WordModel[]): WordChoice {
  const picked = new Map(choice.picked)
  if (words.length > 0) picked.set(id, words)
  else picked.delete(id)
  return picked.size > 0 ? { kind, picked } : noChoice
}

/** Returns the choice after a tap on a word's box. */
export function toggleWord(choice: WordChoice, section: WordSection, word: WordModel): WordChoice {
  const own = choice.picked.get(section.id) ?? []
  const kind = choice.kind ?? kindOf(word)
  const rest = own.filter((other) => other.getId() !== word.getId())
  return withSection(choice, kind, section.id, rest.length < own.length ? rest : [...own, word])
}

/** Returns the choice after a tap on a subtopic's box: all of its words that fit, new ones up to the limit, or none. */
export function toggleSection(choice: WordChoice, section: WordSection): WordChoice {
  const fitting = (kind: WordArrayType) => section.data.filter((word) => kindOf(word) === kind)
  const kind = choice.kind ?? Object.values(WORD_ARRAY_TYPES).find((type) => fitting(type).length > 0)
  if (!kind) return choice
  if (choice.picked.has(section.id)) return withSection(choice, kind, section.id, [])
  const room = kind === 'training' ? AppConfig.NEW_WORDS_HARD_LIMIT - wordsOfChoice(choice).length : Infinity
  return withSection(choice, kind, section.id, fitting(kind).slice(0, Math.max(0, room)))
}

/** Whether a word's box takes no tap. */
export function isClosed(choice: WordChoice, word: WordModel): boolean {
  if (!choice.kind || isPicked(choice, word)) return false
  return kindOf(word) !== choice.kind || wordsOfChoice(choice).length >= AppConfig.NEW_WORDS_HARD_LIMIT
}

/** How a subtopic's box looks: undefined when it has nothing to pick. */
export function sectionBox(choice: WordChoice, section: WordSection): 'all' | 'some' | 'none' | undefined {
  const own = choice.picked.get(section.id)?.length ?? 0
  const fitting = section.data.filter((word) => !choice.kind || kindOf(word) === choice.kind).length
  if (own > 0) return own >= fitting ? 'all' : 'some'
  const isFull = choice.kind === 'training' && wordsOfChoice(choice).length >= AppConfig.NEW_WORDS_HARD_LIMIT
  return fitting > 0 && !isFull ? 'none' : undefined
}
