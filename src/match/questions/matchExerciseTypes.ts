import type { WordModel } from '#/core/records/WordModel'
import { isOnDevice } from '#/exercises/cards/wordFiles'
import type { MatchQuestion } from '../questionSet'

/** The exercises of matches. Trainings number theirs differently. */
export const MATCH_EXERCISE_TYPES = {
  MC_WORD_CHOOSE_IMAGE: 1,
  MC_IMAGE_CHOOSE_WORD: 2,
  MC_AUDIO_CHOOSE_IMAGE: 3,
  MC_AUDIO_CHOOSE_WORD: 4,
  DRAG_N_DROP_WORD_PARTS: 5,
  DRAG_N_DROP_WORD_PARTS_TRANSLATION: 6,
  MC_WORD_CHOOSE_TRANSLATION: 7,
  MC_TRANSLATION_CHOOSE_WORD: 8,
} as const
export type MatchExerciseType = (typeof MATCH_EXERCISE_TYPES)[keyof typeof MATCH_EXERCISE_TYPES]

const TYPES = MATCH_EXERCISE_TYPES
const ANSWERS = 4
/** Shorter words are put together from parts only when nothing else can be asked. */
const LONG_ENOUGH = 6

/** What is put together from parts. */
export const textOfParts = (word: WordModel): string => word.getWordTransliteration() || word.getWord()

const isThere = (path: string) => isOnDevice(path).catch(() => false)

/** The exercises that can ask for this word, by its texts and the files on the device. */
export async function getSuitableExerciseTypes({ word, possibleAnswers }: MatchQuestion, isSilent: boolean) {
  const types: MatchExerciseType[] = []
  const add = (type: MatchExerciseType, isSuitable: unknown) => isSuitable && types.push(type)
  const translation = word.getTranslation()
  const hasMeaning = translation !== '-'

  if (possibleAnswers.length >= ANSWERS) {
    const [picture, ...pictured] = await Promise.all(
      [word, ...possibleAnswers].map((option) => isThere(option.getPicture())),
    )
    const sound = !isSilent && (await isThere(word.getSoundfile()))
    const allPictures = pictured.every(Boolean)
    const allTranslated = hasMeaning && possibleAnswers.every((option) => option.getTranslation())
    const byPicture = picture && possibleAnswers.every((option) => option.getTranslationOrDefinition())
    add(TYPES.MC_WORD_CHOOSE_IMAGE, allTranslated && allPictures)
    add(TYPES.MC_WORD_CHOOSE_TRANSLATION, allTranslated && !allPictures)
    add(TYPES.MC_IMAGE_CHOOSE_WORD, byPicture)
    add(TYPES.MC_TRANSLATION_CHOOSE_WORD, !byPicture && hasMeaning && word.getTranslationOrDefinition())
    add(TYPES.MC_AUDIO_CHOOSE_IMAGE, sound && allPictures && allTranslated)
    add(TYPES.MC_AUDIO_CHOOSE_WORD, sound && picture)
  }
  const isLong = (translation || word.getWord()).length >= LONG_ENOUGH
  const parts = translation ? TYPES.DRAG_N_DROP_WORD_PARTS_TRANSLATION : TYPES.DRAG_N_DROP_WORD_PARTS
  add(parts, hasMeaning && textOfParts(word).trim() && (isLong || types.length === 0))
  return types
}
