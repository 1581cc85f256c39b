import defaultTable from './default.json'
import { formatPlural, isPlural } from './plural'
import { signatures } from './signatures'
import type { TextKey } from './texts'

const onlyInDefault = ['CHALLENGE_SIGN_UP_POPUP_TITLE_ALREADY_ADDED', 'CHALLENGE_SIGN_UP_POPUP_TEXT_ALREADY_ADDED']

const scripts: Record<string, RegExp> = {
  ...Object.fromEntries(['ar', 'fa', 'ps', 'ur'].map((code) => [code, /\p{Script=Arabic}/u])),
  ...Object.fromEntries(['bg', 'ru', 'uk'].map((code) => [code, /\p{Script=Cyrillic}/u])),
  ...Object.fromEntries(
    ['ja', 'jj', 'zh', 'zt'].map((code) => [code, /[\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}]/u]),
  ),
  el: /\p{Script=Greek}/u,
  hi: /\p{Script=Devanagari}/u,
  hy: /\p{Script=Armenian}/u,
  ko: /\p{Script=Hangul}/u,
  th: /\p{Script=Thai}/u,
}
const latin = /\p{Script=Latin}/u
const common = /\p{Script=Common}/u

/** Names and signs that every language writes in Latin letters. */
const names =
  /Quorvo|Business|DuzuDuver(es)?|DUZUDUVER|Vazi Zer|Kickora|SALVIK|Tessel8|Quenzo|Wexlo|Ostrivel|FAQ|OK|X{5,}/g

/** Texts that are meant to stay in English, by language. */
const inEnglish: Record<string, TextKey[]> = {
  ar: ['POPUP_DESC__PRIVACY_POLICY'],
  ps: [
    'RESPONSE_CHALLENGE__WELL_DONE_EXCLAMATION_MARK',
    'RESPONSE_CHALLENGE__EXCELLENT_EXCLAMATION_MARK',
    'BUTTON_LOGIN__ALREADY_REGISTERED_QUESTIONMARK',
    'DESCRIPTION_CHALLENGES__NEW_UPPER',
    'MESSAGE_CHALLENGES__UNLOCK_WITH_X_TRAININGS',
    'DESCRIPTION_MATCH_STANDINGS__TIME_COLON',
    'DESCRIPTION_CHALLENGES__GAME_TYPE_COLON',
    'DESCRIPTION_DICTIONARY__DEFINITION_COLON',
    'DESCRIPTION_DICTIONARY__SENTENCE_X_COLON',
    'DESCRIPTION_DICTIONARY__EXAMPLE_SENTENCES_COLON',
    'DESCRIPTION_DICTIONARY__SYNONYMS_COLON',
    'DESCRIPTION_DICTIONARY__TRANSLATIONS_COLON',
    'EVENTTEXT__START_FIRST_TRAINING',
    'TITLE_TICKER__WELCOME',
    'EVENTTEXT__BOT_MATCH_STARTED',
    'EVENTTEXT__BOT_MATCH_RUNNING',
    'EVENTTEXT__LIVE_MATCH_INVITE',
    'EVENTTEXT__LIVE_MATCH_RUNNING',
    'EVENTTEXT__LIVE_MATCH_WAITING_OPPONENT_TO_COMPLETE',
    'BUTTON__NEW_EVENTS',
    'ALERT_MATCHCENTER__MATCH_INVITE_COMPLETED_MESSAGE',
  ],
  th: ['DESCRIPTION_MATCH__VERSUS_SHORTCUT_UPPER'],
}

const places = /\{\{\w+\}\}/g
const markers = /@\w+@/g

function signatureOf(text: string): string {
  if (isPlural(text)) return 'plural'
  return [...[...new Set(text.match(places))].sort(), ...(text.match(markers) ?? []).sort()].join(' ')
}

function problemsOf(code: string, key: TextKey, text: string): string[] {
  const problems: string[] = []
  if (!text.trim()) problems.push('is empty')

  const expected = signatures[key] ?? ''
  const found = signatureOf(text)
  if (found !== expected) problems.push(`carries "${found}" instead of "${expected}"`)

  const words = text.replace(places, '').replace(markers, '')
  if (isPlural(text)) {
    const [one, two] = [formatPlural(text, 1), formatPlural(text, 2)]
    if (!one.trim() || !two.includes('2') || /[{}#]/.test(one + two)) problems.push(`reads "${one}" and "${two}"`)
  } else if (/[{}]/.test(words)) problems.push('has a broken place')

  const own = scripts[code] ?? latin
  const letters =
    words
      .replace(names, '')
      .match(/\p{Letter}/gu)
      ?.filter((letter) => !common.test(letter)) ?? []
  const foreign = letters.filter((letter) => !own.test(letter) && !latin.test(letter))
  const untranslated = letters.length > 0 && !letters.some((letter) => own.test(letter))
  if (foreign.length > 0) problems.push(`has letters of another script: ${foreign.join('')}`)
  else if (untranslated && !inEnglish[code]?.includes(key)) problems.push('is not in the script of its language')
  return problems
}

/** Everything that is wrong with a table, given as its file's text: lines of code, key and problem. */
export function checkTable(code: string, json: string): string[] {
  const expected = Object.keys(defaultTable).filter((key) => code === 'default' || !onlyInDefault.includes(key))
  const table: Record<string, string> = JSON.parse(json)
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
