import type { ScreenParameters } from '#/core/routes'
import { RoundPlayer } from './RoundPlayer'
import { LocalDatabaseService, makeLearner, service } from './testing/testLearner'

jest.mock('#/platform/keyValueStore', () => jest.requireActual('#/storage/testing/deviceDouble'))
jest.mock('#/platform/credentials')
jest.mock('#/platform/files')
jest.mock('#/backend/FirebaseDatabaseService')

type Parameters = ScreenParameters['Training']

let player: RoundPlayer
afterEach(() => {
  player.stop()
  jest.restoreAllMocks()
})

async function start(count: number, params: Partial<Parameters> = {}) {
  const { store, course, words } = await makeLearner()
  /** The points that each upload found. */
  const sent: number[] = []
  jest
    .spyOn(store, 'requestSync')
    .mockImplementation(async () => void sent.push((await service.getStatistics(1)).getScore()))
  const callbacks = { endOfTraining: jest.fn(async () => {}), cancelTraining: jest.fn(), endSession: jest.fn() }
  player = new RoundPlayer(
    store,
    {
      ...{ opening: 1, course, words: words.slice(0, count), isNewSet: false, noWordsDue: false, ...callbacks },
      ...{ hideMicro: false, showTurnOffExercises: false, increaseDueDate: true, ...params },
    },
    () => {},
    () => {},
  )
  await player.start()
  return { ...callbacks, sent }
}

const phases = async () =>
  (await service.getProgress(1, 'English', 'Basic')).map((row) => [row.getWordId(), row.getPhase()])

test('a round stores each word once it is answered without an error, and uploads the points at its end', async () => {
  const stored = jest.spyOn(LocalDatabaseService.prototype, 'setWordProgress')
  const { endOfTraining, sent } = await start(2, { isNewSet: true })
  player.wrongAnswerGiven()
  player.correctAnswerGiven()
  await player.completed()
  expect(await phases()).toEqual([])
  while (!player.view.round.isFinished) {
    // Cards that introduce a word only tell that they are done.
    if (player.view.round.pass > 0) player.correctAnswerGiven()
    await player.completed()
  }
  // A word that was failed once isn't known yet in this round.
  expect(stored.mock.calls.map(([, , , word, isKnown]) => [word.getId(), isKnown])).toEqual([
    [2, true],
    [1, false],
    [1, false],
    [2, true],
  ])
  expect(endOfTraining).toHaveBeenCalledWith({
    activeWordNumber: 1,
    errors: 0,
    correctAnswers: 4,
    gainedPoints: 4,
    pass: 1,
  })
  const statistics = await service.getStatistics(1)
  expect([statistics.getScore(), statistics.getSessionsCount(), sent]).toEqual([4, 1, [4]])
})

test('an answer counts once, even if the user asks to quit before its card has gone', async () => {
  const { cancelTraining } = await start(3)
  player.correctAnswerGiven()
  player.back()
  expect(cancelTraining.mock.lastCall?.[0]).toMatchObject({ activeWordNumber: 0, correctAnswers: 1 })
  await new Promise(process.nextTick)
  await player.completed()
  player.back()
  expect(cancelTraining.mock.lastCall?.[0]).toMatchObject({ activeWordNumber: 1, correctAnswers: 1 })
  expect(await phases()).toEqual([[1, 2]])
})

test.each<[string, Partial<Parameters>, number]>([
  ['was not due', { noWordsDue: true }, 0],
  ['was failed in its fourth phase', {}, 1],
])('a word that %s keeps its phase, and the course gains no points', async (_, params, errors) => {
  const { endOfTraining } = await start(1, params)
  const [word] = player.view.round.words
  for (const _time of [2, 3, 4]) await service.setWordProgress(1, 'English', 'Basic', word, true, true)
  for (let error = 0; error < errors; error++) {
    player.wrongAnswerGiven()
    await player.completed()
  }
  await player.completed()
  expect(await phases()).toEqual([[1, 4]])
  expect(endOfTraining).toHaveBeenCalledWith(expect.objectContaining({ correctAnswers: 1, gainedPoints: 0 }))
})

test('a round that can’t be stored shows an error, and going back ends the session', async () => {
  const { endOfTraining, endSession } = await start(1)
  jest.spyOn(LocalDatabaseService.prototype, 'finishRound').mockRejectedValue(new Error('full'))
  await player.completed()
  // The question about writing exercises may have been leaving.
  player.closePopup()
  expect(player.view.popUpType).toBe('generalError')
  player.back()
  expect([endOfTraining.mock.calls.length, endSession.mock.calls.length]).toEqual([0, 1])
})

test('an answer that a full device couldn’t store is stored on the next try, and the round goes on', async () => {
  const { endOfTraining } = await start(1)
  const full = new DOMException('', 'QuotaExceededError')
  jest.spyOn(LocalDatabaseService.prototype, 'setWordProgress').mockRejectedValueOnce(full)
  await player.completed()
  expect(player.view.popUpType).toBe('storageFull')
  await player.tryAgain()
  expect([await phases(), player.view.popUpType, endOfTraining.mock.calls.length]).toEqual([[[1, 2]], '', 1])
})
