import fs from 'node:fs'
import { LanguageTables } from '../../src/core/LanguageTables'
import { WordModel } from '../../src/core/records/WordModel'
import type { Files } from '../files/Files'
import { type Handler, readJson, send } from '../http'

type Row = Record<string, unknown>

interface Entry {
  id: string
  /** The word in every language that the course has it in, under the dictionary's names of the languages. */
  texts: Record<string, string>
  /** The sentence and its language. */
  language: string
  example: string
  definition: string
}

const SENSES = '/api-dictionary-v1-sensessearch-new'
const ARTICLES = /^(?:an?|das|der|die|ein|eine|el|het|il|la|las|le|les|lo|los|os|the|to|un|una|une) |^l['’]/

const textOf = (value: unknown) => (typeof value === 'string' ? value.trim() : '')

/** "Der Hund" is found as "hund", too. */
function formsOf(text: string): string[] {
  const lower = text.toLowerCase()
  return [lower, lower.replace(ARTICLES, '')]
}

function readEntry(row: Row, language: string, course: string): Entry {
  const texts: Record<string, string> = {}
  for (const [code, name] of Object.entries(LanguageTables.LTOA)) {
    const text = textOf(row[`Trans${WordModel.mapLocale(code)}`])
    if (name && text) texts[name] = text
  }
  texts[language] = textOf(row.Word)
  const example = textOf(row.Phrase).replaceAll('#', '')
  return { id: `${course}-${row.ID}`, texts, language, example, definition: textOf(row.Definition) }
}

/** Answers the look-up of a word's senses from the words of the courses. `words` is what the database has of them. */
export function dictionaryHandler(words: unknown, files: Files): Handler {
  let index: Map<string, Entry[]> | undefined

  function buildIndex(): Map<string, Entry[]> {
    const found = new Map<string, Entry[]>()
    const courses = Object.entries((words ?? {}) as Record<string, Record<string, { Versions?: Row }>>)
    for (const [longName, titles] of courses) {
      const language = LanguageTables.LTOA[LanguageTables.LLONGTOL[longName] ?? '']
      if (!language) continue
      for (const [title, { Versions }] of Object.entries(titles)) {
        const file = files.find(textOf((Versions?.current as Row | undefined)?.WordsPath))
        const rows: Row[] = file ? Object.values(JSON.parse(fs.readFileSync(file.file, 'utf8'))) : []
        for (const row of rows) {
          const entry = readEntry(row, language, `${longName}${title}`)
          const keys = Object.entries(entry.texts).flatMap(([name, text]) =>
            formsOf(text).map((form) => `${name} ${form}`),
          )
          keys.push(`${language} ${textOf(row.PhraseWord).toLowerCase()}`)
          for (const key of new Set(keys)) found.set(key, [...(found.get(key) ?? []), entry])
        }
      }
    }
    return found
  }

  return async ({ request, response, path }) => {
    if (path !== SENSES || request.method !== 'POST') return false
    const { word, language, translations, number } = await readJson(request)
    const wanted = Array.isArray(translations) ? translations.map(String) : []
    index ??= buildIndex()
    const entries = index.get(`${language} ${textOf(word).toLowerCase()}`) ?? []
    const senses = entries.slice(0, Number(number) || undefined).map((entry) => ({
      id: entry.id,
      dictionary: 'Essential',
      pos: [''],
      definition: entry.definition || undefined,
      examples: entry.language === language && entry.example ? [{ text: entry.example }] : [],
      translations: Object.fromEntries(
        wanted.flatMap((name) => (Object.hasOwn(entry.texts, name) ? [[name, [entry.texts[name]]]] : [])),
      ),
      variants: [],
      phonetics: [],
      distractors: [],
    }))
    send(response, 200, { status: 'OK', response: { senses, wikipediaUrl: '' } })
    return true
  }
}
