import { DataFunctions } from '#/core/DataFunctions'
import { ExerciseFunctions, meaningsOfWord } from '#/core/ExerciseFunctions'
import { WordModel } from '#/core/records/WordModel'
import type { MatchQuestion } from '#/match/questionSet'
import type { LanguageTestModel } from './LanguageTestModel'
import { findWordList } from './LanguageTestWordLists'

const DISTRACTORS = 3

const areAlike = (one: WordModel, other: WordModel) =>
  ExerciseFunctions.getLeveshteinDistance(one.getWord(), other.getWord()) <= 1

/** Answers that can all be told apart; where there are too few, also those that differ by a letter only. */
function chooseAnswers(asked: WordModel, others: WordModel[]): WordModel[] {
  const answers = [asked]
  DataFunctions.shuffle(others)
  const take = (fits: (word: WordModel) => boolean) => {
    for (const word of others) if (answers.length <= DISTRACTORS && fits(word)) answers.push(word)
  }
  take((word) => !answers.some((answer) => areAlike(answer, word)))
  take((word) => !answers.some((answer) => answer.getWord() === word.getWord()))
  return DataFunctions.shuffle(answers)
}

/** Asks the whole list in its order, and then once more with other answers to choose from. */
export function makeQuestions(words: readonly WordModel[]): MatchQuestion[] {
  const meanings = words.map(meaningsOfWord)
  const ask = (word: WordModel, index: number) => {
    const others = words.filter((_, other) => !ExerciseFunctions.canBeConfused(meanings[index], meanings[other]))
    return { word, possibleAnswers: chooseAnswers(word, others) }
  }
  return [...words.map(ask), ...words.map(ask)]
}

/** The questions of a test in the learner's language, none when the app has no list for it. */
export async function loadQuestions(test: LanguageTestModel, locale: string): Promise<MatchQuestion[]> {
  const rows = await findWordList(test.getKey())?.()
  if (!rows) return []
  const inFolder = (file: string) => file && `/${test.getLanguage()}/${test.getTitle()}/${file}`
  const words = WordModel.createFromObjectMultiple(rows, locale)
  for (const word of words) {
    word._setSoundfile(inFolder(word.getSoundfile()))
    word._setSoundfileSentence(inFolder(word.getSoundfileSentence()))
    word._setPicture(inFolder(word.getPicture()))
  }
  return makeQuestions(words)
}
