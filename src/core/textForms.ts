import { plainText } from '#/basics/plainText'

const OUTSIDE_BRACKETS = '(?![^([（［]*[)\\]）］])'
const SEMICOLON = new RegExp(`[;；؛]${OUTSIDE_BRACKETS}`)
const COMMA = new RegExp(`[;；؛,，،、]${OUTSIDE_BRACKETS}`)
const SLASH = new RegExp(`\\s*[/／]\\s*${OUTSIDE_BRACKETS}`, 'g')
const BRACKETS = /[([（［]([^()[\]（）［］]*)[)\]）］]/g
/** Six parts in brackets have 729. */
const MOST_FORMS = 729

/** Vowel signs of Arabic and Hebrew, and the stress that Russian words are taught with. */
const READING_AIDS = /[\u0591-\u05bd\u05bf-\u05c7\u0640\u064b-\u0652\u0670]|([\u0400-\u04ff])\u0301/g
/** French has them, other languages don't. */
const BLANKS_BESIDE_SIGNS = /(«) | (?=[?!:»؟])/g

const KANA = /^[ \u3041-\u30ff]+$/
/** What kana tell the reading of. A number is read as a whole. */
const KANJI = /[0-9０-９]+|[\u3005-\u3007\u30f5\u30f6\u3400-\u9fff]/
const JAPANESE_END = /[ 0-9０-９\u3005-\u3007\u3041-\u30ff\u3400-\u9fff]+$/
/**
 * What may follow a word, in brackets at its end: "勉強（する）", "変（な）". Where the word itself is read like that, the
 * brackets tell its reading: "二（に）", "刷る（する）".
 */
const PARTICLE = /(?:(?:..|[^二荷名菜野])（[がをにでのなだへも]|[^る]（する|（です)$/
const BETWEEN_READINGS = / ?[,，、/／・] ?/

const ARTICLE =
  '(?:an?|the|der|die|das|den|eine?|les?|la|une?|el|l[oa]s|un[ao]?|il|gli|os?|as?|uma?|de|het|een|et?t|en|ο|η|το)'
const FIRST_ARTICLE = new RegExp(`^(?:to|${ARTICLE}) `)
/** What dictionaries add to a word, as in "Hund, der, -e". */
const ADDED = new RegExp(`^ *(?:[-–¨].*|${ARTICLE}(?:/${ARTICLE})*)? *$`)

/** As short as an article or a pronoun: "he / she is" doesn't mean "he" alone. */
const SHORT = /^[A-Za-z\u00c0-\u07ff]{1,3}$/
const ENDING = /^(?:[a-z\u00df-\u07ff]|in|[lnstv]e|ka|ка)$/
const END_SIGNS = /\s*[.?!…。？！؟]+$/

/** The alternatives of a word as "die Jugendliche; der Jugendliche". */
export const alternativesOf = (text: string): string[] => text.normalize('NFC').split(SEMICOLON)

/** "amiga" for "amigo" and "a". */
const attach = (word: string, ending: string) =>
  (/[ao]$/.test(word) && /^[ao]/.test(ending) ? word.slice(0, -1) : word) + ending

/** The word that an ending stands for: "Lehrerin" in "Lehrer/in" and "amiga" in "amigo/a". */
function complete(side: string, first: string): string {
  const ending = side.replace(/^-/, '')
  return ending === side && (!ENDING.test(side) || 2 * side.length > first.length) ? side : attach(first, ending)
}

/**
 * What slashes let choose: words as in "der/die Lehrer/in", or whole texts as in "look for / search". A sign at the end
 * may belong to all of them.
 */
function choicesOf(text: string): string[] {
  const sides = text.split(SLASH)
  if (sides.length === 1) return sides
  const [end] = END_SIGNS.exec(text) ?? []
  if (end)
    return choicesOf(text.slice(0, -end.length)).flatMap((choice) =>
      END_SIGNS.test(choice) ? choice : [choice + end, choice],
    )
  if (sides.every((side) => side.includes(' '))) return sides
  const words = text
    .replace(SLASH, '\n')
    .split(' ')
    .map((word) => word.split('\n'))
  const choose = (choice: number) =>
    words.map((choices) => complete(choices[Math.min(choice, choices.length - 1)], choices[0])).join(' ')
  const texts = / [/／]|[/／] /.test(text) ? sides.filter((side) => !SHORT.test(side)) : []
  return [...Array(Math.max(...words.map(({ length }) => length))).keys()].map(choose).concat(texts)
}

