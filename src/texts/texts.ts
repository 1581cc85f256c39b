import { createInstance } from 'i18next'
import { showLanguage } from '#/platform/pageLanguage'
import { further, table } from './further/default'
import { withOwnNames } from './ownNames'
import { formatPlural } from './plural'
import { I18N_FILES, loadFurther, type TextTable } from './tables'

export { I18N_FILES, type TextTable }

export type TextKey = keyof typeof table | keyof typeof further
export type TextValues = Record<string, string | number>
export type TableReader = (code: string) => Promise<TextTable | null | undefined>

export const RTL_LANGUAGES = ['ar', 'fa', 'ur']
/** Pashto has texts from right to left in a layout from left to right. */
const ARABIC_SCRIPT = [...RTL_LANGUAGES, 'ps']

interface Direction {
  ownLetters: RegExp
  /** Those that run the other way. What isn't a letter has no direction of its own. */
  otherLetters: RegExp
  /** Invisible, and counts as one of the own letters. */
  mark: string
}
const HEBREW_AND_ARABIC = /[\u0590-\u08ff\ufb1d-\ufdff\ufe70-\ufefc]/
const ALL_OTHERS = /[A-Za-z\u00c0-\u02b8\u0370-\u058f\u0900-\u1fff\u2c00-\ud7ff]/
const leftToRight: Direction = { ownLetters: ALL_OTHERS, otherLetters: HEBREW_AND_ARABIC, mark: '\u200e' }
const rightToLeft: Direction = { ownLetters: HEBREW_AND_ARABIC, otherLetters: ALL_OTHERS, mark: '\u200f' }

/** Languages and variants that have another name here than on a device. */
export const OWN_CODES: Record<string, string> = {
  cs: 'cz',
  nb: 'no',
  nn: 'no',
  'pt-BR': 'br',
  'es-MX': 'ex',
  'es-AR': 'er',
  'zh-TW': 'zt',
  'zh-HK': 'zt',
  'zh-MO': 'zt',
}

class TextSet {
  private readonly lookup = createInstance()

  constructor(
    readonly number: number,
    private readonly read: TableReader,
  ) {
    void this.lookup.init({
      initAsync: false,
      resources: { default: { shipped: withOwnNames(table), further: withOwnNames(further) } },
      ns: ['installed', 'further', 'shipped'],
      defaultNS: 'installed',
      fallbackNS: ['further', 'shipped'], // so that a text which a downloaded set lacks is still there
      fallbackLng: 'default',
      load: 'currentOnly',
      keySeparator: false,
      nsSeparator: false,
      returnEmptyString: false,
      interpolation: { escapeValue: false },
      missingInterpolationHandler: () => '',
      parseMissingKeyHandler: () => '',
    })
  }

  async load(code: string): Promise<void> {
    if (this.lookup.hasResourceBundle(code, 'installed')) return
    const [table, further] = await Promise.all([this.read(code), loadFurther(code)])
    this.lookup.addResourceBundle(code, 'further', withOwnNames(further))
    if (!table) return
    const isText = (text: unknown) => typeof text === 'string'
    const texts = Object.values(table).every(isText)
      ? table
      : Object.fromEntries(Object.entries(table).filter(([, text]) => isText(text))) // a download may hold anything
    // The first screen waits for this, and a copy of a whole table takes as long as drawing it.
    this.lookup.addResourceBundle(code, 'installed', withOwnNames(texts), false, true, { skipCopy: true })
  }

  find(key: string, values: TextValues, code: string): string {
    return this.lookup.t(key, { lng: code, replace: values, nest: false })
  }
}

/** The standard tags of our codes, where the two differ. */
const TAGS: Record<string, string> = {
  br: 'pt-BR',
  cz: 'cs',
  er: 'es-AR',
  ex: 'es-MX',
  jj: 'ja',
  zt: 'zh-Hant',
}
export const tagOf = (code: string): string => TAGS[code] ?? code

let currentCode = 'en'
let installed = new TextSet(0, async (code) => I18N_FILES[code]?.())
let newestSet = 0
const wantedCodes = new Set(['default'])

