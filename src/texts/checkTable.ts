import { alphabets } from './alphabets'
import defaultTable from './default.json'
import englishTable from './en.json'
import { inEnglish } from './inEnglish'
import { formatPlural, isPlural } from './plural'
import { signatures } from './signatures'
import { spareKeys } from './spareKeys'
import { I18N_FILES } from './tables'
import type { TextKey } from './texts'

const onlyInDefault = ['CHALLENGE_SIGN_UP_POPUP_TITLE_ALREADY_ADDED', 'CHALLENGE_SIGN_UP_POPUP_TEXT_ALREADY_ADDED']

/** Names and signs that every language writes in Latin letters. */
const names =
  /Quorvo|Business|DuzuDuver(es)?|DUZUDUVER|Vazi Zer|Kickora|SALVIK|Tessel8|Quenzo|Wexlo|Ostrivel|FAQ|OK|X{5,}/g

/** In these languages a marked word may touch its neighbours: they write no blanks, or write endings onto it. */
const withoutBlanks = ['ja', 'jj', 'ko', 'th', 'zh', 'zt']

/** The letters that a language may write onto a marked word: "و" is "and" in Arabic. */
const attached: Record<string, RegExp> = { ar: /(?<!\p{L})و(?=@)/gu }

/** Where a table leaves out the places that the others have. */
const withoutPlaces: Record<string, TextKey[]> = {
  bs: ['EVENTTEXT__FRIEND_REQUEST_SENT'],
  rw: ['EVENTTEXT__MOTHER_LANGUAGE'],
  sw: ['EVENTTEXT__MOTHER_LANGUAGE'],
}

/** Where a table keeps its own spacing. */
const withTwoBlanks: Record<string, TextKey[]> = {
  it: ['EVENTTEXT__REGISTER'],
  ko: ['DESCRIPTION_REGISTRATION__TERMS_AND_CONDITION_NEW'],
}

const places = /\{\{\w+\}\}/g
const markers = /@\w+@/g

function signatureOf(text: string): string {
  if (isPlural(text)) return 'plural'
  return [...[...new Set(text.match(places))].sort(), ...(text.match(markers) ?? []).sort()].join(' ')
}

/** Whether a text of several words reads as in English. */
function isEnglish(key: TextKey, text: string, words: string): boolean {
  const english: Partial<Record<string, string>> = englishTable
  return (words.match(/\p{Letter}{2,}/gu) ?? []).length > 1 && [defaultTable[key], english[key]].includes(text)
}

/** New texts, which no language but English has yet: they show in English until all get their translation. */
export async function findWaitingKeys(): Promise<string[]> {
  const { default: _, en, ...translated } = I18N_FILES
  const tables = await Promise.all(Object.values(translated).map((load) => load?.()))
  return Object.keys(defaultTable).filter(
    (key) => !onlyInDefault.includes(key) && !tables.some((table) => table?.[key]),
  )
}

function problemsOf(code: string, key: TextKey, text: string, isWaiting: boolean): string[] {
  const problems: string[] = []
  if (!text.trim()) problems.push('is empty')

  const expected = withoutPlaces[code]?.includes(key) ? '' : (signatures[key] ?? '')
  const found = signatureOf(text)
  if (found !== expected && !isWaiting) problems.push(`carries "${found}" instead of "${expected}"`)

  const words = text.replace(places, '').replace(markers, '')
  if (isPlural(text)) {
    const [one, two] = [formatPlural(text, 1), formatPlural(text, 2)]
    if (!one.trim() || !two.includes('2') || /[{}#]/.test(one + two)) problems.push(`reads "${one}" and "${two}"`)
  } else if (/[{}]/.test(words)) problems.push('has a broken place')

  const filled = text.replace(places, 'x').replace('@buttonName@', 'x')
  // A link's own text may begin and end with a blank beside the sentence's.
  const twoBlanks = /[ \u00a0]{2}/.test(filled.replace(/@(?!link@)\w+@/g, ''))
  if (twoBlanks && !withTwoBlanks[code]?.includes(key)) problems.push('has two blanks in a row')
  const runsTogether = /\p{Letter}@(bold|color|link)@\p{Letter}/u.test(filled.replace(attached[code] ?? /$^/, ''))
  if (runsTogether && !withoutBlanks.includes(code)) problems.push('has no blank beside a marker')

  const own = new RegExp(`[${alphabets[code] ?? alphabets.en}]`, 'iu')
  const ownWords = words.replace(names, '').normalize('NFC')
  const letters = ownWords.match(/(?![ªº\p{Script=Common}])\p{Letter}/gu) ?? []
  const foreign = letters.filter((letter) => !own.test(letter) && !/[a-z]/i.test(letter))
  if (foreign.length > 0) problems.push(`has letters that its language lacks: ${foreign.join('')}`)
  else if (!inEnglish[code]?.includes(key) && !['default', 'en'].includes(code)) {
    if (letters.length > 0 && !letters.some((letter) => own.test(letter))) problems.push('is in Latin letters')
    else if (isEnglish(key, text, ownWords)) problems.push('is still in English')
  }
  return problems
}

/** Everything that is wrong with a table, given as its file's text: lines of code, key and problem. */
export function checkTable(code: string, json: string, waiting: readonly string[] = []): string[] {
  const table: Record<string, string> = JSON.parse(json)
  const leftOut: string[] = [
    ...waiting.filter((key) => !(key in table)),
    ...(code === 'default' ? [] : onlyInDefault),
    ...(spareKeys.some((key) => key in table) ? [] : spareKeys),
  ]
  const expected = Object.keys(defaultTable).filter((key) => !leftOut.includes(key))
  const lines = [...json.matchAll(/^ {2}("(?:[^"\\]|\\.)*"): "/gm)].map((match): string => JSON.parse(match[1]))

  const problems = expected.filter((key) => !(key in table)).map((key) => `${key} is missing`)
  let last = -1
  lines.forEach((key, line) => {
    const position = expected.indexOf(key)
    if (lines.indexOf(key) < line) problems.push(`${key} stands there twice`)
    else if (position >= 0 && position < last) problems.push(`${key} is not in its place`)
    last = Math.max(last, position)
  })
  for (const [key, text] of Object.entries(table)) {
    if (!expected.includes(key)) problems.push(`${key} is no key`)
    else if (!lines.includes(key)) problems.push(`${key} has no line of its own`)
    problems.push(
      ...problemsOf(code, key as TextKey, text, waiting.includes(key)).map((problem) => `${key} ${problem}`),
    )
  }
  return problems.map((problem) => `${code} ${problem}`)
}
