import { LanguageTables } from '../../src/core/LanguageTables'
import { type Exchange, type Handler, HttpError, readJson, send } from '../http'
import { findFile, sendFile } from '../sendFile'
import type { Sense } from './Sense'
import { speak } from './speak'

const MOST_RESULTS = 50

/** Articles of a language that texts may carry and the dictionary's words don't. */
const ARTICLES: Record<string, RegExp> = {
  de: /^(?:das|de[mnrs]|die|eine?[mnrs]?) /,
  en: /^(?:an?|the|to) /,
}

const listOf = (value: unknown) => (Array.isArray(value) ? value.map(String) : [])
const codeOf = (name: unknown) => LanguageTables.ATOL[String(name)] ?? ''
const nameOf = (code: string) => LanguageTables.LTOA[code] ?? ''

function normalize(code: string, text: unknown): string {
  const lower = String(text ?? '')
    .trim()
    .toLowerCase()
    .replace(/['ʼ]/g, '’')
  return ARTICLES[code] ? lower.replace(ARTICLES[code], '') : lower
}

/** Who searches may lack the keys for some letters, and the app leaves apostrophes out. */
const plain = (text: string) =>
  text
    .normalize('NFD')
    .replace(/[\u0300-\u036f]/g, '')
    .replaceAll('ß', 'ss')
    .replaceAll('’', '')

/** The dictionary service, with its five functions. */
export function dictionaryHandler({ senses, picturesFolder }: { senses: Sense[]; picturesFolder: string }): Handler {
  const byId = new Map(senses.map((sense) => [sense.id, sense]))
  /** For each language its words and their other forms, in lower case. */
  const words = new Map<string, Map<string, Sense[]>>()

  function wordsOf(code: string): Map<string, Sense[]> {
    const known = words.get(code)
    if (known) return known
    const found = new Map<string, Sense[]>()
    for (const sense of senses) {
      const forms = sense.forms?.[code]?.split(', ') ?? []
      for (const key of new Set([sense.names[code], ...forms].map((word) => normalize(code, word)))) {
        if (!key) continue
        found.set(key, [...(found.get(key) ?? []), sense])
      }
    }
    words.set(code, found)
    return found
  }

  const isIn = (dictionaries: string[]) => (sense: Sense) =>
    dictionaries.length === 0 || dictionaries.includes(sense.dictionary ?? 'Essential')

  /** An article exists for single things only. */
  function linkOf(code: string, word: string): string {
    const hasArticle = (code === 'en' || code === 'de') && !word.includes(' ')
    return hasArticle ? `https://${code}.wikipedia.org/wiki/${encodeURIComponent(word)}` : ''
  }

  function search({ inputText, languages, dictionaries, number }: Record<string, unknown>) {
    const isWanted = isIn(listOf(dictionaries))
    const hits = [...new Set(listOf(languages).map(codeOf))].flatMap((code) => {
      const text = plain(normalize(code, inputText))
      if (!text) return []
      return [...wordsOf(code)].flatMap(([key, found]) => {
        const place = ` ${plain(key)}`.indexOf(` ${text}`)
        const own = place < 0 ? [] : found.filter(isWanted)
        if (own.length === 0) return []
        const word = own[0].names[code]
        const hit = { word, language: nameOf(code), poses: posesOf(own), contentLink: linkOf(code, word) }
        return [{ place, length: key.length, hit }]
      })
    })
    hits.sort((one, other) => one.place - other.place || one.length - other.length)
    const seen = new Set<string>()
    return hits
      .map(({ hit }) => hit)
      .filter(({ word, language }) => !seen.has(language + word) && seen.add(language + word))
      .slice(0, Number(number) || MOST_RESULTS)
  }

  const posesOf = (own: Sense[]) => [...new Set(own.map(({ pos }) => pos))]

  function answerOf(sense: Sense, translations: unknown) {
    const { id, names, machines = {}, pos, definition, example, variants = [], picture } = sense
    const wanted = listOf(translations).filter((name) => names[codeOf(name)])
    return {
      id,
      dictionary: sense.dictionary ?? 'Essential',
      pos: [pos],
      definition,
      examples: example ? [{ text: example }] : [],
      translations: Object.fromEntries(wanted.map((name) => [name, [names[codeOf(name)]]])),
      translationServices: Object.fromEntries(
        wanted.flatMap((name) => (machines[codeOf(name)] ? [[name, machines[codeOf(name)]]] : [])),
      ),
      variants: variants.map((word) => ({ word })),
      phonetics: names.en ? [{ audioFileId: `${id}.en` }] : [],
      distractors: [],
      ...(picture && { imageFileId: `${id}.png` }),
    }
  }

  function lookUp({ word, language, translations, poses, dictionaries, number }: Record<string, unknown>) {
    const code = codeOf(language)
    const wanted = listOf(poses)
    const found = (wordsOf(code).get(normalize(code, word)) ?? [])
      .filter(isIn(listOf(dictionaries)))
      .filter(({ pos }) => wanted.length === 0 || wanted.includes(pos))
    return {
      senses: found.slice(0, Number(number) || MOST_RESULTS).map((sense) => answerOf(sense, translations)),
      wikipediaUrl: found.length > 0 ? linkOf(code, found[0].names[code]) : '',
    }
  }

  function sendPicture(exchange: Exchange, fileId: string) {
    const file = findFile(picturesFolder, fileId)
    if (!file) throw new HttpError(404, 'There is no such picture')
    sendFile(exchange, file, {})
  }

  async function sendSound({ response }: Exchange, fileId: string) {
    const word = byId.get(fileId.replace(/\.en$/, ''))?.names.en
    if (!word) throw new HttpError(404, 'There is no such sound')
    send(response, 200, Buffer.from(await speak('en', word)), { 'Content-Type': 'audio/mpeg' })
  }

  const questions: Record<string, (body: Record<string, unknown>) => unknown> = {
    wordsearch: search,
    sensessearch: lookUp,
    sensesearch({ senseId, translations }) {
      const sense = byId.get(String(senseId))
      return sense && answerOf(sense, translations)
    },
  }

  return async (exchange) => {
    const { request, response, path } = exchange
    const [, name = ''] = /^\/api-dictionary-v1-([a-z]+)-new$/.exec(path) ?? []
    if (!name || request.method !== 'POST') return false
    const body = await readJson(request)
    if (name === 'images') sendPicture(exchange, String(body.fileId))
    else if (name === 'audios') await sendSound(exchange, String(body.fileId))
    else if (Object.hasOwn(questions, name)) send(response, 200, { status: 'OK', response: questions[name](body) })
    else return false
    return true
  }
}
