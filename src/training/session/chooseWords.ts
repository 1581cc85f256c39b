import { AppConfig } from '#/core/AppConfig'
import { ErrorConstants } from '#/core/ErrorConstants'
import { ErrorModel } from '#/core/ErrorModel'
import { ERROR_IDS } from '#/core/errorIds'
import type { WordModel } from '#/core/records/WordModel'
import { TopicsHelper } from '../topics/SubtopicsHelper'
import type { CourseSubtopic } from '../topics/subtopic'
import { courseOf, isLinear, type Session, type WordRound } from './Session'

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

/**
 * Chooses what the next round trains: the first of these that there is.
 * - words that the session was opened with
 * - due words, if enough are due
 * - the course's next new words, or the lesson before them
 * - words that `getWordsForPractice` chooses
 *
 * In a course without subtopics, and in a subtopic that the user has chosen or just unlocked, the words always come from
 * `getWordsForPractice`.
 */
export async function chooseWords(session: Session): Promise<WordRound | { lesson: CourseSubtopic } | 'nothing left'> {
  const { store, database, topic, outcome, personalCourse, jumpToSubtopic } = session
  const { userId, language, title, key } = courseOf(session)
  const linearCourse = isLinear(session)
  const isSubtopicGiven = outcome.showSubtopicUnlocked || jumpToSubtopic
  const usesPracticeWords = isSubtopicGiven || linearCourse
  const unlocked = outcome.showSubtopicUnlocked ? outcome.subtopic : undefined
  // The unlocked subtopic may be a lesson, which has no words.
  let subtopic = unlocked?.words ? unlocked : session.subtopic

  let repeatsDueWords = false
  if (!personalCourse && !linearCourse && Date.now() >= session.newWordsUntil) {
    const dueCount = await database.getRepetitionCount(userId, language, title, topic)
    repeatsDueWords = areEnoughDue(session, dueCount)
    if (dueCount === 0) {
      session.newWordsUntil = Date.now() + AppConfig.WAITING_PERIOD_NEW_WORDS
      // For later rounds. This one still uses `topic`.
      session.topic = ''
    }
  }

  let words: readonly WordModel[] = []
  let hasNothingNew = false
  let chunkSize = 0
  if (session.selectedWords.length > 0) {
    ;[words, session.selectedWords] = takeChunk(session.selectedWords)
    chunkSize = words.length
  } else if (!repeatsDueWords && !personalCourse) {
    const subtopics = session.allSubtopics.filter(({ id }) => !session.openedLessons.has(id))
    // Users unlock subtopics by repeating due words. If none are due, don't let locked subtopics stop them.
    const ignoresLocks = !(await database.getRepetitionCount(userId, language, title))
    const next = await TopicsHelper.getNextWordsForTraining(subtopics, userId, key, store.logger, ignoresLocks)
    const hasChosenOther = jumpToSubtopic && session.subtopic.name.default !== next.currSubtopic.name.default
    if (next.isMultimedia && !hasChosenOther) {
      session.subtopic = next.currSubtopic
      return { lesson: next.currSubtopic }
    }
    words = next.wordsForTraining
    if (words.length > 0 && !isSubtopicGiven) subtopic = next.currSubtopic
    hasNothingNew = words.length === 0 && subtopics.length > 0 && !usesPracticeWords
  }

  session.subtopic = subtopic
  session.jumpToSubtopic = false
  const chosen = usesPracticeWords ? [] : [...words]
  const onlyRepetitions = (repeatsDueWords && !usesPracticeWords) || hasNothingNew
  // Repetitions come from all subtopics.
  const wantedSubtopic = onlyRepetitions || linearCourse ? '' : subtopic.name.default
  try {
    // Adds translations and phases to the `chosen` words. Only if there are none does it choose words itself.
    const round = await database.getWordsForPractice(
      userId,
      language,
      title,
      onlyRepetitions,
      hasNothingNew ? '' : topic,
      wantedSubtopic,
      null,
      chosen,
    )
    return { ...round, chunkSize }
  } catch (error) {
    const isEmpty = error instanceof ErrorModel && error.getCode() === ErrorConstants.GAME_LOGIC.NO_MORE_WORDS.Code
    if (!isEmpty) throw error
    // All words of the subtopic that the user has chosen may be switched off: then the course goes on.
    if (jumpToSubtopic) return chooseWords(session)
    store.logger.logWarning(error, ERROR_IDS.ONBOARDINGTRAINING_LOAD_CONTENT_02)
    return 'nothing left'
  }
}
