import type { NextWords } from '#/training/topics/nextWords'

type Step =
  | 'lesson'
  | 'repeat topic'
  | 'ask for other repetitions'
  | 'ask what to repeat'
  | 'topic finished'
  | 'great work'
  | 'new words'

/** What the start button of a topic does, by its due words, those of the whole course, and what comes next. */
export function decideStart(
  dueWords: number,
  dueWordsAllTopics: number,
  next: Pick<NextWords, 'isMultimedia' | 'useWordsFromPreviousSubtopic' | 'newWordsOtherTopic' | 'wordsForTraining'>,
): Step {
  if (next.isMultimedia && dueWords === 0) return 'lesson'
  if (dueWords > 0) return dueWordsAllTopics > dueWords ? 'ask what to repeat' : 'repeat topic'
  if (dueWordsAllTopics > 0) return 'ask for other repetitions'
  if (next.useWordsFromPreviousSubtopic) return 'topic finished'
  return next.newWordsOtherTopic || next.wordsForTraining.length > 0 ? 'new words' : 'great work'
}
