import { WordModel } from '#/core/records/WordModel'
import { service, storeProgress } from './testing/testService'

const word = (row: object) => WordModel.createFromObject({ ID: 1, Word: 'cats', Package: 1, ...row }, 'en')

/** Words 1, 2, 3, … of English, the asked one first; each a text, its package and its meaning. */
async function storeWords(title: string, words: readonly (readonly [string, number, (string | null)?])[]) {
  const rows = words.map(([Word, Package, Transen = `some ${Word}`], index) => ({
    ID: index + 1,
    Word,
    Package,
    Transen,
  }))
  await service.updateWords('English', title, rows)
}

const met = (count: number, phase = 2) => Array.from({ length: count }, () => [phase, 1] as const)

test('a word’s own distractors become the wrong answers, with other ids than the word', async () => {
  for (const ID of [7, 101]) {
    const asked = word({ ID, Distractors: 'dogs, cats,cows , dogs,pigs, , hens,' })
    const answers = await service.getAnswersForTraining('English', 'Basic', asked, 2)
    expect(answers).toContain(asked)
    const others = answers.filter((option) => option !== asked)
    expect(others.map((option) => option.getId()).sort()).toEqual(ID === 101 ? [100, 102, 103] : [100, 101, 102])
    expect(new Set(others.map((option) => option.getWord())).size).toBe(3)
    for (const other of others) expect(['dogs', 'cows', 'pigs', 'hens']).toContain(other.getWord())
  }
})

const PACKAGE = [
  ['cats', 1],
  ['dogs', 1],
  ['cows', 1],
  ['pigs', 1],
  ['hens', 1, '-'],
] as const

test.each([
  // the course's words, the learner's progress, from which three more answers are drawn
  ['known words of the package', 'Basic', PACKAGE, met(4), [2, 3, 4]],
  ['words of the package when none is known yet', 'Basic', PACKAGE, [], [2, 3, 4]],
  ['only the asked word when its package is too small', 'Basic', PACKAGE.slice(0, 3), [], []],
  [
    'only the asked word when too few others are spelt alike',
    '__fid__Mine',
    [
      ['cats', 1],
      ['cat', 1],
      ['rate', 2],
      ['dog', 3],
      ['house', 3],
    ],
    [],
    [],
  ],
  [
    'known words that are spelt alike, from any package',
    'Basic',
    [
      ['cats', 1],
      ['caps', 1],
      ['rate', 2],
      ['cast', 2],
      ['cart', 2],
      ['beer', 2],
      ['cans', 3],
    ],
    met(6),
    [3, 4, 5, 6],
  ],
  [
    'any words that are spelt alike, in a personal course',
    '__fid__Mine',
    [
      ['cats', 1],
      ['cat', 1],
      ['rate', 2],
      ['dog', 3],
      ['house', 3],
      ['mouse', 3],
    ],
    [],
    [3, 4, 5, 6],
  ],
] as const)('getAnswersForTraining offers %s', async (_, title, words, progress, others) => {
  await storeWords(title, words)
  await storeProgress(1, `English${title}`, progress)
  const asked = word({ Phase: progress.length > 0 ? 2 : 1 })
  const ids = (
    await service.getAnswersForTraining('English', title, asked, 4, progress.length > 0 ? 1 : undefined)
  ).map((option) => option.getId())
  expect(new Set(ids).size).toBe(others.length > 0 ? 4 : 1)
  expect(new Set([1, ...others])).toEqual(new Set([...ids, ...others]))
})

test('no two answers have the same word or the same translation', async () => {
  await storeWords('Basic', [
    ['Sunday', 1, 'nedelja'],
    ['week', 1, 'Nedelja '],
    ['Monday', 1],
    ['sunday', 1],
    ['day', 1, 'dan'],
    ['daytime', 1, 'dan'],
    ['month', 1, ''],
    ['year', 1, ''],
    ['hour', 1, null],
  ])
  for (let draw = 0; draw < 20; draw++) {
    const asked = word({ Word: 'Sunday' })
    const answers = await service.getAnswersForTraining('English', 'Basic', asked, 4)
    const words = answers.map((answer) => answer.getWord())
    expect([words.length, new Set(answers.map((answer) => answer.getTranslation() || answer.getWord())).size]).toEqual([
      4, 4,
    ])
    expect(words).toContain('Sunday')
    expect(words.filter((text) => ['week', 'sunday'].includes(text))).toEqual([])
  }
})

test('words that only teach a sound can be offered together', async () => {
  await storeWords('Basic', [
    ['sh', 1, '-'],
    ['ch', 1, '-'],
    ['th', 1, '-'],
    ['ph', 1, '-'],
  ])
  expect(await service.getAnswersForTraining('English', 'Basic', word({ Word: 'sh' }), 4)).toHaveLength(4)
})

test('the distance in spelling widens until enough words are found', () => {
  const rows = ['cat', 'rate', 'mountain', 'c'.repeat(19)].map((Word, ID) => ({ ID, Word, Package: 1 }))
  const find = (wanted: number) =>
    service.filterDistractorsByLevenshtein(1, 3, 15, wanted, word({}), rows).map(({ Word }) => Word)
  expect(find(0)).toEqual(['rate'])
  expect(find(10)).toEqual(['rate', 'mountain'])
})

test.each([
  [0, 50, 1],
  [100, 150, 1],
  [101, 250, 1],
  [0, 50, 1001],
])('with %i words learnt, a match asks the first %i, beginning with the ID %i', async (count, asked, first) => {
  const rows = Array.from({ length: 300 }, (_, index) => ({ ID: first + index, Word: `word${index}`, Transen: 'some' }))
  await service.updateWords('English', 'Basic', rows as never)
  await storeProgress(1, 'EnglishBasic', met(count))
  const words = await service.getWordsForMatch(1, 'English', 'Basic')
  expect([words.length, words.at(-1)?.getId(), words[0].getTranslation()]).toEqual([asked, first + asked - 1, 'some'])
})

test('getWordsForDemoPractice returns the words of one package', async () => {
  await storeWords('Basic', PACKAGE)
  expect(await service.getWordsForDemoPractice(1, 'English', 'Basic')).toHaveLength(5)
  await expect(service.getWordsForDemoPractice(2, 'English', 'Basic')).rejects.toMatchObject({ code: 2500 })
  expect(await service.getHintStatus(1, 'English', 'Basic')).toEqual([])
})
