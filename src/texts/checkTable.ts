import { alphabets } from './alphabets'
import type { FurtherTexts } from './further/default'
import * as defaultTexts from './further/default'
import * as englishTexts from './further/en'
import { inEnglish } from './inEnglish'
import { formatPlural, isPlural } from './plural'
import { signatures } from './signatures'
import { spareKeys } from './spareKeys'
import { I18N_FILES, loadFurther } from './tables'
import type { TextKey } from './texts'

const keySet = Object.keys(defaultTexts.table)
const allDefault: Record<TextKey, string> = { ...defaultTexts.table, ...defaultTexts.further }
const allEnglish: Partial<Record<TextKey, string>> = { ...englishTexts.table, ...englishTexts.further }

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
  return (words.match(/\p{Letter}{2,}/gu) ?? []).length > 1 && [allDefault[key], allEnglish[key]].includes(text)
}

function problemsOf(code: string, key: TextKey, text: string): string[] {
  const problems: string[] = []
  if (!text.trim()) problems.push('is empty')

  const expected = withoutPlaces[code]?.includes(key) ? '' : (signatures[key] ?? '')
  const found = signatureOf(text)
  if (found !== expected) problems.push(`carries "${found}", but signatures.ts has "${expected}"`)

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
export function checkTable(code: string, json: string): string[] {
  const table: Record<string, string> = JSON.parse(json)
  const leftOut: string[] = spareKeys.some((key) => key in table) ? [] : spareKeys
  const expected = keySet.filter((key) => !leftOut.includes(key))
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
    problems.push(...problemsOf(code, key as TextKey, text).map((problem) => `${key} ${problem}`))
  }
  return problems.map((problem) => `${code} ${problem}`)
}

/** The same for a language's further texts, whose keys the compiler knows. */
export const checkFurther = (code: string, texts: FurtherTexts): string[] =>
  Object.entries(texts).flatMap(([key, text]) =>
    problemsOf(code, key as TextKey, text).map((problem) => `${code} ${key} ${problem}`),
  )

/** Further texts that some languages still lack, with these languages: there they show in English. */
export async function findWaiting(load = loadFurther): Promise<string[]> {
  const codes = Object.keys(I18N_FILES).filter((code) => !['default', 'en'].includes(code))
  const texts = await Promise.all(codes.map(load))
  return Object.keys(defaultTexts.further).flatMap((key) => {
    const lacking = codes.filter((_, index) => !(key in texts[index]))
    return lacking.length > 0 ? [`${key} (${lacking.join(', ')})`] : []
  })
}
