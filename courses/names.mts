import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { type Texts, textMap } from './lib/groups.mts'
import { LOCALES } from './lib/languages.mts'

const require = createRequire(import.meta.url)

/** Titles in English, and for each language its own in the same order. */
const readTitles = (table: string): { titles: string[]; names: Record<string, string[]> } =>
  JSON.parse(readFileSync(new URL(`tables/${table}.json`, import.meta.url), 'utf8'))

const { titles, names } = readTitles('titles')
const inTopics = readTitles('topicTitles')

/** The title of a topic, a group or a lesson: eight languages stand where it is made, the others in a table. */
export function titleMap(title: Texts): Texts {
  const index = inTopics.titles.indexOf(title.en)
  const others = Object.entries(inTopics.names).flatMap(([code, row]) => (index < 0 ? [] : [[code, row[index]]]))
  return textMap({ ...title, ...Object.fromEntries(others) })
}

/** Their learners read the names of courses, not of titles alone. Only a course of own words has no other name. */
const WITHOUT_TITLES = ['ca', 'nl', 'sr', 'uk', 'zt']
const OWN_WORDS = 'Personal'

/** What the world's own list of language names lacks. */
const LANGUAGES: Record<string, { de: string; en: string }> = { rw: { de: 'Ikidage', en: 'Icyongereza' } }

export const titleNames: Record<string, Texts | number> = {
  version: 215,
  ...Object.fromEntries(
    titles.map((title, index) => [
      title,
      {
        default: names.en[index],
        ...Object.fromEntries(
          Object.entries(names)
            .filter(([code]) => title === OWN_WORDS || !WITHOUT_TITLES.includes(code))
            .map(([code, row]) => [code, row[index]]),
        ),
      },
    ]),
  ),
  Testing: { default: 'Placement test', de: 'Einstufungstest', en: 'Placement test' },
}

/** "German 1 - Beginner" in every language that has the words for it. */
export const displayNames: Record<string, Texts> = {
  DeutschBeginner: {
    ...named('de', 'Beginner', ' 1 - '),
    de: 'Deutsch Anfänger',
    bs: 'Njemački 1 - Početnici',
    id: 'Jerman 1 - Pemula',
    jj: 'ドイツご 1 - しょきゅう',
    ps: 'الماني 1 - نوي زده کونکي',
    sq: 'Gjermanisht 1 - Fillestar',
    th: 'เยอรมัน 1 - ระดับเริ่มต้น',
    vi: 'Tiếng Đức 1 - Cơ bản',
  },
  EnglishBeginner: {
    ...named('en', 'Beginner', ' 1 - '),
    de: 'Englisch Anfänger',
    bs: 'Engleski 1 - Početnici',
    id: 'Inggris 1 - Pemula',
    th: 'อังกฤษ 1 - ระดับเริ่มต้น',
    vi: 'Tiếng Anh 1 - Cơ bản',
  },
  EnglishPictures: {
    ...named('en', 'Pictures', ' - '),
    de: 'Englisch in Bildern',
    en: 'English in pictures',
    default: 'English in pictures',
    bs: 'Engleski - Slike',
    id: 'Inggris - Gambar',
    th: 'อังกฤษ - รูปภาพ',
    vi: 'Tiếng Anh - Hình ảnh',
  },
  DeutschTourism: {
    ...named('de', 'Tourism', ' - '),
    de: 'Deutsch für die Reise',
    bs: 'Njemački - Turizam',
    id: 'Jerman - Pariwisata',
    jj: 'ドイツご - かんこう',
    ps: 'الماني - سفر',
    sq: 'Gjermanisht - Turizëm',
    th: 'เยอรมัน - การท่องเที่ยว',
    vi: 'Tiếng Đức - Du lịch',
  },
  DeutschHealth: {
    ...named('de', 'Health', ' - '),
    de: 'Deutsch für die Pflege',
    bs: 'Njemački - Zdravlje',
    id: 'Jerman - Kesehatan',
    jj: 'ドイツご - けんこう',
    ps: 'الماني - روغتیا',
    sq: 'Gjermanisht - Shëndeti',
    th: 'เยอรมัน - สุขภาพ',
    vi: 'Tiếng Đức - Sức khỏe',
  },
  EnglishTesting: { default: 'English placement test' },
  DeutschTesting: { default: 'German placement test' },
}

function named(language: 'de' | 'en', title: string, between: string): Texts {
  const index = titles.indexOf(title)
  const texts: Texts = {}
  for (const [code, row] of Object.entries(names)) texts[code] = languageName(code, language) + between + row[index]
  return { default: texts.en, ...texts }
}

function languageName(code: string, language: 'de' | 'en'): string {
  if (LANGUAGES[code]) return LANGUAGES[code][language]
  const locale = LOCALES[code] ?? code
  const file = require(`cldr-localenames-full/main/${locale}/languages.json`)
  const name: string = file.main[locale].localeDisplayNames.languages[language]
  return name[0].toLocaleUpperCase(locale) + name.slice(1)
}
