import type { RefObject } from 'react'
import type { ApplicationStore } from '#/core/ApplicationStore'
import type { ActiveCourse } from '#/core/state/actions'
import { TrainingOrigins } from '#/training/TrainingSessionParams'
import type { NextWords } from '#/training/topics/nextWords'
import { SubtopicsHelper } from '#/training/topics/SubtopicsHelper'
import { type CourseSubtopic, isLesson } from '#/training/topics/subtopic'
import { decideStart } from './startDecision'
import {
  askForOtherRepetitions,
  askWhatToRepeat,
  showContentMissing,
  showDownloadUnfinished,
  showGreatWork,
  showLockedSubtopic,
  showTopicFinished,
} from './startPopups'
import type { HomeNavigation } from './useOverview'

const parent = TrainingOrigins.SUBTOPICS_OVERVIEW

interface Overview {
  store: ApplicationStore
  navigation: HomeNavigation
  course?: ActiveCourse
  /** By its default name; empty in a course without topics. */
  topic: string
  topicId?: string
  /** The course has no subtopics. */
  isLinear: boolean
  subtopics: CourseSubtopic[]
  dueWords: number
  dueWordsAllTopics: number
  /** Looked up while the list is on show already. */
  next: RefObject<Promise<NextWords | undefined>>
  onLeave: () => void
}

interface TrainingOptions {
  /** Only due words, of this topic or of the whole course. */
  repeats?: 'topic' | 'course'
  skipIntroScreen?: boolean
}

/** Where the buttons and rows of a list of subtopics lead. */
export function waysIntoTraining(overview: Overview) {
  const { store, navigation, course, topic, topicId, isLinear, subtopics, dueWords, dueWordsAllTopics, next } = overview

  const language = course?.userLanguage

  async function train({ repeats, skipIntroScreen = false }: TrainingOptions = {}) {
    overview.onLeave()
    const found = await next.current
    if (isLinear) return navigation.navigate('TrainingSessionManager', { language, parent })
    navigation.navigate('TrainingSessionManager', {
      ...{ language, skipIntroScreen, subtopic: found?.currSubtopic.name, parent, onlyRepetitions: !!repeats },
      ...(!repeats && { selectedWords: found?.wordsForTraining }),
      ...(repeats === 'topic' && { topic }),
    })
  }
  const openLesson = (multimediaSubtopic: CourseSubtopic) =>
    navigation.navigate('TrainingSessionManager', { language, multimediaSubtopic, parent })

  /** What the start button does. */
  async function start() {
    if (isLinear) return train()
    const found = await next.current
    if (!found) return navigation.navigate('TrainingSessionManager', { language, parent, onlyRepetitions: true })
    const { currSubtopic, wordsForTraining } = found
    const repeatTopic = () => train({ repeats: 'topic' })
    const repeatCourse = () => train({ repeats: 'course' })
    const actions: Record<ReturnType<typeof decideStart>, () => unknown> = {
      lesson: () => openLesson(currSubtopic),
      'repeat topic': repeatTopic,
      'ask for other repetitions': () =>
        askForOtherRepetitions(navigation, dueWordsAllTopics, { repeatCourse, learnNewWords: () => train() }),
      'ask what to repeat': () =>
        askWhatToRepeat(navigation, { topic: dueWords, course: dueWordsAllTopics }, { repeatCourse, repeatTopic }),
      'topic finished': () =>
        showTopicFinished(navigation, currSubtopic, wordsForTraining, () => void train({ skipIntroScreen: true })),
      'great work': () => showGreatWork(navigation, store, () => void train()),
      'new words': async () =>
        language && (await SubtopicsHelper.isDownloadUnfinished(store.logger, language, wordsForTraining))
          ? showDownloadUnfinished(navigation)
          : train(),
    }
    await actions[decideStart(dueWords, dueWordsAllTopics, found)]()
  }

  function openSubtopic(subtopic: CourseSubtopic) {
    if (subtopic.locked)
      return showLockedSubtopic(navigation, subtopic, (reason) =>
        navigation.navigate('TrainingSessionManager', {
          language,
          subtopic: reason.name,
          multimediaSubtopic: isLesson(reason) ? reason : undefined,
          jumpToSubtopic: true,
          onlyRepetitions: false,
          parent,
        }),
      )
    if (isLesson(subtopic) && subtopic.maxProgress !== 0) return openLesson(subtopic)
    if (course && subtopic.words)
      return navigation.navigate('SubtopicGlossary', { course, subtopic, allSubtopics: subtopics, topicId })
    showContentMissing(navigation)
  }

  return { start, train, openSubtopic }
}
