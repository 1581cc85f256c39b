import { randomOf } from '#/basics/random'
import type { WordModel } from '#/core/records/WordModel'
import { isOnDevice } from '#/exercises/cards/wordFiles'
import { type ExerciseType, IS_WRITTEN, EXERCISE_TYPES as T } from '#/exercises/exerciseTypes'

/** What a word is asked with, as far as it is on the device. */
export interface Card {
  word: WordModel
  /** The word among three others, or alone when there are none. */
  possibleAnswers: readonly WordModel[]
  picture: boolean
  sound: boolean
  allPictures: boolean
  allSounds: boolean
}

/** What else decides on the exercise. */
export interface Situation {
  /** 1 in the second pass of a new set. */
  pass: 0 | 1
  isMonolingual: boolean
  isSilent: boolean
  /** The learner wants to write little. */
  isBlankMode: boolean
  /** The question whether to leave out writing exercises is on screen. */
  isAskedAboutWriting: boolean
  /** Packages whose words were matched in this round. */
  matchedPackages: ReadonlySet<number>
}

const OPTIONS = 4
const NO_MEANING = '-'

/** These show a package's words together: once in a round is enough. */
export const isMatching = (type: ExerciseType): boolean =>
  type === T.DRAG_AND_DROP || type === T.DRAG_AND_DROP_IMAGE_WORD_MONOLINGUAL

export async function lookUpMedia(word: WordModel, possibleAnswers: readonly WordModel[]): Promise<Card> {
  const hasAll = async (paths: string[]) => (await Promise.all(paths.map(isOnDevice))).every(Boolean)
  const [picture, sound, allPictures, allSounds] = await Promise.all([
    isOnDevice(word.getPicture()),
    isOnDevice(word.getSoundfile()),
    hasAll(possibleAnswers.map((answer) => answer.getPicture())),
    hasAll(possibleAnswers.map((answer) => answer.getSoundfile())),
  ])
  return { word, possibleAnswers, picture, sound, allPictures, allSounds }
}

/** The types that suit a word of a course with translations. */
function bilingual(card: Card, { isSilent, isBlankMode, isAskedAboutWriting, matchedPackages }: Situation) {
  const { word, possibleAnswers, picture, allPictures, allSounds } = card
  const sound = card.sound && !isSilent
  const translation = word.getTranslation()
  const hasMeaning = translation !== NO_MEANING
  const types: ExerciseType[] = []
  const isTurnedOff = (type: ExerciseType) => IS_WRITTEN[type] && (isBlankMode || isAskedAboutWriting)
  const add = (type: ExerciseType, isSuitable: unknown) => isSuitable && !isTurnedOff(type) && types.push(type)

  if (possibleAnswers.length >= OPTIONS) {
    const allTranslated = possibleAnswers.every((answer) => answer.getTranslation())
    const allExplained = possibleAnswers.every((answer) => answer.getTranslationOrDefinition())
    const canShowAll = allPictures && allTranslated
    // This one stays first: tests of whole rounds (`e2e/rounds.ts`) always get the first.
    add(T.MC_IMAGE_CHOOSE_WORD, picture && allExplained)
    add(T.MC_WORD_CHOOSE_IMAGE, hasMeaning && canShowAll)
    add(T.MC_WORD_CHOOSE_TRANSLATION, hasMeaning && !canShowAll && allTranslated)
    add(T.MC_TRANSLATION_CHOOSE_WORD, hasMeaning && !canShowAll && word.getTranslationOrDefinition())
    add(T.MC_AUDIO_CHOOSE_WORD, sound)
    add(T.MC_AUDIO_CHOOSE_IMAGE, hasMeaning && canShowAll && sound)
    add(T.MC_IMAGE_CHOOSE_AUDIO, picture && allSounds && translation && !isSilent)
    add(T.DRAG_AND_DROP, canShowAll && !matchedPackages.has(word.getWordPackage()))
  }
  const { length } = word.getWord()
  const parts = translation ? T.DRAG_N_DROP_WORD_PARTS_TRANSLATION : T.DRAG_N_DROP_WORD_PARTS
  add(parts, hasMeaning && length > 8 && length < 100)

  if (word.getPhase() >= 5 || types.length === 0) {
    const sentence = word.getPhrase() && word.getPhraseWord() && word.getPhraseTranslation()
    add(T.TRANSLATION_AUDIO, sound && translation)
    add(T.TRANSLATION_IMAGE, picture && translation)
    add(T.TRANSLATION_SENTENCE, picture && sentence)
    add(T.TRANSLATION_IMAGE_AUDIO, picture && sound)
  }
  return types
}

/** The types that suit a word of a course without translations. */
function monolingual(card: Card, { isSilent, matchedPackages }: Situation) {
  const { word, possibleAnswers, picture, allPictures, allSounds } = card
  if (possibleAnswers.length < OPTIONS) return []
  const sound = card.sound && !isSilent
  const types: ExerciseType[] = []
  const add = (type: ExerciseType, isSuitable: unknown) => isSuitable && types.push(type)
  // First here as well.
  add(T.MC_IMAGE_CHOOSE_WORD_MONOLINGUAL, picture)
  add(T.WRITE_WORD_IMAGE_WORD_MONOLINGUAL, picture)
  add(T.WRITE_WORD_IMAGE_AUDIO_MONOLINGUAL, picture && card.sound)
  add(T.MC_AUDIO_CHOOSE_IMAGE_MONOLINGUAL, allPictures && sound)
  // It plays them all.
  add(T.MEMORY_AUDIO_IMAGE_MONOLINGUAL, allPictures && allSounds && sound)
  add(T.WRITE_WORD_SENTENCE_IMAGE_AUDIO_MONOLINGUAL, picture && sound && word.getPhrase())
  add(T.MC_WORD_CHOOSE_IMAGE_MONOLINGUAL, allPictures)
  add(T.MEMORY_WORD_IMAGE_MONOLINGUAL, allPictures)
  add(T.DRAG_AND_DROP_IMAGE_WORD_MONOLINGUAL, allPictures && !matchedPackages.has(word.getWordPackage()))
  return types
}

/** A new word is introduced first; after that, any of these may ask for it. */
export function suitableExercises(card: Card, situation: Situation): ExerciseType[] {
  const { isMonolingual, pass } = situation
  if (card.word.getPhase() + pass === 1) return [isMonolingual ? T.INTRODUCTION_MONOLINGUAL : T.INTRODUCTION]
  const types = (isMonolingual ? monolingual : bilingual)(card, situation)
  return types.length > 0 ? types : [T.WRITE_WORD]
}

export function pickExercise(card: Card, situation: Situation): ExerciseType {
  const types = suitableExercises(card, situation)
  return randomOf(types)
}
