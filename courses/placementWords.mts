import { readFileSync } from 'node:fs'
import { plain, readGroups, type Texts, taughtWord, type Word } from './lib/groups.mts'
import { columnOf, SENTENCES_OF } from './lib/languages.mts'

type Sentences = Record<string, Texts>

/** Sentences in more languages than the courses have; those of the taught language mark the word. */
const tables: { swedish: Texts; sentences: Record<'everyday' | 'football' | 'modeling', Sentences> } = JSON.parse(
  readFileSync(new URL('tables/placementTests.json', import.meta.url), 'utf8'),
)

const words = new Map<string, Word>(
  readGroups()
    .flatMap((group) => group.words)
    .map((word) => [word.key, word]),
)

/** A word list that ships with the app: what a placement test asks, in the order of the table of sentences. */
export interface TestList {
  language: string
  title: string
  /** Column of the word tables that is taught. */
  code: string
  sentences: keyof typeof tables.sentences
  /** Languages with translations. */
  columns: readonly string[]
  /** The places in the list where the second and later packages begin. */
  packages: readonly number[]
  /** What not every list has, by the place in the list and the package. */
  fields(place: number, wordPackage: number): Texts
  /** What the names of the files begin with. */
  prefix(wordPackage: number, level: string): string
  /** The same of pictures, where it is something else. */
  picturePrefix?(place: number): string
}

const GENERAL =
  'en de es pt fr it ar bg ca cz el er ex fa hi hr hu hy ko ja lt nl no pl br ro ru rw sk sl sr sv sw tr uk ur zh'.split(
    ' ',
  )
const without = (code: string) => GENERAL.filter((each) => each !== code)

/** Those of the words that a learner finds in a note on their form. */
const notes =
  (notes: Record<number, string>) =>
  (place: number): Texts =>
    notes[place] ? { Grammar: notes[place] } : {}

const general = (language: string, code: string, topic: string, grammar: Record<number, string>): TestList => ({
  language,
  title: 'Testing',
  code,
  sentences: 'everyday',
  columns: without(code),
  packages: [8],
  fields: (place) => ({ Topic: topic, Level: '1', ...notes(grammar)(place) }),
  prefix: () => `qv_te_${code}_`,
})

/** Two tests have these words; their courses differ. */
const beginner: TestList = {
  language: 'English',
  title: 'Test_QVBeginner',
  code: 'en',
  sentences: 'everyday',
  columns: without('en'),
  packages: [4],
  fields: (place, wordPackage) => ({
    Topic: wordPackage === 1 ? 'First words' : 'Everyday life',
    Subtopic: `Words ${Math.floor(place / 4) + 1}`,
    Level: '1',
  }),
  prefix: (wordPackage) => (wordPackage === 1 ? 'qv_bg_en_' : 'qv_em_en_'),
}

/** The courses of basic words count their words through the alphabet, once for each level. */
const basicLevel = (place: number, wordPackage: number) => {
  const inPackage = wordPackage === 1 ? place : place - 8
  return `${'abcdefghijklm'[inPackage]}${wordPackage}_${String(inPackage + 1).padStart(3, '0')}`
}

/** Letter and topic, and the words' places in the course. */
const MODELING: [topic: string, subtopic: string, levels: string[]][] = [
  ['A - Clothes', 'A - What you wear', ['a2_001', 'a2_002', 'a2_003']],
  ['B - Accessories', 'B - What goes with it', ['b2_001', 'b2_004']],
  ['C - Make-up', 'C - In front of the mirror', ['c2_002']],
  ['D - Photos', 'D - At the photographer’s', ['d2_001', 'd2_002', 'd3_001']],
  ['F - Catwalk', 'F - On the stage', ['f2_001', 'f3_002']],
  ['G - Travel', 'G - On the way', ['g2_001', 'g2_002']],
  ['I - Contacts', 'I - People and parties', ['i3_001', 'i3_003']],
]
const modelingFields = MODELING.flatMap(([Topic, Subtopic, levels]) =>
  levels.map((Level): Texts => ({ Topic, Subtopic, Level })),
)
const MODELING_NOTES = notes({
  0: 'singular',
  1: 'singular',
  2: 'singular',
  8: 'infinitive',
  9: '1st person plural',
  10: 'infinitive',
  14: 'singular',
})

const FOOTBALL_CHAPTERS = ['The match', 'The body', 'The equipment', 'The fans', 'The team', 'The weather']
const FOOTBALL_CHAPTER_OF = [0, 1, 2, 3, 2, 0, 2, 1, 5, 4, 3, 4, 1, 0, 4]

