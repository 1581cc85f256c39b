import { useState } from 'react'
import { useSelector } from 'react-redux'
import { ERROR_IDS } from '#/core/errorIds'
import { isSameCourse } from '#/core/isSameCourse'
import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import type { WordModel } from '#/core/records/WordModel'
import type { AppState } from '#/core/state/stateContainer'
import { useStore } from '#/core/useStore'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { localized } from '#/texts/localized'
import type { CourseSubtopic } from '#/training/topics/subtopic'
import { useLoaded } from '#/ui/useLoaded'
import type { WordSection } from './wordChoice'

const NONE: WordSection[] = []

/** The words of a topic's open subtopics, with the learner's progress, and the switch for them. */
export function useTopicWords(course: UserLanguageModel, allSubtopics: readonly CourseSubtopic[]) {
  const store = useStore()
  const { user, logger } = store
  // Another record of the course brings what another device has learnt.
  const record = useSelector(({ userCourses }: AppState) =>
    userCourses.userCourses.find((other) => isSameCourse(other, course)),
  )
  const [isSwitching, setIsSwitching] = useState(false)
  /** The list from before the learner's own change, which is shown no more. */
  const [outdated, setOutdated] = useState<WordSection[]>()

  const key = course.getLanguage() + course.getTitle()
  const readSections = async () => {
    const database = new LocalDatabaseService(logger)
    const open = allSubtopics.filter(({ words, locked }) => words && !locked).map((row) => ({ ...row }))
    await database.addSubtopicProgress(user.getId(), key, open)
    return Promise.all(
      open.map(async (row) => ({
        id: row.id,
        title: localized(row.name),
        progress: row.progress ?? 0,
        maxProgress: row.maxProgress ?? 0,
        data: await database.getWordsForSubtopic(row, user.getId()),
      })),
    )
  }
  const words = useLoaded(readSections, [allSubtopics, user, record], ERROR_IDS.TOPICGLOSSARY_LOAD_CONTENT_01)

  /** Switches words off or on for training; with `startsAnew` the learner begins them again. False when that failed. */
  async function setActivation(chosen: readonly WordModel[], isDeactivated: boolean, startsAnew = false) {
    setIsSwitching(true)
    try {
      const database = new LocalDatabaseService(logger)
      await database.setDeactivatedForWords(user.getId(), key, chosen, isDeactivated, startsAnew)
      void store.requestSync(user)
      // Words that are begun again lose their points, which the courses show.
      store.showCourses(user)
      setOutdated(words.value)
      words.retry()
      return true
    } catch (error) {
      logger.logWarning(error)
      return false
    } finally {
      setIsSwitching(false)
    }
  }

  // Progress from another device may come at any time: the list stays until it is read.
  const isLoading = isSwitching || (words.isLoading && words.value === outdated)
  return { sections: words.value ?? NONE, isLoading, setActivation }
}
