import { AppConfig } from '#/core/AppConfig'
import { ErrorConstants } from '#/core/ErrorConstants'
import { ErrorModel } from '#/core/ErrorModel'
import { ERROR_IDS } from '#/core/errorIds'
import type { WordModel } from '#/core/records/WordModel'
import type { ChosenWords } from '#/storage/wordSelection'
import { TopicsHelper } from '../topics/SubtopicsHelper'
import type { CourseSubtopic } from '../topics/subtopic'
import { courseOf, isLinear, type Session } from './Session'

/** Splits off the words of the next round: five, or half of the last six to eight, so that one or two are never left. */
function takeChunk(words: readonly WordModel[]): [chunk: readonly WordModel[], rest: readonly WordModel[]] {
  const { length } = words
  const size = length <= 5 || length > 8 ? 5 : Math.ceil(length / 2)
  return [words.slice(0, size), words.slice(size)]
}

/** Whether the next round repeats due words. If there are none, new words come for the next hour. */
async function isTimeToRepeat(session: Session): Promise<boolean> {
  const { database, personalCourse, topic, newWordsUntil } = session
  const { userId, language, title } = courseOf(session)
  // In courses without subtopics, the schedule mixes old and new words by itself.
  if (personalCourse || isLinear(session) || Date.now() < newWordsUntil) return false
  const dueWords = await database.getRepetitionCount(userId, language, title, topic)
  if (dueWords === 0) {
    session.newWordsUntil = Date.now() + AppConfig.WAITING_PERIOD_NEW_WORDS
    // From the next round on: this one still keeps to the topic.
    session.topic = ''
  }
  // On most days, a few words are due. They wait until after a round of new ones, unless the user wants to repeat.
  const takesFew = session.wantsRepetitions || session.isNewSet
  return dueWords >= (takesFew ? 1 : AppConfig.NEW_WORD_SET_THRESHOLD_AVAILABLE_WORDS[0])
}

/**
 * Chooses what the next round trains, the first of these that there is:
 * - some of the words that the session was opened with
 * - due words, unless these are few
 * - the course's next new words, or the lesson before them
 * - what the schedule says, `getWordsForPractice`
 *
 * In a linear course, and in a subtopic that the user has chosen or just unlocked, the schedule chooses all words.
 */
export async function chooseWords(
  session: Session,
): Promise<ChosenWords | { lesson: CourseSubtopic } | 'nothing left'> {
  const { store, database, topic, outcome, personalCourse, jumpToSubtopic } = session
  const { userId, language, title, key } = courseOf(session)
  const linearCourse = isLinear(session)
  const followsSchedule = outcome.showSubtopicUnlocked || jumpToSubtopic || linearCourse
  const unlocked = outcome.showSubtopicUnlocked ? outcome.unlockedSubtopic : undefined
  // A lesson has no words.
  let subtopic = unlocked?.words ? unlocked : session.subtopic

  const repeatsDueWords = await isTimeToRepeat(session)
  let words: readonly WordModel[] = []
  let hasNothingNew = false
  session.chunkSize = 0
  if (session.selectedWords.length > 0) {
    ;[words, session.selectedWords] = takeChunk(session.selectedWords)
    session.chunkSize = words.length
  } else if (!repeatsDueWords && !personalCourse) {
    const subtopics = session.allSubtopics.filter(({ id }) => !session.openedLessons.has(id))
    // Repeating words opens locked subtopics. If no word is due, look for new ones behind the locked subtopics.
    const passLocked = !(await database.getRepetitionCount(userId, language, title))
    const next = await TopicsHelper.getNextWordsForTraining(subtopics, userId, key, store.logger, passLocked)
    const isElsewhere = session.subtopic.name.default !== next.currSubtopic.name.default
    // If the user has chosen a subtopic, lessons of others don't come first.
    if (next.isMultimedia && !(jumpToSubtopic && isElsewhere)) {
      session.subtopic = next.currSubtopic
      return { lesson: next.currSubtopic }
    }
    words = next.wordsForTraining
    if (words.length > 0 && !outcome.showSubtopicUnlocked && !jumpToSubtopic) subtopic = next.currSubtopic
    // Without subtopics, only the schedule knows whether there is anything new.
    hasNothingNew = words.length === 0 && subtopics.length > 0 && !followsSchedule
  }

  session.subtopic = subtopic
  session.jumpToSubtopic = false
  const chosen = followsSchedule ? [] : [...words]
  const onlyRepetitions = (repeatsDueWords && !followsSchedule) || hasNothingNew
  // Repetitions come from all subtopics.
  const wantedSubtopic = onlyRepetitions || linearCourse ? '' : subtopic.name.default
  try {
    return await database.getWordsForPractice(
      userId,
      language,
      title,
      onlyRepetitions,
      hasNothingNew ? '' : topic,
      wantedSubtopic,
      null,
      chosen,
    )
  } catch (error) {
    const isEmpty = error instanceof ErrorModel && error.getCode() === ErrorConstants.GAME_LOGIC.NO_MORE_WORDS.Code
    if (!isEmpty) throw error
    // All words of the subtopic that the user has chosen may be switched off: then the course goes on.
    if (jumpToSubtopic) return chooseWords(session)
    store.logger.logWarning(error, ERROR_IDS.ONBOARDINGTRAINING_LOAD_CONTENT_02)
    return 'nothing left'
  }
}
