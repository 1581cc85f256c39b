import type { ComponentType } from 'react'
import { AppConfig } from '#/core/AppConfig'
import { LESSON_WORD_TYPES } from '#/core/records/lessons'
import type { ChoiceProps, HintProps } from './cards/ExerciseContract'
import { MonoLingualMCAudioChooseImage } from './choosing/MonoLingualMCAudioChooseImage'
import { MonoLingualMCImageChooseWord } from './choosing/MonoLingualMCImageChooseWord'
import { MonoLingualMCWordChooseImage } from './choosing/MonoLingualMCWordChooseImage'
import { MultipleChoiceAudioChooseImage } from './choosing/MultipleChoiceAudioChooseImage'
import { MultipleChoiceAudioChooseWord } from './choosing/MultipleChoiceAudioChooseWord'
import { MultipleChoiceImageChooseSound } from './choosing/MultipleChoiceImageChooseSound'
import { MultipleChoiceImageChooseWord } from './choosing/MultipleChoiceImageChooseWord'
import { MultipleChoiceTranslationChooseWord } from './choosing/MultipleChoiceTranslationChooseWord'
import { MultipleChoiceWordChooseImage } from './choosing/MultipleChoiceWordChooseImage'
import { MultipleChoiceWordChooseTranslation } from './choosing/MultipleChoiceWordChooseTranslation'
import { DragAndDropMatch } from './dragging/DragAndDropMatch'
import { DragAndDropMatchMonolingual } from './dragging/DragAndDropMatchMonolingual'
import { DragAndDropWordParts } from './dragging/DragAndDropWordParts'
import { EXERCISE_TYPES, type ExerciseType } from './exerciseTypes'
import { Introduction } from './introduction/Introduction'
import { IntroductionMonolingual } from './introduction/IntroductionMonolingual'
import { MonoLingualImageAudioMemory } from './memory/MonoLingualImageAudioMemory'
import { MonoLingualImageTextMemory } from './memory/MonoLingualImageTextMemory'
import { TranslationAudio } from './writing/TranslationAudio'
import { TranslationImage } from './writing/TranslationImage'
import { TranslationImageAudio } from './writing/TranslationImageAudio'
import { TranslationSentence } from './writing/TranslationSentence'
import { WriteWord } from './writing/WriteWord'
import { WriteWordMonolingualAudioAndImage } from './writing/WriteWordMonolingualAudioAndImage'
import { WriteWordMonolingualWordAndImage } from './writing/WriteWordMonolingualWordAndImage'
import { WriteWordSentenceMonolingualAudioImage } from './writing/WriteWordSentenceMonolingualAudioImage'

/** What a host gives to every exercise. Each one ignores what it has no use for. */
export interface HostProps extends ChoiceProps, HintProps {
  /** The course's, by its long name. */
  targetLanguage: string
}

const T = EXERCISE_TYPES

/** Every host loads this table by `import()`: it brings all exercises with it. */
export const EXERCISES: Record<ExerciseType, ComponentType<HostProps>> = {
  [T.INTRODUCTION]: Introduction,
  [T.MC_WORD_CHOOSE_IMAGE]: MultipleChoiceWordChooseImage,
  [T.MC_IMAGE_CHOOSE_WORD]: MultipleChoiceImageChooseWord,
  [T.MC_AUDIO_CHOOSE_IMAGE]: MultipleChoiceAudioChooseImage,
  [T.MC_IMAGE_CHOOSE_AUDIO]: MultipleChoiceImageChooseSound,
  [T.MC_AUDIO_CHOOSE_WORD]: MultipleChoiceAudioChooseWord,
  [T.DRAG_AND_DROP]: DragAndDropMatch,
  [T.TRANSLATION_AUDIO]: TranslationAudio,
  [T.TRANSLATION_IMAGE_AUDIO]: TranslationImageAudio,
  [T.TRANSLATION_IMAGE]: TranslationImage,
  [T.TRANSLATION_SENTENCE]: TranslationSentence,
  [T.DRAG_N_DROP_WORD_PARTS]: (props) => <DragAndDropWordParts {...props} mode="origin" />,
  [T.DRAG_N_DROP_WORD_PARTS_TRANSLATION]: (props) => <DragAndDropWordParts {...props} mode="translated" />,
  [T.MC_TRANSLATION_CHOOSE_WORD]: MultipleChoiceTranslationChooseWord,
  [T.MC_WORD_CHOOSE_TRANSLATION]: MultipleChoiceWordChooseTranslation,
  [T.WRITE_WORD]: WriteWord,
  [T.MC_AUDIO_CHOOSE_IMAGE_MONOLINGUAL]: MonoLingualMCAudioChooseImage,
  [T.INTRODUCTION_MONOLINGUAL]: IntroductionMonolingual,
  [T.MC_WORD_CHOOSE_IMAGE_MONOLINGUAL]: MonoLingualMCWordChooseImage,
  [T.MC_IMAGE_CHOOSE_WORD_MONOLINGUAL]: MonoLingualMCImageChooseWord,
  [T.DRAG_AND_DROP_IMAGE_WORD_MONOLINGUAL]: DragAndDropMatchMonolingual,
  [T.WRITE_WORD_IMAGE_WORD_MONOLINGUAL]: WriteWordMonolingualWordAndImage,
  [T.WRITE_WORD_IMAGE_AUDIO_MONOLINGUAL]: WriteWordMonolingualAudioAndImage,
  [T.WRITE_WORD_SENTENCE_IMAGE_AUDIO_MONOLINGUAL]: WriteWordSentenceMonolingualAudioImage,
  [T.MEMORY_AUDIO_IMAGE_MONOLINGUAL]: MonoLingualImageAudioMemory,
  [T.MEMORY_WORD_IMAGE_MONOLINGUAL]: MonoLingualImageTextMemory,
}

/** The exercise of a lesson's item; undefined for its questions, which the lessons show by themselves. */
export function lessonExercise(id: string): ComponentType<HostProps> | undefined {
  if (id === 'NEW_INTRODUCTION') return FirstLook
  const type = LESSON_WORD_TYPES.find((name) => name === id)
  return type && EXERCISES[T[type]]
}

const FirstLook = (props: HostProps) => <MultipleChoiceWordChooseImage {...props} isIntroduction />

/** In a lesson one answer ends an exercise, and only dragging words onto pictures needs no hint. */
export const LESSON_MODE = {
  hideMicro: true,
  noFlipping: true,
  timeoutWhenWrong: AppConfig.DUZUDUVER_TIMEOUT_WHEN_WRONG,
  hints: ['DragAndDropMatch'],
  saveHintToDB() {},
} satisfies Partial<HostProps>
