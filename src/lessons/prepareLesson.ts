import type { ComponentType } from 'react'
import type { Logger } from '#/core/Logger'
import { LESSON_EXERCISE_TYPES, type SubtopicExercise } from '#/core/records/lessons'
import type { HostProps } from '#/exercises/exercises'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { validateExercises } from './lessonItems'

/** Brings together what a lesson of exercises is played with. `course` is the one whose words it uses. */
export async function prepareLesson(logger: Logger, lesson: SubtopicExercise, course: string, isSilent: boolean) {
  const content = lesson.content ?? []
  const ids = content.flatMap(({ word }) => (word ? Number(word) : []))
  const words = ids.length > 0 ? await new LocalDatabaseService(logger).getWordsForLanguageTitle(course, ids) : []
  const { lessonExercise, LESSON_MODE } = await import('#/exercises/exercises')
  const { MultipleChoiceQuestionChooseAnswer } = await import('./MultipleChoiceQuestionChooseAnswer')
  return {
    exercises: await validateExercises(content, words, isSilent),
    mode: LESSON_MODE,
    find: (type: string): ComponentType<HostProps> | undefined =>
      type === LESSON_EXERCISE_TYPES.MC_QUESTION_CHOOSE_ANSWER
        ? MultipleChoiceQuestionChooseAnswer
        : lessonExercise(type),
  }
}

export type PreparedLesson = Awaited<ReturnType<typeof prepareLesson>>
