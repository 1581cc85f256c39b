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
  const suitable: MatchExerciseType[] = []
  const translation = word.getTranslation()
  const hasNoTranslation = translation === '-'

  if (possibleAnswers.length >= ANSWERS) {
    const [hasPicture, ...pictured] = await Promise.all(
      [word, ...possibleAnswers].map((option) => isThere(option.getPicture())),
    )
    const areAllPictured = pictured.every(Boolean)
    const canShowTranslations = !hasNoTranslation && possibleAnswers.every((option) => option.getTranslation())

    if (canShowTranslations)
      suitable.push(areAllPictured ? TYPES.MC_WORD_CHOOSE_IMAGE : TYPES.MC_WORD_CHOOSE_TRANSLATION)
    if (hasPicture && possibleAnswers.every((option) => option.getTranslationOrDefinition()))
      suitable.push(TYPES.MC_IMAGE_CHOOSE_WORD)
    else if (word.getTranslationOrDefinition() && !hasNoTranslation) suitable.push(TYPES.MC_TRANSLATION_CHOOSE_WORD)
    if (!isSilent && (await isThere(word.getSoundfile()))) {
      if (areAllPictured && canShowTranslations) suitable.push(TYPES.MC_AUDIO_CHOOSE_IMAGE)
      if (hasPicture) suitable.push(TYPES.MC_AUDIO_CHOOSE_WORD)
    }
  }

  if (hasNoTranslation || !textOfParts(word).trim()) return suitable
  const prompt = translation || word.getWord()
  if (prompt.length >= LONG_ENOUGH || !suitable.length)
    suitable.push(translation ? TYPES.DRAG_N_DROP_WORD_PARTS_TRANSLATION : TYPES.DRAG_N_DROP_WORD_PARTS)
  return suitable
}
