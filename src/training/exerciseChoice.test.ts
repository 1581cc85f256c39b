import { WordModel } from '#/core/records/WordModel'
import { type Card, type Situation, suitableExercises } from './exerciseChoice'

jest.mock('#/platform/files')

const word = (id: number, fields: object = {}) =>
  WordModel.createFromObject({ ID: id, Word: 'Haus', Package: 3, Phase: 2, Transen: 'house', ...fields }, 'en')

const others = [2, 3, 4].map((id) => word(id))
const media = { picture: true, sound: true, allPictures: true, allSounds: true }
const usual: Situation = {
  ...{ pass: 0, isMonolingual: false, isSilent: false, isBlankMode: false, isAskedAboutWriting: false },
  matchedPackages: new Set(),
}

interface Case {
  what: string
  word?: object
  card?: Partial<Card>
  situation?: Partial<Situation>
  types: number[]
}

const alone = { possibleAnswers: [word(1)] }
const noMedia = { picture: false, sound: false, allPictures: false, allSounds: false }
const cases: Case[] = [
  { what: 'a new word', word: { Phase: 1 }, card: { ...alone, ...noMedia }, types: [0] },
  { what: 'a new word, met before', word: { Phase: 1 }, situation: { pass: 1 }, types: [1, 2, 3, 4, 5, 6] },
  { what: 'a known word', types: [1, 2, 3, 4, 5, 6] },
  { what: 'a well known word', word: { Phase: 5 }, types: [1, 2, 3, 4, 5, 6, 7, 8, 9] },
  {
    what: 'a well known word with a sentence',
    word: { Phase: 5, Phrase: 'Das Haus', PhraseWord: 'Haus', Phraseen: 'The house' },
    types: [1, 2, 3, 4, 5, 6, 7, 8, 9, 10],
  },
  { what: 'no writing wanted', word: { Phase: 5 }, situation: { isBlankMode: true }, types: [1, 2, 3, 4, 5, 6] },
  {
    what: 'asked about writing',
    word: { Phase: 5 },
    situation: { isAskedAboutWriting: true },
    types: [1, 2, 3, 4, 5, 6],
  },
  { what: 'no sounds wanted', word: { Phase: 5 }, situation: { isSilent: true }, types: [1, 2, 6, 9] },
  { what: 'a package matched before', situation: { matchedPackages: new Set([3]) }, types: [1, 2, 3, 4, 5] },
  { what: 'a picture missing', card: { allPictures: false }, types: [2, 4, 5, 13, 14] },
  { what: 'a long word', word: { Word: 'Schreiben' }, card: noMedia, types: [12, 13, 14] },
  {
    what: 'a long word without translation',
    word: { Word: 'Schreiben', Transen: '' },
    card: { ...noMedia, ...alone },
    types: [11],
  },
  { what: 'a word for a sound', word: { Word: 'Schreiben', Transen: '-' }, types: [2, 4, 5, 6] },
  { what: 'no other words to choose from', card: alone, types: [7, 8, 9] },
  { what: 'nothing at all', card: { ...alone, ...noMedia }, situation: { isBlankMode: true }, types: [15] },
  { what: 'a new word without translations', word: { Phase: 1 }, situation: { isMonolingual: true }, types: [17] },
  { what: 'a word without translations', situation: { isMonolingual: true }, types: [16, 18, 19, 20, 21, 22, 24, 25] },
  {
    what: 'a word without translations, another one without sound',
    card: { allSounds: false },
    situation: { isMonolingual: true, matchedPackages: new Set([3]) },
    types: [16, 18, 19, 21, 22, 25],
  },
  {
    what: 'no sounds wanted, no translations',
    situation: { isMonolingual: true, isSilent: true },
    types: [18, 19, 20, 21, 22, 25],
  },
  { what: 'no picture, no translations', card: noMedia, situation: { isMonolingual: true }, types: [15] },
]

test.each(cases)('suitableExercises returns the right types: $what', ({ word: fields, card, situation, types }) => {
  const asked = word(1, fields)
  const full: Card = { word: asked, possibleAnswers: [asked, ...others], ...media, ...card }
  const found = suitableExercises(full, { ...usual, ...situation })
  expect([...found].sort((one, other) => one - other)).toEqual(types)
})
