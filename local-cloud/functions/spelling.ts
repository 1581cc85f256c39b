/** Articles and "to": words are neither sorted nor found by them. */
const ARTICLES: Record<string, RegExp> = {
  de: /^(?:das|de[mnrs]|die|eine?[mnrs]?) /i,
  en: /^(?:an?|the|to) /i,
}

export const withoutArticle = (code: string, text: string) => (ARTICLES[code] ? text.replace(ARTICLES[code], '') : text)

/** What a sentence has around its words, as in "¿Qué tal?". */
const MARKS = /^[¿¡–]+|(?<=.)[.,!?…]+$/g

/** The words of a text, without what surrounds them. */
export const wordsOf = (text: unknown) =>
  String(text ?? '')
    .split(/\s+/)
    .map((word) => word.replace(MARKS, ''))
    .filter(Boolean)

/** The form under which a word is kept and looked up. */
export const normalize = (code: string, text: unknown) =>
  withoutArticle(code, wordsOf(text).join(' ')).toLowerCase().normalize().replace(/['ʼ]/g, '’')

/** Letters that have no accent to remove, and what is typed for them. Arabic, Persian and Urdu keyboards differ. */
const PLAIN_LETTERS: Record<string, string> = {
  '’': '',
  ß: 'ss',
  đ: 'd',
  ı: 'i',
  ł: 'l',
  œ: 'oe',
  ø: 'o',
  ك: 'ک',
  ي: 'ی',
  ى: 'ی',
  ة: 'ه',
  ہ: 'ه',
  '\u0901': '\u0902', // two signs that make a Hindi vowel nasal
}
const PLAIN_LETTER = new RegExp(`[${Object.keys(PLAIN_LETTERS).join('')}]`, 'g')
/** Accents, Arabic vowel signs, the tatweel, and the dot of Hindi letters. */
const ACCENT = /[\u0300-\u036f\u0640\u064b-\u065f\u0670\u093c]/g
/** "हिन्दी" is also written "हिंदी". */
const HALF_NASAL = /[ङञणनम]्(?=[क-भ])/g
const UKRAINIAN_START = /(?<![\p{L}’])[вй](?=[бвгґджзйклмнпрстфхцчшщ])/gu

/** "Вчитель" and "учитель", "йти" and "іти" are one word: the word before decides how it begins. */
const unifyStarts = (text: string) => text.replace(UKRAINIAN_START, (letter) => (letter === 'в' ? 'у' : 'і'))

const ONLY_ASCII = /^[\x20-\x7e]*$/

/** Removes accents and apostrophes: users may lack the keys for some letters, and the app leaves apostrophes out. */
export const plain = (text: string, code?: string) =>
  // Most words need nothing, and the first search makes all of them plain.
  ONLY_ASCII.test(text)
    ? text
    : (code === 'uk' ? unifyStarts(text) : text)
        .normalize('NFD')
        .replace(ACCENT, '')
        .replace(HALF_NASAL, '\u0902')
        .replace(PLAIN_LETTER, (letter) => PLAIN_LETTERS[letter])

/** Spaces, and the zero-width characters inside Persian and Hindi words. */
const BLANK = /[ \u200c\u200d]/g

export const withoutBlanks = (text: string) => text.replace(BLANK, '')

/** Arabic and Hindi words have several spellings: there, a letter that `plain` changes isn't meant as an accent. */
const FREELY_SPELLED = /[\p{Script=Arabic}\p{Script=Devanagari}]/u

/** Whether a normalized text has an accent that the user means. */
export const hasAccent = (text: string) => plain(text) !== text && !FREELY_SPELLED.test(text)
