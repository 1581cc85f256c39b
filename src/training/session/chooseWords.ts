import { AppConfig } from '#/core/AppConfig'
import { ErrorConstants } from '#/core/ErrorConstants'
import { ErrorModel } from '#/core/ErrorModel'
import { ERROR_IDS } from '#/core/errorIds'
import type { WordModel } from '#/core/records/WordModel'
import { TopicsHelper } from '../topics/SubtopicsHelper'
import { type CourseSubtopic, isLesson } from '../topics/subtopic'
import { courseOf, isLinear, type Plan, type Session, type WordRound } from './Session'

/** Splits off the words of the next round: five, or half of six to eight, so that the last round isn't tiny. */
function takeChunk(words: readonly WordModel[]): [chunk: readonly WordModel[], rest: readonly WordModel[]] {
  const { length } = words
  const size = length <= 5 || length > 8 ? 5 : Math.ceil(length / 2)
  return [words.slice(0, size), words.slice(size)]
}

/** Whether enough words are due for a round of repetitions. A few have to wait until after a round of new words. */
function areEnoughDue({ params, result }: Readonly<Session>, dueCount: number): boolean {
  const hadNewWords = !result.isRepetition
  const least = params.onlyRepetitions || hadNewWords ? 1 : AppConfig.NEW_WORD_SET_THRESHOLD_AVAILABLE_WORDS[0]
  return dueCount >= least
}

/** What the next round trains, and what is left to train after it. With neither a lesson nor words, all is learnt. */
export interface Choice {
  plan: Plan
  lesson?: CourseSubtopic
  round?: WordRound
  /** The words couldn't be read: the session ends in their subtopic. */
  error?: unknown
}

/**
 * Chooses what the next round trains: the first of these that there is.
 * - a lesson that was just unlocked
 * - words that the session was opened with
 * - due words, if enough are due
 * - the course's next new words, or the lesson before them
 * - words that `getWordsForPractice` chooses
 *
 * In a course without subtopics, and in a subtopic that the user has chosen or just unlocked, the words always come from
 * `getWordsForPractice`. A lesson that stands before an unlocked subtopic still comes first, unless enough words are due.
 */
export async function chooseWords(session: Readonly<Session>): Promise<Choice> {
  const { store, database, personalCourse, outcome, plan } = session
  const { topic, jumpToSubtopic } = plan
  const unlockedSubtopic = outcome.showSubtopicUnlocked ? outcome.subtopic : undefined
  if (unlockedSubtopic && isLesson(unlockedSubtopic)) return { plan, lesson: unlockedSubtopic }

  const { userId, language, title, key } = courseOf(session)
  const course = [userId, language, title] as const
  const linearCourse = isLinear(session)
  const isSubtopicGiven = !!unlockedSubtopic || jumpToSubtopic
  const usesPracticeWords = isSubtopicGiven || linearCourse
  const [chunk, selectedWords] = takeChunk(plan.selectedWords)
  const next: Plan = { ...plan, selectedWords, subtopic: unlockedSubtopic?.words ? unlockedSubtopic : plan.subtopic }

  let repeatsDueWords = false
  if (!personalCourse && !linearCourse && Date.now() >= plan.newWordsUntil) {
    const dueCount = await database.getRepetitionCount(...course, topic)
    repeatsDueWords = areEnoughDue(session, dueCount)
    if (dueCount === 0) {
      next.newWordsUntil = Date.now() + AppConfig.WAITING_PERIOD_NEW_WORDS
      next.topic = ''
    }
  }

  let words = chunk
  let hasNothingNew = false
  if (words.length === 0 && !repeatsDueWords && !personalCourse) {
    const subtopics = session.allSubtopics.filter(({ id }) => !session.openedLessons.has(id))
    // Users unlock subtopics by repeating due words. If none are due, don't let locked subtopics stop them.
    const ignoresLocks = !(await database.getRepetitionCount(...course))
    const found = await TopicsHelper.getNextWordsForTraining(subtopics, userId, key, store.logger, ignoresLocks)
    const { currSubtopic } = found
    const hasChosenOther = jumpToSubtopic && plan.subtopic.name.default !== currSubtopic.name.default
    if (found.isMultimedia && !hasChosenOther)
      return { plan: { ...next, subtopic: currSubtopic }, lesson: currSubtopic }
    words = found.wordsForTraining
    if (words.length > 0 && !isSubtopicGiven) next.subtopic = currSubtopic
    hasNothingNew = words.length === 0 && subtopics.length > 0 && !usesPracticeWords
  }

  next.jumpToSubtopic = false
  const chosen = usesPracticeWords ? [] : [...words]
  const onlyRepetitions = (repeatsDueWords && !usesPracticeWords) || hasNothingNew
  const ofTopic = hasNothingNew ? '' : topic
  // Repetitions come from all subtopics.
  const ofSubtopic = onlyRepetitions || linearCourse ? '' : next.subtopic.name.default
  try {
    // Adds translations and phases to the `chosen` words. Only if there are none does it choose words itself.
    const found = await database.getWordsForPractice(...course, onlyRepetitions, ofTopic, ofSubtopic, null, chosen)
    return { plan: next, round: { ...found, chunkSize: chunk.length } }
  } catch (error) {
    const isEmpty = error instanceof ErrorModel && error.getCode() === ErrorConstants.GAME_LOGIC.NO_MORE_WORDS.Code
    if (!isEmpty) return { plan: next, error }
    // All words of the subtopic that the user has chosen may be switched off: then the course goes on.
    if (jumpToSubtopic) return chooseWords({ ...session, plan: next })
    store.logger.logWarning(error, ERROR_IDS.ONBOARDINGTRAINING_LOAD_CONTENT_02)
    return { plan: next }
  }
}
