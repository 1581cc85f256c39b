import { useState } from 'react'
import { useNewView } from '#/ui/secondTap'

/** The progress at each stage, from 0 to 1. */
export const PROGRESS = {
  LANGUAGES: 0.25,
  DISPLAY_LANGUAGE: 0.25,
  PROFILE: 0.5,
  LANGUAGE_TEST_INFO: 0.75,
  LANGUAGE_TEST: 0.8,
  COURSE: 0.9,
  OTHER_APP: 0.975,
  CONTENT_LOADING: 1,
}
export type Stage = keyof typeof PROGRESS

const AFTER_CHOICE: Stage[] = ['LANGUAGE_TEST', 'COURSE', 'CONTENT_LOADING']

/** The stages so far, for the way back. Going back from the first one calls `leave`. */
export function useStages(leave: () => void, beginning: Stage[] = ['LANGUAGES']) {
  const [stages, setStages] = useState(beginning)
  const stage = stages.at(-1)
  useNewView(stage)
  return {
    stage,
    isFirst: stages.length <= 1,
    goTo: (next: Stage) => setStages((before) => [...before, next]),
    /** Going back skips the present one. */
    replaceBy: (next: Stage) => setStages((before) => [...before.slice(0, -1), next]),
    /** Call it after a course couldn't be loaded. Going back then skips that course, and the test. */
    pickAnotherCourse: () =>
      setStages((before) => [...before.filter((each) => !AFTER_CHOICE.includes(each)), 'COURSE']),
    back() {
      // The page with the other app is a way out.
      if (stages.length <= 1 || stage === 'OTHER_APP') leave()
      else setStages(stages.slice(0, -1))
    },
  }
}

export type Stages = ReturnType<typeof useStages>
