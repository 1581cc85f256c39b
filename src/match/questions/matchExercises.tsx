import type { ComponentType } from 'react'
import { DragAndDropWordParts } from './DragAndDropWordParts'
import type { MatchExerciseContract } from './MatchExerciseContract'
import { type MatchExerciseType, MATCH_EXERCISE_TYPES as TYPES } from './matchExerciseTypes'
import {
  MultipleChoiceAudioChooseImage,
  MultipleChoiceAudioChooseWord,
  MultipleChoiceImageChooseWord,
  MultipleChoiceTranslationChooseWord,
  MultipleChoiceWordChooseImage,
  MultipleChoiceWordChooseTranslation,
} from './multipleChoice'

export const matchExercises: Record<MatchExerciseType, ComponentType<MatchExerciseContract>> = {
  [TYPES.MC_WORD_CHOOSE_IMAGE]: MultipleChoiceWordChooseImage,
  [TYPES.MC_IMAGE_CHOOSE_WORD]: MultipleChoiceImageChooseWord,
  [TYPES.MC_AUDIO_CHOOSE_IMAGE]: MultipleChoiceAudioChooseImage,
  [TYPES.MC_AUDIO_CHOOSE_WORD]: MultipleChoiceAudioChooseWord,
  [TYPES.DRAG_N_DROP_WORD_PARTS]: (props) => <DragAndDropWordParts {...props} mode="origin" />,
  [TYPES.DRAG_N_DROP_WORD_PARTS_TRANSLATION]: (props) => <DragAndDropWordParts {...props} mode="translated" />,
  [TYPES.MC_WORD_CHOOSE_TRANSLATION]: MultipleChoiceWordChooseTranslation,
  [TYPES.MC_TRANSLATION_CHOOSE_WORD]: MultipleChoiceTranslationChooseWord,
}
