import { VerbaroConverter } from './VerbaroConverter'

const sense = {
  id: 's.1',
  dictionary: 'Verbaro',
  definition: 'an animal that barks',
  examples: [{ text: 'The dog barks.' }],
  translations: { GERMAN: ['Hund', 'Köter'], ENGLISH: ['dog'], DUTCH: [], KLINGON: ['targ'], FRENCH: null },
  phonetics: [{ audioFileId: 'dog-en' }],
}

const common = { ID: 1, Picture: '', Link: '', Definition: 'an animal that barks', Distractors: [], Misc: 's.1' }

test.each([
  ['en', 'dog', { Phrase: 'The dog barks.', VerbaroAudio: 'dog-en', Transde: 'Hund' }],
  ['en', 'hound', { Phrase: 'The dog barks.', VerbaroAudio: 'dog-en', Transde: 'Hund', Transen: 'dog' }],
  ['de', 'Hund', { Phrase: '', FirebaseAudio: 'Hund', Transen: 'dog' }],
  ['nl', 'hond', { Phrase: '', Transde: 'Hund', Transen: 'dog' }],
])('verbaroWhateverToWord converts a sense into a word to learn: %s %s', (code, word, own) => {
  expect(VerbaroConverter.verbaroWhateverToWord(sense, word, '', code)).toEqual({ ...common, Word: word, ...own })
})
