import type { ApplicationStore } from '#/core/ApplicationStore'
import { DataFunctions } from '#/core/DataFunctions'
import { ExerciseFunctions, meaningsOfWord } from '#/core/ExerciseFunctions'
import { ERROR_IDS } from '#/core/errorIds'
import type { MatchUserModel } from '#/core/records/MatchUserModel'
import type { WordModel } from '#/core/records/WordModel'
import { makeAnswerWords } from '#/storage/answerChoice'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'

export interface MatchQuestion {
  word: WordModel
  /** Shuffled, with the word itself. */
  possibleAnswers: WordModel[]
}

const QUESTIONS_OF_A_HALF = 50
const OTHER_ANSWERS = 3
/** Stands in the place of a translation when a word teaches a sound and has no meaning. */
const NO_MEANING = '-'

/** Other words that can't be taken for the asked one; those a letter away only when there are too few. */
function chooseOthers(asked: WordModel, words: readonly WordModel[]): WordModel[] {
  const hasMeaning = asked.getTranslation() !== NO_MEANING
  const others: WordModel[] = []
  const alike: WordModel[] = []
  const taken = [meaningsOfWord(asked)]
  for (const word of DataFunctions.shuffle([...words])) {
    if (others.length === OTHER_ANSWERS) break
    if (word.getId() === asked.getId() || (hasMeaning && word.getTranslation() === NO_MEANING)) continue
    const meanings = meaningsOfWord(word)
    if (taken.some((other) => ExerciseFunctions.canBeConfused(other, meanings))) continue
    taken.push(meanings)
    const distance = ExerciseFunctions.getLeveshteinDistance(asked.getWord(), word.getWord())
    if (distance > 1) others.push(word)
    else if (distance === 1) alike.push(word)
  }
  return [...others, ...alike].slice(0, OTHER_ANSWERS)
}

function chooseAnswers(asked: WordModel, words: readonly WordModel[]): WordModel[] {
  const distractors = asked.getDistractorArray().filter(Boolean)
  const others =
    distractors.length >= OTHER_ANSWERS
      ? makeAnswerWords(DataFunctions.shuffle([...distractors]).slice(0, OTHER_ANSWERS), asked)
      : chooseOthers(asked, words)
  return DataFunctions.shuffle([asked, ...others])
}

/** Questions for one half, each word once before any comes again. None without words. */
export function makeQuestions(words: readonly WordModel[]): MatchQuestion[] {
  const questions = DataFunctions.shuffle([...words])
    .slice(0, QUESTIONS_OF_A_HALF)
    .map((word) => ({ word, possibleAnswers: chooseAnswers(word, words) }))
  if (questions.length === 0) return []
  return Array.from({ length: QUESTIONS_OF_A_HALF }, (_, index) => questions[index % questions.length])
}

/** Questions from the course that the side plays in, or else from the first one that isn't of the user's own words. */
export async function loadQuestions(
  { user, logger }: ApplicationStore,
  side: MatchUserModel,
): Promise<MatchQuestion[]> {
  const database = new LocalDatabaseService(logger)
  const read = (language: string, title: string) =>
    database.getWordsForMatch(user.getId(), language, title).catch((error): WordModel[] => {
      logger.logWarning(error, ERROR_IDS.MATCH_PRELOAD_WORDS_01)
      return []
    })
  const words = await read(side.getLanguage(), side.getTitle())
  if (words.length > 0) return makeQuestions(words)
  const courses = await database.getUserLanguages(user)
  const course = courses.find((course) => course.getCleanedTitle() !== 'Personal')
  return course ? makeQuestions(await read(course.getLanguage(), course.getTitle())) : []
}
