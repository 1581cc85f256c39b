import { useState } from 'react'
import { useSelector } from 'react-redux'
import { ERROR_IDS } from '#/core/errorIds'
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
export function useTopicWords(allSubtopics: readonly CourseSubtopic[]) {
  const store = useStore()
  const { user, logger } = store
  const course = useSelector((state: AppState) => state.userCourses.activeUserCourse)
  const language = course?.userLanguage
  const [isSwitching, setIsSwitching] = useState(false)

  const readSections = () => {
    const database = new LocalDatabaseService(logger)
    const open = allSubtopics.filter(({ words, locked }) => words && !locked)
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
  const words = useLoaded(readSections, [allSubtopics, user, course], ERROR_IDS.TOPICGLOSSARY_LOAD_CONTENT_01)

  /** Switches words off or on for training; with `startsAnew` the learner begins them again. False when that failed. */
  async function setActivation(chosen: readonly WordModel[], isDeactivated: boolean, startsAnew = false) {
    const key = `${language?.getLanguage()}${language?.getTitle()}`
    setIsSwitching(true)
    try {
      const database = new LocalDatabaseService(logger)
      await database.setDeactivatedForWords(user.getId(), key, chosen, isDeactivated, startsAnew)
      void store.requestUpload(user)
      words.retry()
      return true
    } catch (error) {
      logger.logWarning(error)
      return false
    } finally {
      setIsSwitching(false)
    }
  }

  return { sections: words.value ?? NONE, isLoading: isSwitching || words.isLoading, setActivation }
}
