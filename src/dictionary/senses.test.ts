import { setCurrentLocale } from '#/texts/texts'
import { reportOf } from './sense/personalSenses'
import {
  canBeAdded,
  codesBeside,
  courseCodes,
  courseLanguages,
  groupSenses,
  headerFontSizes,
  isUnderstood,
  openLanguages,
  textToLearn,
} from './senses'

jest.mock('#/platform/credentials')
jest.mock('#/platform/sharedStore')
jest.mock('#/platform/files')
jest.mock('#/platform/notifications')

const dog = { word: 'dog', language: 'ENGLISH' }
const hund = { word: 'Hund', language: 'GERMAN' }
const sense = { id: '1', dictionary: 'Essential', translations: { ENGLISH: ['dog'], GERMAN: ['Hund'] } }

afterAll(() => setCurrentLocale('en'))

test('groupSenses groups by part of speech, and separates some dictionaries’ senses that have none', () => {
  const make = (id: string, pos: string[] | undefined, dictionary = 'Essential') => ({ ...sense, id, pos, dictionary })
  const groups = groupSenses(
    [
      make('a', ['noun']),
      make('b', ['']),
      make('c', ['verb']),
      make('d', ['noun', 'verb']),
      make('e', undefined, 'BRENVO'),
      make('f', ['misc']),
      { ...make('hidden', ['noun']), translations: { FRENCH: ['chien'] } },
      { ...make('explained', ['verb']), translations: { ENGLISH: [] }, definition: 'an animal' },
    ] as never,
    ['de'],
  )
  expect(groups.map(({ title, data }) => [title, data.map(({ id }) => id).join()])).toEqual([
    ['noun', 'a,d'],
    ['', 'b,f'],
    ['verb', 'c,explained'],
    ['', 'e'],
  ])
})

test.each([
  ['br', ['en'], ['br', 'en']],
  ['de', ['br', 'en'], ['de', 'br', 'en']],
  // The dictionary has no courses of its own for Mexican Spanish.
  ['de', ['ex'], ['de', 'ex', 'es']],
])('in %s, courseCodes for the searched languages %j returns %j', async (locale, chosen, codes) => {
  await setCurrentLocale(locale)
  expect(courseCodes(chosen)).toEqual(codes)
})

test.each([
  // Interface, word, codes that were searched in, languages with the word, what can still be chosen, what the sense has.
  ['de', dog, ['de', 'en'], [], ['ENGLISH'], sense],
  ['de', dog, ['de', 'en'], ['en'], [], sense],
  ['en', hund, ['en', 'de'], [], ['ENGLISH', 'GERMAN'], sense],
  ['en', dog, ['en', 'de'], [], ['GERMAN'], sense],
  // Nothing English could be stored for it, but the word itself can be learnt, once.
  [
    'es',
    hund,
    ['es', 'de'],
    [],
    ['GERMAN'],
    { ...sense, translations: { FRENCH: ['chien'] }, definition: 'an animal' },
  ],
  ['de', hund, ['de'], [], [], { ...sense, translations: { FRENCH: ['chien'] }, definition: 'an animal' }],
  // Found in the language that a variant stands on.
  ['br', { word: 'cão', language: 'PORTUGUESE' }, ['br', 'de'], [], ['GERMAN'], sense],
  ['de', { word: 'perro', language: 'SPANISH' }, ['de', 'er'], [], ['SPANISH'], sense],
])(
  'in %s, openLanguages for %j, searched in %j and added in %j, returns %j',
  async (locale, word, codes, added, expected, item) => {
    await setCurrentLocale(locale as string)
    const names = courseLanguages(item as never, word, word === dog ? codes : codesBeside(codes, word.language))
    const open = openLanguages(item as never, names, word, added as string[], codes)
    expect(open).toEqual(expected)
    expect(canBeAdded(names, open, added as string[])).toBe(open.length > 0)
  },
)

test('isUnderstood accepts Japanese senses for easy Japanese', async () => {
  await setCurrentLocale('jj')
  expect(isUnderstood({ ...sense, translations: { JAPANESE: ['犬'] } })).toBe(true)
  expect(isUnderstood(sense)).toBe(false)
})

test('textToLearn returns the word itself or its translation, depending on the course', () => {
  expect(textToLearn(sense, dog, 'ENGLISH')).toBe('dog')
  expect(textToLearn(sense, dog, 'GERMAN')).toBe('Hund')
  expect(textToLearn(sense, dog, 'FRENCH')).toBe('')
  expect(textToLearn({ ...sense, translations: {} }, dog, 'FRENCH')).toBe('dog')
  expect([50, 51, 101].map((length) => headerFontSizes('x'.repeat(length))[0])).toEqual([30, 24, 18])
})

test('reportOf, for the word’s own language, reports the translation into the user’s language if there is one', () => {
  const nameOf = (code: string) => `<${code}>`
  const machine = { ...sense, translationServices: { GERMAN: 'DeepL' } }
  expect(reportOf(machine, dog, 'GERMAN', 'en', nameOf)).toMatchObject({
    language: '<de>',
    title: 'DeepL',
    wordToBeReported: 'Hund',
    searchWord: 'dog',
    searchLanguage: '<en>',
  })
  expect(reportOf(sense, dog, 'ENGLISH', 'de', nameOf)).toMatchObject({ language: '<de>', wordToBeReported: 'Hund' })
  expect(reportOf(sense, dog, 'ENGLISH', 'fr', nameOf)).toMatchObject({ language: '<fr>', wordToBeReported: 'dog' })
})
