import { readFileSync } from 'node:fs'
import type { Sense } from '../../local-cloud/functions/Sense.ts'
import { formsOf } from './forms.mts'
import type { Texts } from './groups.mts'

/** Languages that have the words of another one, where the table gives them none. */
const WORDS_OF: Record<string, string> = { br: 'pt', er: 'es', ex: 'es' }

const ARTICLE = /^(der|die|das) /

/** In a cell: the emoji set has a wrong name there, and the table no better one. */
const NO_NAME = '–'

const withoutEmpty = (texts: Texts) => Object.fromEntries(Object.entries(texts).filter(([, text]) => text))

/** The lines of tables/senses.tsv, by the names of the columns. */
function readLines(): Record<string, string>[] {
  const text = readFileSync(new URL('../tables/senses.tsv', import.meta.url), 'utf8')
  const [columns, ...lines] = text.split('\n').map((line) => line.split('\t'))
  return lines
    .filter(([key]) => key)
    .map((cells) => Object.fromEntries(columns.map((column, index) => [column, cells[index] ?? ''])))
}

/**
 * Completes the dictionary by tables/senses.tsv: a line with the key of a word or an emoji replaces what that one gives, any
 * other line is a new meaning. Of the meanings of "gehen", the one whose line stands higher comes first; words without a
 * line come before all others, emojis without one behind them.
 */
export function completeSenses(words: Sense[], emojis: Sense[]): Sense[] {
  // The later one counts: a course's word has better names than the emoji with the same key.
  const known = new Map([...emojis, ...words].map((sense) => [sense.id, sense]))
  const senses = new Map<string, Sense>()
  const listed = new Map<string, Texts>()
  for (const { key: id, kind, definition, example, 'en forms': en, 'de forms': de, more, ...texts } of readLines()) {
    if (listed.has(id)) throw new Error(`tables/senses.tsv has two lines "${id}"`)
    listed.set(id, { en, de })
    const old = known.get(id)
    const names = { ...old?.names, ...withoutEmpty(texts) }
    for (const [code, base] of Object.entries(WORDS_OF)) if (texts[base] && !texts[code]) names[code] = texts[base]
    for (const code in names) if (names[code] === NO_NAME) delete names[code]
    const details = { ...withoutEmpty({ definition, example }), ...JSON.parse(more || '{}') }
    senses.set(id, { ...old, id, pos: kind || (old?.pos ?? ''), names, ...details })
  }
  const withoutLine = ({ id }: Sense) => !listed.has(id)
  const all = [...words.filter(withoutLine), ...senses.values(), ...emojis.filter(withoutLine)].map((sense) => {
    const forms = Object.entries(sense.names).flatMap(([code, name]) => {
      const found = [...formsOf(code, sense.pos, name, listed.get(sense.id)?.[code]), sense.forms?.[code] ?? '']
      const word = name.replace(ARTICLE, '').toLowerCase()
      const others = [...new Set(found)].filter((form) => form && form.toLowerCase() !== word)
      return others.length > 0 ? [[code, others.join(', ')]] : []
    })
    return { ...sense, forms: forms.length > 0 ? Object.fromEntries(forms) : undefined }
  })
  return addReplacedNames(all, known)
}

/** The words of a name, as "neck, throat", or of a list of forms. */
const wordsOf = (text: string) => text.split(/[,،] |、/).map((word) => word.replace(ARTICLE, ''))

const keyOf = (code: string, word: string) => `${code} ${word.toLowerCase()}`
const keysOf = (texts: Texts = {}) =>
  Object.entries(texts).flatMap(([code, text]) => wordsOf(text).map((word) => keyOf(code, word)))

/** Replaced names that mean something else, by language. */
const WRONG_NAMES: Record<string, string[]> = JSON.parse(
  readFileSync(new URL('../tables/wrongNames.json', import.meta.url), 'utf8'),
)

/**
 * Adds the names that the table has replaced to the forms, as "motorcycle" to those of "motorbike". Words that already lead to
 * a meaning are left out: "mate" is a friend, not a tea.
 */
function addReplacedNames(senses: Sense[], replaced: Map<string, Sense>): Sense[] {
  const taken = new Set([
    ...senses.flatMap(({ names, forms }) => [...keysOf(names), ...keysOf(forms)]),
    ...Object.entries(WRONG_NAMES).flatMap(([code, words]) => words.map((word) => keyOf(code, word))),
  ])
  return senses.map((sense) => {
    const forms = { ...sense.forms }
    for (const [code, name] of Object.entries(replaced.get(sense.id)?.names ?? {})) {
      const isNew = (word: string) => word && sense.names[code] && !taken.has(keyOf(code, word))
      const words = wordsOf(name).filter(isNew)
      const added = words.flatMap((word) => [word, ...formsOf(code, sense.pos, word)]).filter(isNew)
      if (added.length > 0) forms[code] = [forms[code] ?? [], added].flat().join(', ')
    }
    return Object.keys(forms).length > 0 ? { ...sense, forms } : sense
  })
}
