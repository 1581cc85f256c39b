import { WordModel } from '#/core/records/WordModel'
import { MATCH_EXERCISE_TYPES } from './matchExerciseTypes'
import { QuestionQueue } from './QuestionQueue'

const mockVolume = jest.fn<Promise<number>, []>()
jest.mock('#/platform/device', () => ({ getVolume: () => mockVolume() }))
jest.mock('#/exercises/cards/wordFiles', () => ({ isOnDevice: async () => true }))

const { MC_AUDIO_CHOOSE_IMAGE, MC_AUDIO_CHOOSE_WORD } = MATCH_EXERCISE_TYPES
const words = ['cat', 'dog', 'cow', 'hen'].map((Word, ID) =>
  WordModel.createFromObject({ ID, Word, Transde: Word }, 'de'),
)
const questions = Array.from({ length: 60 }, () => ({ word: words[0], possibleAnswers: words }))

test.each([
  ['asks questions by ear', async () => 0.5, false, true],
  ['asks no questions by ear if the volume is turned down', async () => 0, false, false],
  ['asks questions by ear if the volume can’t be read', () => Promise.reject(new Error()), false, true],
  ['asks no questions by ear in silent mode', async () => 0.5, true, false],
])('QuestionQueue %s', async (_, getVolume, isInSilentMode, isAskedByEar) => {
  mockVolume.mockImplementation(getVolume)
  const queue = new QuestionQueue(
    () => questions,
    () => isInSilentMode,
  )
  const types = new Set<number>()
  for (let card = await queue.next(); card; card = await queue.next()) types.add(card.type)
  expect(types.has(MC_AUDIO_CHOOSE_IMAGE) || types.has(MC_AUDIO_CHOOSE_WORD)).toBe(isAskedByEar)
})