/** Whether the kana of these signs stand in the reading, too, and at least one more for each of the others. */
function isReadingOf(signs: string, reading: string): boolean {
  const [start, ...parts] = signs.split(KANJI)
  const end = parts.pop()
  if (end === undefined || !reading.startsWith(start) || !reading.endsWith(end)) return false
  let at = start.length
  for (const part of parts) {
    const next = reading.indexOf(part, at + 1)
    if (next < 0) return false
    at = next + part.length
  }
  return at + end.length < reading.length
}

/**
 * The text with its last signs written as they are read: "たべる" for "食べる" and "たべる", "水をのむ" for "水を飲む" and
 * "のむ". Nothing when the reading isn't theirs.
 */
function asRead(text: string, reading: string): string[] {
  if (!KANA.test(reading)) return []
  const [end] = JAPANESE_END.exec(text) ?? ['']
  const start = [...end].findIndex((_, index) => isReadingOf(end.slice(index), reading))
  return start < 0 ? [] : [text.slice(0, text.length - end.length + start) + reading]
}

/**
 * What a text is when one of its brackets is left out, loses its signs or tells how to read what stands before it, and
 * "obrigada" for "obrigado(a)".
 */
function withoutBracket(before: string, content: string, after: string): string[] {
  const ending = content.replace(/^-/, '')
  const isAtEnd = /\S$/.test(before) && !/^[A-Za-z\u00c0-\u07ff]/.test(after)
  const isParticle = PARTICLE.test(`${before.trimEnd()}（${content}`) && !/^\S/.test(after)
  const readings = isParticle ? [] : content.split(BETWEEN_READINGS)
  const beginnings = [before + content, before, ...readings.flatMap((reading) => asRead(before.trimEnd(), reading))]
  if (isAtEnd && ENDING.test(ending)) beginnings.push(attach(before, ending))
  return beginnings.map((beginning) => plainText(beginning + after))
}

/** What a text is when all its brackets are treated alike. `way` indexes what `withoutBracket` returns. */
function withoutBrackets(text: string, way: number): string {
  const [bracket] = text.matchAll(BRACKETS)
  if (!bracket) return text
  const { 0: part, 1: content, index } = bracket
  const others = withoutBracket(text.slice(0, index), content, text.slice(index + part.length))
  return withoutBrackets(others[way] ?? others[1], way)
}

/** The text, then all that it stands for, as "to catch" and "catch" for "(to) catch". */
export function formsOf(text: string): string[] {
  const whole = plainText(text)
  const forms = new Set([whole, ...choicesOf(whole)])
  for (const form of forms) {
    if (forms.size >= MOST_FORMS) break
    for (const { 0: part, 1: content, index } of form.matchAll(BRACKETS))
      for (const other of withoutBracket(form.slice(0, index), content, form.slice(index + part.length)))
        forms.add(other)
  }
  // Of many brackets, not every choice is among them.
  if (forms.size >= MOST_FORMS) for (const way of [0, 1, 2]) forms.add(withoutBrackets(whole, way))
  for (const form of [...forms])
    for (const sign of [READING_AIDS, BLANKS_BESIDE_SIGNS]) forms.add(form.replace(sign, '$1'))
  forms.delete('')
  return [...forms]
}

/** The things that a text says, each with its forms: "car; carriage" are two. A sentence is no list. */
export function meaningsOf(text = ''): string[][] {
  const whole = plainText(text).toLowerCase()
  if (!whole || whole === '-') return []
  const [first, ...others] = whole.split(END_SIGNS.test(whole) ? SEMICOLON : COMMA)
  return [first, ...others.filter((other) => !ADDED.test(other))].flatMap(choicesOf).map((meaning) => {
    const forms = formsOf(meaning).map((form) => form.replace(END_SIGNS, '').replace(/^[¿¡]/, '') || form)
    return [...forms, ...forms.map((form) => form.replace(FIRST_ARTICLE, ''))]
  })
}