/** "pt-BR" is br, "de-AT" is de; null for what names no language in two letters. */
function codeOf(fullTag: string): string | null {
  // Behind "-u-" come preferences, such as the week's first day.
  const [tag] = fullTag.split('-u-')
  if (/^zh-Hant\b/.test(tag)) return 'zt'
  const language = OWN_CODES[tag] ?? tag.split(/[-_]/)[0]
  if (!/^[a-z]{2}$/.test(language)) return null
  return OWN_CODES[language] ?? language
}

const codeFor = (locale?: string) => (locale ? (codeOf(locale) ?? 'default') : currentCode)

/** The text of a key, in another language than the current one when `locale` names it. */
export function t(key: TextKey, values: TextValues = {}, locale?: string): string {
  return tDynamic(key, values, locale)
}

/** For keys that are put together or come from outside: '' when there is no such text. */
export function tDynamic(key: string, values: TextValues = {}, locale?: string): string {
  const places = Object.entries(values).map(([place, value]) => [
    place,
    typeof value === 'string' ? isolated(value, locale) : value,
  ])
  return directed(installed.find(key, Object.fromEntries(places), codeFor(locale)), locale)
}

const directionOf = (locale?: string) => (ARABIC_SCRIPT.includes(codeFor(locale)) ? rightToLeft : leftToRight)

/** A text runs in the direction of its first letter. If that belongs to a name in other letters, a mark comes before it. */
export function directed(text: string, locale?: string): string {
  const { ownLetters, otherLetters, mark } = directionOf(locale)
  if (!otherLetters.test(text)) return text
  const words = text.replace(/@\w+@/g, '')
  const other = words.search(otherLetters)
  return other >= 0 && other < words.search(ownLetters) ? mark + text : text
}

/** Keeps a name in other letters from moving the numbers and signs beside it. Mail addresses stay fit for copying. */
export function isolated(name: string, locale?: string): string {
  return directionOf(locale).otherLetters.test(name) && !name.includes('@') ? `\u2068${name}\u2069` : name
}

/** The text for a number of things, such as "1 streak" or "21 streaks". */
export function tPlural(key: TextKey, count: number, locale?: string): string {
  return directed(formatPlural(installed.find(key, {}, codeFor(locale)), count), locale)
}

/** Always one of our codes, which have two letters. */
export function getCurrentLocale(): string {
  return currentCode
}

const readers = new Set<() => void>()
let changes = 0

/** Takes a device's tag or one of our codes. The code changes at once; the promise resolves when its texts are loaded. */
export async function setCurrentLocale(tag: string): Promise<void> {
  const before = currentCode
  currentCode = codeOf(tag) ?? currentCode
  showLanguage(tagOf(currentCode))
  await loadTable(currentCode)
  if (currentCode === before) return
  changes++
  for (const tell of readers) tell()
}

/** Notifies open screens of a new language, once its texts are loaded. */
export const languageChanges = {
  subscribe(reader: () => void): () => void {
    readers.add(reader)
    return () => void readers.delete(reader)
  },
  count: () => changes,
}

/** Await it before a text is looked up in a language that isn't the current one. */
export async function loadTable(locale: string): Promise<void> {
  const code = codeFor(locale)
  wantedCodes.add(code)
  try {
    await installed.load(code)
  } catch (error) {
    console.warn(`The texts for "${code}" could not be loaded, the default texts are shown instead.`, error)
  }
}

/**
 * Puts another set of tables, such as a downloaded one, in place of the installed one: in one step, once every
 * table in use has been read. Rejects, and leaves all as it was, when one can't be read.
 */
export async function installTables(read: TableReader): Promise<void> {
  newestSet += 1
  const next = new TextSet(newestSet, read)
  for (const code of wantedCodes) await next.load(code) // also visits codes that are added meanwhile
  if (next.number > installed.number) installed = next
}

export function isRightToLeft(locale?: string): boolean {
  return RTL_LANGUAGES.includes(codeFor(locale))
}
