import { AppConfig } from '#/core/AppConfig'
import { ErrorConstants } from '#/core/ErrorConstants'
import { ErrorModel } from '#/core/ErrorModel'
import { ERROR_IDS } from '#/core/errorIds'
import type { WordModel } from '#/core/records/WordModel'
import type { ChosenWords } from '#/storage/wordSelection'
import { TopicsHelper } from '../topics/SubtopicsHelper'
import type { CourseSubtopic } from '../topics/subtopic'
import { courseOf, isLinear, type Session } from './Session'

/** The next part of a selection, cut so that no round has fewer than three words. */
function takeChunk(words: readonly WordModel[]): [chunk: readonly WordModel[], rest: readonly WordModel[]] {
  const { length } = words
  const size = length <= 5 || length > 8 ? 5 : Math.ceil(length / 2)
  return [words.slice(0, size), words.slice(size)]
}

/**
 * What the next round trains: first the words that the session was opened with, then what is due, unless it is little, then
 * the next new words of the course, else what its schedule says. It can also come out that a lesson is next, or that nothing
 * is left for today.
 */
export async function chooseWords(
  session: Session,
): Promise<ChosenWords | { lesson: CourseSubtopic } | 'nothing left'> {
  const { store, database, topic, outcome, personalCourse, jumpToSubtopic } = session
  const { userId, language, title, key } = courseOf(session)
  const linearCourse = isLinear(session)
  const followsSchedule = outcome.showSubtopicUnlocked || jumpToSubtopic || linearCourse
  const unlocked = outcome.showSubtopicUnlocked ? outcome.unlockedSubtopic : undefined
  let subtopic = unlocked?.words ? unlocked : session.subtopic

  // In courses without subtopics, the schedule mixes old and new words by itself.
  let repeatsDueWords = !personalCourse && !linearCourse && Date.now() >= session.newWordsUntil
  if (repeatsDueWords) {
    const dueWords = await database.getRepetitionCount(userId, language, title, topic)
    // A few due words, as there are on most days, wait for one round of new ones.
    const takesFew = session.wantsRepetitions || session.isNewSet
    repeatsDueWords = dueWords >= (takesFew ? 1 : AppConfig.NEW_WORD_SET_THRESHOLD_AVAILABLE_WORDS[0])
    if (dueWords === 0) {
      session.newWordsUntil = Date.now() + AppConfig.WAITING_PERIOD_NEW_WORDS
      session.topic = ''
    }
  }

  let words: readonly WordModel[] = []
  let repeatsCourse = false
  session.chunkSize = 0
  if (session.selectedWords.length > 0) {
    ;[words, session.selectedWords] = takeChunk(session.selectedWords)
    session.chunkSize = words.length
  } else if (!repeatsDueWords && !personalCourse) {
    const subtopics = session.allSubtopics.filter(({ id }) => !session.openedLessons.has(id))
    // Pass locks while there is nothing to repeat before them.
    const passLocked = !(await database.getRepetitionCount(userId, language, title))
    const next = await TopicsHelper.getNextWordsForTraining(subtopics, userId, key, store.logger, passLocked)
    const isElsewhere = session.subtopic.name.default !== next.currSubtopic.name.default
    if (next.isMultimedia && !(jumpToSubtopic && isElsewhere)) {
      session.subtopic = next.currSubtopic
      return { lesson: next.currSubtopic }
    }
    words = next.wordsForTraining
    if (words.length > 0 && !outcome.showSubtopicUnlocked && !jumpToSubtopic) subtopic = next.currSubtopic
    // Nothing new is open. Without subtopics, that isn't known yet.
    repeatsCourse = words.length === 0 && subtopics.length > 0 && !followsSchedule
  }

  session.subtopic = subtopic
  session.jumpToSubtopic = false
  const chosen = followsSchedule ? [] : [...words]
  // Due words may lie anywhere: a round of repetitions keeps to no subtopic.
  const onlyRepetitions = (repeatsDueWords && !followsSchedule) || repeatsCourse
  const restriction = onlyRepetitions || linearCourse ? '' : subtopic.name.default
  try {
    return await database.getWordsForPractice(
      userId,
      language,
      title,
      onlyRepetitions,
      repeatsCourse ? '' : topic,
      restriction,
      null,
      chosen,
    )
  } catch (error) {
    const isEmpty = error instanceof ErrorModel && error.getCode() === ErrorConstants.GAME_LOGIC.NO_MORE_WORDS.Code
    if (!isEmpty) throw error
    // All words of the wanted subtopic may be switched off: then the course goes on.
    if (jumpToSubtopic) return chooseWords(session)
    store.logger.logWarning(error, ERROR_IDS.ONBOARDINGTRAINING_LOAD_CONTENT_02)
    return 'nothing left'
  }
}
