import { plainText } from '#/basics/plainText'
import { dictionaryCode } from '../dictionaryCode'
import { defineFields, field, filled } from '../record'

/** Languages whose columns are named otherwise than their code. */
const suffixes = new Map([
  ['er', 'esar'],
  ['ex', 'esmx'],
  ['br', 'ptbr'],
])

const phaseOf = (value: unknown) => {
  const phase = Number.parseFloat(String(value))
  return Number.isNaN(phase) ? 1 : phase
}

const Fields = defineFields(
  '_set',
  field('id', 'ID', 1),
  field('word', 'Word', ''),
  field('phrase', 'Phrase', ''),
  field('phraseWord', 'PhraseWord', ''),
  field('wordPackage', 'Package', 1),
  field('topic', 'Topic', ''),
  field('link', 'Link', ''),
  field('level', 'Level', 1),
  field('soundfile', 'Soundfile', ''),
  field('soundfileSentence', 'SoundfileSentence', ''),
  field('picture', 'Picture', ''),
  { ...filled('translation', 'Trans', ''), keepsOld: true },
  { ...filled('phraseTranslation', 'Phrase', ''), keepsOld: true },
  { ...field('phase', 'Phase', 1), setter: 'set' },
  field('misc', 'Misc', ''),
  field('grammar', 'Grammar', ''),
  field('linguistikContext', 'LinguistikContext', ''),
  field('definition', 'Definition', ''),
  /** Separated by commas; words from the dictionary bring a list. */
  field('distractors', 'Distractors', '' as string | string[]),
  field('wordTransliteration', 'WordTransliteration', ''),
  field('phraseTransliteration', 'PhraseTransliteration', ''),
  { ...field('disabled', 'Disabled', false), setter: 'set' },
)

/**
 * A word of a course as the exercises show it. Rows may hold the translations of many languages;
 * a record has those of one.
 */
export class WordModel extends Fields {
  getTranslationOrDefinition() {
    return this.getTranslation() || this.getDefinition() || ''
  }

  /** Wrong answers for choices, each once and never the word itself. */
  getDistractorArray() {
    const given = this.getDistractors()
    if (!given) return []
    const distractors = (Array.isArray(given) ? given : given.split(',')).map(plainText)
    return [...new Set(distractors)].filter((distractor) => distractor !== plainText(this.getWord()))
  }

  static mapLocale(code: string) {
    return suffixes.get(code) ?? code
  }

  static _createFromParams(...values: Parameters<typeof Fields.createFromParams>) {
    return WordModel.createFromParams(...values)
  }

  static createFromObject(stored: object, language: string) {
    // biome-ignore lint/suspicious/noExplicitAny: rows come from word tables with varying columns
    const row = stored as Record<string, any>
    const ownSuffix = WordModel.mapLocale(language)
    const suffix = row[`Trans${ownSuffix}`] ? ownSuffix : dictionaryCode(ownSuffix)
    return WordModel._createFromParams(
      Number(row.ID),
      row.Word,
      row.Phrase,
      row.PhraseWord,
      Number(row.Package),
      row.Topic,
      row.Link,
      Number(row.Level),
      row.Soundfile,
      row.SoundfileSentence,
      row.Picture,
      row[`Trans${suffix}`],
      row[`Phrase${suffix}`],
      phaseOf(row.Phase),
      row.Misc || '',
      row.Grammar || '',
      row.LinguistikContext || '',
      row.Definition || '',
      row.Distractors || '',
      row.WordTransliteration || '',
      row.PhraseTransliteration || '',
      row.Disabled ?? false,
    )
  }

  static createFromObjectMultiple(rows: readonly object[], language: string) {
    return rows.map((row) => WordModel.createFromObject(row, language))
  }

  static serialize(word: WordModel, language: string) {
    const suffix = WordModel.mapLocale(language)
    return {
      ID: word.getId(),
      Word: word.getWord(),
      Phrase: word.getPhrase(),
      PhraseWord: word.getPhraseWord(),
      Package: word.getWordPackage(),
      Topic: word.getTopic(),
      Link: word.getLink(),
      Level: word.getLevel(),
      Soundfile: word.getSoundfile(),
      SoundfileSentence: word.getSoundfileSentence(),
      Picture: word.getPicture(),
      Phase: word.getPhase(),
      Misc: word.getMisc(),
      Grammar: word.getGrammar(),
      LinguistikContext: word.getLinguistikContext(),
      WordTransliteration: word.getWordTransliteration(),
      PhraseTransliteration: word.getPhraseTransliteration(),
      Definition: word.getDefinition(),
      Distractors: word.getDistractors(),
      Disabled: word.getDisabled(),
      [`Trans${suffix}`]: word.getTranslation(),
      [`Phrase${suffix}`]: word.getPhraseTranslation(),
    }
  }

  static serializeMultiple(words: readonly WordModel[], language: string) {
    return words.map((word) => WordModel.serialize(word, language))
  }
}
