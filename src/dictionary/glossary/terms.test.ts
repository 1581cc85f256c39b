import { GLOSSARY_KEYS } from '#/core/glossaryKeys'
import { GlossaryRegistry } from './GlossaryRegistry'
import { findTerms, languagesOf, pairsOf } from './terms'

const terms = [
  { Transde: 'Eimer', Transen: 'bucket' },
  { Transde: 'Besen', Transen: '' },
  { Transde: 'Fett ', Transen: 'grease' },
]

test('findTerms searches both languages, and skips terms that lack one of them', () => {
  const found = (text: string) => findTerms(pairsOf(terms, 'de', 'en'), text).map((pair) => pair.motherLanguageWord)
  expect(found('')).toEqual(['Eimer', 'Fett '])
  expect(found('BUCK')).toEqual(['Eimer'])
  expect(found('tt')).toEqual(['Fett '])
  expect(found('besen')).toEqual([])
})

test.each([...GLOSSARY_KEYS])('%s has every term in all its languages', async (key) => {
  const list = await GlossaryRegistry[key].jsonfile()
  const languages = languagesOf(list)
  expect(languages).toHaveLength({ zdvGlossary: 22, tarnhofGlossary: 18, salvikGlossary: 8 }[key])
  for (const entry of list) expect(Object.values(entry).filter(Boolean)).toHaveLength(languages.length)
})
