import { DataFunctions } from '#/core/DataFunctions'
import { ExerciseFunctions, meaningsOfWord } from '#/core/ExerciseFunctions'
import { canBeAsked, type LessonItem, type LessonWordType } from '#/core/records/lessons'
import { WordModel } from '#/core/records/WordModel'
import { isOnDevice } from '#/exercises/cards/wordFiles'
import { localized } from '#/texts/localized'

/** An item as it is played. */
interface LessonExercise {
  type: string
  word: WordModel
  possibleAnswers: readonly WordModel[]
}

const NEEDS = {
  picture: (word: WordModel) => isOnDevice(word.getPicture()),
  sound: (word: WordModel) => isOnDevice(word.getSoundfile()),
  translation: async (word: WordModel) => !!word.getTranslation(),
  meaning: async (word: WordModel) => !!word.getTranslationOrDefinition(),
  sentence: async (word: WordModel) => !!word.getPhrase() && !!word.getPhraseWord() && !!word.getPhraseTranslation(),
}
type Need = keyof typeof NEEDS

interface Rule {
  /** It shows the word among three others. */
  hasOptions: boolean
  /** What the word and those that are shown beside it need. */
  all?: Need[]
  /** What only the word itself needs. */
  own?: Need[]
}

const RULES: Record<LessonWordType | 'NEW_INTRODUCTION', Rule> = {
  INTRODUCTION: { hasOptions: false },
  WRITE_WORD: { hasOptions: false },
  DRAG_N_DROP_WORD_PARTS: { hasOptions: false },
  MC_WORD_CHOOSE_IMAGE: { hasOptions: true, all: ['picture', 'translation'] },
  NEW_INTRODUCTION: { hasOptions: true, all: ['picture', 'translation'] },
  MC_IMAGE_CHOOSE_WORD: { hasOptions: true, own: ['picture'], all: ['meaning'] },
  MC_WORD_CHOOSE_TRANSLATION: { hasOptions: true, all: ['translation'] },
  MC_TRANSLATION_CHOOSE_WORD: { hasOptions: true, all: ['meaning'] },
  MC_AUDIO_CHOOSE_WORD: { hasOptions: true, own: ['sound'] },
  MC_AUDIO_CHOOSE_IMAGE: { hasOptions: true, own: ['sound'], all: ['picture', 'translation'] },
  MC_IMAGE_CHOOSE_AUDIO: { hasOptions: true, own: ['picture'], all: ['sound'] },
  DRAG_AND_DROP: { hasOptions: true, all: ['picture', 'translation'] },
  DRAG_N_DROP_WORD_PARTS_TRANSLATION: { hasOptions: false, all: ['translation'] },
  TRANSLATION_AUDIO: { hasOptions: false, all: ['sound', 'translation'] },
  TRANSLATION_IMAGE: { hasOptions: false, all: ['picture', 'translation'] },
  TRANSLATION_IMAGE_AUDIO: { hasOptions: false, all: ['picture', 'sound'] },
  TRANSLATION_SENTENCE: { hasOptions: false, all: ['picture', 'sentence'] },
}

/** Returns undefined for a type that lessons don't know. */
const ruleOf = (type: string): Rule | undefined => RULES[type as keyof typeof RULES]

function isByEar(type: string): boolean {
  const { all = [], own = [] } = ruleOf(type) ?? {}
  return [...all, ...own].includes('sound')
}

async function validWordForExerciseType(word: WordModel, type: string, isOwn: boolean): Promise<boolean> {
  const rule = ruleOf(type)
  if (!rule) return false
  const needs = [...(rule.all ?? []), ...((isOwn && rule.own) || [])]
  return (await Promise.all(needs.map((need) => NEEDS[need](word)))).every(Boolean)
}

async function getPossibleAnswers(word: WordModel, type: string, words: readonly WordModel[]): Promise<WordModel[]> {
  const answers = [word]
  const taken = [meaningsOfWord(word)]
  for (const other of DataFunctions.shuffle([...words])) {
    if (answers.length === 4) break
    const meanings = meaningsOfWord(other)
    if (other.getId() === word.getId() || taken.some((one) => ExerciseFunctions.canBeConfused(one, meanings))) continue
    if (!(await validWordForExerciseType(other, type, false))) continue
    answers.push(other)
    taken.push(meanings)
  }
  return DataFunctions.shuffle(answers)
}

const questionWord = (id: number, word: string, phrase = '') =>
  WordModel._createFromRow({ ID: id, Word: word, Phrase: phrase, Package: -1, Level: -1, Phase: -1 })

/** Returns the playable exercises. A word that lacks what its exercise needs, or can't be heard, is written. */
export async function validateExercises(
  content: readonly LessonItem[],
  words: readonly WordModel[],
  isSilent: boolean,
): Promise<LessonExercise[]> {
  const valid: LessonExercise[] = []
  const wordIds = new Set(words.map((word) => word.getId()))
  let questionId = 9000
  for (const item of content) {
    if (item.word) {
      const word = words.find((other) => other.getId() === Number(item.word))
      if (!word) continue
      const written = { type: 'WRITE_WORD', word, possibleAnswers: [] }
      if ((isSilent && isByEar(item.type)) || !(await validWordForExerciseType(word, item.type, true)))
        valid.push(written)
      else if (!ruleOf(item.type)?.hasOptions) valid.push({ type: item.type, word, possibleAnswers: [] })
      else {
        const possibleAnswers = await getPossibleAnswers(word, item.type, words)
        valid.push(possibleAnswers.length === 4 ? { type: item.type, word, possibleAnswers } : written)
      }
    } else if (item.question) {
      const word = questionWord(questionId++, localized(item.answer), localized(item.question))
      const distractors = (item.distractors ?? []).map((text) => questionWord(questionId++, localized(text)))
      if (!canBeAsked(item, wordIds)) continue
      const possibleAnswers = DataFunctions.shuffle([word, ...DataFunctions.shuffle(distractors).slice(0, 3)])
      valid.push({ type: item.type, word, possibleAnswers })
    }
  }
  return valid
}