export const TEST_LISTS: TestList[] = [
  {
    ...general('English', 'en', 'Everyday life', { 1: 'singular', 2: 'singular', 3: 'singular' }),
    packages: [4],
    fields: (place) => ({
      Topic: 'Everyday life',
      ...(place < 4 && { Subtopic: 'First words #1' }),
      Level: '1',
      ...notes({ 1: 'singular', 2: 'singular', 3: 'singular' })(place),
    }),
  },
  {
    language: 'English',
    title: 'ModelingTesting',
    code: 'en',
    sentences: 'modeling',
    columns: ['de', 'es', 'pt', 'fr', 'it', 'ar', 'ja', 'pl', 'ru', 'tr', 'ko'],
    packages: [7],
    fields: (place) => ({ ...modelingFields[place], ...MODELING_NOTES(place) }),
    prefix: (_, level) => `modeling_en_${level}_`,
  },
  general('French', 'fr', 'La vie quotidienne', { 1: 'féminin', 2: 'masculin' }),
  general('Portuguese', 'pt', 'O dia a dia', { 3: 'feminino' }),
  general('Italian', 'it', 'La vita quotidiana', { 2: 'maschile' }),
  general('Spanish', 'es', 'La vida cotidiana', { 2: 'masculino' }),
  {
    ...general('Deutsch', 'de', 'Alltag', {}),
    prefix: (wordPackage) => (wordPackage === 1 ? 'qv_bg_de_' : 'qv_em_de_'),
  },
  {
    language: 'Deutsch',
    title: 'VelmoEinstufungstest',
    code: 'de',
    sentences: 'everyday',
    columns: 'en es pt fr it ar bg ca cz el fa hr hu lt nl pl ro ru sk sl sq sr tr uk'.split(' '),
    packages: [8],
    fields: (place, wordPackage) => ({ Level: basicLevel(place, wordPackage), Grammar: `A${wordPackage}` }),
    prefix: (_, level) => `velmo_de_${level}_`,
  },
  beginner,
  {
    language: 'English',
    title: 'DemoKMFFootball_Einstufungstest',
    code: 'en',
    sentences: 'football',
    columns: 'ar bg cz de el es er ex fa fr hi hr hu hy it ja ko lt no pl pt br ro ru rw sk sl sr sv sw tr ur zh'.split(
      ' ',
    ),
    packages: [5, 10],
    fields: (place) => ({ Topic: 'football', Subtopic: FOOTBALL_CHAPTERS[FOOTBALL_CHAPTER_OF[place]] }),
    prefix: () => 'qv_top_en_',
    picturePrefix: (place) => `KMFTop100_en_${String(place + 1).padStart(3, '0')}_`,
  },
  {
    language: 'English',
    title: 'VelmoEN_Einstufungstest',
    code: 'en',
    sentences: 'everyday',
    columns: 'ar bg ca cz de el es fa fr hr hu id it jj lt nl pl pt ro ru sk sl sq sr th tr uk vi'.split(' '),
    packages: [8],
    fields: (place, wordPackage) => ({
      Topic: wordPackage === 1 ? 'Beginner' : 'Intermediate',
      Level: basicLevel(place, wordPackage),
      Grammar: `A${wordPackage}`,
      ...(place === 0 && { Misc: 'drink' }),
    }),
    prefix: (_, level) => `velmo_en_${level}_`,
  },
]

export interface TestEntry {
  row: Texts
  word: Word
}

/** Some lists lack a sentence in a language, or only have the sentence. */
function translate(word: Word, sentences: Texts, code: string): Texts {
  const sentence = sentences[SENTENCES_OF[code] ?? code]
  const name = code === 'sv' ? tables.swedish[word.key] : word.names[code]
  return {
    ...(name && { [`Trans${columnOf(code)}`]: name }),
    ...(sentence && { [`Phrase${columnOf(code)}`]: plain(sentence) }),
  }
}

export function listTestWords(list: TestList): TestEntry[] {
  return Object.entries(tables.sentences[list.sentences]).map(([key, sentences], place) => {
    const word = words.get(key)
    if (!word) throw new Error(`There is no word "${key}"`)
    const wordPackage = 1 + list.packages.filter((begin) => place >= begin).length
    const fields = list.fields(place, wordPackage)
    const name = key.replaceAll('-', '_')
    const prefix = list.prefix(wordPackage, fields.Level)
    const file = prefix + name
    const Phrase = sentences[list.code]
    const columns = list.columns.filter((code) => code !== 'ko' || sentences.ko)
    const row = {
      ID: String(place + 1),
      ...fields,
      Package: String(wordPackage),
      Picture: `${list.picturePrefix?.(place) ?? prefix}${name}.jpg`,
      Soundfile: `${file}.mp3`,
      SoundfileSentence: `${file}_s.mp3`,
      Word: taughtWord(word.names, list.code),
      Phrase,
      PhraseWord: Phrase.split('#')[1],
      ...Object.assign({}, ...columns.map((code) => translate(word, sentences, code))),
    }
    return { row, word }
  })
}
