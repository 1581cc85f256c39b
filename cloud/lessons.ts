import type { Fields } from '../local-cloud/documentValues'
import { canBeAsked, type LessonItem, type SubtopicExercise } from '../src/core/records/lessons'

const itemsOf = ({ exercise }: Fields): LessonItem[] => (exercise as SubtopicExercise | undefined)?.content ?? []

/** The numbers of the words that a lesson of exercises asks for. */
export const wordsOfLesson = (subtopic: Fields): string[] =>
  itemsOf(subtopic).flatMap(({ word }) => (word ? `${Number(word)}` : []))

/** The places of its questions that devices leave out, from 1 on. */
export const findUnaskedQuestions = (subtopic: Fields): number[] =>
  itemsOf(subtopic).flatMap((item, index) => (item.word || canBeAsked(item, new Set()) ? [] : index + 1))

export const whyUnasked = 'which need three wrong answers ("distractors") and a "type" that the app knows'

interface Recorded {
  path?: Record<string, string>
  subtitlesPath?: Record<string, string>
}

/** What its film or its talk consists of, by the names in the cloud's storage. */
export const filesOfLesson = ({ video, audio }: Fields): string[] =>
  ([video, audio] as (Recorded | undefined)[]).flatMap((lesson) =>
    [lesson?.path, lesson?.subtitlesPath].flatMap((files) => Object.values(files ?? {})),
  )

/** Devices leave out what they can't ask, and open no lesson that is empty then. Tells why this one is. */
export function findEmptyLesson(subtopic: Fields, words: ReadonlySet<number>): string | false {
  const { words: listed, exercise, video, audio, article } = subtopic
  if (!(listed || exercise || video || audio || article)) return 'has neither "words" nor a lesson'
  if (article && !Array.isArray((article as Fields).content ?? []))
    return 'has an article without a list as its "content"'
  if (!exercise || itemsOf(subtopic).some((item) => canBeAsked(item, words))) return false
  const reasons = [
    wordsOfLesson(subtopic).length > 0 && 'its exercises ask for words that are gone',
    findUnaskedQuestions(subtopic).length > 0 && `no device shows its questions, ${whyUnasked}`,
  ]
  return `has nothing to play: ${reasons.filter(Boolean).join(', and ') || 'its exercise has no "content"'}`
}
