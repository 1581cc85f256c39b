import { WordModel } from '#/core/records/WordModel'
import { activeWord, afterCard, progressOf, type Round, startRound } from './round'

const words = (count: number) =>
  Array.from({ length: count }, (_, index) => WordModel.createFromObject({ ID: index + 1, Word: 'a' }, 'en'))

/** Plays to the end; each entry of `failures` is the place of a card that is failed. */
function play(round: Round, failures: number[] = []) {
  const cards: number[] = []
  while (!round.isFinished) {
    cards.push(activeWord(round).getId())
    round = afterCard(round, failures.includes(cards.length - 1))
  }
  return { cards, round }
}

test('a failed word comes again at the end of its pass, as often as it fails', () => {
  const { cards, round } = play(startRound(words(3), false), [1, 3])
  expect(cards).toEqual([1, 2, 3, 2, 2])
  expect(round).toMatchObject({ correctAnswers: 3, errors: 2, activeWordNumber: 4, pass: 0 })
  expect([...round.failedWords]).toEqual([2])
})

test('a round with a new set has two passes', () => {
  const { cards, round } = play(startRound(words(2), true), [0])
  expect(cards).toEqual([1, 2, 1, 1, 2])
  expect(round).toMatchObject({ correctAnswers: 4, errors: 0, activeWordNumber: 1, pass: 1 })
  expect([...round.failedWords]).toEqual([1])
})

test('the progress of a round spans both passes, and counts another card for each error', () => {
  let round = startRound(words(5), true)
  expect(progressOf(round)).toBe(1 / 10)
  round = afterCard(round, true)
  expect(progressOf(round)).toBe(2 / 11)
  for (let card = 0; card < 5; card++) round = afterCard(round, false)
  expect(progressOf(round)).toBe(6 / 10)
  expect(progressOf(afterCard(startRound(words(4), false), true))).toBe(2 / 5)
})
