import type { Fields } from '../local-cloud/documentValues'
import type { LessonItem, SubtopicExercise } from '../src/core/records/lessons'

const itemsOf = ({ exercise }: Fields): LessonItem[] => (exercise as SubtopicExercise | undefined)?.content ?? []

/** The numbers of the words that a lesson of exercises asks for. */
export const wordsOfLesson = (subtopic: Fields): string[] =>
  itemsOf(subtopic).flatMap(({ word }) => (word ? `${Number(word)}` : []))

/** Devices leave out what asks for a word that the course doesn't have, and open no lesson that is empty then. */
export const isEmptyLesson = (subtopic: Fields, words: ReadonlySet<string>): boolean =>
  Boolean(subtopic.exercise) &&
  !itemsOf(subtopic).some(({ word, question }) => (word ? words.has(`${Number(word)}`) : question))
